/*
 * Draws the menu of an alliance's building on the map and keeps its defence figure current. `init`
 * asks the server for details and draws without waiting; the answer is written into the tile's
 * record in the map's data, after which the view is rebuilt and the frame updates start. The
 * subclasses choose buttons in `offerActions` from the owner, the status and whether a march is
 * stationed. A tap is translated back to its button state, acted on, and closes the menu.
 */
#include "Classes/view/popup/world/tiles/TerritoryTile.h"

#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/net/NetResult.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/alliance/territory/TerritoryResourceViews.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
// A speed of 0.002 in the server's answer is stored as 2 and is then multiplied by a difference of
// world times.
constexpr double milliseconds = 1000;
constexpr Color3 growingColor{154, 214, 90}, damagedColor{255, 122, 92};

void showAlliance(const std::string& name) {
    // Captures a copy of the name, because the answer arrives after this function has returned and
    // the caller's string may be gone.
    const auto show = [name](Object* found) {
        if (AllianceInfo* alliance = AllianceInfo::findIn(found, name))
            popups()->openPage(CheckAllianceInfoView::create(alliance));
        else
            flyHintById(texts::noAllianceFound);
    };
    request::searchAlliances(name, CCCommonUtils::getLanguageMark("all"), Outcome().granted(popups()->whileHere(show)));
}
}

// `updateView` calls the virtual `offerActions`, so this must run after construction; from the
// constructor it would not reach the subclass's override.
bool TerritoryBuildingTile::init() {
    if (!NewBaseTileInfo::init(false)) return false;
    requestDetail();
    updateView();
    addToParent();
    return true;
}

void TerritoryBuildingTile::onExit() {
    unscheduleUpdate();
    NewBaseTileInfo::onExit();
}

Node* TerritoryBuildingTile::getFavoriteView() { return AddFavorite::create(m_index, m_name, FavoriteSpecial, false); }

int TerritoryBuildingTile::status() const { return tile().territory.state; }
// Membership is tested first, because two empty alliance ids would otherwise count as a match.
bool TerritoryBuildingTile::isOwn() const { return player().isInAlliance() && tile().territory.allianceId == player().getAllianceId(); }
bool TerritoryBuildingTile::hasMarchHere() const { return world()->findStationed(tile().mainIndex()); }

void TerritoryBuildingTile::requestDetail() {
    // The flag handed over here is the one that makes `update` skip its work.
    WorldController::sendTileDetailReq(tile().mainIndex(),
                                       Outcome(this).raising(m_isWaiting).granted(&TerritoryBuildingTile::onDetailCallback));
}

void TerritoryBuildingTile::onDetailCallback(Object* answer) {
    const auto* result = dynamic_cast<NetResult*>(answer);
    const auto* details = result && !result->getErrorCode() ? dynamic_cast<Dictionary*>(result->getData()) : nullptr;
    // On an error or an answer of another type the menu stays as `init` drew it, and the frame
    // updates are never started.
    if (!details || !isAlive()) return;
    // A reference into the map's own record, so the new values outlive this menu.
    TerritoryTileInfo& work = tile().territory;
    take(details, "stat", work.state);
    take(details, "curDef", work.defence);
    take(details, "maxDef", work.maxDefence);
    take(details, "updateTime", work.updateTime);
    take(details, "startTime", work.startTime);
    // The speed may come under either key; if both are present, "buildingSpd" wins because it is
    // read last.
    for (const char* key : {"speed", "buildingSpd"})
        if (details->has(key)) work.buildSpeed = details->doubleForKey(key) * milliseconds;
    take(details, "resType", tile().resourceType);
    take(details, "tq", work.totalAmount);
    take(details, "territory_positive_effect", data()->territoryOnce);
    take(details, "maxSoldier", m_maxSoldier);
    take(details, "alreadySoldier", m_alreadySoldier);
    if (const Dictionary* territory = details->dictForKey("territory")) takeTerritory(territory);
    // Status, owner and soldier counts decide which buttons appear, so the whole view is rebuilt,
    // not just the defence figure.
    updateView();
    scheduleUpdate();
}

