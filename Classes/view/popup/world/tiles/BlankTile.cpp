/*
 * Builds the menu for an empty tile and handles its actions. init chooses the buttons by the
 * player's server and alliance rank, greys the camp button where camping is refused, and then adds
 * the menu to the map. Each handler either shows a hint and leaves the menu open, or starts the
 * next step and closes the menu. An invitation passes the tile on through the alliance manager,
 * because the menu is closing by the time a member is picked.
 */
#include "Classes/view/popup/world/tiles/BlankTile.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/moving/CrossServerMoveCityPopUpView.h"
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int invitingRank = 3;
}

bool BlankTile::init() {
    if (!NewBaseTileInfo::init(false)) return false;
    // The base class hides the title on tiles other than resource fields, but its text still
    // matters: getFavoriteView passes it on.
    if (!tile().terrainName.empty()) m_title->setString(lang(tile().terrainName));
    // The buttons must exist before they are offered, since offer fills existing slots.
    setButtonCount();
    // On another server, moving the city is the one action offered. In an alliance on the own
    // server, rank 3 gets slots 1 to 3 with the invitation, while rank 2 gets slots 4 and 5
    // without it.
    if (!player().isInSelfServer()) {
        offer(1, ButtonTeleport, texts::moveCityHere, &BlankTile::onClickTeleport);
    } else if (player().isInAlliance() && player().allianceInfo->rank >= invitingRank) {
        offer(1, ButtonInvite, texts::inviteToMove, &BlankTile::onClickInviteTeleport);
        offer(2, ButtonTeleport, texts::moveCityHere, &BlankTile::onClickTeleport);
        offer(3, ButtonOccupy, texts::occupyTile, &BlankTile::onClickOccupy);
    } else {
        offer(4, ButtonOccupy, texts::occupyTile, &BlankTile::onClickOccupy);
        offer(5, ButtonTeleport, texts::moveCityHere, &BlankTile::onClickTeleport);
    }
    setBtnState();
    addToParent();
    return true;
}

bool BlankTile::canOccupy() const {
    // The terrain matters only for OriginTile; a tile of another type passes at once.
    return tile().type != OriginTile || (tile().terrainType != "stop" && tile().terrainType != "neutrally");
}

void BlankTile::setBtnState() {
    // On another server there is no camp button, so findButton returns null and nothing is greyed.
    if (const Button* occupy = findButton(ButtonOccupy)) setButtonEnable(occupy->getTag(), canOccupy());
}

Node* BlankTile::getFavoriteView() { return AddFavorite::create(m_index, m_title->getString(), FavoriteSpecial, false); }

void BlankTile::onClickOccupy(Object* sender, ControlEvent) {
    playTapSound();
    // A greyed button still reacts to taps, so the check is repeated here to explain the refusal
    // with a hint.
    if (!canOccupy()) return flyHintById(texts::cannotCampHere);
    if (auto* button = dynamic_cast<Button*>(sender)) button->setEnabled(false);
    world()->openMarchDeploy(m_index, 0, 0, MethodOccupy);
    closeThis();
}

void BlankTile::onClickTeleport(Object*, ControlEvent) {
    playTapSound();
    if (MoveCityPopUpView::refuseNewcomer(m_index)) return;
    // On the own server the normal move popup opens. Elsewhere the player must be a newcomer and
    // outside any alliance; otherwise a hint appears, and the early return keeps the menu open.
    if (player().isInSelfServer())
        popups()->addPopupView(MoveCityPopUpView::create(m_index));
    else if (!MoveCityPopUpView::isNewcomer())
        return flyHintById(texts::onlySmallCitiesMove);
    else if (player().isInAlliance())
        return flyHintById(texts::leaveAllianceBeforeMoving);
    else
        popups()->addPopupView(CrossServerMoveCityPopUpView::create(m_index));
    closeThis();
}

void BlankTile::onClickInviteTeleport(Object* sender, ControlEvent event) {
    playTapSound();
    onClickPlace(sender, event);
    popups()->openPage(AllianceInfoMembersView::create(player().getAllianceId(), false, AllianceInfoMembersView::PickForMove));
}

void BlankTile::onClickPlace(Object*, ControlEvent) {
    // closeThis only starts the fade-out, so onClickInviteTeleport can still open the member list
    // after this call, with the index already stored.
    alliances()->inviteTileIndex = m_index;
    closeThis();
}

}
