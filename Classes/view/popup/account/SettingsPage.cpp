/*
 * Gives the settings pages a common panel with a list and keeps the on/off switches for music and
 * effects. The page is the data source of its own list, so a derived class supplies the rows as
 * well as the title. The switches are static and live in the user defaults, so they work without
 * an open page.
 */
#include "Classes/view/popup/account/SettingsPage.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"

namespace game {

namespace {
// Distance of the knob from the zero point of its parent: x is 29 when on and -29 when off.
constexpr float knobWay = 29;
}

bool SettingsPage::init() {
    if (!initWithLayout("LanguageSettingView")) return false;
    setShowUItype(HudPage);
    // Comes first because the backdrop below copies the size of `m_bg`.
    stretchToWindow({m_popupBG, m_bg, m_listContainer});
    CCCommonUtils::addViewBg(m_bg, "mail_yidu_di.png", false, Point(), m_bg->getContentSize().width, m_bg->getContentSize().height);
    m_list = addTable(m_listContainer, this);
    return true;
}

void SettingsPage::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(titleId()));
}

void SettingsPage::drawSwitch(Sprite* track, Sprite* knob, bool on) {
    track->setSpriteFrame(CCLoadSprite::loadResource(on ? "shezhi_di2.png" : "shezhi_di1.png"));
    knob->setSpriteFrame(CCLoadSprite::loadResource(on ? "shezhi_yuan2.png" : "shezhi_yuan1.png"));
    knob->setPositionX(on ? knobWay : -knobWay);
}

bool SettingsPage::toggle(const char* key) {
    const bool on = !defaults()->getBoolForKey(key, true);
    defaults()->setBoolForKey(key, on);
    defaults()->flush();
    return on;
}

void SettingsPage::toggleMusic() {
    SoundController* sound = SoundController::sharedSound();
    // The condition itself flips and stores the switch, so it must run exactly once per tap.
    if (toggle("isBGMusicOn"))
        sound->playBGMusic(sound->getBG_NAME());
    else
        sound->stopAllMusic();
}

void SettingsPage::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_popupBG, m_bg, m_listContainer); }

}
