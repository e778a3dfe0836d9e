#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

/// Every screen over the running city: opens, lives, bears each of its buttons, and goes.
class AllScreens : public PlayStage {
protected:
    static void collect(Node* node, std::vector<Ref<Button>>& buttons) {
        auto* button = dynamic_cast<Button*>(node);
        if (button && button->isShown() && button->isEnabled() && button->hasHandler()) buttons.push_back(button);
        for (Node* child : node->getChildren()) collect(child, buttons);
    }
    std::vector<Ref<Button>> buttonsOf(Node* view) {
        std::vector<Ref<Button>> buttons;
        if (view) collect(view, buttons);
        return buttons;
    }
    PopupBaseView* open(const std::string& name) {
        if (!isInCity()) {
            EXPECT_TRUE(eventually([this] { return isInCity(); }));
            settle();
        }
        EXPECT_TRUE(ViewTable::open(name));
        frames(24);
        return PopupViewController::getInstance()->getCurrentPopupView();
    }
    void close() {
        PopupViewController::getInstance()->removeAllPopupView();
        frames(12);
    }
};

TEST_F(AllScreens, OpenLiveAndBearEveryButton) {
    ASSERT_TRUE(enterCity());
    settle();
    for (const ViewTable::Entry* entry : ViewTable::all()) {
        SCOPED_TRACE(entry->name);
        PopupBaseView* view = open(entry->name);
        ASSERT_TRUE(view);
        EXPECT_TRUE(entry->isOne(view));
        const std::size_t count = buttonsOf(view).size();
        close();
        for (std::size_t i = 0; i < count; ++i) {
            SCOPED_TRACE(i);
            std::vector<Ref<Button>> buttons = buttonsOf(open(entry->name));
            if (i >= buttons.size()) break;
            buttons[i]->sendActionsForControlEvents(ControlEventTouchUpInside);
            frames(24);
            close();
        }
        // Late answers may tell the player something more.
        settle();
        close();
        EXPECT_EQ(PopupViewController::getInstance()->getCurrViewCount(), 0);
    }
}

TEST_F(AllScreens, LeaveNothingBehind) {
    ASSERT_TRUE(enterCity());
    settle();
    for (const ViewTable::Entry* entry : ViewTable::all()) {
        // The first opening fills caches.
        open(entry->name);
        close();
        settle();
        const int before = living::count();
        open(entry->name);
        close();
        settle();
        EXPECT_LE(living::count(), before + 20) << entry->name;
    }
}

}
}
