#include "Classes/model/rules/buildings.h"
#include "Classes/model/store/ItemIds.h"
#include "server/PlayerState.h"
#include "server/Tables.h"
#include "server/world/Land.h"
#include "server/worldTime.h"

namespace server {

namespace {
struct Place {
    int type, plot, level;
};

/// A new player's buildings. The tutorial collects wood from the sawmill (the last one).
constexpr Place firstPlaces[] = {{400000, 0, 1}, {419000, 1, 1}, {417000, 2, 1}, {415000, 101, 1}};

constexpr Place places[] = {
    {400000, 0, 5},   {419000, 1, 5},   {417000, 2, 3},   {423000, 6, 5},   {404000, 5, 4},   {424000, 8, 3},   {425000, 9, 4},
    {403000, 13, 4},  {412000, 10, 2},  {427000, 14, 3},  {402000, 15, 3},  {407000, 16, 4},  {413000, 100, 5}, {415000, 101, 5},
    {413000, 102, 4}, {415000, 103, 3}, {414000, 104, 4}, {411000, 105, 4}, {414000, 106, 3}, {413000, 107, 2},
};

/// The sample player's items: their ids and how many of each he has.
constexpr std::pair<int, int> belongings[] = {
    {200201, 20}, {200202, 10}, {200203, 5}, {200211, 6}, {200212, 3}, {200221, 4}, {200301, 20}, {200302, 5},
    {200311, 20}, {200312, 5},  {200321, 5}, {200331, 5}, {200021, 1}, {200026, 1}, {200027, 3},  {200028, 3},
    {200029, 1},  {200032, 2},  {200381, 5}, {200401, 1}, {200501, 2}, {200002, 1}, {200100, 1},
};

/// The sample player's soldiers: the ids of their kinds and how many of each he has.
constexpr std::pair<int, int> soldiers[] = {{107000, 600}, {107001, 200}, {107100, 150}, {107200, 300}, {107201, 80}};

/// Queue ids and types. The builders' ids are fixed in the protocol; each other type of job has one queue.
constexpr std::pair<int, int> queues[] = {{20000, 0}, {20101, 1}, {20102, 2}, {20103, 3}, {20104, 4}, {20105, 5}, {20106, 6}, {20109, 9}};

void addBuilding(PlayerState& player, const Place& place) {
    const int id = int(player.buildings.size()) + 1;
    ExBuilding& building = player.buildings[id];
    building.set_id(id);
    building.set_type(place.type);
    building.set_pos(place.plot);
    building.set_level(place.level);
    building.set_producerestime(worldTime());
    // Buildings outside the walls start with a part of their store filled, ready to be collected.
    if (place.plot >= rules::firstOuterPlot) building.set_store(int(tables::row("building", place.type + place.level).number("para2") / 4));
}

void addQueues(PlayerState& player) {
    for (const auto& [queueId, type] : queues) {
        ExQueue& queue = player.queues[queueId];
        queue.set_id(queueId);
        queue.set_type(type);
    }
    // The second team of builders must be rented. An end time in the past means that the rent is over.
    ExQueue& rented = player.queues[21000];
    rented.set_id(21000);
    rented.set_endtm(1);
}
}

PlayerState newPlayer(const std::string& uid, const std::string& openId) {
    PlayerState player;
    player.uid = uid;
    player.openId = openId;
    player.name = "Lord" + uid;
    player.gridId = Land::settlers;
    player.gold = 300;
    player.resources = {5000, 5000, 0, 0, 0};
    player.fedUntil = worldTime();
    player.energy = 100;
    // The portrait with which every player starts has two ids.
    player.ownedPortraits = {0, 1};
    // The tutorial asks for no name, and a new player cannot pay for one.
    player.items[game::itemIds::rename] = 1;
    for (const Place& place : firstPlaces) addBuilding(player, place);
    addQueues(player);
    for (const int setting : {1, 2, 3, 5, 6, 7, 8, 9}) player.pushSettings[setting] = 1;
    return player;
}

PlayerState samplePlayer(const std::string& uid, const std::string& openId) {
    PlayerState player = newPlayer(uid, openId);
    player.name = "Rowan";
    player.reachLevel(5);
    player.exp = 120;
    player.guideStep = 3079999;
    player.gold = 5000;
    player.resources = {60000, 55000, 20000, 5000, 1000};
    player.energy = 80;
    player.openedPlots = {105, 106, 107, 108, 109};
    player.buildings.clear();
    for (const Place& place : places) addBuilding(player, place);
    for (const auto& [item, count] : belongings) player.items[item] = count;
    for (const auto& [kind, count] : soldiers) {
        ExArmy& army = player.army[kind];
        army.set_id(kind);
        army.set_level(int(tables::row("arms", kind).number("level")));
        army.set_free(count);
    }
    return player;
}

}
