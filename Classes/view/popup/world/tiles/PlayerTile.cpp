/*
 * Builds the menu for a city or camp on the world map and carries out the button that the player
 * presses. Opening it requests the tile's details, but the first buttons are chosen from what the
 * client already knows, and a worldMapRefresh notification chooses them again. A press goes to
 * act, which first checks whether the button needs an answer that hasn't arrived; if so, it asks
 * again and repeats the action afterwards. The answer supplies the owner's uid and whether the
 * target is too strong. The result of act decides whether the menu closes at once or stays open
 * for a question or request.
 */
#include "Classes/view/popup/world/tiles/PlayerTile.h"

#include <algorithm>

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/comingSoon.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"
#include "Classes/view/popup/kingdom/court/KingdomAppointView.h"
#include "Classes/view/popup/store/effects/ItemStatusView.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/march/TroopInformationView.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int scoutingLevel = 2;

// The building with the highest level is returned as a value that findBuilding accepts, not as the
// level itself. A value above 0 means that the player has such a building.
bool hasBuilding(int type) { return buildings()->getMaxLvBuildByType(type) > 0; }

// Without a watchtower, findBuilding gives null and scouting is refused, just as with a tower of
// level 1. From level 2 it is allowed.
bool canScout() {
    const FunBuildInfo* tower = findBuilding(buildings()->getMaxLvBuildByType(FUN_BUILD_WATCHTOWER));
    return tower && tower->level >= scoutingLevel;
}

// Entries whose uuid is empty or "0" are passed over, so they don't keep the player from starting
// a rally.
bool leadsRally() {
    return std::any_of(world()->marches.begin(), world()->marches.end(), [](const auto& entry) {
        const MarchInfo& march = entry.second;
        return march.isOwn() && march.leadsRally() && !march.uuid.empty() && march.uuid != "0";
    });
}
}

PlayerTile* PlayerTile::create(WorldCityInfo& tile) { return initialised(new PlayerTile(tile, tile.type != CampTile)); }

bool PlayerTile::init() {
    if (!NewBaseTileInfo::init(false)) return false;
    // The buttons below are built without waiting for this answer. Those that depend on it are
    // checked in isReadyFor when they are pressed.
    requestDetail();
    refreshView();
    addToParent();
    return true;
}

void PlayerTile::onEnter() {
    NewBaseTileInfo::onEnter();
    // Relations and marches can change while the menu is open, so each map refresh chooses the
    // buttons again.
    news()->addObserver(this, &PlayerTile::refreshView, "worldMapRefresh");
}

// Players are looked up by name. The index operator adds a default record for an unknown name, so
// callers always get a valid reference and need no null check.
const PlayerTileInfo& PlayerTile::owner() const { return world()->players[tile().owner]; }
// Protection counts while at least one whole second remains. If it ends at 1000, it still holds at
// 999 but not at 1000.
bool PlayerTile::isInProtect() const { return owner().protectEnd - world()->getTime() >= 1; }
bool PlayerTile::isInResourceProtect() const { return owner().resourceProtectEnd - world()->getTime() >= 1; }

Node* PlayerTile::getFavoriteView() { return AddFavorite::create(tile().mainIndex(), tile().owner, FavoriteSpecial, false); }

void PlayerTile::requestDetail() {
    WorldController::sendTileDetailReq(tile().mainIndex(), Outcome(this).granted(&PlayerTile::onDetailCallback));
}

// An attack needs any answer at all, because m_isTooStrong is false both before the answer and for
// a weaker target. Profile, trade and appointment need the uid itself, so an answer without one
// leaves them unready. The other buttons work without details.
bool PlayerTile::isReadyFor(TileButtonState state) const {
    // Only the details tell whether an attack needs a warning about a much stronger lord.
    if (state == ButtonAttack) return m_hasDetails;
    return !m_ownerUid.empty() || (state != ButtonProfile && state != ButtonTrade && state != ButtonAppoint);
}

void PlayerTile::actWithDetails(TileButtonState state) {
    const auto actAgain = whileOpen([this, state] {
        // Checking isReadyFor here prevents an endless chain of requests: act would call
        // actWithDetails again for an unready button. If the answer brings no uid, the attempt
        // ends and the menu stays open.
        if (isReadyFor(state) && act(state)) closeThis();
    });
    // onDetailCallback is registered before actAgain, which reads the fields that it fills.
    WorldController::sendTileDetailReq(tile().mainIndex(),
                                       Outcome(this).blocking().granted(&PlayerTile::onDetailCallback).granted(actAgain));
}

