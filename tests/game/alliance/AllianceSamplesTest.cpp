#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "player/samples/ViewPrecondition.h"
#include "tests/support/GameStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

class AllianceSamples : public GameStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(logIn());
        ASSERT_TRUE(eventually([] { return ViewTable::goToScene(ViewTable::cityScene); }));
    }
    Node* open(const std::string& name) {
        PopupViewController::getInstance()->removeAllPopupView();
        EXPECT_TRUE(eventually([&] { return ViewPrecondition::reach(name); }));
        Node* view = ViewTable::open(name);
        settle();
        return view;
    }
};

/// An empty list would hide its rows' faults from the test of all screens.
TEST_F(AllianceSamples, TheMembersListsHaveRows) {
    for (const char* name :
         {"AllianceApplyView", "AllianceCommentView", "AllianceDonateRankView", "AllianceHelpView", "AllianceMarketView",
          "AllianceScienceView", "AllianceShopView", "AllianceUnlockView", "AllianceWarPopupView", "AllianceWarResultView",
          "AllianceWarView", "ChatViewAlliance", "ChatViewBoard", "YuanJunDetailView", "YuanJunView"}) {
        const Ref<Node> view = open(name);
        ASSERT_TRUE(view) << name;
        EXPECT_TRUE(eventually([&] { return !allShown<TableViewCell>(view).empty(); })) << name;
    }
}

TEST_F(AllianceSamples, TheBoardEndsWithItsNewestPost) {
    open("AllianceCommentView");
    const std::vector<ChatInfo>& posts = ChatController::getInstance()->boardChats;
    ASSERT_GT(posts.size(), 1u);
    EXPECT_LT(posts.front().time, posts.back().time);
}

}
}
