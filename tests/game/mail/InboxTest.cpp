/*
 * Plays the mail popup through taps and drags against a game server that the test can edit
 * directly, then compares the rows on screen, the client's mail model and the mails the server
 * stores. The fixture enters the city and opens the popup before every test, and its helpers turn
 * row positions into touches and wait for loading to end. Refused, late or dropped answers must be
 * arranged before the action that sends the request they apply to. A test that closes the popup
 * may afterwards look only at the model and the server, as the fixture's popup pointer is not
 * renewed.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/net/operations.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/mail/ChooseUserView.h"
#include "Classes/view/popup/mail/MailCell.h"
#include "Classes/view/popup/mail/MailPopUpView.h"
#include "engine/run/Application.h"
#include "server/Neighbours.h"
#include "server/mail/Mail.h"
#include "tests/support/Answers.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"
#include "tests/support/deliverMail.h"

namespace game {
namespace {

// Searches depth first, starting with the node itself. A hidden node ends the search of its whole
// branch, so a button with the same title in a hidden panel is not returned. The result is null
// when nothing matches.
Button* buttonTitled(Node* node, const std::string& title) {
    if (!node->isVisible()) return nullptr;
    if (auto* button = dynamic_cast<Button*>(node); button && button->getTitleForState(ControlStateNormal) == title) return button;
    for (Node* child : node->getChildren())
        if (Button* found = buttonTitled(child, title)) return found;
    return nullptr;
}

struct Inbox : PlayStage {
    void SetUp() override {
        // A fatal failure in SetUp makes GoogleTest skip the test body, so no test starts with a
        // null popup.
        ASSERT_TRUE(enterCity());
        tap(hud()->m_mailBG);
        inbox = dynamic_cast<MailPopUpView*>(popups()->getCurrentPopupView());
        ASSERT_TRUE(inbox);
        rest();
    }
    static MailController* box() { return mailbox(); }
    // Reads the popup, so it must not be called once the popup has been closed; such tests call
    // `settle` instead.
    void rest() {
        settle();
        // After a deletion, first the page and then its contents load, which takes longer than `settle` waits.
        EXPECT_TRUE(eventually([this] { return !inbox->isLoading(); }));
        seconds(0.6f);
    }
    void tapAndRest(const Node* node) {
        tap(node);
        rest();
    }
    void agree() {
        // ASSERT leaves just this helper. The calling test is marked as failed but goes on with
        // its next line.
        ASSERT_TRUE(dialog());
        rest();
        confirm();
        rest();
    }
    unsigned rows() const { return inbox->getDataList()->count(); }
    // The cast is unchecked and callers dereference the result at once, so the index must belong
    // to a mail row for which the table has a cell at that moment.
    MailRow* row(int index) const { return static_cast<MailRow*>(inbox->getTableView()->cellAtIndex(index)); }
    // The height is fixed within the row and x chooses the target: 300 opens the mail, 530 hits
    // the delete button that a swipe uncovers, and 595 toggles the selection in edit mode.
    Point inRow(int index, float x) const { return row(index)->convertToWorldSpace(Point(x, 60)); }
    void swipe(int index) {
        drag(inRow(index, 500), inRow(index, 300));
        rest();
    }
    void pull() {
        // Moves to the end of the list first, because pulling there is what asks for more. With
        // 1400 points of content in a view of 800 the minimum offset is -600, so 0 is used; with
        // 500 points it is 300, which keeps the short list at its top.
        inbox->getTableView()->setContentOffset(Point(0, std::max(0.0f, inbox->getTableView()->minContainerOffset().y)));
        drag(Point(320, 200), Point(320, 600));
        frames(2);
        rest();
    }
    // Sorts the server's mails with the client's own mapping from type to page, so the result
    // includes mails the popup has not loaded yet.
    std::size_t onServer(MailPage page) const {
        std::size_t count = 0;
        for (const auto& [id, mail] : player().mails) count += MailController::getPageTypeByMailType(mail.type()) == page;
        return count;
    }
    // Takes the server's unread numbers as the truth. With 2, 0 and 3 unread, the second badge
    // must be hidden yet still hold the text "0", and the city button must show "5". Suits numbers
    // small enough to be written out in full.
    void expectUnreadNumbersRight() {
        int sum = 0;
        for (int tab = 0; tab < 3; ++tab) {
            const int unread = server::unreadMails(player())[tab];
            sum += unread;
            EXPECT_EQ(inbox->m_badges[tab].node->isVisible(), unread > 0) << tab;
            EXPECT_EQ(inbox->m_badges[tab].count->getString(), std::to_string(unread)) << tab;
        }
        EXPECT_EQ(hud()->m_mailBtnTimes->getString(), std::to_string(sum));
    }

    MailPopUpView* inbox = nullptr;
};

TEST_F(Inbox, PullingLoadsPagesAndSkipsNoMail) {
    EXPECT_EQ(rows(), 10u);
    EXPECT_EQ(row(0)->m_nameText->getString(), lang(texts::cityStormed));
    EXPECT_EQ(row(0)->m_timeText->getString(), "4m ago");
    // Three minutes turn "4m ago" into "7m ago". The seconds after it give the visible row time to
    // renew its label without being reloaded.
    clock::advance(180);
    seconds(11);
    EXPECT_EQ(row(0)->m_timeText->getString(), "7m ago");
    expectUnreadNumbersRight();

    // The client keeps the uid as text and the server uses a number. It has to be read before the
    // swipe, since row 0 is another mail after the deletion.
    const int deleted = std::stoi(row(0)->getMail()->uid);
    swipe(0);
    tap(inRow(0, 530));
    rest();
    EXPECT_EQ(rows(), 9u);
    EXPECT_FALSE(player().mails.count(deleted));
    expectUnreadNumbersRight();

    // The deletion moved all later mails one place forward on the server. A next page requested by
    // the old position would miss one, and the row count would then stay below the server's.
    for (int i = 0; i < 4; ++i) pull();
    EXPECT_GT(rows(), 10u);
    EXPECT_EQ(rows(), onServer(ReportPage));
    EXPECT_EQ(inbox->numberOfCellsInTableView(nullptr), rows()) << "a complete list has no row for loading more";
    EXPECT_FALSE(inbox->isLoading());
}

TEST_F(Inbox, ATapReadsAMailUnlessARowIsOpen) {
    // The reference keeps the mail alive and checkable even if its row is rebuilt.
    const Ref<MailInfo> mail = row(1)->getMail();
    swipe(0);
    // With row 0 swiped open, this tap just closes it; the same tap repeated below is the one that
    // reads the mail.
    tap(inRow(1, 300));
    rest();
    EXPECT_TRUE(mail->isUnread());
    tap(inRow(1, 300));
    rest();
    EXPECT_FALSE(mail->isUnread());
    // Reading may or may not have opened a view of its own, so going back depends on what is on
    // top now.
    if (popups()->getCurrentPopupView() != inbox) popups()->goBackPopupView();
    rest();
    expectUnreadNumbersRight();

    tapAndRest(inbox->m_readAllBtn);
    EXPECT_EQ(server::unreadMails(player())[ReportPage], 0);
    for (const auto& [uid, each] : box()->mails) EXPECT_FALSE(each->isUnread()) << uid;
    expectUnreadNumbersRight();
}

TEST_F(Inbox, OnlyTheSelectedReportsAreDeleted) {
    const std::size_t before = onServer(ReportPage);
    tapAndRest(inbox->m_editBtn);
    // Row 1 is tapped twice and ends up deselected, which leaves rows 0 and 2. Two of ten mails
    // go, and the former row 1 moves up to row 0.
    for (const int index : {0, 1, 2, 1}) tap(inRow(index, 595));
    const std::string kept = row(1)->getMail()->uid;
    tap(buttonTitled(inbox->m_readAllBtn->getParent()->getParent(), lang(texts::deleteMail)));
    agree();
    EXPECT_EQ(onServer(ReportPage), before - 2);
    EXPECT_EQ(rows(), 8u);
    EXPECT_EQ(row(0)->getMail()->uid, kept);
    expectUnreadNumbersRight();
    tapAndRest(hud()->m_cancelDelMailBtn);
    EXPECT_TRUE(inbox->m_editBtn->isShown());
    EXPECT_FALSE(box()->delState);
}

TEST_F(Inbox, RewardsAndSavedMailsOutliveDeleting) {
    // No pause follows this tap, so the conversation page is still on its way when the notice tab
    // is chosen. Its late answer must not be mixed into the five notices.
    tap(inbox->m_tabs[ConversationPage]);
    tapAndRest(inbox->m_tabs[NoticePage]);
    ASSERT_EQ(rows(), 5u);
    EXPECT_EQ(inbox->numberOfCellsInTableView(nullptr), 5) << "a complete list does not offer more";
    EXPECT_EQ(box()->mails.size(), 5u) << "the page of the previous tab is not stored";
    // The reward of this notice is still unclaimed, so the delete button has to leave the row in
    // place.
    swipe(0);
    tap(inRow(0, 530));
    EXPECT_EQ(rows(), 5u);

    // Claiming must change the client's gold and the server's alike; checking one side alone would
    // miss a difference between them.
    const int gold = data()->playerInfo.gold;
    box()->getMailReward(std::stoi(row(0)->getMail()->uid));
    rest();
    EXPECT_EQ(data()->playerInfo.gold, gold + 100);
    EXPECT_EQ(player().gold, gold + 100);

    // The first `agree` confirms the deletion, the second closes the message about the refusal.
    // All five rows must survive that, and the repeated attempt then removes the three that hold
    // no unclaimed reward.
    servers.game().refuseNext("DceMailOpt", 111);
    tap(inbox->m_deleteAllBtn);
    agree();
    EXPECT_EQ(rows(), 5u) << "refused";
    agree();
    tap(inbox->m_deleteAllBtn);
    agree();
    EXPECT_EQ(rows(), 2u);
    EXPECT_TRUE(findText(scene(), lang(texts::unclaimedMailWasKept)));
    expectUnreadNumbersRight();
    tapAndRest(inbox->m_tabs[SavedPage]);
    EXPECT_EQ(rows(), 1u);
}

TEST_F(Inbox, ANoticeSaysThatSavedMailsAreKept) {
    tapAndRest(inbox->m_tabs[SavedPage]);
    const unsigned before = rows();
    ASSERT_GT(before, 0u);
    EXPECT_FALSE(inbox->m_deleteAllBtn->isShown());
    // The saved page has no button for deleting everything, so the request has to go through edit
    // mode.
    tapAndRest(inbox->m_editBtn);
    tap(inRow(0, 595));
    tap(buttonTitled(inbox->m_readAllBtn->getParent()->getParent(), lang(texts::deleteMail)));
    rest();
    confirm();
    EXPECT_TRUE(eventually([this] { return findText(scene(), lang(texts::mailIsSaved)) != nullptr; }));
    EXPECT_EQ(rows(), before);
}

TEST_F(Inbox, OlderMailsLoadAfterManyNewOnes) {
    const unsigned atFirst = rows();
    for (int i = 0; i < 12; ++i) {
        ExMail scouted;
        scouted.set_type(server::ScoutedReport);
        server::deliverMail(servers, scouted);
    }
    rest();
    // Each delivered report must appear as a row of its own, on top of those already loaded. The
    // pulls then have to continue behind all 22 or so rows, not behind the first page.
    ASSERT_EQ(rows(), atFirst + 12);
    for (int i = 0; i < 4; ++i) pull();
    EXPECT_EQ(rows(), onServer(ReportPage));
}

TEST_F(Inbox, MarkingAllAsReadIncludesUnloadedReports) {
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) {
        for (int i = 0; i < 30; ++i) {
            ExMail scouted;
            scouted.set_type(server::ScoutedReport);
            server::fileMail(lord, scouted);
        }
    });
    // The reports were written straight into the stored player, so the client learns of them
    // through the new login.
    servers.game().closeConnections();
    logInAgain();
    rest();
    // Ensures that some unread reports are not loaded; otherwise marking the loaded rows would be
    // enough to pass.
    ASSERT_GT(data()->unreadMail[ReportPage], static_cast<int>(rows()));
    tapAndRest(inbox->m_readAllBtn);
    expectUnreadNumbersRight();
}

TEST_F(Inbox, AReadHuntStaysReadAfterAnEarlierAnswer) {
    // The search has no upper bound and relies on a hunt being among the first rows.
    int hunts = 0;
    while (row(hunts)->getMail()->type != MailInfo::Monsters) ++hunts;
    const Ref<MailInfo> mail = row(hunts)->getMail();
    ASSERT_EQ(mail->unread, 3);
    // The first request is answered a second late, after the tap has already read the hunts. That
    // answer must not bring back the three unread ones.
    servers.game().answerLate("DceMailOpt", 1, op::mail::Read);
    box()->readMailFromServer(mail->uid);
    tap(inRow(hunts, 300));
    seconds(2);
    rest();
    EXPECT_FALSE(mail->isUnread());
    EXPECT_EQ(mail->unread, 0);
}

TEST_F(Inbox, AFullMailboxWarnsOncePerRunOfTheGame) {
    // The controller is purged between the passes, so a note kept there would be lost and the
    // warning would appear a second time. Without a dialog `question` gives an empty text.
    for (const bool isTold : {true, false}) {
        popups()->removeAllPopupView();
        data()->mailCount.totalMails = 300;
        tap(hud()->m_mailBG);
        seconds(0.6f);
        EXPECT_EQ(question(), isTold ? lang(texts::mailboxFillingUp) : "");
        if (isTold) confirm();
        MailController::purgeData();
    }
}

TEST_F(Inbox, LargeUnreadNumbersFitTheirCircles) {
    // Changes the client's number alone, so the usual comparison with the server does not apply
    // here.
    data()->unreadMail[NoticePage] = 1234;
    inbox->refreshView();
    post("mailListChange");
    EXPECT_EQ(inbox->m_badges[NoticePage].count->getString(), "99+");
    EXPECT_EQ(hud()->m_mailBtnTimes->getString(), "99+");
}

TEST_F(Inbox, ANewHuntLoadsTheEarlierOnes) {
    for (int i = 0; i < 12; ++i) {
        ExMail scouted;
        scouted.set_type(server::ScoutedReport);
        server::deliverMail(servers, scouted);
    }
    seconds(1);
    // Leaving the tab and returning replaces the loaded rows with a fresh first page, which the
    // twelve new reports fill.
    tapAndRest(inbox->m_tabs[NoticePage]);
    tapAndRest(inbox->m_tabs[ReportPage]);
    ASSERT_FALSE(box()->findByType(MailInfo::Monsters)) << "the first page ends before the hunts";
    ExMail hunt;
    hunt.set_type(server::MonsterFights);
    hunt.mutable_monstermail()->add_content()->set_time(now());
    server::deliverMail(servers, hunt);
    rest();
    const auto* group = static_cast<MailGroupInfo*>(box()->findByType(MailInfo::Monsters));
    ASSERT_TRUE(group);
    // Three earlier hunts plus the new one. A group built from the new mail alone would hold a
    // single entry.
    EXPECT_EQ(group->unread, 4);
    EXPECT_EQ(group->entries()->count(), 4u);
}

TEST_F(Inbox, ARewardIsReadWhileTheNewPageWaitsForItsContents) {
    tapAndRest(inbox->m_tabs[NoticePage]);
    const Ref<MailInfo> mail = row(0)->getMail();
    ASSERT_TRUE(mail->hasReward() && mail->isUnread());
    tap(inbox->m_deleteAllBtn);
    seconds(0.6f);
    // Set after the dialog has opened and before it is confirmed, so it is the contents of the
    // reloaded page that arrive late.
    servers.game().answerLate("DceMailOpt", 2, op::mail::Read);
    confirm();
    // The model already holds a new object for this uid while the row still shows the old one. The
    // tap therefore reads the old object, and the new one must end up read as well.
    ASSERT_TRUE(eventually([&] { return box()->find(mail->uid) != mail.get(); }));
    ASSERT_EQ(row(0)->getMail(), mail);
    tap(inRow(0, 300));
    seconds(4);
    ASSERT_NE(popups()->getCurrentPopupView(), inbox);
    popups()->goBackPopupView();
    rest();
    EXPECT_FALSE(box()->find(mail->uid)->isUnread());
    expectUnreadNumbersRight();
}

TEST_F(Inbox, AReportWithoutContentsShowsNoOutcome) {
    // The list itself arrives but its contents are refused once. The row must then fall back to
    // the general title and an empty outcome instead of claiming a result.
    servers.game().refuseNext("DceMailOpt", 111, op::mail::Read);
    tapAndRest(inbox->m_tabs[ReportPage]);
    inbox->onTabClickByType(ReportPage);
    rest();
    agree();
    ASSERT_EQ(rows(), 10u);
    EXPECT_EQ(row(0)->getMail()->type, MailInfo::Battle);
    EXPECT_EQ(row(0)->m_nameText->getString(), lang(texts::battleReport));
    EXPECT_EQ(row(0)->m_labels[0]->getString(), "");
    // Opening the report requests its contents again, this time with success.
    tap(inRow(0, 300));
    rest();
    EXPECT_TRUE(findText(popups()->getCurrentPopupView(), lang(texts::cityStormed)));
}

TEST_F(Inbox, ANewMailSelectsNothingThatWasDeselected) {
    tapAndRest(inbox->m_editBtn);
    tapAndRest(buttonTitled(inbox, lang(texts::selectAll)));
    const std::string kept = row(1)->getMail()->uid;
    ASSERT_TRUE(box()->isInOpMails(kept, 0));
    tap(inRow(1, 595));
    box()->addMail(rowOf({{"uid", 9000}, {"type", static_cast<int>(MailInfo::Exploration)}, {"createTime", now()}}), false, true);
    rest();
    EXPECT_FALSE(box()->isInOpMails(kept, 0));
    EXPECT_FALSE(box()->isInOpMails("9000", 0));
    // Ten were selected and one was deselected; the mail that arrived adds none.
    EXPECT_EQ(box()->opMailUids.size(), 9u);
}

TEST_F(Inbox, AListThatRunsShortLoadsMore) {
    ASSERT_GT(onServer(ReportPage), 10u);
    for (int i = 0; i < 8; ++i) {
        // Holding a reference keeps the mail and its uid valid while `removeMail` takes it out of
        // the list.
        const Ref<MailInfo> mail = row(0)->getMail();
        mail->save = 0;
        box()->removeMail(mail->uid, "", 0);
        rest();
    }
    // Eight removals from ten rows leave two, so more than three rows prove that another page was
    // loaded.
    EXPECT_GT(rows(), 3u);
    expectUnreadNumbersRight();
}

TEST_F(Inbox, DeletingAWholePageLoadsTheNextOne) {
    tapAndRest(inbox->m_editBtn);
    tapAndRest(buttonTitled(inbox, lang(texts::selectAll)));
    tap(buttonTitled(inbox, lang(texts::deleteMail)));
    agree();
    EXPECT_GT(onServer(ReportPage), 0u);
    // A full page if the server has at least ten reports left, otherwise all that remain: with 4
    // left, 4 rows.
    EXPECT_EQ(rows(), std::min<std::size_t>(10, onServer(ReportPage)));
}

TEST_F(Inbox, ARefusedDeletionBringsTheRowBack) {
    const std::string uid = row(0)->getMail()->uid;
    servers.game().refuseNext("DceMailOpt", 111, op::mail::Delete);
    swipe(0);
    tap(inRow(0, 530));
    rest();
    // Deleting by swipe asks for no confirmation, so the dialog closed here is the message about
    // the refusal.
    agree();
    EXPECT_EQ(rows(), 10u);
    EXPECT_TRUE(box()->find(uid));
    expectUnreadNumbersRight();
}

TEST_F(Inbox, AMissingPageDoesNotLookLikeAnEmptyMailbox) {
    const Node* tab = inbox->m_tabs[NoticePage];
    servers.game().refuseNext("DceMailOpt", 111, op::mail::List);
    tapAndRest(tab);
    agree();
    EXPECT_EQ(rows(), 0u);
    EXPECT_FALSE(findText(inbox, lang(texts::noMailHere)));
    // The refusal covered one request, so dragging the empty list asks again and gets the page.
    drag(Point(320, 200), Point(320, 600));
    frames(2);
    rest();
    EXPECT_EQ(rows(), 5u);
}

TEST_F(Inbox, AnEmptyPageShowsWhereNewMailIs) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        // `erase` returns the following element, so the step forward belongs in the body and not
        // in the loop header.
        for (auto mail = there.mails.begin(); mail != there.mails.end();)
            mail = MailController::getPageTypeByMailType(mail->second.type()) == ReportPage ? there.mails.erase(mail) : std::next(mail);
    });
    tapAndRest(inbox->m_tabs[SavedPage]);
    tapAndRest(inbox->m_tabs[ReportPage]);
    EXPECT_TRUE(findText(inbox, lang("client.newMailUnder", lang(texts::letters))));
}

TEST_F(Inbox, DeletedMailsLeaveTheCountAfterClosingToo) {
    servers.game().answerLate("DceMailOpt", 1, op::mail::DeleteGroup);
    tap(inbox->m_deleteAllBtn);
    seconds(0.6f);
    confirm();
    // Closes the popup while the deletion is unanswered. The unread number must still be corrected
    // when the answer comes, with no view left to do it.
    popups()->removeAllPopupView();
    ASSERT_TRUE(eventually([this] { return servers.game().requestCount("DceMailOpt", op::mail::DeleteGroup) == 1; }));
    seconds(2);
    settle();
    EXPECT_LT(onServer(ReportPage), 10u);
    EXPECT_EQ(data()->unreadMail[ReportPage], server::unreadMails(player())[ReportPage]);
}

TEST_F(Inbox, AGiftBehindDeletedMailsIsStillCounted) {
    // Ten new notices fill the first page, so the five earlier ones, some with unclaimed rewards,
    // lie behind it and are not loaded when the deletion starts.
    for (int i = 0; i < 10; ++i) server::deliverMail(servers, server::noticeOf(0, 0));
    rest();
    tapAndRest(inbox->m_tabs[NoticePage]);
    ASSERT_EQ(rows(), 10u);
    servers.game().answerLate("DceMailOpt", 1, op::mail::DeleteGroup);
    tap(inbox->m_deleteAllBtn);
    seconds(0.6f);
    confirm();
    popups()->removeAllPopupView();
    seconds(2);
    settle();
    ASSERT_GT(server::unreadMails(player())[NoticePage], 0);
    EXPECT_EQ(data()->unreadMail[NoticePage], server::unreadMails(player())[NoticePage]);
}

TEST_F(Inbox, ARewardReadDuringADeletionIsKept) {
    tapAndRest(inbox->m_tabs[NoticePage]);
    const Ref<MailInfo> mail = row(0)->getMail();
    ASSERT_TRUE(mail->hasReward());
    // Three seconds leave room to open the reward at about 0.6 seconds, before the deletion is
    // answered. The wait after the tap outlasts the delay.
    servers.game().answerLate("DceMailOpt", 3, op::mail::DeleteGroup);
    tap(inbox->m_deleteAllBtn);
    seconds(0.6f);
    confirm();
    seconds(0.6f);
    tap(inRow(0, 300));
    seconds(4);
    ASSERT_NE(popups()->getCurrentPopupView(), inbox);
    EXPECT_EQ(box()->find(mail->uid), mail.get());
    popups()->goBackPopupView();
    rest();
    EXPECT_LT(rows(), 5u);
    EXPECT_EQ(rows(), onServer(NoticePage));
    expectUnreadNumbersRight();
}

TEST_F(Inbox, AnEarlierPageDoesNotRestoreADeletedMail) {
    const std::string uid = row(0)->getMail()->uid;
    // The page is requested while the mail still exists but arrives after its deletion, so it may
    // list the mail again. The model has to leave it out.
    servers.game().answerLate("DceMailOpt", 2, op::mail::List);
    box()->reloadMailMore(ReloadMailList, 0, 0, ReportPage);
    swipe(0);
    tap(inRow(0, 530));
    seconds(3);
    rest();
    EXPECT_FALSE(player().mails.count(std::stoi(uid)));
    EXPECT_FALSE(box()->find(uid));
    EXPECT_EQ(rows(), 9u);
    expectUnreadNumbersRight();
}

TEST_F(Inbox, AnEarlierPageDoesNotMarkAReadMailUnread) {
    const std::string uid = row(0)->getMail()->uid;
    ASSERT_TRUE(row(0)->getMail()->isUnread());
    // Same order of events for reading: the page is requested while the mail is unread and arrives
    // once it has been read and closed.
    servers.game().answerLate("DceMailOpt", 3, op::mail::List);
    box()->reloadMailMore(ReloadMailList, 0, 0, ReportPage);
    tap(inRow(0, 300));
    seconds(1);
    popups()->goBackPopupView();
    seconds(4);
    rest();
    ASSERT_TRUE(box()->find(uid));
    EXPECT_FALSE(box()->find(uid)->isUnread());
    expectUnreadNumbersRight();
}

TEST_F(Inbox, ALateReportDoesNotOpenAfterAnotherApp) {
    ASSERT_EQ(row(0)->getMail()->type, MailInfo::Battle);
    // Makes the tap request the contents, which leaves an answer under way while the app is in the
    // background.
    row(0)->getMail()->contentFetched = false;
    servers.game().answerLate("DceMailOpt", 8, op::mail::Read);
    tap(inRow(0, 300));
    Application::getInstance()->applicationDidEnterBackground();
    clock::advance(3);
    Application::getInstance()->applicationWillEnterForeground();
    ASSERT_TRUE(eventually([this] { return isInCity() && !popups()->getCurrentPopupView(); }));
    // Outlasts the held answer, which must not open a report over the city.
    seconds(8);
    settle();
    EXPECT_FALSE(popups()->getCurrentPopupView());
}

TEST_F(Inbox, APageLostWithTheConnectionLoadsAfterLogIn) {
    servers.game().closeInsteadOfAnswering("DceMailOpt", op::mail::List);
    tap(inbox->m_tabs[NoticePage]);
    ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
    EXPECT_EQ(rows(), 0u);
    seconds(0.6f);
    confirm();
    // No further tap on the tab is made: the new login has to request the lost page by itself.
    EXPECT_TRUE(eventually([this] { return rows() > 0; }));
}

TEST_F(Inbox, MailsFromALostConnectionJoinTheRows) {
    ASSERT_EQ(rows(), 10u);
    servers.game().closeConnections();
    ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
    // Filed while the client is disconnected, so it can reach the list just through the next
    // login. It must join the ten loaded rows as the eleventh, at the top.
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) {
        ExMail scouted;
        scouted.set_type(server::ScoutedReport);
        server::fileMail(lord, scouted);
    });
    seconds(0.6f);
    confirm();
    EXPECT_TRUE(eventually([&] { return rows() == 11; }));
    rest();
    EXPECT_EQ(box()->find(inbox->getDataList()->stringAt(0))->type, MailInfo::Scouted);
    expectUnreadNumbersRight();
    for (int i = 0; i < 4; ++i) pull();
    EXPECT_EQ(rows(), onServer(ReportPage)) << "no page is skipped";
}

TEST_F(Inbox, ANeighbourAnswersALetter) {
    tapAndRest(inbox->m_tabs[ConversationPage]);
    const unsigned before = rows();
    const MailInfo* partner = row(1)->getMail();
    ASSERT_EQ(partner->dialogs->count(), 10u);
    // Texts made of nothing but spaces and line breaks count as empty and are refused before the
    // real letter is sent.
    for (const char* blank : {"", "  ", "\n \n"}) EXPECT_FALSE(box()->sendMail(partner->fromName, "", blank));
    ASSERT_TRUE(box()->sendMail(partner->fromName, "", "And stone?"));
    rest();
    EXPECT_EQ(row(1)->m_labels[0]->getString(), "And stone?");
    seconds(7);
    rest();
    EXPECT_EQ(rows(), before);
    // The neighbour's answer moves the conversation to the top but must keep the same object, as
    // the pointer taken above is used again below.
    EXPECT_EQ(row(0)->getMail(), partner);
    EXPECT_EQ(row(0)->m_unreadNumText->getString(), "1");
    expectUnreadNumbersRight();

    box()->reloadMailDialogMore(std::stoi(partner->uid), 1);
    rest();
    // Ten lines at first, the letter and its answer make twelve; the request for more adds four
    // older ones.
    EXPECT_EQ(partner->dialogs->count(), 16u);
}

TEST_F(Inbox, AnotherPlayerReceivesTheLetter) {
    const std::string former = "100002";
    servers.game().changeRealm([&](server::Realm& realm) {
        // Starts as a full copy of the test's own player and is then given its own uid, name and
        // empty mailbox.
        server::PlayerState& other = realm.players[former] = realm.players.at(server::LocalServers::uid);
        other.uid = former;
        other.name = "Rowan the Elder";
        other.mails.clear();
    });
    // Addresses the player first by name alone and then by uid as well. Both letters must land in
    // one conversation, hence one mail with two lines.
    for (const std::string& uid : {std::string(), former}) {
        ASSERT_TRUE(box()->sendMail("Rowan the Elder", "", "Hello, old friend", "", "", false, 0, uid));
        rest();
        EXPECT_FALSE(dialog()) << question();
    }
    seconds(7);
    rest();
    const auto letters = servers.game().player(former).mails;
    ASSERT_EQ(letters.size(), 1u);
    const ExMail& letter = letters.begin()->second;
    EXPECT_EQ(letter.sendername(), player().name);
    ASSERT_EQ(letter.chatmail().content_size(), 2) << "the server has not answered for the other player";
    EXPECT_EQ(letter.chatmail().content(0).chat().content(), "Hello, old friend");
}

TEST_F(Inbox, ManyLongLettersDoNotEndTheConnection) {
    // Together 7 × 10 × 4000 = 280,000 bytes of text, requested once by opening the tab and again
    // after the login.
    constexpr int lords = 7, letters = 10, bytes = 4000;
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) {
        for (const std::string& writer : server::neighbours(lords)) {
            ExMail letter = server::letterFrom(writer);
            for (int i = 0; i < letters; ++i) server::addLine(letter, writer, std::string(bytes, 'x'));
            server::fileMail(lord, letter);
        }
    });
    tapAndRest(inbox->m_tabs[ConversationPage]);
    ASSERT_EQ(question(), "");
    ASSERT_GE(rows(), unsigned{lords});
    servers.game().closeConnections();
    logInAgain();
    rest();
    EXPECT_EQ(question(), "");
    for (const auto& [uid, mail] : box()->mails) EXPECT_TRUE(mail->contentFetched) << uid;
}

TEST_F(Inbox, RowsAcceptIncompleteReports) {
    for (int type = 0; type <= 31; ++type) {
        // Supplies no contents for any of the types, and a title of 5000 characters that the row
        // must shorten to stay below its height limit.
        MailInfo* mail = box()->addMail(rowOf({{"uid", 900 + type}, {"type", type}, {"title", std::string(5000, 'x')}}), true, false);
        const MailCell* cell = MailCell::create(mail, inbox->getTableView());
        EXPECT_LT(cell->m_labels[0]->getContentSize().height, 70) << type;
    }
}

TEST_F(Inbox, ShortRoomNamesWithUmlautsStayWhole) {
    // 19 characters but 22 bytes in UTF-8, since each ü takes two. A limit counted in bytes could
    // shorten the name or split a letter.
    const std::string name = "Grünflüsschenbrücke";
    MailInfo* room = box()->addMail(rowOf({{"uid", 900}, {"type", int{MailInfo::ChatRoom}}, {"fromName", name}}), true, false);
    EXPECT_EQ(MailCell::create(room, inbox->getTableView())->m_nameText->getString(), name);
}

TEST_F(Inbox, TheChooserKeepsToItsLimit) {
    RecordedNotifications recorded{"msg.user.choose"};
    ChooseUserView* chooser = ChooseUserView::create(ALLIANCE_MEMBERS, 2, texts::morePlayersThanGifts, "stranger");
    popups()->addPopupInView(chooser);
    // "stranger" is chosen from the start and uses one of the two places, so "a" fits and "b" is
    // refused with a message, which `agree` closes.
    EXPECT_TRUE(chooser->addToChooseUsers("a"));
    EXPECT_FALSE(chooser->addToChooseUsers("b"));
    agree();
    chooser->onOKClick(nullptr, {});
    EXPECT_EQ(recorded.take(), "msg.user.choose[stranger,a  2]");
}

}
}
