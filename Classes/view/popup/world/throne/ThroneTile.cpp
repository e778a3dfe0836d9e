/*
 * Builds the menu for the throne's tile and carries out its buttons. init records whether the
 * throne is on the player's side and the state of the war, then picks a set of buttons; hasChanged
 * compares the live values with that record. The handlers open pages, marches, rallies or
 * scouting, and ask about the shield first where the player attacks. TrebuchetTile reuses this by
 * overriding whose building it is and the peace-time buttons.
 */
#include "Classes/view/popup/world/throne/ThroneTile.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/model/world/WorldRecords.h"
#include "Classes/view/popup/kingdom/court/CheckKingdomView.h"
#include "Classes/view/popup/kingdom/court/ManagerKingdomView.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/march/TroopInformationView.h"
#include "Classes/view/popup/world/throne/WarBuildInfoPopUpView.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int noWar = -1;

int warState() {
    const std::optional<WorldActivityInfo> war = world()->getThroneWar();
    return war ? war->state : noWar;
}
}

bool ThroneTile::init() {
    if (!NewBaseTileInfo::init(false)) return false;
    if (!tile().terrainName.empty()) m_title->setString(lang(tile().terrainName));
    setButtonCount();
    m_wasOurs = isSelfBuild();
    // Must be set before chooseButtons, which reads it. The buttons and hasChanged thus work from
    // the same recorded state.
    m_warState = warState();
    chooseButtons();
    addToParent();
    return true;
}

// An owner without an alliance is represented by their own ID. With neither, the result is empty,
// which getOwnerFlag turns into 0.
std::string ThroneTile::getShowText() const { return tile().throneAllianceId.empty() ? tile().throneOwnerId : tile().throneAllianceId; }
bool ThroneTile::hasChanged() const {
    // Outside the player's own kingdom chooseButtons ignores the war, so a change in its state
    // does not matter there.
    return NewBaseTileInfo::hasChanged() || isSelfBuild() != m_wasOurs || (player().isInSelfServer() && warState() != m_warState);
}
bool ThroneTile::isSelfBuild() const { return WorldController::isSelfThrone(tile()); }
Node* ThroneTile::getFavoriteView() { return AddFavorite::create(tile().mainIndex(), lang(texts::throne), FavoriteSpecial, false); }

// Choosing the menu's buttons

void ThroneTile::chooseButtons() {
    if (!player().isInSelfServer()) return setPeaceTimeButtons();
    // Without a war record no buttons are offered here. noWar is a marker and not a stage of the
    // war, so it is handled before the states are compared by order.
    if (m_warState == noWar) return;
    if (m_warState < WorldActivityInfo::Announced) return setNotOpenTimeButtons();
    if (m_warState == WorldActivityInfo::Announced) return setPeaceTimeButtons();
    isSelfBuild() ? setDefenderWarTimeButtons() : setAttackerWarTimeButtons();
}

void ThroneTile::setPeaceTimeButtons() {
    // The office counts just at home: a king looking at another kingdom gets the kingdomAffairs
    // label. The label does not decide the page, since onClickKing looks at the kingdom and not at
    // the office.
    const bool isOwnThrone = player().isInSelfServer() && OfficeInfo::isKings(player().officer);
    offer(2, ButtonInformation, texts::throneDetails, &ThroneTile::onInfoClick);
    offer(3, ButtonKing, isOwnThrone ? texts::ruleKingdom : texts::kingdomAffairs, &ThroneTile::onClickKing);
}

void ThroneTile::setNotOpenTimeButtons() { offer(1, ButtonInformation, texts::throneDetails, &ThroneTile::onInfoClick); }

void ThroneTile::setDefenderWarTimeButtons() {
    offer(2, ButtonInformation, texts::throneDetails, &ThroneTile::onInfoClick);
    offer(3, ButtonReinforce, texts::sendReinforcements, &ThroneTile::onClickSurpport);
    // Shares its handler with the attacker's rally button; onClickRally tells the two apart
    // through isSelfBuild.
    offer(4, ButtonDefendThrone, texts::defendThrone, &ThroneTile::onClickRally);
    offer(5, ButtonTroops, texts::showTroops, &ThroneTile::onTroopClick);
}