void PlayerTile::onDetailCallback(Object* answer) {
    const auto* details = dynamic_cast<Dictionary*>(answer);
    // An answer that isn't a dictionary leaves the earlier details as they were.
    if (!details) return;
    m_hasDetails = true;
    m_ownerUid = details->stringForKey("uid");
    m_isTooStrong = details->boolForKey("targetTooStrong");
}

// Choosing the menu's buttons

void PlayerTile::refreshView(Object*) {
    setButtonCount();
    // On another server the profile is the only button, whatever the owner's relation to the
    // player.
    if (!player().isInSelfServer()) return offer(1, ButtonProfile, texts::showProfile);
    const bool isCamp = tile().type == CampTile;
    m_title->setString(isCamp ? lang(texts::camp) : nameWithAlliance(tile().owner, tile().allianceShortName));
    // The title of a camp doesn't name its owner, so the name gets a node of its own, except on
    // the player's own camp.
    if (isCamp && tile().owner != player().name) addNameNode();
    if (owner().relation == PlayerTileInfo::Ally) return isCamp ? offer(1, ButtonProfile, texts::showProfile) : offerForAlly();
    // Every relation other than ally and self is treated as a stranger. A rally is offered only
    // against cities, not against camps.
    if (owner().relation != PlayerTileInfo::Self) return offerForStranger(!isCamp && isRallyOffered());
    if (isCamp) {
        offer(4, ButtonTroops, texts::showTroops);
        offer(5, ButtonGoHome, texts::recallFromTile);
    } else {
        offer(1, ButtonStatus, texts::cityBoosts);
        offer(4, ButtonEnterCity, texts::enterCity);
        offer(5, ButtonProfile, texts::myProfile);
    }
}

// If one of the player's rally queues has a march linked to this city, a fourth button for the
// alliance wars is added. Reinforcing, trading and profile use places 1, 4 and 5 without a rally,
// and 4, 3 and 2 with one, which leaves place 5 for the wars.
void PlayerTile::offerForAlly() {
    const int anchor = tile().parentCityIndex;
    bool isRallying = false;
    // Kept for reinforce, which shows the stationed troops instead of sending more when this is
    // set.
    m_isReinforced = world()->findStationed(anchor);
    for (const auto& [id, queue] : data()->queueList) {
        // A queue without a known march gives null here and doesn't count as a rally.
        const MarchInfo* march = world()->findMarch(queue.uuid);
        isRallying |= march && queue.type == QUEUE_MARCH_RALLY && (march->dp == anchor || march->sp == anchor);
    }
    offer(isRallying ? 4 : 1, ButtonReinforce, m_isReinforced ? texts::reinforcement : texts::sendReinforcements);
    offer(isRallying ? 3 : 4, ButtonTrade, texts::tradeWithPlayer);
    offer(isRallying ? 2 : 5, ButtonProfile, texts::lordTitle);
    if (isRallying) offer(5, ButtonAllianceWars, texts::showAllianceWars);
    setButtonEnable(1, false);
}

// With both rally and scouting, profile, attack, rally and scout fill places 2 to 5. Otherwise
// attack and profile take 4 and 5, and place 1 goes to the rally or the scout. These two can't
// collide there, because having both is the case with four buttons.
void PlayerTile::offerForStranger(bool withRally) {
    const bool offersAll = withRally && canScout();
    offer(offersAll ? 3 : 4, ButtonAttack, texts::attackTile);
    offer(offersAll ? 2 : 5, ButtonProfile, texts::showProfile);
    if (withRally) offer(offersAll ? 4 : 1, ButtonRally, texts::startRally);
    if (canScout()) offer(offersAll ? 5 : 1, ButtonScout, texts::scoutTile);
}

// The target needs either the lowest level or an alliance. If the lowest level is 10, a lord of
// level 5 without an alliance can't be rallied against, but one of level 5 in an alliance can.
bool PlayerTile::isRallyOffered() const {
    const int lowestLevel = data()->worldRallyParams[worldRallyParams::LowestLevel];
    return hasBuilding(FUN_BUILD_HALL_OF_WAR) && player().isInAlliance() &&
           (owner().level >= lowestLevel || !owner().allianceShortName.empty());
}

// Handling the menu's buttons

void PlayerTile::onClickButton(Object* sender, ControlEvent) {
    if (act(getButtonState(sender))) closeThis();
}

