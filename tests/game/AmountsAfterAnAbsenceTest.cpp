// Checks the player's state after a time in which no frame has run.
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/net/request/world.h"
#include "engine/run/Application.h"
#include "engine/run/Clock.h"
#include "server/world/Marches.h"
#include "tests/support/Facts.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

struct AmountsAfterAnAbsence : RoadStage {
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        settle();
        goHome();
    }
    bool isMarchHomebound() const {
        const server::PlayerState lord = player();
        const auto& marches = lord.of<kept::Marches>().march();
        return std::any_of(marches.begin(), marches.end(), [](const auto& each) { return each.wire().marchstate() == server::Homebound; });
    }
    /// Leaves the game shortly before the job ends, and returns after its end. The connection is lost meanwhile. Whether the client could
    /// end the job too early depends on `phase`: the seconds that the game's timer has run when the game pauses.
    void beAwayAtTheEndOf(const std::string& jobKey, float phase) {
        constexpr int absence = 30;
        const QueueInfo* queue = QueueController::find(queues()->getQueueQidByKey(jobKey));
        ASSERT_TRUE(queue);
        while (queue->updateTime - now() > absence / 2) frames(1, 1);
        seconds(phase);
        Application::getInstance()->applicationDidEnterBackground();
        clock::advance(absence);
        servers.game().closeConnections();
        Application::getInstance()->applicationWillEnterForeground();
        seconds(8);
    }
};

TEST_F(AmountsAfterAnAbsence, ASuspendedComputerCountsNoStoneTwice) {
    ASSERT_TRUE(goToWorld());
    request::startMarch({nearest(FieldMonsterTile), request::March::ByTarget, -1, "", {{107000, 300}}});
    settle();
    ASSERT_TRUE(marchOn([this] { return isMarchHomebound(); }));
    // The frames stay short, as on a computer that wakes up. The march has come home meanwhile.
    clock::advance(10 * 3600);
    seconds(3);
    EXPECT_EQ(differences(factsInGame(), factsOnServer(player())), "");
}

TEST_F(AmountsAfterAnAbsence, ResearchThatEndsBeforeANewLogInIsReportedOnce) {
    constexpr int research = 700100;
    game::research()->doResearchScience(research, 0);
    settle();
    beAwayAtTheEndOf(QueueController::getKey(research, QUEUE_RESEARCH), 0.7f);
    EXPECT_EQ(question(), "");
    EXPECT_EQ(game::research()->getScienceLevel(research), 1);
}

TEST_F(AmountsAfterAnAbsence, AnUpgradeThatEndsBeforeANewLogInCountsOnce) {
    const int ground = buildings()->getMaxLvBuildByType(FUN_BUILD_DRILL_GROUND);
    ASSERT_TRUE(buildings()->startUpFunBuild(ground, 0, false));
    settle();
    beAwayAtTheEndOf(std::to_string(ground), 0.55f);
    EXPECT_EQ(question(), "");
    EXPECT_EQ(differences(factsInGame(), factsOnServer(player())), "");
}

}
}
