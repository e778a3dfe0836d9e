#pragma once

#include "Classes/controller/quests/GuideController.h"
#include "Classes/view/guide/GuideView.h"
#include "tests/support/RoadStage.h"

namespace game {

/// The game for those who follow the tutorial's pointer.
struct GuidedStage : RoadStage {
    static GuideController* guide() { return GuideController::share(); }

    /// The next log-in begins with the first hut.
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
