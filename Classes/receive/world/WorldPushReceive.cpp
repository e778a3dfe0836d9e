/*
 * Turns a pushed message about the world map into calls of the handlers for its event.
 * handleResponse looks the message's type up in a table, checks the kingdom, and runs one
 * function, which decodes the protobuf data into Dictionary rows and passes them on. Nothing is
 * kept here between messages; the player's own data is only read, to tell the home kingdom from
 * others.
 */
#include "Classes/receive/world/WorldPushReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/operations.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/alliance/AlliancePushes.h"
#include "Classes/receive/world/MarchPushes.h"
#include "Classes/receive/world/OwnCityPushes.h"
#include "Classes/receive/world/TilePushes.h"
#include "DseWorldPush.pb.h"

namespace game {

static ReplyEntry<DseWorldPush> s_entry(&WorldPushReceive::handleResponse);

namespace {
using Push = DseWorldPush;

const PlayerInfo& player() { return data()->playerInfo; }

/// Returns the kingdom that a message is about. A message without a kingdom number is about the player's own.
int kingdomOf(const Push& push) { return push.serverid() ? push.serverid() : player().serverId; }

// Creates a new row on each call, so keys that an event adds afterwards, such as "prt" or
// "reward", do not leak into the row of another march.
Dictionary* marchOf(const ExWorldMarch& march) {
    Dictionary* row = Dictionary::create();
    ReceiveUtil::parseMarchInfo(march, row);
    return row;
}

// Notifications about the player's marches and visible marches of others

void marchChanged(const Push& push) {
    for (const ExWorldMarch& march : push.march()) {
        Dictionary* row = marchOf(march);
        // The server adds the tile of the attacker's city if the march has ended the protection of this city.
        if (push.has_worldpoint()) fill(row, {{"prt", 1}});
        WorldMarchPush::handleResponse(row);
    }
}

void marchSpedUp(const Push& push) {
    for (const ExWorldMarch& march : push.march()) WorldMarchSpeedUpPush::handleResponse(marchOf(march));
}

void marchRecalled(const Push& push) {
    for (const ExWorldMarch& march : push.march()) WorldMarchCancelPush::handleResponse(marchOf(march));
}

// Adds what a victory and a defeat have in common. "lifecnt" is present only if the fight has a
// monster, so a handler can tell a monster with 0 left from a fight without one.
void fillFight(const ExFightResult& fight, Dictionary* row) {
    fill(row, {{"fight", fight.hasbattle()}});
    if (fight.monrst().monsterid()) fill(row, {{"lifecnt", fight.monrst().lifecnt()}});
}

void marchWon(const Push& push) {
    const ExFightResult& fight = push.fightrst();
    for (const ExWorldMarch& march : push.march()) {
        Dictionary* row = marchOf(march);
        fillFight(fight, row);
        if (fight.monrst().monsterid()) fill(row, {{"mId", fight.monrst().monsterid()}});
        if (const int fireTime = march.tarpt().city().firetime()) fill(row, {{"ft", fireTime}});
        // Created inside the loop, so each march's row gets a list of its own, although all of
        // them are decoded from the same reward.
        Array* rewards = Array::create();
        ReceiveUtil::parseRewardInfo(fight.reward(), rewards);
        fill(row, {{"reward", rewards}});
        WorldMarchWinPush::handleResponse(row);
    }
}

void marchLost(const Push& push) {
    for (const ExWorldMarch& march : push.march()) {
        Dictionary* row = marchOf(march);
        fillFight(push.fightrst(), row);
        WorldMarchLosePush::handleResponse(row);
    }
}

// Notifications about alliance wars and hostile marches

void rallySpedUp(const Push& push) {
    // Uses the first march only. The check is needed because march(0) must not be read from an
    // empty list.
    if (push.march_size()) PushAllianceMarchSpd::handleResponse(marchOf(push.march(0)));
}

void warCountChanged(const Push& push) { PushAllianceNum::handleResponse(rowOf({{"n", push.curalnfightcnt()}})); }

void enemiesSeen(const Push& push) {
    for (const ExWatchtower& enemy : push.tower()) {
        // Marches to the throne go to the watchtower only if their group is Stranger. Marches to
        // other targets pass whatever their group.
        if (enemy.march().tartype() == ThroneSeatTile && enemy.march().matchgroup() != MarchInfo::Stranger) continue;
        Dictionary* row = Dictionary::create();
        ReceiveUtil::parseEnemyInfo(enemy, row);
        watchtower()->pushEnemyData(row);
    }
}

// Notifications about tiles

void cityMoved(const Push& push) {
    // One move becomes two calls: "t" 0 with the old tile, then "t" 1 with the new one. A move
    // from tile 1200 to 3400 sends "i" 1200 first and 3400 second; only the second carries the
    // alliance, protection and level.
    const ExWorldPoint& tile = push.newcitypoint();
    const std::string& owner = tile.user().nickname();
    const int kingdom = kingdomOf(push);
    WorldTeleportPush::handleResponse(
        rowOf({{"params", rowOf({{"t", 0}, {"server", kingdom}, {"i", push.oldcitypoint()}, {"o", owner}})}}));
    WorldTeleportPush::handleResponse(rowOf({{"params", rowOf({{"t", 1},
                                                               {"server", kingdom},
                                                               {"i", tile.gridid()},
                                                               {"o", owner},
                                                               {"allianceId", tile.user().allianceid()},
                                                               {"time", tile.city().protectendtime()},
                                                               {"l", tile.city().citylv()}})}}));
}

void tileChanged(const Push& push) {
    // Compares with currentServerId, not the home kingdom. With home 5 and currentServerId 7, a
    // change in kingdom 7 passes and one in kingdom 5 is dropped.
    if (kingdomOf(push) != player().currentServerId) return;
    Dictionary* tile = rowOf({{"pt", push.worldpoint().city().protectendtime()}});
    ReceiveUtil::parseCityInfo(push.worldpoint(), tile);
    WorldProtectUpdatePush::handleResponse(rowOf({{"params", tile}}));
}

void cityDestroyed(const Push&) { WorldCrashPush::handleResponse(nullptr); }

void gatheringSpeedChanged(const Push& push) {
    // The id comes from the march and the resource values from the tile, so a message without a
    // march cannot be assigned and is ignored.
    if (!push.march_size()) return;
    Dictionary* mine = rowOf({{"uuid", push.march(0).id()}});
    ReceiveUtil::parseResInfo(push.worldpoint().res(), mine);
    ResourceSpeedPush::handleResponse(mine);
}

void staminaChanged(const Push& push) {
    // Zero, which is also how an unset number reads, leaves the stamina as it is.
    if (push.energy().energy() > 0) world()->resetStaime(push.energy().energy(), push.energy().lastenergytime());
}
}

void WorldPushReceive::handleResponse(const DseWorldPush& push) {
    static const std::map<int, void (*)(const Push&)> events = {
        {op::worldNews::MarchChanged, &marchChanged},
        {op::worldNews::MarchSpedUp, &marchSpedUp},
        {op::worldNews::MarchRecalled, &marchRecalled},
        {op::worldNews::MarchWon, &marchWon},
        {op::worldNews::MarchLost, &marchLost},
        {op::worldNews::RallySpedUp, &rallySpedUp},
        {op::worldNews::WarCountChanged, &warCountChanged},
        {op::worldNews::EnemiesSeen, &enemiesSeen},
        {op::worldNews::CityMoved, &cityMoved},
        {op::worldNews::TileChanged, &tileChanged},
        {op::worldNews::CityDestroyed, &cityDestroyed},
        {op::worldNews::GatheringSpeedChanged, &gatheringSpeedChanged},
        {op::worldNews::StaminaChanged, &staminaChanged},
    };
    const auto event = events.find(push.type());
    // An unknown type is ignored, so the server may send new events to a client that lacks them.
    if (event == events.end()) return;
    // From other kingdoms, only changes of their tiles matter. Notifications about the player's own kingdom always do.
    const bool isOfTile = push.type() == op::worldNews::CityMoved || push.type() == op::worldNews::TileChanged;
    // Example with home kingdom 5: a message with serverid 7 runs cityMoved but not marchChanged,
    // and one with serverid 0 counts as 5 and runs either. tileChanged then applies its own check.
    if (isOfTile || kingdomOf(push) == player().serverId) event->second(push);
}

}
