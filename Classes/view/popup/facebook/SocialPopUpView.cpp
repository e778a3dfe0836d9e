/*
 * Lists the game's community pages, one row each, with a button that opens the page. offered
 * chooses the entries from the language and the store, and each number it returns is an index into
 * services, which supplies the page key, text and icon. The list passes that number to
 * SocialBtnCell::setData, and the cell keeps it for the press of its button.
 */
#include "Classes/view/popup/facebook/SocialPopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
const ViewEntry<SocialPopUpView> s_entry("SocialPopUpView", [] { return SocialPopUpView::create(); });

// The order must match the rows of services, since the values serve as its indexes: Vk is 3, and
// services[3] is the "vk" row.
enum Entry { Facebook, Twitter, Videos, Vk, KoreanCafe, Google, Forum };
struct Service {
    const char *page, *text, *icon;
};
constexpr Service services[] = {{"facebook", texts::newsOnFacebook, "icon_facebook.png"},
                                {"twitter", texts::newsOnTwitter, "icon_Twitter.png"},
                                {"youtube", texts::videosOnYoutube, "icon_youtube.png"},
                                {"vk", texts::groupOnVk, "icon_vk_general.png"},
                                {"cafe", "", "social_kr.png"},
                                {"google", texts::communityOnGooglePlus, "icon_google.png"},
                                {"forum", texts::talkInForum, "icon_Norrow.png"}};

bool speaks(const char* language) { return LocalController::shared()->getLanguageFileName() == language; }

// The language is checked first, so a player with Korean gets the cafe whatever the store.
// Otherwise the three named stores leave out Google and the forum; the comparison is exact, so
// "appstore" would get the full list of six.
std::vector<int> offered() {
    if (speaks("ko")) return {Facebook, Twitter, Videos, Vk, KoreanCafe};
    const std::string& store = data()->analyticID;
    if (store == "tstore" || store == "amazon" || store == "AppStore") return {Facebook, Twitter, Videos, Vk};
    return {Facebook, Twitter, Videos, Vk, Google, Forum};
}
}

SocialBtnCell* SocialBtnCell::create() { return initialised(new SocialBtnCell); }

bool SocialBtnCell::init() {
    if (!TableViewCell::init() || !CCBLoadFile("SocialBtnCell", this, this)) return false;
    CCCommonUtils::setButtonTitle(m_goBtn, lang(texts::goToSocialPage));
    return true;
}

void SocialBtnCell::setData(int entry) {
    m_entry = entry;
    // The cafe's text in services is never read; its sentence is fixed in Korean, as just Korean
    // players are offered this row.
    m_descTxt->setString(entry == KoreanCafe ? "한국 유저 팬까페에 가입하세요！" : lang(services[entry].text));
    const char* icon = entry == Vk && speaks("ru") ? "icon_vk_ru.png" : services[entry].icon;
    m_icon->removeAllChildren();
    m_icon->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(icon), 60));
}

void SocialBtnCell::onGoBtnClick(Object*, ControlEvent) { CCDevice::updateVersion(socialNetwork::pageAddress(services[m_entry].page)); }

void SocialBtnCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_icon, m_descTxt, m_goBtn);
    layout.selector("onGoBtnClick", this, &SocialBtnCell::onGoBtnClick);
}

SocialPopUpView* SocialPopUpView::create() { return initialised(new SocialPopUpView); }

SocialPopUpView::~SocialPopUpView() { post("msg_popup_remove", String::create("3")); }

bool SocialPopUpView::init() {
    if (!initWithLayout("SocialView")) return false;
    stretchToWindow({m_infoList});
    const std::vector<int> entries = offered();
    // Both functions copy entries, because the list goes on calling them after init has returned
    // and the local vector is gone.
    CellList::addTo<SocialBtnCell>(
        m_infoList, {640, 110}, [entries] { return entries.size(); }, [entries](auto* cell, int index) { cell->setData(entries[index]); })
        ->reload();
    return true;
}

void SocialPopUpView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::fanEvents));
}

void SocialPopUpView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoList); }

}
