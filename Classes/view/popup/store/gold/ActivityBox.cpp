/*
 * Fills the HUD icon for the advertised offer, trying the offer's Lua script first and the
 * built-in layout second. In the layout, a monthly card gets fixed texts, while other offers get a
 * countdown that is refreshed on every frame.
 */
#include "Classes/view/popup/store/gold/ActivityBox.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/store/GoldExchangeItem.h"

namespace game {

ActivityBox* ActivityBox::create(bool) { return initialised(new ActivityBox); }

bool ActivityBox::initActivityBox() {
    setData();
    // Without an offer the setup fails here, so the code below can use m_offer unchecked.
    if (!m_offer) return false;
    if (LuaController::getInstance()->checkLuaValid(m_offer->popup_image, m_offer->md5)) {
        // The script adds its drawing to this node. A higher child count is the sign that it drew
        // something; otherwise the layout is loaded.
        const unsigned before = getChildrenCount();
        LuaController::getInstance()->createExchangeIcon(this, m_offer->toString());
        if (getChildrenCount() > before) return true;
    }
    if (!CCBLoadFile("ActivityBox", this, this)) return false;
    if (m_offer->isMonthCard()) {
        initMonthInfo();
    } else {
        // Fills the label at once. The node has no parent yet during setup, which is why
        // onEnterFrame checks for one.
        onEnterFrame(0);
        schedule(&ActivityBox::onEnterFrame);
    }
    // With a popup_image of "winter" this looks for "winter_03.png". If there is no such frame,
    // the layout's own picture stays.
    if (SpriteFrame* picture = CCLoadSprite::getSF(m_offer->popup_image + "_03.png")) {
        m_picNode->removeAllChildren();
        m_picNode->addChild(Sprite::createWithSpriteFrame(picture));
    }
    return true;
}

void ActivityBox::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_timeLabel, m_contentNode, m_picNode); }

void ActivityBox::setData() {
    events()->showMonthCard();
    m_offer = GoldExchangeItem::find(events()->getPayIdToPopup());
}

void ActivityBox::initMonthInfo() {
    constexpr int unitTag = 100, daysTag = 101;
    m_contentNode->childByTag<CCLabelZD>(unitTag)->setString("DAYS");
    m_contentNode->childByTag<CCLabelZD>(daysTag)->setString("30");
    m_timeLabel->setFittingString(m_offer->name, 16, Size(88, 0));
}

void ActivityBox::onEnterFrame(float) {
    m_timeLabel->setString(CC_SECTOA(m_offer->shownSecondsLeft()));
    if (getParent()) getParent()->setVisible(m_offer->end > now());
}

}
