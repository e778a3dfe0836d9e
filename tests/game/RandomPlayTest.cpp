#include <random>

#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {
constexpr int gestures = 600, deepestStack = 30, refusal = 111;
constexpr float longFrame = 0.1f;
constexpr const char* requests[] = {"DceBaseModify", "DceWorldOpt", "DceAllianceOpt", "DceMailOpt", "DceUseItem", "DcePlayerModify"};

/// A finger without a plan, against a server that now and then refuses or is late. Error lines and the sanitizers fail it.
class RandomPlay : public PlayStage, public testing::WithParamInterface<unsigned> {
protected:
    unsigned below(std::size_t limit) { return m_dice() % static_cast<unsigned>(limit); }
    Point anywhere() { return {static_cast<float>(below(640)), static_cast<float>(below(852))}; }
    static Node* topPopup() { return PopupViewController::getInstance()->getCurrentPopupView(); }
    static bool isPlaying() { return !Director::getInstance()->isEnded() && GlobalData::shared()->isInitFinish; }

    static void collectButtons(Node* node, std::vector<Button*>& buttons) {
        if (!node || !node->isVisible()) return;
        if (auto* button = dynamic_cast<Button*>(node)) buttons.push_back(button);
        for (Node* child : node->getChildren()) collectButtons(child, buttons);
    }
    void tapAButton() {
        std::vector<Button*> buttons;
        collectButtons(topPopup() ? topPopup() : scene(), buttons);
        // The main HUD's menu takes raw touches.
        if (buttons.empty() || (!topPopup() && below(2))) return tap(Point(static_cast<float>(below(640)), 45));
        tap(buttons[below(buttons.size())]);
    }
    void pressBack() { Director::getInstance()->getKeypadDispatcher()->dispatchBack(); }
    void makeTrouble() {
        const char* request = requests[below(std::size(requests))];
        if (below(2))
            servers.game().refuseNext(request, refusal);
        else
            servers.game().answerLate(request, 1);
    }
    void gesture() {
        const unsigned share = below(100);
        if (share < 40) return tap(anywhere());
        if (share < 75) return tapAButton();
        if (share < 85) return drag(anywhere(), anywhere(), 3);
        if (share < 88) return makeTrouble();
        // With nothing open it would only ask to leave the game.
        if (topPopup()) pressBack();
    }

private:
    std::mt19937 m_dice{GetParam()};
};

TEST_P(RandomPlay, HarmsNothingAndTheBackKeyLeadsHome) {
    for (int count = 0; count < gestures; ++count) {
        if (count == 0 || !isPlaying()) {
            ASSERT_TRUE(enterCity());
        }
        gesture();
        frames(1 + static_cast<int>(below(5)), longFrame);
    }
    if (!isPlaying()) return;
    frames(30, longFrame);
    for (int count = 0; count < deepestStack && topPopup(); ++count) {
        pressBack();
        frames(10, longFrame);
    }
    EXPECT_EQ(topPopup(), nullptr);
}

INSTANTIATE_TEST_SUITE_P(, RandomPlay, testing::Values(1u, 2u));
}
}
