/*
 * Runs a search for faults on each screen that `screenNames` lists and on the start of the game,
 * and expects an empty report. A further test registers a view with planted faults, to show that
 * the search does find them.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "tests/support/ScreenTrial.h"
#include "tests/support/screenNames.h"

namespace game {
namespace {

/// Tests each screen in a new game, so that resources spent on one screen are not missing on the next. To run a single screen:
/// --gtest_filter='*/TipsView'.
class AllScreens : public ScreenTrial, public testing::WithParamInterface<std::string> {};

TEST_P(AllScreens, HandleTouchesAndAreReleased) {
    const std::string faults = faultsOf(*ViewTable::find(GetParam()));
    EXPECT_TRUE(faults.empty()) << faults;
}

INSTANTIATE_TEST_SUITE_P(, AllScreens, testing::ValuesIn(screenNames()), caseOfScreen);

TEST_F(ScreenTrial, StartOfTheGameHasNoFaults) {
    const std::string faults = faultsOfStart();
    EXPECT_TRUE(faults.empty()) << faults;
}

TEST_F(ScreenTrial, FindsPlantedFaults) {
    std::vector<Ref<Object>> kept;
    const auto withFaults = [&kept] {
        Node* view = Node::create();
        view->setContentSize({400, 400});
        view->addChild(CCLoadSprite::createSprite("never_painted.png"));
        view->addChild(CCLabelZD::create("{0} soldiers"));
        view->addChild(CCLabelZD::create("client.back"));
        kept.push_back(Dictionary::create());
        // `kept` has exactly one element only on the first call, so a single layer is held, while
        // each further call leaves one more dictionary behind. The two leaks have to be reported
        // as different faults.
        if (kept.size() == 1) {
            Node* forgotten = Layer::create();
            view->addChild(forgotten);
            kept.push_back(forgotten);
        }
        lang("999999999");
        return view;
    };
    // Constructing the entry makes the view known to `ViewTable` under its name, which is how the
    // next line finds it.
    const ViewEntry<Node> planted("Planted", withFaults);
    const std::string faults = faultsOf(*ViewTable::find("Planted"));
    for (const char* fault : {"missing picture never_painted.png", "missing text 999999999", "left in: {0} soldiers",
                              "left in: client.back", "leaves behind: engine::Dictionary", "stays after closing: engine::Layer"})
        EXPECT_THAT(faults, testing::HasSubstr(fault));
}

}
}