void TerritoryBuildingTile::takeTerritory(const Dictionary* territory) {
    // Cleared first, so that an answer without an owner does not leave the previous holder in
    // place for `TerritoryTile::getState`.
    AllianceAreaOwnerInfo& owner = tile().areaOwner = {};
    if (const Dictionary* row = territory->dictForKey("owner"))
        owner = {row->stringForKey("uid"), row->stringForKey("name"), row->stringForKey("allianceId"), row->stringForKey("abbr"), false,
                 row->stringForKey("pic")};
    take(territory, "allianceAbbr", tile().allianceShortName);
    take(territory, "allianceId", tile().territory.allianceId);
    take(territory, "allianceName", tile().allianceName);
    // The numbered name is set before "name" is read, so that a name of its own can replace it.
    if (territory->has("count")) m_name = lang(texts::numberedFortress, territory->stringForKey("count"));
    take(territory, "name", m_name);
}

void TerritoryBuildingTile::updateView() {
    m_nameAndAlliance->setString(m_name.empty() ? "" : nameWithAlliance(m_name, tile().allianceShortName));
    m_resourceNode->setPositionY(50);
    m_title->setVisible(true);
    showPictureIn(m_iconNode, "territory_def.png", 30);
    // Fills in the title now instead of at the next frame; the argument is not used.
    update(0);
    setButtonCount();
    offer(1, ButtonInformation, texts::territoryDetails);
    // On another server only the information button is offered.
    if (player().isInSelfServer()) offerActions();
}

void TerritoryBuildingTile::update(float) {
    if (m_isWaiting || !isAlive()) return;
    const TerritoryTileInfo& work = tile().territory;
    // The defence grows on screen between answers, but only while building. With 500 at the last
    // update, a speed of 2 and 10 time units passed, it shows 520, or 510 if that is the maximum.
    // A world time before `updateTime` counts as no growth.
    const double grown = status() == Building ? std::max(0.0, world()->getTime() - work.updateTime) * work.buildSpeed : 0;
    m_title->setString(CCCommonUtils::getResourceStr(static_cast<int>(std::min<double>(work.defence + grown, work.maxDefence))));
    m_title->setColor(status() == Building ? growingColor : status() == Standing ? WHITE : damagedColor);
}

// The order of the tests matters. A stationed march can only be recalled, even if the garrison is
// full. At 5 of 5 soldiers no action is offered, while a maximum of 0, the value before any
// answer, means that no limit applies.
void TerritoryBuildingTile::offerActions() {
    if (!isOwn()) return offerHostileActions();
    if (hasMarchHere()) return offer(4, ButtonGoHome, texts::recallFromTile);
    if (m_maxSoldier && m_alreadySoldier >= m_maxSoldier) return;
    if (status() == Building) return offer(4, ButtonBuild, texts::buildTerritory);
    status() == Damaged ? offer(4, ButtonRepair, texts::repairTerritory) : offer(4, ButtonGarrison, texts::garrisonTerritory);
}

void TerritoryBuildingTile::offerHostileActions() {
    offer(4, ButtonAttack, texts::attackTile);
    offer(5, ButtonScout, texts::scoutTile);
}

void TerritoryBuildingTile::onClickButton(Object* sender, ControlEvent) {
    // Copied into the lambdas by value, so they do not depend on this menu, which is closed below.
    const int index = tile().mainIndex();
    switch (getButtonState(sender)) {
        case ButtonScout: askIfShielded([index] { openScout(index); }); break;
        case ButtonAttack: askIfShielded([index] { world()->openMarchDeploy(index, 1); }); break;
        case ButtonGoHome: recallFrom(index); break;
        case ButtonRally: rally(); break;
        case ButtonBuild:
        case ButtonRepair:
        case ButtonGarrison:
        case ButtonMine: world()->openMarchDeploy(index, 0); break;
        // The information button ends here unless a subclass handles it: it plays the sound and
        // the menu closes.
        default: playTapSound();
    }
    closeThis();
}

