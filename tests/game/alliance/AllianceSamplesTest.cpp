/*
 * Opens alliance and chat screens by name in a running game and checks that their lists have rows,
 * that they recover from a connection lost while loading, and that they redraw when a building
 * gains a level. A test starts in the city; prepare() clears the popups and waits until a screen's
 * precondition holds, and open() then creates the view and lets it settle. The checks look at
 * visible rows, words and looks, so they hold for screens of quite different classes.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/operations.h"
#include "player/samples/ViewPrecondition.h"
#include "tests/support/Look.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

class AllianceSamples : public PlayStage {
protected:
    void SetUp() override { ASSERT_TRUE(enterCity()); }
    // The EXPECT only records a failure, so the caller goes on even if the precondition was not
    // reached. Callers that need the view have to check it themselves.
    void prepare(const std::string& name) {
        popups()->removeAllPopupView();
        EXPECT_TRUE(eventually([&] { return ViewPrecondition::reach(name); }));
    }
    Node* open(const std::string& name) {
        prepare(name);
        Node* view = ViewTable::open(name);
        settle();
        return view;
    }
    static bool hasRows(Node* view) { return !allShown<TableViewCell>(view).empty(); }
    // Counts the shown labels that have a text. A test can thus notice that a view gained words
    // without knowing which ones.
    static auto wordsIn(Node* view) {
        const std::vector<TextNode*> labels = allShown<TextNode>(view);
        return std::count_if(labels.begin(), labels.end(), [](TextNode* label) { return !label->getString().empty(); });
    }
};

/// The test of all screens finds faults in list rows only if the sample data fills the lists.
TEST_F(AllianceSamples, TheMembersListsHaveRows) {
    for (const char* name :
         {"AllianceApplyView", "AllianceCommentView", "AllianceDonateRankView", "AllianceHelpView", "AllianceMarketView",
          "AllianceScienceView", "AllianceShopView", "AllianceUnlockView", "AllianceWarPopupView", "AllianceWarResultView",
          "AllianceWarView", "ChatViewAlliance", "ChatViewBoard", "YuanJunDetailView", "YuanJunView"}) {
        const Ref<Node> view = open(name);
        ASSERT_TRUE(view) << name;
        EXPECT_TRUE(eventually([&] { return hasRows(view); })) << name;
    }
}

TEST_F(AllianceSamples, AListLostWithTheConnectionLoadsAfterLogIn) {
    using namespace op::alliance;
    const std::pair<const char*, int> cases[] = {
        {"AllianceApplyView", Applicants},    {"AllianceCommentView", ReadBoard},     {"AllianceHelpView", ListHelp},
        {"AllianceInfoMembersView", Members}, {"AllianceInviteView", RecommendLords}, {"AllianceUnlockView", ListBlocked},
        {"AllianceWarPopupView", ListWars},   {"AllianceWarView", ListWars},          {"ChatViewBoard", ReadBoard},
        {"JoinAllianceView", List},           {"YuanJunDetailView", ListGuards}};
    for (const auto& [name, operation] : cases) {
        SCOPED_TRACE(name);
        prepare(name);
        settle();
        // The fault is armed after prepare() and settle(), so that it hits the request which the
        // view itself sends when it opens.
        servers.game().closeInsteadOfAnswering("DceAllianceOpt", operation);
        const Ref<Node> view = ViewTable::open(name);
        ASSERT_TRUE(view && eventually([this] { return dialog() != nullptr; }));
        seconds(0.6f);
        // Counted while the dialog is up and the list has not loaded. Later the view needs more
        // words and a row, so a changed caption alone does not pass.
        const auto without = wordsIn(view);
        confirm();
        EXPECT_TRUE(eventually([&] { return wordsIn(view) > without && hasRows(view); }));
    }
}

TEST_F(AllianceSamples, OpenPagesFollowABuildingsNewLevel) {
    const int castle = FUN_BUILD_CASTLE_ID, embassy = buildings()->getMaxLvBuildByType(FUN_BUILD_EMBASSY);
    const std::pair<const char*, int> cases[] = {{"JoinAllianceView", castle},
                                                 {"CreateAllianceView", castle},
                                                 {"YuanJunDetailView", embassy},
                                                 {"AllianceResourceTradeView", embassy}};
    for (const auto& [name, id] : cases) {
        SCOPED_TRACE(name);
        FunBuildInfo& building = buildings()->getFunbuildById(id);
        // Starts one level below the founding level, so that the single step below reaches it
        // exactly: if that level were 6, the building would go from 5 to 6.
        building.level = AllianceManager::getFreeFoundingLevel() - 1;
        const Ref<Node> view = open(name);
        const Look before = lookOf(view);
        // The assignment copies the building, so only the pending copy gains the level here. The
        // building itself still has the old level when completeUpOrCreate() is called.
        FunBuildInfo& next = data()->nextLevelList[id] = building;
        ++next.level;
        buildings()->completeUpOrCreate(id, false);
        frames(2);
        const Look after = lookOf(view);
        EXPECT_NE(differences(before, after), "");
        // The check before proves only that something changed. This one compares the updated page
        // with one opened afresh at the new level.
        EXPECT_EQ(differences(after, lookOf(open(name))), "");
    }
}

TEST_F(AllianceSamples, TheBoardEndsWithItsNewestPost) {
    open("AllianceCommentView");
    const std::vector<ChatInfo>& posts = chat()->boardChats;
    // With a single post, front and back would be the same element and the comparison could not
    // hold.
    ASSERT_GT(posts.size(), 1u);
    EXPECT_LT(posts.front().time, posts.back().time);
}

}
}
