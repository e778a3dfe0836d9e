#pragma once

// The numbers of the city's buildings and queues. The game and the local server both read them from here.

namespace game {

/// The types of buildings; a building on plot p has the id type × 1000 + p.
enum FunBuildType {
    FUN_BUILD_MAIN = 400000,
    FUN_BUILD_DRILL = 402000,
    FUN_BUILD_SCIENE = 403000,
    FUN_BUILD_WAREHOUSE = 404000,
    FUN_BUILD_MARKET = 405000,
    FUN_BUILD_WISHING = 407000,
    FUN_BUILD_HOSPITAL = 411000,
    FUN_BUILD_STONE = 412000,
    FUN_BUILD_FOOD = 413000,
    FUN_BUILD_IRON = 414000,
    FUN_BUILD_WOOD = 415000,
    FUN_BUILD_WATCHTOWER = 417000,
    FUN_BUILD_WALL = 419000,
    FUN_BUILD_BARRACK1 = 423000,
    FUN_BUILD_BARRACK2 = 424000,
    FUN_BUILD_BARRACK3 = 425000,
    FUN_BUILD_BARRACK4 = 426000,
    FUN_BUILD_FORGE = 429000,
    FUN_BUILD_MATE = 430000,
};

/// What a timed queue works on.
enum QueueType {
    TYPE_BUILDING = 0,
    TYPE_FORCE = 1,
    TYPE_RIDE_SOLDIER = 2,
    TYPE_BOW_SOLDIER = 3,
    TYPE_CAR_SOLDIER = 4,
    TYPE_FORT = 5,
    TYPE_HOSPITAL = 6,
    TYPE_AFFAIR = 7,
    TYPE_MARCH = 8,
    TYPE_SCIENCE = 9,
    TYPE_AFFAIR2 = 10,
    TYPE_FORGE = 11,
    TYPE_MATE = 12,
    TYPE_MARCH_COLLECT = 13,
    TYPE_MARCH_ASSIST = 15,
    TYPE_MARCH_RALLY = 16,
    TYPE_MARCH_STATION = 17,
    TYPE_NONE = 20,
};

}
