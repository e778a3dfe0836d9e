#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/view/guide/GuideView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

struct Guided : PlayStage {
    static GuideController* guide() { return GuideController::share(); }

    void enter() {
        ASSERT_TRUE(enterCity());
        seconds(0.6f);
    }

    /// Taps into the hole, or a story away, until the tutorial is over. `meddle` comes first, once for each step.
    void follow(const std::function<void()>& meddle = [] {}) {
        constexpr int mostTurns = 500;
        std::set<std::string> seen;
        for (int turn = 0; turn < mostTurns && guide()->isInTutorial(); ++turn) {
            if (seen.insert(guide()->getCurrentId()).second) meddle();
            seconds(0.3f);
            settle();
            const GuideView* view = guide()->getGView();
            const Rect hole = view ? view->getHole() : Rect();
            const bool isRowWithButton = guide()->getStepAttribute(guide()->getCurrentId(), "area") == "UF_resource";
            if (dialog())
                confirm();
            else if (hole.size.width > 0)
                tap(hole.origin + Point(hole.size.width * (isRowWithButton ? 0.95f : 0.5f), hole.size.height / 2));
            else if (view && view->getGuideNode())
                tap(Point(320, 500));
        }
        EXPECT_FALSE(guide()->isInTutorial()) << "stuck at " << guide()->getCurrentId();
        settle();
    }
};

struct Tutorial : Guided {
    Tutorial() { startAnew(); }

    void startAnew() {
        servers.game().changePlayer(server::LocalServers::uid,
                                    [](server::PlayerState& there) { there = server::newPlayer(there.uid, there.openId); });
    }

    std::multiset<int> buildings() const {
        std::multiset<int> typesAndLevels;
        for (const auto& [id, building] : player().buildings) typesAndLevels.insert(building.type() + building.level());
        return typesAndLevels;
    }

    void expectAllDone() {
        EXPECT_EQ(buildings(), (std::multiset<int>{400002, 413001, 415001, 417001, 419001, 423001}));
        EXPECT_GT(player().army[107000].free(), 0);
        EXPECT_TRUE(player().rewardedQuests.count(2100101));
    }
};

TEST_F(Tutorial, ThePointerLeadsThroughAndItStaysEnded) {
    enter();
    ASSERT_EQ(guide()->getCurrentId(), "3070010");
    follow();
    expectAllDone();
    EXPECT_TRUE(QuestController::getInstance()->getRecommendQuest(false));
    enter();
    EXPECT_FALSE(guide()->isInTutorial());
    EXPECT_FALSE(guide()->getGView());
}

TEST_F(Tutorial, ALevelUpWaitsForTheEnd) {
    const auto showsLevelUp = [] { return ViewTable::isA(PopupViewController::getInstance()->getCurrentPopupView(), "UserUpgradeView"); };
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        there.exp = there.expMax() - 1;
        there.guideStep = 3075000;
    });
    enter();
    follow([&] { EXPECT_FALSE(showsLevelUp()) << guide()->getCurrentId(); });
    ASSERT_EQ(data()->playerInfo.level, 2);
    ASSERT_TRUE(showsLevelUp());
    seconds(1);
    tap(Point(10, 10));
    settle();
    EXPECT_EQ(player().rewardedLevel, 2);
}

TEST_F(Tutorial, TapsElsewhereTheBackKeyAndAShortAbsenceDoNoHarm) {
    enter();
    follow([this] {
        for (const Point place : {Point(60, 50), Point(580, 50), Point(320, 50), Point(50, 800), Point(590, 820), Point(30, 430)})
            if (const GuideView* view = guide()->getGView(); view && !view->getHole().containsPoint(place)) tap(place);
        if (guide()->getGView()) Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        EXPECT_FALSE(dialog()) << guide()->getCurrentId();

        const int open = PopupViewController::getInstance()->getCurrViewCount();
        data()->backgroundTime = now();
        post("applicationWillEnterForeground");
        EXPECT_EQ(PopupViewController::getInstance()->getCurrViewCount(), open) << guide()->getCurrentId();
    });
    expectAllDone();
}

TEST_F(Tutorial, DawdlingUntilEveryJobHasEndedLosesNothing) {
    // The training ends while the pointer is at the ring, or still at the barracks.
    for (const int pause : {120, 300}) {
        SCOPED_TRACE(pause);
        enter();
        follow([&] {
            runUntil([] { return guide()->getGView() && guide()->getGView()->getHole().size.width > 0; }, 60);
            clock::advance(pause);
            seconds(1);
        });
        expectAllDone();
        startAnew();
    }
}

