/*
 * Checks the arithmetic of the world map: tile indices, the diamond of black land around tile
 * (501, 1000), the points where a march's path bends or stops, the server clock and the area
 * closed to beginners. Most of it calls static functions of WorldController with tiles or indices
 * and compares the result with numbers worked out by hand. The tests of the clock and the
 * beginners' area need the engine's stage and clear the shared controllers afterwards.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

int at(float x, float y) { return WorldController::getIndexByPoint({x, y}); }

TEST(WorldTiles, HaveAnIndexOnTheMapOnly) {
    // An index is y * 1001 + x, so (501, 1000) gives 1000 * 1001 + 501 = 1001501. Columns run from
    // 1 to 1001 and tiles off the map give 0, which is why 0 can stand for no tile.
    const struct {
        Point tile;
        int index;
    } cases[] = {{{501, 1000}, 1001501}, {{1, 1}, 1002}, {{1002, 5}, 0}, {{0, 5}, 0}, {{5, 2002}, 0}, {{0, 1}, 0}};
    for (const auto& each : cases) {
        EXPECT_EQ(WorldController::getIndexByPoint(each.tile), each.index) << each.tile.x << "," << each.tile.y;
        if (each.index) {
            EXPECT_EQ(WorldController::getPointByIndex(static_cast<unsigned>(each.index)), each.tile);
        }
    }
    // Indices that belong to no tile lead to (1, 1). The highest one still converted is 2001 *
    // 1001 = 2003001, although its column 0 has no index of its own.
    EXPECT_EQ(WorldController::getPointByIndex(0), Point(1, 1));
    EXPECT_EQ(WorldController::getPointByIndex(2003001), Point(0, 2001));
    EXPECT_EQ(WorldController::getPointByIndex(2003002), Point(1, 1));
}

TEST(WorldTiles, LeadMarchesOverTheBlackLand) {
    // The black land reaches 52 tiles from (501, 1000), counting columns and rows together. Along
    // row 1000 it therefore spans 501 - 52 = 449 to 501 + 52 = 553. An end that lies inside is
    // itself the first or last tile.
    const struct {
        const char* way;
        int from, to;
        /// The path's first and last tile in the black land; 0 and 0 if the path goes around it.
        int enter, leave;
    } cases[] = {
        {"inside", at(500, 1000), at(505, 1003), at(500, 1000), at(505, 1003)},
        {"straight through", at(400, 1000), at(600, 1000), at(449, 1000), at(553, 1000)},
        {"and back", at(600, 1000), at(400, 1000), at(553, 1000), at(449, 1000)},
        {"upwards", at(501, 1100), at(501, 900), at(501, 1052), at(501, 948)},
        {"into it", at(400, 1000), at(501, 1000), at(449, 1000), at(501, 1000)},
        {"out of it", at(501, 1000), at(501, 1200), at(501, 1000), at(501, 1052)},
        {"past a corner", at(440, 1000), at(501, 930), 0, 0},
        {"far away", at(10, 10), at(90, 40), 0, 0},
    };
    for (const auto& each : cases) {
        // Starting at -1 shows that the function writes both values even when the path misses the
        // land, where 0 is expected.
        int enter = -1, leave = -1;
        EXPECT_EQ(WorldController::CheckInBlackLand(each.from, each.to, enter, leave), each.enter ? 1 : 0) << each.way;
        EXPECT_EQ(enter, each.enter) << each.way;
        EXPECT_EQ(leave, each.leave) << each.way;
    }
}

TEST(WorldTiles, RoutesHaveOneSectionForEachGround) {
    constexpr struct {
        const char* route;
        Point from, to;
        unsigned sections;
    } cases[] = {
        {"around the relic area", {400, 1060}, {440, 1100}, 1},
        {"through its middle row", {400, 1000}, {600, 1000}, 3},
        {"through its middle column", {501, 1100}, {501, 900}, 3},
        {"into it through a corner", {400, 1000}, {501, 1000}, 2},
        {"beside the middle row", {400, 1004}, {600, 1004}, 3},
        {"from a corner", {553, 1000}, {400, 1000}, 2},
        {"from a side", {541, 1012}, {400, 1000}, 2},
    };
    // A tile is 128 wide and 72 high in the view. Rows count downwards while the view's y grows
    // upwards, so y is subtracted from 2002 * 72 = 144144.
    const auto viewPoint = [](Point tile) { return Point(tile.x * 128, 144144 - tile.y * 72); };
    for (const auto& each : cases) {
        const auto way = WorldController::getCrossPointAtRelicGround(viewPoint(each.from), viewPoint(each.to));
        // A path of n sections has n + 1 points, both ends included. Starting on the border, as
        // from (541, 1012) with 40 + 12 = 52, adds no section before the area.
        EXPECT_EQ(way.size(), each.sections + 1) << each.route;
    }
}

TEST(WorldTiles, APathBendsAtTheRelicAndStopsAtACity) {
    const Point middle(501 * 128, 144144 - 1000 * 72);
    const auto way = WorldController::getCrossPointAtRelicGround({middle.x - 20000, middle.y + 10}, {middle.x + 20000, middle.y + 10});
    ASSERT_EQ(way.size(), 4u);
    // The area's half width is 52 * 128 = 6656. The path runs 10 above the middle, where the
    // slanting edge has come in by about 10 * 128 / 72 = 18, leaving some 6638.
    EXPECT_NEAR(way[1].x, middle.x - 6639, 2);
    EXPECT_NEAR(way[2].x, middle.x + 6639, 2);

    MarchInfo march;
    march.sp = 10 + 102 * 1001;
    march.dp = 90 + 100 * 1001;
    EXPECT_NEAR(WorldController::getCrossPointAtCity(march, 0).x, 90 * 128 - 251, 3);
    march.tType = ThroneSeatTile;
    EXPECT_NEAR(WorldController::getCrossPointAtCity(march, 0).x, 90 * 128 - 501, 3);
    march.sType = MarchInfo::Back;
    EXPECT_NEAR(WorldController::getCrossPointAtCity(march, 1).x, 10 * 128 + 251, 3) << "a march on its way back stops at its origin";
    // With origin and target side by side there is no room to stop before the city, and (-1, -1)
    // stands for no such point.
    march.sp = march.dp + 1;
    EXPECT_EQ(WorldController::getCrossPointAtCity(march, 1), Point(-1, -1));
}

struct WorldClock : engine::Stage {
    // Both objects are shared by the whole process, so without this a test would pass its clock
    // and settings on to the next one.
    ~WorldClock() override {
        WorldController::purgeData();
        GlobalData::purgeData();
    }
};

TEST_F(WorldClock, RunsInSecondsWhateverTheServersUnit) {
    WorldController* world = WorldController::getInstance();
    // The same moment is given in seconds and in milliseconds, and both must read as seconds.
    for (const double told : {1700000000.0, 1700000000000.0}) {
        world->resetTime(told);
        EXPECT_EQ(world->getTime(), 1700000000);
        engine::clock::advance(90);
        EXPECT_EQ(world->getTime(), 1700000090);
    }
}

TEST_F(WorldClock, BeginnersKeepAwayFromTheMiddle) {
    std::string& setting = data()->worldConfig.city;
    // Without a complete pair of numbers the whole map is closed, even tile (3, 3) far from the
    // middle.
    for (const char* unset : {"", "20"}) {
        setting = unset;
        EXPECT_TRUE(WorldController::isInFresherForbidenArea(at(3, 3))) << unset;
    }
    // The area reaches 20 columns and 10 rows from (501, 1000), borders included: (521, 990) is
    // still inside, column 522 and row 1011 are not.
    setting = "20;10|5;5";
    EXPECT_TRUE(WorldController::isInFresherForbidenArea(at(521, 990)));
    EXPECT_FALSE(WorldController::isInFresherForbidenArea(at(522, 1000)));
    EXPECT_FALSE(WorldController::isInFresherForbidenArea(at(501, 1011)));
}

}
}
