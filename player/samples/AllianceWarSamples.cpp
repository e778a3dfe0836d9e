/*
 * Registers the alliance war views with made-up wars, so that they can be opened without a real
 * one. The entries at the end call `sampleWar`, directly or through `siege` and
 * `rallyWithAllyUnfolded`, which change the finished object. The wars take the player's name and
 * army kinds from the global data and their times from the present moment, so that data must be
 * filled before a view is created.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/popup/alliance/war/AllianceWarDetailPopupView.h"
#include "Classes/view/popup/alliance/war/AllianceWarDetailView.h"
#include "Classes/view/popup/alliance/war/AllianceWarRows.h"
#include "Classes/view/popup/alliance/war/AllianceWarView.h"
#include "Classes/view/popup/alliance/war/warScreens.h"
#include "player/samples/sampleWar.h"

namespace game {

// Builds either a rally of the player with an ally, or a single attack by another lord whose
// target is reinforced by that ally.
AllianceTeamInfo* sampleWar(bool isOwnRally) {
    // Makes the row of one marching army. Each set out 30 seconds ago, so one that arrives in 90
    // seconds has covered 30 of 120 seconds, a quarter of its way.
    const auto march = [](const std::string& uid, const std::string& name, int id, int arrival) {
        Array* soldiers = Array::create();
        // Takes the first three kinds at most: 3 × 400 soldiers give the 1200 of `totalTroops`.
        // With fewer kinds in the list, the rows add up to less.
        for (const auto& [armyId, kind] : data()->armyList)
            if (soldiers->count() < 3) soldiers->addObject(rowOf({{"armyId", armyId}, {"count", 400}}));
        return rowOf({{"uid", uid},
                      {"name", name},
                      {"uuid", id},
                      {"totalTroops", 1200},
                      {"startTime", now() - 30},
                      {"arrivalTime", arrival},
                      {"soldiers", soldiers}});
    };
    const std::string uid = isOwnRally ? data()->playerInfo.uid : "2", name = isOwnRally ? data()->playerInfo.name : "Morwen";
    Array *members = Array::create(), *guards = Array::create();
    // The leader comes first and the ally second; `rallyWithAllyUnfolded` relies on this order. In
    // a single attack, the ally goes to the guards instead, and `members` has one row.
    members->addObject(march(uid, name, 1, now() + 600));
    (isOwnRally ? members : guards)->addObject(march("1", "Aldric", 2, now() + 90));
    AllianceTeamInfo* war = AllianceTeamInfo::create();
    // The numbers fit together: two marches of 1200 make 2400 soldiers, and `marchTime` equals the
    // leader's arrival in 600 seconds. Only a rally has a time to wait for.
    war->parseInfo(rowOf({{"uuid", 1},
                          {"teamId", isOwnRally ? "1" : ""},
                          {"mySide", isOwnRally},
                          {"attackUid", uid},
                          {"attackName", name},
                          {"attackAAbbr", "IRO"},
                          {"attackId", WorldController::getIndexByPoint({301, 302})},
                          {"targetUid", "3"},
                          {"targetName", "Brannoc"},
                          {"targetAAbbr", "RED"},
                          {"targetId", WorldController::getIndexByPoint({310, 305})},
                          {"targetCityLevel", 6},
                          {"createTime", now() - 100},
                          {"waitTime", isOwnRally ? now() + 200 : 0},
                          {"marchTime", now() + 600},
                          {"currSoldiers", 2400},
                          {"maxSoldiers", 11000},
                          {"reinforceMax", 5000},
                          {"member", members},
                          {"reinforce", guards}}));
    return war;
}

namespace {
AllianceTeamInfo* siege() {
    // Starts from the player's rally and sets the territory's fields after `parseInfo`, reusing
    // the target's names and the march time.
    AllianceTeamInfo* war = sampleWar(true);
    war->battleType = AllianceTeamInfo::Attack;
    war->territoryFlag = "true";
    war->territoryStat = warScreens::besieged;
    war->territoryCrashTime = war->marchTime;
    war->territoryAlAbbr = war->targetAAbbr;
    war->territoryName = war->targetName;
    return war;
}

AllianceTeamInfo* rallyWithAllyUnfolded() {
    AllianceTeamInfo* war = sampleWar(true);
    // Index 1 is the ally, which exists only because the war is built as a rally.
    war->member[1]->open = true;
    return war;
}

constexpr bool dialog = true;
// The functions build a new war when they are called, not when the entries are constructed, so the
// global data is not read during static initialization and the times count from the call.
const ViewEntry<AllianceWarCell> s_cells[] = {
    {"AllianceWarCell", [] { return AllianceWarCell::create(sampleWar(true)); }, dialog},
    {"AllianceWarCellSingle", [] { return AllianceWarCell::create(sampleWar(false)); }, dialog},
    {"AllianceWarCellSiege", [] { return AllianceWarCell::create(siege()); }, dialog},
};
const ViewEntry<AllianceWarViewCell> s_attack(
    "AllianceWarViewCell", [] { return AllianceWarViewCell::create(sampleWar(true)); }, dialog);
const ViewEntry<AllianceWarViewGatherCell> s_rally(
    "AllianceWarViewGatherCell", [] { return AllianceWarViewGatherCell::create(sampleWar(true)); }, dialog);
const ViewEntry<AllianceWarDetailView> s_detail("AllianceWarDetailView",
                                                [] { return AllianceWarDetailView::create(rallyWithAllyUnfolded()); });
const ViewEntry<AllianceWarDetailPopupView> s_detailPopup("AllianceWarDetailPopupView", [] {
    return AllianceWarDetailPopupView::create(rallyWithAllyUnfolded(), false);
});
}

}
