/*
 * Shows the court of the kingdom given by the player's currentServerId. init builds the tiles and
 * captions first and then asks the server for the officers. The granted answer fills in the
 * kingdom's name, hands the holders to m_court, updates the king's part and finally refreshes the
 * tiles. The king has his own node on the page, apart from the seats that CourtView lays out.
 */
#include "Classes/view/popup/kingdom/court/CheckKingdomView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/kingdom/KingsGiftView.h"
#include "Classes/view/popup/kingdom/court/KingdomRemoveAppointView.h"
#include "Classes/view/popup/kingdom/court/OfficeTiles.h"

namespace game {

namespace {
const ViewEntry<CheckKingdomView> s_entry("CheckKingdomView", [] { return CheckKingdomView::create(); });
}

// The argument is ignored; the kingdom comes from the player's data.
CheckKingdomView* CheckKingdomView::create(int) { return initialised(new CheckKingdomView); }

bool CheckKingdomView::init() {
    if (!initWithLayout("CheckKingdomView")) return false;
    showCourt(m_scNode, false);
    // Must follow showCourt, which sets its own captions and would overwrite these.
    showCaptions(lang(texts::officersOfKingdom), lang(texts::servantsOfKingdom));
    // Gifts can be opened from here just while the player is in their own kingdom.
    m_giftNode->setVisible(data()->playerInfo.isInSelfServer());
    TapArea::addTo(m_giftArea, [] {
        playTapSound();
        KingsGiftView::open();
    });
    TapArea::addTo(m_kingNode, [this] { showKingsOffice(); });
    askServer();
    return true;
}

void CheckKingdomView::askServer() {
    request::officers(data()->playerInfo.currentServerId, Outcome(this).granted(&CheckKingdomView::getOfficersData));
}

void CheckKingdomView::onEnter() {
    CourtView::onEnter();
    setTitleName(lang(texts::theCourt));
}

void CheckKingdomView::getOfficersData(Object* answer) {
    const auto* kingdom = dynamic_cast<Dictionary*>(answer);
    if (!kingdom) return;
    const std::string name = kingdom->stringForKey("serverName");
    // A kingdom without a name is shown by its number, for example "#12".
    m_kingTxt->setString(lang(texts::kingdomWithName, name.empty() ? "#" + std::to_string(data()->playerInfo.currentServerId) : name));
    // Has to run before the king is looked up, so that the lines below show the holder from this
    // answer.
    m_court.takeHolders(kingdom->arrayForKey("officers"));
    if (const OfficeInfo* king = m_court.find(OfficeInfo::king)) {
        m_playerTxt->setString(kingsLine(*king));
        m_allianceTxt->setString(king->allianceName);
        // A vacant office has no portrait to load, so the icon node is left as it is; kingsLine
        // supplies the text for that case.
        if (king->isHeld()) PlayerHead::showIn(m_iconNode, 120, king->pic + "_middle");
    }
    refreshView();
}

void CheckKingdomView::showKingsOffice() {
    // Looks the king up at the time of the tap and does nothing, not even the sound, if the court
    // has no such office.
    OfficeInfo* king = m_court.find(OfficeInfo::king);
    if (!king) return;
    playTapSound();
    popups()->addPopupView(KingdomRemoveAppointView::create(king, false));
}

void CheckKingdomView::bindLayout(LayoutBinder& layout) {
    // The base class binds the caption labels and the two blocks that showCourt fills.
    CourtView::bindLayout(layout);
    BIND_MEMBERS(layout, m_kingNode, m_iconNode, m_kingTxt, m_playerTxt, m_allianceTxt, m_giftNode, m_giftArea, m_scNode);
}

}
