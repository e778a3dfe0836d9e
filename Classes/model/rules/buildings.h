#pragma once

// Facts about each type of building: its place, its product and its kind of work. Building types are those of `FunBuildType`.

#include <algorithm>
#include <iterator>
#include <utility>

#include "Classes/model/city/cityTypes.h"

namespace rules {

/// Plots from this number on are outside the wall.
constexpr int firstOuterPlot = 100;

/// The building types that the player can choose for a free plot outside and inside the wall.
inline constexpr int outerBuildings[] = {game::FUN_BUILD_WOOD, game::FUN_BUILD_FOOD, game::FUN_BUILD_HOSPITAL, game::FUN_BUILD_IRON};
inline constexpr int innerBuildings[] = {game::FUN_BUILD_BARRACKS,     game::FUN_BUILD_STABLE,    game::FUN_BUILD_COLLEGE,
                                         game::FUN_BUILD_SIEGE_YARD,   game::FUN_BUILD_WAREHOUSE, game::FUN_BUILD_ARCHERY_RANGE,
                                         game::FUN_BUILD_DRILL_GROUND, game::FUN_BUILD_WELL,      game::FUN_BUILD_EMBASSY,
                                         game::FUN_BUILD_HALL_OF_WAR,  game::FUN_BUILD_STONE};

inline bool isOuter(int buildingType) {
    return std::find(std::begin(outerBuildings), std::end(outerBuildings), buildingType) != std::end(outerBuildings);
}

/// The building types that have a plot of their own, with this plot.
inline constexpr std::pair<int, int> ownPlots[] = {{game::FUN_BUILD_CASTLE, 0}, {game::FUN_BUILD_WALL, 1},  {game::FUN_BUILD_WATCHTOWER, 2},
                                                   {game::FUN_BUILD_TURRET, 3}, {game::FUN_BUILD_FORGE, 7}, {game::FUN_BUILD_WORKSHOP, 12}};

/// Returns the building type's own plot; -1 if there is none.
constexpr int ownPlotOf(int buildingType) {
    for (const auto& [type, plot] : ownPlots)
        if (type == buildingType) return plot;
    return -1;
}

/// Returns the code of the resource that a building type produces; -1 if there is none.
constexpr int resourceOf(int buildingType) {
    switch (buildingType) {
        case game::FUN_BUILD_WOOD: return 0;
        case game::FUN_BUILD_FOOD: return 1;
        case game::FUN_BUILD_IRON: return 2;
        case game::FUN_BUILD_STONE: return 3;
        default: return -1;
    }
}

/// Returns n if the column "para<n>" of the table "building" has the amount of this resource that a warehouse protects; 0 if it protects
/// none.
constexpr int safeColumn(int resource) {
    switch (resource) {
        case 0: return 1;
        case 1: return 4;
        case 2: return 3;
        case 3: return 2;
        default: return 0;
    }
}

/// Returns the `QueueType` of the work in a building of this type, such as training; -1 if there is none.
constexpr int queueIn(int buildingType) {
    switch (buildingType) {
        case game::FUN_BUILD_BARRACKS: return game::QUEUE_INFANTRY;
        case game::FUN_BUILD_STABLE: return game::QUEUE_CAVALRY;
        case game::FUN_BUILD_ARCHERY_RANGE: return game::QUEUE_ARCHERS;
        case game::FUN_BUILD_SIEGE_YARD: return game::QUEUE_SIEGE_ENGINES;
        case game::FUN_BUILD_WALL: return game::QUEUE_TRAPS;
        case game::FUN_BUILD_HOSPITAL: return game::QUEUE_HEALING;
        case game::FUN_BUILD_COLLEGE: return game::QUEUE_RESEARCH;
        case game::FUN_BUILD_FORGE: return game::QUEUE_FORGE;
        case game::FUN_BUILD_WORKSHOP: return game::QUEUE_WORKSHOP;
        default: return -1;
    }
}

/// Returns whether work in this queue prevents an upgrade of its building. The wall can be upgraded while it builds traps.
constexpr bool blocksUpgrade(int queueType) { return queueType > 0 && queueType != game::QUEUE_TRAPS; }

/// Returns the special kind of speed-up items ("type2" in the table "goods") for a queue; 0 if there is none.
constexpr int speedUpKind(int queueType) {
    switch (queueType) {
        case game::QUEUE_INFANTRY:
        case game::QUEUE_CAVALRY:
        case game::QUEUE_ARCHERS:
        case game::QUEUE_SIEGE_ENGINES: return 3;
        case game::QUEUE_HEALING: return 4;
        case game::QUEUE_TRAPS: return 5;
        case game::QUEUE_RESEARCH: return 6;
        case game::QUEUE_BUILDING: return 7;
        case game::QUEUE_FORGE: return 8;
        default: return 0;
    }
}

/// Returns whether speed-up items of the kind `itemKind` shorten jobs in queues whose kind is `queueKind`, see `speedUpKind`.
constexpr bool speedsUp(int itemKind, int queueKind) {
    constexpr int everyQueue = 1;
    return itemKind == everyQueue || itemKind == queueKind;
}

}