void TerritoryBuildingTile::rally() {
    playTapSound();
    // Protection is tested before membership, so a protected player without an alliance sees only
    // the first hint.
    if (player().protectEndTime > world()->getTime()) return flyHintById(texts::lordIsProtected);
    player().isInAlliance() ? alliances()->openAllianceMassView(m_index) : flyHintById(texts::rallyNeedsAnAlliance);
}

// The menus for fortress, turret and mine

int TerritoryTile::getState() const {
    // Indexed by status: 4 gives 5 and 5 gives 4, the others map to themselves. The cast to
    // unsigned turns a negative status into a huge number, so it fails the range check and gives
    // 0.
    constexpr int ownStates[] = {0, 1, 2, 3, 5, 4, 6};
    if (isOwn()) return static_cast<unsigned>(status()) < std::size(ownStates) ? ownStates[status()] : 0;
    if (status() != Destroyed) return 7;
    const AllianceAreaOwnerInfo& holder = tile().areaOwner;
    // A destroyed fortress of others gives 9 if the player or the player's alliance holds it,
    // otherwise 8.
    return holder.uid == player().uid || (player().isInAlliance() && holder.allianceId == player().getAllianceId()) ? 9 : 8;
}

// The base class's actions apply only to an own fortress that is not destroyed. One that is held
// by us after its destruction can be garrisoned or left; the rest get the hostile buttons and a
// rally.
void TerritoryTile::offerActions() {
    constexpr int takenByUs = 9;
    if (getState() == takenByUs)
        return hasMarchHere() ? offer(4, ButtonGoHome, texts::recallFromTile) : offer(4, ButtonGarrison, texts::garrisonTakenTerritory);
    if (isOwn() && status() != Destroyed) return TerritoryBuildingTile::offerActions();
    offerHostileActions();
    offer(3, ButtonRally, texts::startRally);
}

int TerritoryTowerTile::getState() const {
    if (!isOwn()) return 3;
    return status() == Building ? 1 : status() == Standing ? 0 : status() == Damaged ? 2 : 4;
}

int TerritoryResourceTile::getState() const {
    // Indexed by status; a value outside the table, such as -1 or 7, gives 5.
    constexpr int ownStates[] = {1, 0, 5, 2, 2, 5, 3};
    if (!isOwn()) return 4;
    return static_cast<unsigned>(status()) < std::size(ownStates) ? ownStates[status()] : 5;
}

// Does not call the base class, so a foreign mine offers neither attack nor scouting, and the
// soldier limit is not applied to an own one.
void TerritoryResourceTile::offerActions() {
    offer(5, ButtonProfile, texts::showProfile);
    if (!isOwn()) return;
    if (hasMarchHere()) return offer(4, ButtonGoHome, texts::recallFromTile);
    status() == Building ? offer(4, ButtonBuild, texts::buildTerritory) : offer(4, ButtonMine, texts::gatherInTerritory);
}

// Handles the profile and information buttons itself. Other buttons go to the base class, which
// closes the menu too, hence the return before `closeThis`.
void TerritoryResourceTile::onClickButton(Object* sender, ControlEvent event) {
    const TileButtonState state = getButtonState(sender);
    if (state == ButtonProfile && isOwn())
        popups()->openPage(AllianceInfoPopupView::create(player().allianceInfo));
    else if (state == ButtonProfile)
        showAlliance(tile().allianceName);
    else if (state == ButtonInformation && hasMarchHere() && status() != Building)
        popups()->addPopupView(TerritoryResourceDetailView::create(tile()));
    else if (state == ButtonInformation)
        popups()->addPopupView(TerritoryResourceInfoView::create(tile()));
    else
        return TerritoryBuildingTile::onClickButton(sender, event);
    closeThis();
}

}