bool PlayerTile::act(TileButtonState state) {
    if (!isReadyFor(state)) {
        actWithDetails(state);
        // The menu must stay open during the request; actWithDetails closes it once the repeated
        // action allows that.
        return false;
    }
    if (state == ButtonProfile || state == ButtonScout || state == ButtonAttack || state == ButtonRally) playTapSound();
    switch (state) {
        case ButtonProfile: openLordPage(m_ownerUid); break;
        case ButtonScout: scout(); break;
        case ButtonAttack: attack(); break;
        case ButtonTroops: viewTroopInfo(); break;
        case ButtonGoHome: return recallFrom(tile().mainIndex());
        case ButtonRally: return rally();
        case ButtonEnterCity: WorldMapView::instance()->onWorldLeave(); return false;
        case ButtonReinforce: reinforce(); break;
        case ButtonTrade: alliances()->openAllianceTradeView(m_ownerUid, owner().level, tile().mainIndex(), tile().owner); break;
        case ButtonAllianceWars: popups()->openPage(AllianceWarPopupView::create()); break;
        case ButtonAppoint:
            // The menu closes even if the appointment page isn't opened.
            if (!warnIfComingSoon()) popups()->openPage(KingdomAppointView::create(m_ownerUid, tile().owner));
            break;
        case ButtonStatus: popups()->openPage(ItemStatusView::create()); break;
        default: break;
    }
    return true;
}

void PlayerTile::scout() {
    if (isInProtect()) return flyHintById(texts::lordIsProtected);
    // Only the index is captured, because act closes the menu as soon as this method returns,
    // while the player may still be deciding.
    askIfShielded([index = m_index] { openScout(index); });
}

void PlayerTile::attack() {
    const bool isCamp = tile().type == CampTile;
    // The owner's protection covers the city only; a camp can be attacked in spite of it.
    if (!isCamp && isInProtect()) return flyHintById(texts::lordIsProtected);
    // Everything needed for the deployment is copied, as the menu may be gone by the time the
    // player confirms.
    const auto march = [index = m_index, isCamp, isTooStrong = m_isTooStrong] {
        if (!isTooStrong) return gotoOpenMarchDeploy(index, isCamp);
        Callback* anyway = Callback::create([=](Object*) { gotoOpenMarchDeploy(index, isCamp); });
        if (YesNoDialog* warning = YesNoDialog::showVariableTitle(lang(texts::askToAttackStrongerLord), anyway, lang(texts::attackTile))) {
            warning->setNoButtonTitle(lang(texts::cancel));
            warning->showCancelButton();
        }
    };
    // The warning about a protected lord appears only if the player's own protection has run out;
    // otherwise askIfShielded takes over. After a confirmation, march can still ask its own
    // question about a stronger lord, so two questions may follow each other.
    if (isInResourceProtect() && player().protectEndTime <= world()->getTime())
        YesNoDialog::show(lang(texts::askToAttackProtectedLord), march);
    else
        askIfShielded(march);
}

void PlayerTile::gotoOpenMarchDeploy(int index, bool isCamp) { world()->openMarchDeploy(index, 1, 0, isCamp ? MethodOccupy : -1); }

bool PlayerTile::rally() {
    // The alliance is checked again although the button was only offered to members, because the
    // player may have left it since. Protection is reported first if both reasons apply.
    if (isInProtect() || !player().isInAlliance()) {
        flyHintById(isInProtect() ? texts::lordIsProtected : texts::rallyNeedsAnAlliance);
        return true;
    }
    if (leadsRally())
        flyHintById(texts::alreadyLeadingRally);
    else
        askIfShielded([index = m_index, popup = Weak<PlayerTile>(this)] {
            alliances()->openAllianceMassView(index);
            // rally returned false, so closing is left to this handler. The menu may have been
            // closed in the meantime, which the weak pointer shows.
            if (popup) popup->closeThis();
        });
    return false;
}

void PlayerTile::reinforce() {
    if (m_isReinforced) return viewTroopInfo();
    hasBuilding(FUN_BUILD_EMBASSY) ? alliances()->openYuanYunView(tile().mainIndex()) : flyHintById(texts::tradingNeedsEmbassy);
}

void PlayerTile::viewTroopInfo() {
    // The march is looked up again at the moment of the press. If it has left since the last
    // refresh, nothing opens.
    if (const MarchInfo* march = world()->findStationed(tile().mainIndex())) showOnMap(TroopInformationView::create(march->uuid, false));
}

}
