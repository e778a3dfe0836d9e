#pragma once

#include "Classes/controller/quests/GuideController.h"
#include "Classes/view/guide/GuideView.h"
#include "tests/support/RoadStage.h"

namespace game {

/// Fixture for tests that follow the tutorial's pointer.
struct GuidedStage : RoadStage {
    static GuideController* guide() { return GuideController::share(); }

    /// Resets the player to a new game: the next log-in begins with the first building.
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
