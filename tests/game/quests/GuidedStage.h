#pragma once

#include <set>

#include "Classes/controller/quests/GuideController.h"
#include "Classes/view/guide/GuideView.h"
#include "tests/support/PlayStage.h"

namespace game {

/// The game, with a finger that follows the tutorial's pointer.
struct GuidedStage : PlayStage {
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

}
