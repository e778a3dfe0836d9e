#pragma once

#include "Classes/controller/quests/GuideController.h"
#include "Classes/view/guide/GuideView.h"
#include "tests/support/RoadStage.h"

namespace game {

/// Fixture for tests that follow the tutorial's pointer.
struct GuidedStage : RoadStage {
    static GuideController* guide() { return GuideController::share(); }

    /// Makes the sample player a new one, whose next log-in begins the tutorial.
    void startAnew() {
        servers.game().changePlayer(server::LocalServers::uid,
                                    [](server::PlayerState& there) { there = server::newPlayer(there.uid, there.openId); });
    }
    void enter() {
        ASSERT_TRUE(enterCity());
        seconds(0.6f);
    }
};

}
