/*
 * Builds small tutorial tables at run time and plays them in the sample city. The parameterized
 * test turns a list of steps into a chain of rows, starts the chain by hand and follows the
 * pointer to the last row. The other three tests let finished buildings open the lessons, through
 * rows whose para1 is the building's type plus its new level. In both styles the table is replaced
 * after the city has been entered and before the lesson is due.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "tests/game/quests/GuidedStage.h"
#include "tests/support/Tables.h"

// Tests of tutorial lessons that the sample tutorial does not contain.

namespace game {
namespace {

// A lesson that needs one of these gets a single piece, so a count of 0 afterwards proves that the
// lesson used it.
constexpr int welcomeChest = 200590, marchSpeedUp = 200261, sackOfFood = 200311;

// One case of the parameterized test. The name becomes part of the test's name, so GoogleTest
// needs it to be unique and made of letters, digits or underscores.
struct LessonCase {
    const char* name;
    /// Id of the first step. It matters for lessons on the map, which looks for monsters and fields only during steps with certain ids.
    int firstStep;
    /// A step is the code of the area to tap, or else the attributes of the step's row in the tutorial's table.
    std::vector<std::string> steps;
    /// Id of the item that the lesson uses up; 0 for none.
    int item = 0;
    int firstScene = SCENE_ID_CITY;
};

const LessonCase lessons[] = {
    {"Gathering",
     3070933,
     {"UI_world_go", "WL_food", "WR_attack", "ED_quick", "ED_attack", "WB_speedup", "SU_1142", "SU_out", "UI_world_back"},
     marchSpeedUp},
    {"Monster", 3070311, {"UI_world_go", "WL_monster", "WBU_monster_attack", "ED_attack", "UI_world_back"}},
    {"Skill", 3090000, {"UI_leader", "LE_talent", "TA_tag2", "TA_600500", "TA_study"}},
    {"Research",
     3090000,
     {"MC_403000_403000", "BU_403000_science", "SC1_229991", "SC1_229990", "SC2_700100", "SC3_700100_research", "SC2_out"}},
    {"Chest", 3090000, {"UI_goods", "GD_use", R"(area="GD_reward")", "GD_out"}, welcomeChest},
    {"LackOfFood", 3090000, {"MC_417000_417000", "BU_417000_up", "UF_resource", "RL_use_1119", "RL_out"}, sackOfFood},
    {"Quests", 3090000, {"UI_achievement", "AC_go", "UI_target"}},
    {"Reinforcements", 3090000, {"UI_world_go", R"(lag="2")", R"(cartoon="songbing1")", "UI_world_back"}},
    {"Harvest", 3090000, {R"(cartoon="fengshou1")"}},
    {"Siege",
     3090000,
     {R"(cartoon="begin1")", R"(cartoon="begin2")", R"(explanation="3070710")", "MC_400000_400000"},
     0,
     SCENE_ID_TUTORIAL_SIEGE},
};

struct Lesson : GuidedStage, testing::WithParamInterface<LessonCase> {
    /// Loads the lesson's steps and a last step, which only a completed lesson reaches. Returns the id of the last step.
    static std::string useSteps(const LessonCase& lesson) {
        std::string rows;
        int id = lesson.firstStep;
        // Chest, for example, has four steps from 3090000 on: rows 3090000 to 3090003 name their
        // successors, and id leaves the loop as 3090004, the end row.
        for (const std::string& step : lesson.steps) {
            // An equals sign marks raw attributes, which are taken as they are. A bare code such
            // as UI_goods also gets enforce and arrow, so a step that must do without them has to
            // be written as attributes.
            const std::string attributes = step.find('=') == std::string::npos ? R"(enforce="1" arrow="2" area=")" + step + '"' : step;
            rows += "<row id=\"" + std::to_string(id) + "\" next=\"" + std::to_string(id + 1) + "\" " + attributes + "/>";
            ++id;
        }
        useTable("guide", rows + "<row id=\"" + std::to_string(id) + R"(" plot="3080001"/>)");
        return std::to_string(id);
    }
};

TEST_P(Lesson, ThePointerLeadsToTheEndOfTheLesson) {
    const LessonCase& lesson = GetParam();
    servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
        if (lesson.item) there.items[lesson.item] = 1;
        // The steps of this lesson lead from a shortage to the sack, so the store must be empty at
        // the start.
        if (lesson.item == sackOfFood) there.resources[1] = 0;
    });
    enter();
    seconds(2);
    popups()->removeAllPopupView();
    if (lesson.firstScene != SCENE_ID_CITY) scenes()->gotoSceneById(lesson.firstScene, false, true, 1);
    const std::string end = useSteps(lesson);
    guide()->setGuide(std::to_string(lesson.firstStep));
    // Keeps the id seen at the latest call, so after a lesson that stalls it names the step where
    // the pointer got stuck.
    std::string last;
    followPointer([&] { last = guide()->getCurrentId(); });
    EXPECT_EQ(last, end) << "the lesson was given up at " << guide()->getStepAttribute(last, "area");
    EXPECT_EQ(scenes()->getCurrentSceneId(), SCENE_ID_CITY);
    // Lessons without an item look up id 0, of which the test gave nothing.
    EXPECT_EQ(player().items[lesson.item], 0);
}

TEST_F(GuidedStage, ALessonAboutABuildingWaitsForTheCity) {
    const std::string lesson = "3090000";
    enter();
    ASSERT_TRUE(goToWorld());
    // A building's id is its type times 1000 plus its place, so 415000103 reaching level 4 would
    // give para1 415000 + 4 = 415004.
    const int ground = buildings()->getMaxLvBuildByType(FUN_BUILD_DRILL_GROUND), level = data()->buildingList.at(ground).level + 1;
    useTable("guide", "<row id=\"" + lesson + R"(" open="1" plot="3080001" para1=")" + std::to_string(ground / 1000 + level) + "\"/>");
    // Paying the price for an immediate end lets the building finish while the player is still on
    // the map.
    ASSERT_TRUE(buildings()->startUpFunBuild(ground, buildings()->upgradeJob(ground).goldAtOnce, false));
    seconds(3);
    ASSERT_EQ(data()->buildingList.at(ground).level, level);
    EXPECT_EQ(guide()->getCurrentId(), "");
    // Another building that is finished meanwhile does not replace the lesson.
    constexpr int field = 415000103;
    ASSERT_TRUE(buildings()->startUpFunBuild(field, buildings()->upgradeJob(field).goldAtOnce, false));
    seconds(3);
    goHome();
    EXPECT_TRUE(eventually([&] { return guide()->getCurrentId() == lesson; }));
}

TEST_F(GuidedStage, LessonsAboutTwoBuildingsFollowEachOther) {
    enter();
    ASSERT_TRUE(goToWorld());
    std::string rows;
    std::set<std::string> lessons, taught;
    const int finished[] = {buildings()->getMaxLvBuildByType(FUN_BUILD_DRILL_GROUND), buildings()->getMaxLvBuildByType(FUN_BUILD_COLLEGE)};
    for (const int id : finished) {
        // The size is read before the insertion below, so the ids come out as 3090000 and 3090001.
        const std::string lesson = std::to_string(3090000 + lessons.size());
        lessons.insert(lesson);
        const int level = data()->buildingList.at(id).level + 1;
        rows += "<row id=\"" + lesson + R"(" open="1" plot="3080001" para1=")" + std::to_string(id / 1000 + level) + "\"/>";
    }
    useTable("guide", rows);
    for (const int id : finished) {
        ASSERT_TRUE(buildings()->startUpFunBuild(id, buildings()->upgradeJob(id).goldAtOnce, false));
        seconds(3);
    }
    goHome();
    // Two passes, one per lesson, in whichever order they come. The result of the wait is ignored,
    // because a lesson that fails to begin is missing from taught and fails the comparison below.
    for (std::size_t i = 0; i < lessons.size(); ++i) {
        eventually([&] { return guide()->isInTutorial(); });
        followPointer([&] { taught.insert(guide()->getCurrentId()); });
    }
    EXPECT_EQ(taught, lessons);
}

TEST_F(GuidedStage, ALessonReplacesAnArrowThatThePlayerIgnores) {
    enter();
    // The second arrow points into the bag, which the player does not open.
    const std::pair<int, const char*> lessons[] = {{FUN_BUILD_DRILL_GROUND, R"(area="UI_goods" arrow="2")"},
                                                   {FUN_BUILD_COLLEGE, R"(area="GD_use" arrow="2")"},
                                                   {FUN_BUILD_WATCHTOWER, R"(plot="3080001")"}};
    // The thousands of the type keep the ids apart: a type of 415000, for example, gives 3090000 +
    // 415 = 3090415.
    const auto idOf = [](int type) { return std::to_string(3090000 + type / 1000); };
    std::string rows;
    for (const auto& [type, step] : lessons) {
        const int level = data()->buildingList.at(buildings()->getMaxLvBuildByType(type)).level + 1;
        rows += "<row id=\"" + idOf(type) + R"(" open="1" )" + step + " para1=\"" + std::to_string(type + level) + "\"/>";
    }
    useTable("guide", rows);
    for (const auto& [type, step] : lessons) {
        const int building = buildings()->getMaxLvBuildByType(type);
        ASSERT_TRUE(buildings()->startUpFunBuild(building, buildings()->upgradeJob(building).goldAtOnce, false));
        EXPECT_TRUE(eventually([&, type = type] { return guide()->getCurrentId() == idOf(type); })) << step;
        // The arrow is left untouched for a while, so the next lesson has to push aside one that
        // is still waiting.
        seconds(3);
    }
}

INSTANTIATE_TEST_SUITE_P(All, Lesson, testing::ValuesIn(lessons), [](const auto& info) { return info.param.name; });

}
}
