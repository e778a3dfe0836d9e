/*
 * Runs the menu of a resource field: who is gathering, how much is left and which buttons fit.
 * Server details arrive in onDetailCallback, which writes them into the tile's record and calls
 * updateView to redraw. In between, update estimates the gathered amount from the clock on each
 * frame and requests new details when the occupant has changed or the gathering should be done.
 * m_isAsking and m_interval keep these requests from overlapping or following each other too
 * closely. m_occupant is the occupant last drawn, so a difference from getState reveals a change.
 */
#include "Classes/view/popup/world/tiles/ResourceTile.h"

#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/TipsWithPicView.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "Classes/view/popup/world/tiles/ResourceTileInfoPopUpView.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr float iconSide = 30;
}

bool ResourceTile::init() {
    if (!NewBaseTileInfo::init(false)) return false;
    requestDetail();
    takeOwnGathering(tile());
    if (tile().owner != player().name) addNameNode();
    updateView();
    addToParent();
    return true;
}

void ResourceTile::onEnter() {
    NewBaseTileInfo::onEnter();
    scheduleUpdate();
}

void ResourceTile::onExit() {
    unscheduleUpdate();
    NewBaseTileInfo::onExit();
}

Node* ResourceTile::getFavoriteView() { return AddFavorite::create(m_index, m_title->getString(), FavoriteSpecial, false); }

ResourceTile::Occupant ResourceTile::getState() const {
    const auto owner = world()->players.find(tile().owner);
    // An owner without a player record counts as nobody. Using find rather than the index operator
    // keeps this check, which runs on each frame, from adding records.
    if (tile().owner.empty() || owner == world()->players.end()) return Nobody;
    switch (owner->second.relation) {
        case PlayerTileInfo::Self: return Player;
        case PlayerTileInfo::Ally: return Ally;
        case PlayerTileInfo::Stranger: return Stranger;
        default: return Nobody;
    }
}

// The remaining amount of the resource

int ResourceTile::knownAmount() const { return m_hasDetails ? tile().resourceAmount : 0; }

int ResourceTile::gathered() const {
    const WorldCityInfo& field = tile();
    // The limit is the smaller of the soldiers' load and the field's amount. It is kept from going
    // below 0, because std::clamp requires an upper bound that isn't less than the lower one.
    const double most = std::max(0, std::min(field.gathering.load, field.resourceAmount));
    const double rounding = field.gathering.changeTime ? 0 : 0.5;
    // With a load of 500 and a field of 300, an estimate of 420.7 becomes 300. An estimate of -3
    // becomes 0, and 120.9 becomes 120 because the cast drops the fraction.
    return static_cast<int>(std::clamp(field.gathering.gatheredBy(world()->getTime() + rounding), 0.0, most));
}

void ResourceTile::showAmount() {
    const int amount = knownAmount();
    // An unknown amount leaves the title empty. A field of 5000 with 1200 gathered shows 3800;
    // without an occupant it shows the full 5000. The difference can't be negative, because
    // gathered never exceeds the field's amount.
    m_title->setString(amount ? CCCommonUtils::getResourceStr(amount - (m_occupant == Nobody ? 0 : gathered())) : "");
}

void ResourceTile::update(float) {
    // While a request is running, its answer will redraw the menu, so nothing is estimated in the
    // meantime.
    if (m_isAsking || isClosing() || !isAlive()) return;
    const Occupant occupant = getState();
    // The player's soldiers have left the field, so the recall button has lost its purpose.
    if (m_occupant == Player && occupant == Nobody) return closeThis();
    if (m_occupant != Nobody) showAmount();
    const int amount = knownAmount();
    // The limit matches the one in gathered, so the estimate can reach it: with a load of 500 and
    // an amount of 300, the gathering is done at 300. An amount of 0 is excluded, since 0 >= 0
    // would count as done before any details have arrived.
    const bool isDone = m_occupant != Nobody && amount && gathered() >= std::min(tile().gathering.load, amount);
    // Request the details again after a pause, because the server may finish the gathering later than the client expects.
    if ((occupant != m_occupant || isDone) && m_interval.isOver()) requestDetail();
}

void ResourceTile::requestDetail() {
    if (m_isAsking) return;
    // The pause is measured from the sending of the request, so a failed one isn't repeated on the
    // next frame either.
    m_interval.begin();
    WorldController::sendTileDetailReq(m_index, Outcome(this).raising(m_isAsking).granted(&ResourceTile::onDetailCallback));
}

void ResourceTile::onDetailCallback(Object* answer) {
    const auto* details = dynamic_cast<Dictionary*>(answer);
    // An empty answer changes nothing, so the menu keeps showing what it knew before.
    if (!isAlive() || !details || !details->count()) return;
    m_hasDetails = true;
    m_gathererUid = details->stringForKey("uid");
    // No uid in the answer means that nobody is gathering here any more.
    if (m_gathererUid.empty()) {
        forgetGatherers();
        // Update the gathering speed, because the player may have activated a boost since the tile was loaded.
        if (const double speed = details->doubleForKey("spd")) tile().resourcePace = speed / GatheringInfo::wireSpeed;
    } else if (details->has("q")) {
        // The whole record is replaced, but only if the answer contains "q"; otherwise the earlier
        // values stay. Dividing by wireSpeed converts the server's speed to the amount per second
        // that the client calculates with.
        tile().gathering = {details->intForKey("q"), details->intForKey("sdt"), details->doubleForKey("spd") / GatheringInfo::wireSpeed,
                            details->intForKey("collected"), details->doubleForKey("changeCollectSpdTime")};
    }
    take(details, "tq", tile().resourceAmount);
    // An amount of 0 means a used-up field only if this answer contained the amount. Without that
    // check, a tile whose amount was never loaded would close its menu.
    if (details->has("tq") && !tile().resourceAmount) {
        WorldMapView::instance()->getMap()->updateDynamicMap(DynamicTiledMap::lastCentre);
        return closeThis();
    }
    // This flag is shared through the global data, so each answer overwrites it, also with false,
    // and it describes the field that was asked about last.
    data()->territoryOnce = details->has("territory_positive_effect");
    updateView();
}

