/*
 * Plays the social popups as a player would: open a page, press labels found by their text, let
 * pending work finish with rest(), then look at the labels, the popup on top and the stored
 * values. The fixture installs a desktop social layer, some cases swap single Shell functions, and
 * post() sends the events a log-in or dialog ends with. Where an account must be bound, bind()
 * comes before the page is opened.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/facebook/FBAppRequestFriendView.h"
#include "Classes/view/popup/facebook/FacebookInviteView.h"
#include "Classes/view/popup/facebook/ShareView.h"
#include "Classes/view/popup/facebook/invite/InvitationMethodView.h"
#include "Classes/view/popup/facebook/invite/InviteForGiftView.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "engine/device/Shell.h"
#include "player/DesktopSocial.h"
#include "tests/support/PopupStage.h"
#include "tests/support/editBoxIn.h"

using namespace game;

namespace {
struct SocialRoad : PopupStage {
    SocialRoad() { installDesktopSocial(); }
    // The id is written after fbLogin(), so the key holds "899" whatever that call stored, and
    // rest() lets pending work finish before a page opens.
    void bind() {
        FBUtilies::fbLogin();
        UserDefaults::sharedUserDefault()->setStringForKey("facebookUserID", "899");
        rest();
    }
};
}

// The request view lies on top as soon as the gift page is opened. It is closed once without an
// answer, so the Facebook button has to bring it back; accepting then uncovers the gift page
// again.
TEST_F(SocialRoad, AFriendsRequestNamesTheInviter) {
    bind();
    open(InviteForGiftView::create());
    ASSERT_TRUE(top<FBAppRequestFriendView>());
    EXPECT_TRUE(labelled("Anna")) << "the unknown id only contains Anna's id";
    EXPECT_FALSE(labelled("Jonas"));
    popups()->goBackPopupView();
    rest();
    press(lang(texts::facebookButton));
    ASSERT_TRUE(labelled("Anna")) << "an invitation that was left unanswered must come back";
    press(lang(texts::acceptInviter));
    press(lang(texts::ok));
    ASSERT_TRUE(top<InviteForGiftView>());
    EXPECT_TRUE(labelled(lang(texts::youWereInvited)));
}

TEST_F(SocialRoad, ARefusedRequestForTheSendersIsRepeated) {
    bind();
    // A single "fbId.confirm" is turned down. The gift page is removed before the event is posted,
    // so the request view has to appear without it.
    servers.game().refuseNext("fbId.confirm", 105077);
    open(InviteForGiftView::create());
    EXPECT_FALSE(top<FBAppRequestFriendView>());
    popups()->removeLastPopupView();
    post("FB_app_request_FriendsList");
    rest();
    EXPECT_TRUE(top<FBAppRequestFriendView>());
}

TEST_F(SocialRoad, OnlyUnboundPlayersAreOfferedTheNetwork) {
    // The unbound pass has to come first, since nothing in the loop undoes bind().
    for (const bool isThere : {false, true}) {
        if (isThere) bind();
        Shell::setFunction("com/dro/vek/sns/FBUtil", "getAppRequestList", nullptr);
        open(InviteForGiftView::create());
        EXPECT_EQ(labelled(lang(texts::facebookButton)) != nullptr, !isThere);
    }
}

TEST_F(SocialRoad, OnlyAFriendsCodeNamesTheInviter) {
    open(InviteForGiftView::create());
    EditBox* box = editBoxIn(top<InviteForGiftView>());
    // An empty code and the player's own are turned down and clear the box. The accepted code
    // comes last because it changes the page, while box is looked up just once, before the loop.
    const std::pair<std::string, bool> cases[] = {{"", false}, {data()->playerInfo.inviCode, false}, {"ABC123", true}};
    for (const auto& [code, isTaken] : cases) {
        box->setText(code);
        press(lang(texts::enterInviteCode));
        EXPECT_EQ(labelled(lang(texts::youWereInvited)) != nullptr, isTaken) << code;
        if (!isTaken) EXPECT_EQ(box->getText(), "");
    }
}

TEST_F(SocialRoad, LoggingInBindsTheAccountAndListsTheFriends) {
    popups()->addPopupView(InvitationMethodView::create());
    rest();
    press(lang(texts::inviteOnFacebook));
    rest();
    EXPECT_EQ(UserDefaults::sharedUserDefault()->getStringForKey("facebookUserID"), "899");
    ASSERT_TRUE(top<FacebookInviteView>());
    EXPECT_TRUE(labelled("Dan"));
    EXPECT_TRUE(labelled("Bartholo..."));
    // Friends start out chosen, so a press takes Mira out again; the invitation goes to the others
    // and Dan leaves the list.
    press("Mira");
    press(lang(texts::inviteFriends));
    EXPECT_FALSE(labelled("Dan"));
    EXPECT_TRUE(labelled("Mira")) << "Mira was not invited, so the next list offers her again";
}

TEST_F(SocialRoad, ALogInWithoutFriendsFreesTheButton) {
    int logIns = 0;
    // The first log-in never reports success, so the button must be free again after 15 seconds.
    // The second succeeds at once as "899" while "another" is the bound id, and needs no waiting.
    const struct {
        const char *account, *bound;
        float patience;
    } cases[] = {{"", "", 15}, {"899", "another", 0}};
    for (const auto& [account, bound, patience] : cases) {
        SCOPED_TRACE(account);
        UserDefaults::sharedUserDefault()->setStringForKey("facebookUserID", bound);
        // Success is posted only for a non-empty account. The copy account = account is needed
        // because C++17 lambdas cannot capture a structured binding directly.
        Shell::setFunction("org/dro/VEK/Loginment", "Login", [&, account = account](const std::vector<ShellValue>&) {
            ++logIns;
            UserDefaults::sharedUserDefault()->setStringForKey("tmpFaceBook_uid", account);
            if (*account) post("MFBLoginSucess");
            return ShellValue(true);
        });
        popups()->addPopupView(InvitationMethodView::create());
        rest();
        // Counting starts once the page has opened, so only the presses add to it.
        logIns = 0;
        for (const int expected : {1, 2}) {
            press(lang(texts::inviteOnFacebook));
            EXPECT_EQ(logIns, expected);
            seconds(patience);
            EXPECT_FALSE(data()->isInOuterActivity) << "while the flag is set, a long absence would not start a new log-in";
        }
        popups()->removeAllPopupView();
    }
}

TEST_F(SocialRoad, ATapBesideTheListOfFriendsOrHelpersClosesIt) {
    const Size window = Director::getInstance()->getWinSize();
    for (const char* page : {"FacebookInviteView", "FBHelpRecordView"}) {
        ViewTable::open(page);
        rest();
        // Heights count down from the top edge: 400 hits the page and leaves it open, 40 lies
        // beside it. The closing tap comes second because both use the same page.
        for (const auto& [height, isOpen] : {std::pair(400, true), {40, false}}) {
            tap(Point(window.width / 2, window.height - height));
            rest();
            EXPECT_EQ(popups()->getCurrentPopupView() != nullptr, isOpen) << page;
        }
    }
}

TEST_F(SocialRoad, TheNextBatchShowsOnlyAfterTheFirstIsSent) {
    Array* friends = Array::create();
    for (int i = 0; i < 102; ++i) friends->addObject(rowOf({{"id", i}, {"name", "F" + std::to_string(i)}}));
    open(FacebookInviteView::create(friends, "0"));
    Shell::setFunction("com/dro/vek/sns/FBUtil", "sendFriendRequest", nullptr);
    // The 102 friends come in batches of 50, which begin at F0, F50 and F100. A result of 0 keeps
    // the batch, 1 moves on, and the last round moves on while another popup covers the list.
    const struct {
        int result;
        bool isCovered;
        const char* first;
    } cases[] = {{0, false, "F0"}, {1, false, "F50"}, {1, true, "F100"}};
    for (const auto& [result, isCovered, first] : cases) {
        press(lang(texts::inviteFriends));
        if (isCovered) open(GoldExchangeView::create());
        // The result is stored before the event, because the event itself carries no value.
        UserDefaults::sharedUserDefault()->setIntegerForKey("FB_RequestResult", result);
        post("MFBRequestResult");
        rest();
        if (isCovered) popups()->goBackPopupView();
        rest();
        EXPECT_TRUE(labelled(first));
    }
}

TEST_F(SocialRoad, APostIsRewardedOnce) {
    const auto before = player().resources[4];
    popups()->addPopupView(ShareView::create());
    rest();
    press(lang(texts::shareButton));
    EXPECT_EQ(player().resources[4], before) << "the first press only logs in";
    press(lang(texts::shareButton));
    // The reward follows the dialog's result, not the press, so the event is posted before the
    // amounts are compared.
    post("MFBFeedDialogResult");
    rest();
    EXPECT_FALSE(top<ShareView>());
    EXPECT_EQ(player().resources[4], before + 1000);
    EXPECT_EQ(*RewardController::stockOf(REWARD_SILVER), before + 1000);

    popups()->addPopupView(ShareView::create());
    rest();
    press(lang(texts::shareButton));
    EXPECT_EQ(player().resources[4], before + 1000) << "one post a day is paid for";
    EXPECT_EQ(data()->feedCount, 1);
}

TEST_F(SocialRoad, ThePlayerFillsTheMineAndDigs) {
    const auto before = player().gold;
    ViewTable::open("FacebookMineView");
    rest();
    press(lang(texts::goToWork));
    press(lang(texts::getMinedGold));
    EXPECT_TRUE(SocialController::getInstance()->isDigging());
    EXPECT_GT(player().gold, before);
    EXPECT_EQ(data()->playerInfo.gold, player().gold);
}
