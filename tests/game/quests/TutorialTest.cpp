#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/view/guide/GuideView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

struct Tutorial : PlayStage {
    Tutorial() {
        servers.game().changePlayer(server::LocalServers::uid,
                                    [](server::PlayerState& there) { there = server::newPlayer(there.uid, there.openId); });
    }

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
            if (dialog())
                confirm();
            else if (hole.size.width > 0)
                tap(hole.origin + Point(hole.size.width / 2, hole.size.height / 2));
            else if (view && view->getGuideNode())
                tap(Point(320, 500));
        }
        EXPECT_FALSE(guide()->isInTutorial()) << "stuck at " << guide()->getCurrentId();
        settle();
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

TEST_F(Tutorial, TapsElsewhereAndTheBackKeyDoNoHarm) {
    enter();
    follow([this] {
        for (const Point place : {Point(60, 50), Point(580, 50), Point(320, 50), Point(50, 800), Point(590, 820), Point(30, 430)})
            if (const GuideView* view = guide()->getGView(); view && !view->getHole().containsPoint(place)) tap(place);
        if (guide()->getGView()) Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        EXPECT_FALSE(dialog()) << guide()->getCurrentId();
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

}
}
