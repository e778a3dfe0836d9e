/*
 * Plays a lord without an alliance through the alliance browser: searching, applying, joining,
 * founding, leaving and being expelled. Each case starts on the open list and acts through taps,
 * while servers.game() refuses, delays or drops answers. Such an instruction has to be given
 * before the tap that sends the request. Results are read from labels, dialogs, the client's data
 * and the server's request counts. Many cases check what happens when an answer or a piece of news
 * arrives after the player has moved on to another page.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/JoinAllianceView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/troops/TroopsView.h"
#include "DseAlliancePush.pb.h"
#include "engine/run/Clock.h"
#include "server/alliance/Alliances.h"
#include "tests/game/alliance/AllianceStage.h"

namespace game {
namespace {

// Brings every case to the same start, the browser with its list on screen. A failed assertion in
// SetUp keeps the test body from running, so the cases can rely on the TableView.
class AllianceRoad : public AllianceStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        settle();
        hud()->onAllianceBtnClick();
        press(texts::findAlliance);
        ASSERT_TRUE(eventually([] { return find<TableView>() != nullptr; }));
    }
};

TEST_F(AllianceRoad, TheListHasPagesAndASearch) {
    EXPECT_EQ(rows(), 10) << "nine alliances and the row that loads more";
    // The refusal is set for the tap on the search button that follows. After its notice is
    // confirmed, pulling must still load more rows, which shows that a failed request does not
    // block the list.
    servers.game().refuseNext("DceAllianceOpt", 1305, 3);
    tap({588, 737});
    confirmAndWait();
    for (int pull = 0; pull < 6; ++pull) {
        drag({320, 200}, {320, 650});
        seconds(1);
        settle();
    }
    EXPECT_EQ(rows(), 12);
    // Search results have no extra row for loading more: one match gives exactly 1 row, and no
    // match gives 0 rows together with the label.
    for (const auto& [text, count] : {std::pair{"river", 1}, {"nobody", 0}}) {
        type(text);
        tap({588, 737});
        settle();
        EXPECT_EQ(rows(), count);
        EXPECT_EQ(label(lang(texts::nothingFound)) != nullptr, count == 0);
    }
}

// The page request goes out first but is answered last. The search result must stay at 1 row when
// the page finally arrives.
TEST_F(AllianceRoad, ALatePageIsNotAddedToSearchResults) {
    constexpr double late = 5;
    const auto asked = [this] { return servers.game().requestCount("DceAllianceOpt", op::alliance::List); };
    servers.game().answerLate("DceAllianceOpt", late, op::alliance::List);
    // Drags until the request count rises, so the search is certain to start while the page is
    // still on its way.
    for (const int before = asked(); asked() == before; seconds(1)) drag({320, 200}, {320, 650});
    type("river");
    tap({588, 737});
    settle();
    EXPECT_EQ(rows(), 1);
    clock::advance(late);
    settle();
    EXPECT_EQ(rows(), 1);
}

// Touches must not reach the list through the dialog above it. The offset shows that it does not
// scroll, and the request count that it does not load.
TEST_F(AllianceRoad, TheListStaysStillBelowTheFoundingDialog) {
    const auto asked = [this] { return servers.game().requestCount("DceAllianceOpt", op::alliance::List); };
    const TableView* list = find<TableView>();
    const Point place = list->getContentOffset();
    const int before = asked();
    press(texts::createAlliance);
    ASSERT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "CreateAllianceView"));
    for (int pull = 0; pull < 3; ++pull) {
        drag({320, 200}, {320, 650});
        seconds(1);
        settle();
    }
    EXPECT_EQ(list->getContentOffset(), place);
    EXPECT_EQ(asked(), before);
    popups()->removeLastPopupView();
    // The same drag moves the list once the dialog is gone. Without this counter-check, a gesture
    // that never worked would pass as well.
    drag({320, 200}, {320, 650});
    EXPECT_NE(list->getContentOffset(), place) << "the list scrolls again";
}

// The notice opens between the request and its late answer. The answer may update the page below,
// but the notice must remain the open question. Join comes second because it makes the lord a
// member and removes the join button.
TEST_F(AllianceRoad, AnAnswerDoesNotCloseANotice) {
    constexpr double late = 5;
    const std::string notice = "The realm rests at noon";
    tapText("(IRO) Iron Oath");
    for (const auto& [button, operation] :
         {std::pair{texts::leaveNote, op::alliance::MayPost}, {texts::joinAllianceNow, op::alliance::Join}}) {
        servers.game().answerLate("DceAllianceOpt", late, operation);
        press(button);
        YesNoDialog::showYesDialog(notice);
        clock::advance(late);
        settle();
        EXPECT_EQ(question(), notice) << button;
        confirmAndWait();
    }
    EXPECT_TRUE(data()->playerInfo.isInAlliance());
    EXPECT_FALSE(label(lang(texts::joinAllianceNow)));
}

TEST_F(AllianceRoad, JoinsAfterARefusalAndLeaves) {
    tapText("(IRO) Iron Oath");
    // Only the next answer is refused, so the same button succeeds when it is pressed again. This
    // also shows that the page stays usable after a refusal.
    servers.game().refuseNext("DceAllianceOpt", 1305, 21);
    press(texts::joinAllianceNow);
    EXPECT_EQ(question(), lang(texts::allianceIsFull));
    confirmAndWait();
    press(texts::joinAllianceNow);
    ASSERT_TRUE(isHome());
    EXPECT_TRUE(label("19/50"));
    press(texts::manageAlliance);
    EXPECT_FALSE(label(lang(texts::blockList))) << "the block list is for officers";
    press(texts::leaveAlliance);
    confirmAndWait();
    EXPECT_FALSE(data()->playerInfo.isInAlliance());
    // Leaving must clear both the open pages and those kept for going back, otherwise the player
    // could return to a page of the alliance he left.
    EXPECT_EQ(popups()->getCurrViewCount() + popups()->getGoBackViewCount(), 0);
    EXPECT_TRUE(chat()->allianceChats.empty());
}

TEST_F(AllianceRoad, JoiningIsAnnouncedAfterThePageCloses) {
    tapText("(IRO) Iron Oath");
    const Node* title = label(lang(texts::joinAllianceNow));
    ASSERT_TRUE(title);
    // A node's position is relative to its parent, so the parent converts it to world coordinates.
    // The point is taken beforehand because the touch and the closing of the page follow each
    // other directly.
    const Point join = title->getParent()->convertToWorldSpace(title->getPosition());
    const int lines = servers.game().requestCount("DceChat", 2);
    touchDown(join);
    touchUp(join);
    popups()->goBackPopupView();
    // The announcement is a chat request, so a rising count proves that it was sent although the
    // page that started the joining is closed. The home page must not open by itself in that case.
    EXPECT_TRUE(eventually([&] { return servers.game().requestCount("DceChat", 2) > lines; }));
    EXPECT_FALSE(isHome());
    EXPECT_FALSE(label(lang(texts::createAlliance))) << "members cannot found an alliance";
}

// The server carries out the request but closes the connection instead of answering, so the client
// has to learn the result after it reconnects. Hearthguard takes an application and then offers to
// cancel it, while Iron Oath admits at once. Iron Oath comes last because membership ends the
// browsing.
TEST_F(AllianceRoad, AfterALostAnswerThePageKnowsTheApplication) {
    for (const auto& [alliance, ask, next] :
         {std::tuple{"(HAS) Hearthguard", texts::applyToAlliance, texts::cancelButton}, {"(IRO) Iron Oath", texts::joinAllianceNow, ""}}) {
        SCOPED_TRACE(alliance);
        tapText(alliance);
        servers.game().closeInsteadOfAnswering("DceAllianceOpt", op::alliance::Join);
        press(ask);
        ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
        confirm();
        // The init-capture copies ask because, before C++20, a lambda cannot capture a structured
        // binding by its plain name.
        EXPECT_TRUE(eventually([this, ask = ask] { return !dialog() && !label(lang(ask)); }));
        EXPECT_EQ(label(lang(next)) != nullptr, *next != 0);
        popups()->goBackPopupView();
    }
    EXPECT_TRUE(data()->playerInfo.isInAlliance());
    EXPECT_FALSE(label(lang(texts::createAlliance))) << "members cannot found an alliance";
}

TEST_F(AllianceRoad, PlayersAcceptedWhileAwayAreToldLater) {
    tapText("(HAS) Hearthguard");
    press(texts::applyToAlliance);
    quit();
    // Let the server notice that the player has gone. Otherwise, it would accept him while it still uses the old connection.
    seconds(2);
    // The hour passes while the player is away, so the acceptance happens without him and the news
    // has to reach him at the next login.
    clock::advance(3600);
    ASSERT_TRUE(enterCity());
    EXPECT_TRUE(eventually([this] { return question() == lang(texts::youAreNowMember, "Hearthguard"); })) << question();
}

TEST_F(AllianceRoad, PlayersAcceptedWhileOfflineCannotFound) {
    ASSERT_TRUE(label(lang(texts::createAlliance)));
    servers.game().closeConnections();
    ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
    using namespace server::alliances;
    const ExLiteUser lord = lordOf(player());
    // Admits the lord directly in the server's realm while the connection is down, so no news can
    // reach the client. It must discover the membership when it reconnects, and then hide the
    // founding button.
    servers.game().changeRealm([&](server::Realm& realm) { admit(realm, *server::alliances::find(realm, 100001), lord); });
    seconds(0.6f);
    confirm();
    EXPECT_TRUE(eventually([this] { return !dialog() && !label(lang(texts::createAlliance)); }));
    EXPECT_TRUE(label("19/50")) << "the member count includes the player";
}

// The first press opens the dialog and the second, on the dialog's button with the same text,
// sends the request. The alliance is founded although the answer is lost, so after the reconnect
// the player must get the usual notice and not a second attempt.
TEST_F(AllianceRoad, AnAllianceFoundedWithoutAnAnswerOpensLater) {
    press(texts::createAlliance);
    type("Oak Wardens");
    servers.game().closeInsteadOfAnswering("DceAllianceOpt", op::alliance::Found);
    press(texts::createAlliance);
    ASSERT_TRUE(eventually([this] { return question() == lang(texts::connectionLost); }));
    confirm();
    ASSERT_TRUE(eventually([this] { return question() == lang(texts::allianceCreated, "Oak Wardens"); }));
    confirmAndWait();
    EXPECT_TRUE(isHome());
}

TEST_F(AllianceRoad, AFoundedAlliancesNameIsNoDraft) {
    constexpr double late = 5;
    press(texts::createAlliance);
    type("Oak Wardens");
    servers.game().answerLate("DceAllianceOpt", late, op::alliance::Found);
    press(texts::createAlliance);
    // The dialog closes while the founding is still unanswered. Once the answer reports success,
    // the typed name must not remain as a draft for the next dialog.
    popups()->removeLastPopupView();
    clock::advance(late);
    ASSERT_TRUE(eventually([this] { return question() == lang(texts::allianceCreated, "Oak Wardens"); }));
    EXPECT_EQ(drafts::get("alliance.name"), "");
}

TEST_F(AllianceRoad, AppliesJoinsAndIsExpelled) {
    tapText("(HAS) Hearthguard");
    press(texts::applyToAlliance);
    // Withdrawing first shows that the application leaves the client's list and that the same
    // alliance can be asked again.
    press(texts::cancelButton);
    EXPECT_TRUE(alliances()->appliedAlliances.empty());
    press(texts::applyToAlliance);
    // Lets enough time pass for the alliance to accept the application.
    frames(20, 1);
    ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
    EXPECT_EQ(question(), lang(texts::youAreNowMember, "Hearthguard"));
    confirmAndWait();
    ASSERT_TRUE(isHome());
    press(texts::manageAlliance);

    // The server pushes this news without a request while the management page is open. The client
    // must close the alliance pages, leaving just the notice, and drop the alliance's events.
    DseAlliancePush sentAway;
    sentAway.set_type(op::allianceNews::SentAway);
    servers.game().push(sentAway);
    ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
    EXPECT_EQ(popups()->getCurrViewCount() + popups()->getGoBackViewCount(), 1) << "only the notice is open";
    EXPECT_TRUE(alliances()->events.empty());
}

// A lord with an open application may still start founding. The acceptance then arrives while the
// founding dialog is on top, and its notice must take over.
TEST_F(AllianceRoad, TheFoundingDialogClosesForAcceptedPlayers) {
    tapText("(HAS) Hearthguard");
    press(texts::applyToAlliance);
    popups()->goBackPopupView();
    seconds(0.6f);
    press(texts::createAlliance);
    ASSERT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "CreateAllianceView"));
    frames(20, 1);
    ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
    EXPECT_EQ(question(), lang(texts::youAreNowMember, "Hearthguard"));
}

// Whether the notice is dismissed with the back key or a button, the player must land on the home
// page and not on the page where he applied.
TEST_F(AllianceRoad, AcceptedPlayersLeaveTheOldPages) {
    const std::function<void()> ways[] = {[] { Director::getInstance()->getKeypadDispatcher()->dispatchBack(); },
                                          [this] { tap(find<Button>([](Button* button) { return button->getPositionY() > 100; })); }};
    for (const auto& close : ways) {
        tapText("(HAS) Hearthguard");
        press(texts::applyToAlliance);
        frames(20, 1);
        ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
        seconds(0.6f);
        close();
        seconds(0.6f);
        settle();
        EXPECT_TRUE(isHome());
        // The next way needs a lord without an alliance and an open browser again, so each round
        // ends by undoing the membership.
        request::leaveAlliance(data()->playerInfo.getAllianceId(), player().uid);
        settle();
        allianceScreens::openBrowser();
    }
}

// The counterpart to the case before: a page that has nothing to do with joining must stay open
// when the notice goes away. The application is sent as a plain request, and TroopsView is open
// before the acceptance arrives.
TEST_F(AllianceRoad, AcceptedPlayersContinueWithOtherPages) {
    const std::function<void()> ways[] = {[] { Director::getInstance()->getKeypadDispatcher()->dispatchBack(); },
                                          [this] { tap(find<Button>([](Button* button) { return button->getPositionY() > 100; })); },
                                          [this] {
                                              tap({320, 80});
                                          }};
    for (const auto& close : ways) {
        request::joinAlliance("100002");
        settle();
        allianceScreens::open(TroopsView::create(0));
        frames(20, 1);
        ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
        seconds(0.6f);
        close();
        seconds(0.6f);
        settle();
        EXPECT_TRUE(dynamic_cast<TroopsView*>(popups()->getCurrentPopupView()));
        request::leaveAlliance(data()->playerInfo.getAllianceId(), player().uid);
        settle();
    }
}

// After the first tap the page offers to cancel the application. If the second tap counted as a
// cancel, the list of applications would be empty instead of holding 1.
TEST_F(AllianceRoad, ADoubleTapAppliesAndDoesNotWithdraw) {
    tapText("(HAS) Hearthguard");
    doubleTap(middleOf(label(lang(texts::applyToAlliance))));
    EXPECT_EQ(alliances()->appliedAlliances.size(), 1u);
}

TEST_F(AllianceRoad, ASlowWithdrawalUpdatesTheListToo) {
    constexpr double late = 5;
    tapText("(HAS) Hearthguard");
    press(texts::applyToAlliance);
    servers.game().answerLate("DceAllianceOpt", late, op::alliance::Withdraw);
    press(texts::cancelButton);
    popups()->goBackPopupView();
    settle();
    // Until the server confirms the withdrawal, the list still shows the application. It must then
    // change although the page that sent the request is closed.
    ASSERT_TRUE(label(lang(texts::appliedToAlliance)));
    clock::advance(late);
    settle();
    EXPECT_FALSE(label(lang(texts::appliedToAlliance)));
}

// The search leaves one row. Returning from the alliance's page must show that row again and not
// the full list.
TEST_F(AllianceRoad, AnApplicationKeepsTheSearchResults) {
    type("hearth");
    tap({588, 737});
    settle();
    tapText("(HAS) Hearthguard");
    press(texts::applyToAlliance);
    popups()->goBackPopupView();
    settle();
    EXPECT_EQ(rows(), 1);
}

TEST_F(AllianceRoad, ANameCheckWithoutAnAnswerIsRepeated) {
    press(texts::createAlliance);
    // Has to be set before typing, because entering the name is what sends the check. The count of
    // 2 below is the lost check and its repetition.
    servers.game().closeInsteadOfAnswering("DceAllianceOpt", op::alliance::CheckName);
    type("Oak Wardens");
    ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
    seconds(0.6f);
    confirm();
    EXPECT_TRUE(eventually([this] { return !dialog() && servers.game().requestCount("DceAllianceOpt", op::alliance::CheckName) == 2; }));
    press(texts::createAlliance);
    EXPECT_EQ(question(), lang(texts::allianceCreated, "Oak Wardens"));
}

TEST_F(AllianceRoad, FoundsUnderAFreeNameAndDissolves) {
    const auto gold = player().gold;
    press(texts::createAlliance);
    // Neither name may lead to a founding request: Oak has too few letters, and iron oath differs
    // from the existing Iron Oath only in its capitals, which the check ignores.
    for (const auto& [name, verdict] : {std::pair{"Oak", texts::allianceNameNeedsLetters}, {"iron oath", texts::nameIsTaken}}) {
        type(name);
        EXPECT_TRUE(label(lang(verdict))) << name;
        press(texts::createAlliance);
        EXPECT_EQ(servers.game().requestCount("DceAllianceOpt", 11), 0);
    }
    type("Oak Wardens");
    press(texts::createAlliance);
    EXPECT_EQ(question(), lang(texts::allianceCreated, "Oak Wardens"));
    confirmAndWait();
    ASSERT_TRUE(isHome());
    // The price of 100 must be gone both from player() and from the client's own data, or the
    // displayed gold would drift from the real amount.
    EXPECT_EQ(player().gold, gold - 100);
    EXPECT_EQ(data()->playerInfo.gold, gold - 100);
    EXPECT_TRUE(alliances()->hasRight(RIGHT_DISSOLVE));
    press(texts::manageAlliance);
    press(texts::disband);
    confirmAndWait();
    EXPECT_FALSE(data()->playerInfo.isInAlliance());
}

// Sends the request without any dialog, so the result cannot depend on an open view. Entering the
// city again then loads the membership anew, and the tag is expected to be OAK, the first three
// letters of the name in capitals.
TEST_F(AllianceRoad, AnAllianceOutlivesItsDialogAndTheLogIn) {
    request::createAlliance("Oak Wardens", "", 0, 100);
    settle();
    EXPECT_EQ(ownAlliance().rank, RANK_LEADER);
    ASSERT_TRUE(enterCity());
    EXPECT_TRUE(data()->playerInfo.isInAlliance());
    EXPECT_EQ(ownAlliance().name, "Oak Wardens");
    EXPECT_EQ(ownAlliance().abbr, "OAK");
    EXPECT_EQ(alliances()->getLimitForR4(), 10);
}

}
}