void ResourceTile::forgetGatherers() {
    // With the owner cleared, getState returns Nobody when onDetailCallback calls updateView
    // afterwards.
    tile().owner.clear();
    // Remove the record of the march that was gathering here. Keep marches that are still travelling, and the player's own: the server
    // reports when those end.
    const auto gone = std::find_if(world()->marches.begin(), world()->marches.end(), [this](const auto& entry) {
        return entry.second.dp == m_index && entry.second.sType == MarchInfo::AtTarget && !entry.second.isOwn();
    });
    // At most one march is removed. The check is needed because erasing the end iterator is
    // undefined.
    if (gone != world()->marches.end()) world()->marches.erase(gone);
}

// The menu's buttons

void ResourceTile::updateView() {
    showPictureIn(m_iconNode, CCCommonUtils::getResourceIconByType(tile().resourceType), iconSide);
    // The new occupant is stored and the old one kept for the comparison below. This has to come
    // before showAmount, which reads m_occupant.
    const Occupant before = std::exchange(m_occupant, getState());
    showAmount();
    // Keep the existing buttons if possible, because the player may be pressing one.
    if (before == m_occupant && getButtonCount()) return;
    // The first drawing gets here even on a free field: the occupant is Nobody before and after,
    // but there are no buttons yet.
    setButtonCount();
    // On another server, no button that sends or recalls soldiers is offered.
    if (!player().isInSelfServer())
        return m_occupant == Nobody ? offer(1, ButtonInformation, texts::showFieldDetails) : offer(1, ButtonProfile, texts::myProfile);
    switch (m_occupant) {
        case Nobody: return offer(1, ButtonOccupy, texts::gatherFromField);
        case Player: offer(4, ButtonGoHome, texts::recallFromTile); return offer(5, ButtonInformation, texts::showFieldDetails);
        case Ally: return offer(1, ButtonProfile, texts::showProfile);
        case Stranger:
            offer(1, ButtonScout, texts::scoutTile);
            offer(4, ButtonAttack, texts::attackTile);
            return offer(5, ButtonProfile, texts::showProfile);
    }
}

// Cases that break close the menu at the end, and cases that return leave it open: a profile that
// still waits for the uid, and a recall for which recallFrom returns false.
void ResourceTile::onClickButton(Object* sender, ControlEvent) {
    switch (getButtonState(sender)) {
        case ButtonOccupy:
        case ButtonAttack: gather(); break;
        case ButtonProfile:
            if (m_gathererUid.empty()) return openProfileWithDetails();
            openLordPage(m_gathererUid);
            break;
        case ButtonScout: askIfShielded([index = m_index] { openScout(index); }); break;
        case ButtonGoHome:
            if (!recallFrom(m_index)) return;
            break;
        case ButtonInformation: explain(); break;
        default: break;
    }
    closeThis();
}

void ResourceTile::openProfileWithDetails() {
    const auto open = whileOpen([this] {
        // onDetailCallback has run by now. If the uid is still empty, there is no gatherer to
        // show, and the menu stays open with the buttons for the new situation.
        if (m_gathererUid.empty()) return;
        openLordPage(m_gathererUid);
        closeThis();
    });
    WorldController::sendTileDetailReq(m_index, Outcome(this).blocking().granted(&ResourceTile::onDetailCallback).granted(open));
}

// A free field leads straight to the deployment, while an occupied one means a fight, so
// askIfShielded comes first. The index is copied because the menu closes right after this call.
void ResourceTile::gather() {
    if (tile().owner.empty())
        world()->openMarchDeploy(m_index, 0, 0, MethodGather);
    else
        askIfShielded([index = m_index] { world()->openMarchDeploy(index, 1, 0, MethodGather); });
    // The guide is told at once, even if the player is still answering a question.
    post("guide_index_change", String::create("WR_attack"));
}

// The player's own field opens the popup with the gathering details, and other fields open a tip
// for their resource type. A type that is in neither map, such as 4, opens nothing.
void ResourceTile::explain() {
    static const std::map<int, std::string> pictureTips{{0, "Wood"}, {1, "Food"}, {2, "Iron"}, {3, "Stone"}, {5, "Gold"}};
    static const std::map<int, std::string> textTips{{6, texts::fieldHasCopperCoins}, {7, texts::fieldHasDragonCoins}};
    playTapSound();
    const int type = tile().resourceType;
    if (m_occupant == Player)
        popups()->addPopupView(ResourceTileInfoPopUpView::create(tile()));
    else if (pictureTips.count(type))
        popups()->addPopupView(TipsWithPicView::create(pictureTips.at(type)));
    else if (textTips.count(type))
        popups()->addPopupView(TipsView::create(lang(textTips.at(type))));
}

}