TEST_F(Tutorial, AHoleWhoseButtonHasGoneLetsNoTapThrough) {
    enter();
    guide()->setGuide("3071600");
    ASSERT_TRUE(runUntil([] { return guide()->getGView()->getHole().size.width > 0; }));
    Node* button = guide()->getNode("BU_415000_collect");
    const Rect hole = guide()->getGView()->getHole();
    Touch touch(0, hole.origin + Point(hole.size.width / 2, hole.size.height / 2));
    EXPECT_FALSE(guide()->getGView()->ccTouchBegan(&touch));
    button->setVisible(false);
    EXPECT_TRUE(guide()->getGView()->ccTouchBegan(&touch));
}

TEST_F(Tutorial, AScreenOverTheTargetIsClosed) {
    enter();
    follow([] {
        const std::string area = guide()->getStepAttribute(guide()->getCurrentId(), "area");
        if (area.rfind("MC_", 0) == 0) views::openBuildList(16);
    });
    expectAllDone();
}

TEST_F(Tutorial, QuittingAtEveryStepLosesNothing) {
    enter();
    follow([this] {
        settle();
        enter();
    });
    expectAllDone();
}

TEST_F(Tutorial, ALostLinkAtEveryStepStillLetsItEnd) {
    enter();
    follow([this] {
        servers.game().closeConnections();
        seconds(1);
        enter();
    });
    EXPECT_FALSE(guide()->hasGuide());
}

TEST_F(Tutorial, ARefusalAtEveryStepStillLetsItEnd) {
    enter();
    follow([this] {
        for (const char* request : {"DceBaseModify", "DceTaskReward"}) servers.game().refuseNext(request, 7);
    });
    EXPECT_FALSE(guide()->hasGuide());
}

// Lessons that the sample tutorial does not give

constexpr int welcomeChest = 200590, marchSpeedUp = 200261, sackOfFood = 200311;

struct LessonCase {
    const char* name;
    /// The map looks for its targets only during certain steps.
    int firstStep;
    /// Area codes, or a row's attributes.
    std::vector<std::string> steps;
    /// Of which the lesson uses one up; 0 for none.
    int item = 0;
    int firstScene = SCENE_ID_MAIN;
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
     SCENE_ID_BATTLEFIELD},
};

struct Lesson : Guided, testing::WithParamInterface<LessonCase> {
    /// Gives the id of a step after the last, which a lesson that is given up does not reach.
    static std::string useSteps(const LessonCase& lesson) {
        std::string rows;
        int id = lesson.firstStep;
        for (const std::string& step : lesson.steps) {
            const std::string attributes = step.find('=') == std::string::npos ? R"(enforce="1" arrow="2" area=")" + step + '"' : step;
            rows += "<row id=\"" + std::to_string(id) + "\" next=\"" + std::to_string(id + 1) + "\" " + attributes + "/>";
            ++id;
        }
        useTable("guide", rows + "<row id=\"" + std::to_string(id) + R"(" lag="1"/>)");
        return std::to_string(id);
    }
};

TEST_P(Lesson, ThePointerLeadsToItsEnd) {
    const LessonCase& lesson = GetParam();
    servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
        if (lesson.item) there.items[lesson.item] = 1;
        if (lesson.item == sackOfFood) there.resources[1] = 0;
    });
    enter();
    seconds(2);
    PopupViewController::getInstance()->removeAllPopupView();
    if (lesson.firstScene != SCENE_ID_MAIN) SceneController::getInstance()->gotoSceneById(lesson.firstScene, false, true, 1);
    const std::string end = useSteps(lesson);
    guide()->setGuide(std::to_string(lesson.firstStep));
    std::string last;
    follow([&] { last = guide()->getCurrentId(); });
    EXPECT_EQ(last, end) << "given up at " << guide()->getStepAttribute(last, "area");
    EXPECT_EQ(SceneController::getInstance()->getCurrentSceneId(), SCENE_ID_MAIN);
    EXPECT_EQ(player().items[lesson.item], 0);
}

INSTANTIATE_TEST_SUITE_P(All, Lesson, testing::ValuesIn(lessons), [](const auto& info) { return info.param.name; });

}
}