void ThroneTile::setAttackerWarTimeButtons() {
    offer(2, ButtonInformation, texts::throneDetails, &ThroneTile::onInfoClick);
    offer(3, ButtonAttack, texts::attackTile, &ThroneTile::onClickOccupy);
    offer(4, ButtonRally, texts::startRally, &ThroneTile::onClickRally);
    offer(5, ButtonScout, texts::scoutTile, &ThroneTile::onClickScout);
}

// Handling the menu's buttons

bool ThroneTile::requireAlliance(const char* textId) {
    // Callers must return at once on false, since the menu has been told to close by then.
    if (player().isInAlliance()) return true;
    flyHintById(textId);
    closeThis();
    return false;
}

void ThroneTile::onInfoClick(Object*, ControlEvent) {
    playTapSound();
    popups()->addPopupView(WarBuildInfoPopUpView::create(tile()));
    closeThis();
}

void ThroneTile::onClickKing(Object*, ControlEvent) {
    playTapSound();
    // The old popups go first, so that the page opened next is not removed with them.
    popups()->removeAllPopupView();
    if (player().isInSelfServer())
        popups()->openPage(ManagerKingdomView::create());
    else
        popups()->openPage(CheckKingdomView::create(0));
    closeThis();
}

void ThroneTile::onClickOccupy(Object*, ControlEvent) {
    if (!requireAlliance(texts::throneNeedsAnAlliance)) return;
    playTapSound();
    // The question may be answered after the menu has closed, so the lambda holds copies of the
    // index and flag and does not touch this object.
    askIfShielded([index = m_index, flag = getOwnerFlag()] { world()->openMarchDeploy(index, flag, 0); });
    closeThis();
}

void ThroneTile::onClickSurpport(Object*, ControlEvent) {
    playTapSound();
    // Reinforcing does not ask about the shield. The flag is fixed at 1, the value getOwnerFlag
    // gives for an owned tile.
    world()->openMarchDeploy(m_index, 1, 0);
    closeThis();
}

void ThroneTile::onClickRally(Object*, ControlEvent) {
    playTapSound();
    if (!requireAlliance(texts::rallyNeedsAnAlliance)) return;
    // On an attack the menu is not closed until the rally screen has been opened. The weak pointer
    // covers a menu that has gone in the meantime; the rally still opens, from the copied index.
    const auto gather = [index = m_index, popup = Weak<ThroneTile>(this)] {
        alliances()->openAllianceMassView(index);
        if (popup) popup->closeThis();
    };
    // An attack ends the player's shield, so ask first. Defending the throne does not end it.
    if (isSelfBuild())
        gather();
    else
        askIfShielded(gather);
}

void ThroneTile::onTroopClick(Object*, ControlEvent) {
    playTapSound();
    // Looks for the player's own march whose dp is this tile. With several, the last one visited
    // wins; with none, the ID stays empty.
    std::string marchId;
    for (const auto& [uuid, march] : world()->marches)
        if (march.isOwn() && march.dp == tile().mainIndex()) marchId = uuid;
    showOnMap(TroopInformationView::create(marchId, true));
}

void ThroneTile::onClickScout(Object*, ControlEvent) {
    if (!requireAlliance(texts::throneNeedsAnAlliance)) return;
    // Without an owner the player just sees a hint: the menu is not closed and the shield question
    // is not asked.
    if (tile().owner.empty()) return CCCommonUtils::flyText(lang(texts::nothingToScout));
    playTapSound();
    askIfShielded([index = m_index] { openScout(index); });
    closeThis();
}

// The menu for a trebuchet

std::string TrebuchetTile::getShowText() const {
    // The inherited getOwnerFlag calls this override, so its flag follows the trebuchet's owner
    // and not the throne's.
    return tile().trebuchetAllianceId.empty() ? tile().trebuchetOwnerId : tile().trebuchetAllianceId;
}

// Also decides the side in the inherited chooseButtons, hasChanged and onClickRally.
bool TrebuchetTile::isSelfBuild() const { return WorldController::isSelfTrebuchet(tile()); }

// Leaves out the throne's kingdom button. The sets for the war are inherited unchanged.
void TrebuchetTile::setPeaceTimeButtons() { offer(1, ButtonInformation, texts::trebuchetDetails, &TrebuchetTile::onInfoClick); }

}
