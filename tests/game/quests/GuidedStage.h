#pragma once

#include "Classes/controller/quests/GuideController.h"
#include "Classes/view/guide/GuideView.h"
#include "tests/support/RoadStage.h"

namespace game {

/// The game for those who follow the tutorial's pointer.
struct GuidedStage : RoadStage {
    static GuideController* guide() { return GuideController::share(); }

    void enter() {
        ASSERT_TRUE(enterCity());
        seconds(0.6f);
    }
};

}
