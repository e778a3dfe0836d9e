/*
 * Shows the player's own kingdom with its banner, names, king and court, plus a set of controls
 * that is visible only if the player is its king. Each time the page is entered it asks the server
 * again, and the answer arrives as a posted event, not through a callback. getOfficersData
 * therefore checks which kingdom the answer is about before it stops observing and fills the
 * labels and m_court. The portrait, the empty throne and the rename button are then set by
 * showKing, and later changes of banner or name come in as separate events.
 */
#include "Classes/view/popup/kingdom/court/ManagerKingdomView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/view/guiExt/comingSoon.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/kingdom/KingsGiftView.h"
#include "Classes/view/popup/kingdom/court/OfficeTiles.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
const ViewEntry<ManagerKingdomView> s_entry("ManagerKingdomView", [] { return ManagerKingdomView::create(); });

constexpr const char* courtArrived = "WORLD_OPEN_KINGMANAGE";
// Tells whether the answer lists the king's office. The loop stops at the first index without a
// dictionary, so a null or empty array gives false.
bool namesKing(const Array* holders) {
    for (long i = 0; holders && holders->dictAt(i); ++i)
        if (holders->dictAt(i)->intForKey("positionId") == OfficeInfo::king) return true;
    return false;
}
}

ManagerKingdomView* ManagerKingdomView::create() { return initialised(new ManagerKingdomView); }

bool ManagerKingdomView::init() {
    if (!initWithLayout("ManagerKingdomView")) return false;
    showCourt(m_scNode, true);
    holdPortraits(m_iconNode);
    m_funBtnNode->setVisible(OfficeInfo::isKings(data()->playerInfo.officer));
    CCCommonUtils::setButtonTitle(m_changeNameBtn, lang(texts::renameKingdom));
    CCCommonUtils::setButtonTitle(m_changePositionBtn, lang(texts::offices));
    CCCommonUtils::setButtonTitle(m_giftBtn, lang(texts::kingsGifts));
    // Renaming stays disabled until an answer brings a king for whom showKing allows it.
    m_changeNameBtn->setEnabled(false);
    TapArea::addTo(m_kingNode, &sayComingSoon);
    return true;
}

void ManagerKingdomView::onEnter() {
    CourtView::onEnter();
    showTitle(lang(texts::kingdomAffairs), HudPageBelowTitle);
    news()->addObserver(this, &ManagerKingdomView::refreshKingdomBanner, "kingdom_banner_change");
    news()->addObserver(this, &ManagerKingdomView::refreshKingdomName, "kingdom_name_change");
    askServer();
}

void ManagerKingdomView::askServer() {
    // The observer is added before the request goes out, so that the answer can't arrive unheard.
    // It stays until getOfficersData accepts an answer, which means that an answer about another
    // kingdom doesn't use it up.
    news()->addObserver(this, &ManagerKingdomView::getOfficersData, courtArrived);
    request::officers(data()->playerInfo.serverId);
}

void ManagerKingdomView::onExit() {
    CourtView::onExit();
    // Keep observing the banner while the page is covered: the page that changes the banner covers it.
    news()->addObserver(this, &ManagerKingdomView::refreshKingdomBanner, "kingdom_banner_change");
}

OfficeInfo* ManagerKingdomView::getKing() const { return m_court.find(OfficeInfo::king); }

void ManagerKingdomView::getOfficersData(Object* object) {
    const auto* kingdom = dynamic_cast<Dictionary*>(object);
    if (!kingdom) return;
    // Ignore a late answer about another kingdom, whose court the player has viewed before.
    const int id = kingdom->intForKey("serverId");
    // An id of 0 passes, so an answer without a server number is taken to be about this kingdom.
    if (id && id != data()->playerInfo.serverId) return;
    news()->removeObserver(this, courtArrived);
    m_serverTF->setString(kingdom->stringForKey("serverName"));
    m_regionTF->setString("#" + kingdom->stringForKey("serverId"));
    refreshBanner(kingdom->stringForKey("banner"));
    // This text and the next one last only if the answer lists no king; otherwise showKing
    // overwrites both a few lines below.
    m_allianceTxt->setString(kingdom->stringForKey("alliancename"));
    m_playerTxt->setString(kingdom->stringForKey("kingdomName"));
    const Array* holders = kingdom->arrayForKey("officers");
    m_court.takeHolders(holders);
    // If the answer doesn't list the king's office, showKing is skipped, and the throne, portrait
    // and rename button keep their earlier state.
    if (OfficeInfo* king = namesKing(holders) ? getKing() : nullptr) {
        // The name is stored first because showKing builds its texts from this object.
        king->kingdomName = kingdom->stringForKey("kingdomName");
        showKing(*king);
    }
    refreshView();
}

void ManagerKingdomView::showKing(const OfficeInfo& king) {
    // Both conditions must hold: a vacant throne disables the button, and so does a king whose
    // chNameFlag is set.
    m_changeNameBtn->setEnabled(king.isHeld() && !king.chNameFlag);
    m_playerTxt->setString(kingsLine(king));
    m_allianceTxt->setString(king.allianceName);
    m_vacantThrone->setVisible(!king.isHeld());
    // Clearing comes before the early return, so a throne that has become vacant loses its old
    // portrait, and repeated answers don't pile portraits up.
    m_iconNode->removeAllChildren();
    if (!king.isHeld()) return;
    Sprite* portrait = CCLoadSprite::createSprite("lingzhu_lord_middle_" + king.getPlayerIcon());
    portrait->setScale(0.58f);
    m_iconNode->addChild(portrait);
}

void ManagerKingdomView::refreshBanner(const std::string& banner) {
    m_flagNode->removeAllChildren();
    // A kingdom without a banner code gets the "UN" banner. The size limit of 59 keeps banners of
    // different sizes within the same space.
    m_flagNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(loadBanner(banner.empty() ? "UN" : banner)), 59));
}

void ManagerKingdomView::refreshKingdomBanner(Object* object) {
    if (const auto* banner = dynamic_cast<String*>(object)) refreshBanner(banner->text());
}

// The button stays off until a later answer lets showKing decide again.
void ManagerKingdomView::refreshKingdomName(Object*) { m_changeNameBtn->setEnabled(false); }

void ManagerKingdomView::onChangeNameClick(Object*, ControlEvent) { sayComingSoon(); }

void ManagerKingdomView::onGiftClick(Object*, ControlEvent) { KingsGiftView::open(); }

void ManagerKingdomView::bindLayout(LayoutBinder& layout) {
    CourtView::bindLayout(layout);
    BIND_MEMBERS(layout, m_kingNode, m_vacantThrone, m_iconNode, m_flagNode, m_serverTF, m_regionTF, m_playerTxt, m_allianceTxt,
                 m_funBtnNode, m_changeNameBtn, m_changePositionBtn, m_giftBtn, m_scNode);
    layout.selector("onChangeNameClick", this, &ManagerKingdomView::onChangeNameClick);
    layout.selector("onGiftClick", this, &ManagerKingdomView::onGiftClick);
}

}
