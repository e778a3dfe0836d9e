/*
 * Opens dialogs on a test stage, taps them at fixed points and checks which callbacks ran and
 * whether a dialog is still open. call() binds a method of the current Listener to a dialog, and
 * calls() reads the three counters as one string. Time moves only when a test runs frames() or
 * seconds(), or advances the clock, which makes countdowns and the pause against double taps
 * exact. Tests of that pause switch DoubleTapGuard::seconds to its usual value and put the former
 * value back, because it is shared by the whole process.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/popup/ConfirmDialogView.h"
#include "Classes/view/popup/WaitInterface.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/transition/SceneTransition.h"
#include "tests/support/SceneStage.h"

namespace game {
namespace {

/// Handler that counts how often a dialog calls each of its callbacks.
class Listener : public Object {
public:
    void yes() { ++yesCount; }
    void no() { ++noCount; }
    void closed() { ++closeCount; }
    int yesCount = 0, noCount = 0, closeCount = 0;
};

class Dialogs : public SceneStage {
protected:
    // Binds to the listener that m_listener holds at this moment. A test that replaces the
    // listener must do so before it creates the callbacks, or calls() would read other counters.
    Callback* call(void (Listener::*method)()) { return Callback::create(m_listener.get(), method); }
    bool isOpen() const { return popups()->getCurrentPopupView() != nullptr; }
    // One digit per counter in the order yes, no, close, so "010" means that only no ran, once.
    // The digits stay readable as long as each count is below ten.
    std::string calls() {
        return std::to_string(m_listener->yesCount) + std::to_string(m_listener->noCount) + std::to_string(m_listener->closeCount);
    }
    Ref<Listener> m_listener = adopt(new Listener);
};

// Places of the dialog's buttons and places to tap beside them, in a window of 640 × 852 points
constexpr Point okAlone{320, 314}, ok{428, 314}, cancel{212, 314}, cross{542, 610}, inside{320, 560}, outside{40, 40};

TEST_F(Dialogs, EachWayToCloseRunsOneCallback) {
    struct Way {
        const char* name;
        Point tapped;
        bool stays, withNo;
        const char* expected;  // how often the callbacks run, one digit each: yes, no, close
    };
    // Each way out runs exactly one callback: the buttons do not run the close callback as well,
    // while the cross and a tap outside run nothing else. A tap on the dialog's own area does
    // nothing. With a cancel button, OK moves from the middle to the right, hence the two points
    // for it.
    for (const Way& way : {Way{"ok", okAlone, false, false, "100"}, Way{"the cross", cross, false, false, "001"},
                           Way{"outside", outside, false, false, "001"}, Way{"inside", inside, true, false, "000"},
                           Way{"ok of two", ok, false, true, "100"}, Way{"cancel", cancel, false, true, "010"}}) {
        SCOPED_TRACE(way.name);
        // A new listener starts each case with all counters at zero.
        m_listener = adopt(new Listener);
        YesNoDialog* dialog = YesNoDialog::show("Really?", call(&Listener::yes), 0, false, way.withNo ? call(&Listener::no) : nullptr);
        dialog->setCloseCallback(call(&Listener::closed));
        if (way.withNo) dialog->showCancelButton();
        frames();
        tap(way.tapped);
        EXPECT_EQ(isOpen(), way.stays);
        EXPECT_EQ(calls(), way.expected);
        // The case "inside" leaves its dialog open, and it would still be there in the next case.
        // The counters are read before this line, so closing by force cannot change the result.
        popups()->removeAllPopupView();
    }
}

TEST_F(Dialogs, BackKeyClosesOnlyTheTopDialog) {
    YesNoDialog::show("First");
    YesNoDialog::show("Second")->setCloseCallback(call(&Listener::closed));
    frames();
    Director::getInstance()->getKeypadDispatcher()->dispatchBack();
    frames();
    // One key press takes away one dialog: "Second" closes and reports it, "First" stays.
    EXPECT_EQ(popups()->getCurrViewCount(), 1);
    EXPECT_EQ(calls(), "001");
}

TEST_F(Dialogs, NoButtonMayLeaveTheDialogOpen) {
    YesNoDialog* dialog = YesNoDialog::marchAlertShow("March?", nullptr, call(&Listener::no));
    // With this setting the no button runs its callback but keeps the dialog. The next setting
    // makes the button deaf after its first tap, so two taps still count as one no.
    dialog->setCloseOnNoButton(false);
    dialog->setDisableWhenTouched(true);
    frames();
    tap(cancel);
    tap(cancel);
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(calls(), "010");
}

TEST_F(Dialogs, PriceFallsUntilTheDialogCloses) {
    // The price is 50 gold for the full 600 seconds, in proportion to the time left: 120 seconds
    // cost 10. After 6 seconds 114 × 50 / 600 = 9.5 is shown as 10, after 7 seconds 9.4 as 9. With
    // 2 seconds left the share is about 0.17, but the price does not fall below 1.
    YesNoDialog* dialog = YesNoDialog::showTime("Finish now?", nullptr, 120, "OK", false, 600, 50);
    const std::map<int, std::string> prices{{0, "10"}, {6, "10"}, {7, "9"}, {118, "1"}};
    for (int second = 0; second < 120; ++second) {
        if (prices.count(second)) {
            EXPECT_EQ(dialog->getPrice(), prices.at(second)) << second;
        }
        ASSERT_TRUE(isOpen()) << second;
        frames(1, 1);
    }
    EXPECT_FALSE(isOpen());
}

TEST_F(Dialogs, JobDialogAffectsOnlyItsOwnJob) {
    constexpr int qid = 20109;
    // Bought confirms while the job still runs, Shortened lets the job end under the open dialog,
    // and Replaced puts another job into the same queue before the tap.
    enum End { Bought, Shortened, Replaced };
    for (const End end : {Bought, Shortened, Replaced}) {
        SCOPED_TRACE(end);
        m_listener = adopt(new Listener);
        QueueInfo& queue = data()->queueList[qid];
        queue.key = "70010009";
        queue.updateTime = now() + 100;
        const YesNoDialog* dialog = YesNoDialog::showTime("Finish now?", call(&Listener::yes), 100, "OK", false, 100, 50, qid);
        frames();
        // The dialog learns of the new end through the message posted next. With 40 of 100 seconds
        // left the price becomes 50 × 40 / 100 = 20; with none left the dialog closes by itself.
        queue.updateTime = now() + (end == Shortened ? 0 : 40);
        post("msg_queue_time_update");
        EXPECT_EQ(isOpen(), end != Shortened);
        if (end == Shortened) continue;
        EXPECT_EQ(dialog->getPrice(), "20");
        // The queue keeps its qid and gets another key. The tap must then close the dialog without
        // running yes, as the player would pay for a job that he was not asked about.
        if (end == Replaced) queue.key = "73010009";
        tap(okAlone);
        EXPECT_FALSE(isOpen());
        EXPECT_EQ(calls(), end == Bought ? "100" : "000");
    }
    // The queue was changed in the shared GlobalData, which must not reach the next test.
    GlobalData::purgeData();
}

TEST_F(Dialogs, NoticeWithACountdownStaysOpenAfterIt) {
    YesNoDialog::showVariableTitle("The server is closed.", call(&Listener::yes), "Quit", true, 2);
    // Waits well past the countdown of 2 seconds. The dialog must still be there, so that the tap
    // finds its button.
    seconds(4);
    tap(okAlone);
    EXPECT_EQ(calls(), "100");
}

TEST_F(Dialogs, DoubleTapAnswersOnlyOneDialog) {
    const double before = std::exchange(DoubleTapGuard::seconds, DoubleTapGuard::usualSeconds);
    YesNoDialog::show("Sure?", Callback::create([this](Object*) { YesNoDialog::show("Quite sure?", call(&Listener::yes)); }));
    frames();
    tap(okAlone);
    seconds(0.15f);
    // The second tap comes 0.15 seconds later and a little beside the first, as fingers do, and
    // meets the new dialog. It is ignored; after 0.4 seconds more the same button works.
    tap(okAlone + Point(3, 2));
    EXPECT_EQ(calls(), "000");
    seconds(0.4f);
    tap(okAlone);
    EXPECT_EQ(calls(), "100");
    DoubleTapGuard::seconds = before;
}

TEST_F(Dialogs, DoubleTapIsIgnoredByASlowSecondDialog) {
    const double before = std::exchange(DoubleTapGuard::seconds, DoubleTapGuard::usualSeconds);
    YesNoDialog::show("Sure?", Callback::create([this](Object*) {
                          // Makes opening the second dialog take a second. The pause must
                          // therefore count from the moment when the dialog appears: counted from
                          // the first tap, it would already be over.
                          clock::advance(1);
                          YesNoDialog::show("Quite sure?", call(&Listener::yes));
                      }));
    frames();
    tap(okAlone);
    tap(okAlone);
    EXPECT_EQ(calls(), "000");
    DoubleTapGuard::seconds = before;
}

TEST_F(Dialogs, ATapIsIgnoredIfAReplyHasJustOpenedADialog) {
    const double before = std::exchange(DoubleTapGuard::seconds, DoubleTapGuard::usualSeconds);
    YesNoDialog::show("Sure?");
    frames();
    tap(okAlone);
    // The last tap is a second old when the new dialog opens, so there is no double tap in the
    // narrow sense. A tap 0.2 seconds after the opening is still ignored, one after 0.5 seconds is
    // accepted.
    seconds(1);
    YesNoDialog::show("Quite sure?", call(&Listener::yes));
    seconds(0.2f);
    tap(okAlone);
    EXPECT_EQ(calls(), "000");
    seconds(0.3f);
    tap(okAlone);
    EXPECT_EQ(calls(), "100");
    DoubleTapGuard::seconds = before;
}

TEST_F(Dialogs, ADialogThatOpensByItselfIsNotClosedUnread) {
    const double before = std::exchange(DoubleTapGuard::seconds, DoubleTapGuard::usualSeconds);
    // Four ways in which a dialog appears without a tap of the player. The end of the game comes
    // last, and the check after the loop expects the director to have ended by then.
    const std::pair<const char*, std::function<void()>> openings[] = {
        {"a notice", [] { popups()->showNotice([] { YesNoDialog::show("You are no longer a member."); }); }},
        {"thanks for a purchase", [] { SceneTransition::showAfterwards([] { YesNoDialog::show("Thank you."); }); }},
        {"the lost connection", [this] { ConnectionDialogs::shared()->offerReconnect(call(&Listener::yes)); }},
        {"the end of the game", [] { ConnectionDialogs::shared()->endGame(texts::someoneElseLoggedIn); }}};
    for (const auto& [what, open] : openings) {
        SCOPED_TRACE(what);
        open();
        // The reference keeps the dialog alive, so the comparison below cannot mistake a new
        // dialog at the same address for this one.
        const Ref<PopupBaseView> dialog = popups()->getCurrentPopupView();
        frames();
        // Taps at once, then a tap and the back key after 0.3 seconds, must all leave the dialog
        // open. After 0.5 seconds in all, its button closes it.
        for (const Point place : {outside, okAlone}) tap(place);
        seconds(0.3f);
        tap(outside);
        Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        ASSERT_EQ(popups()->getCurrentPopupView(), dialog);
        seconds(0.2f);
        tap(okAlone);
        EXPECT_FALSE(isOpen());
    }
    EXPECT_TRUE(Director::getInstance()->isEnded());
    DoubleTapGuard::seconds = before;
}

TEST_F(Dialogs, FinishingTheLastMinutesIsFree) {
    // 250 seconds lie within the 300 that cost nothing, so the price is empty and the button says
    // so instead of "OK".
    data()->buildingFreeTime = 300;
    YesNoDialog* dialog = YesNoDialog::showTime("Finish now?", nullptr, 250, "OK");
    EXPECT_EQ(dialog->getPrice(), "");
    EXPECT_EQ(dialog->getYesTitle(), lang(texts::free));
    GlobalData::purgeData();
}

TEST_F(Dialogs, CostDialogRunsItsCallbackOnlyOnConfirmation) {
    for (bool confirms : {true, false}) {
        m_listener = adopt(new Listener);
        popups()->addPopupView(ConfirmDialogView::create(0, 12500, 300, 0, 0, 120, 0, call(&Listener::yes)));
        frames();
        // Both taps close the dialog, but the one outside must not run the callback.
        tap(confirms ? Point(320, 306) : outside);
        EXPECT_FALSE(isOpen());
        EXPECT_EQ(calls(), confirms ? "100" : "000");
    }
}

TEST_F(Dialogs, ARequestLeavesItsButtonAsItWas) {
    for (const bool wasEnabled : {true, false}) {
        Button* button = Button::create();
        button->setEnabled(wasEnabled);
        Outcome outcome;
        // Disabling remembers the state before it. When the request is granted, a button that was
        // already disabled must stay disabled instead of being switched on.
        outcome.disabling(button);
        EXPECT_FALSE(button->isEnabled());
        outcome.grant();
        EXPECT_EQ(button->isEnabled(), wasEnabled);
    }
}

TEST_F(Dialogs, SpinnerBlocksTheButtonsBelow) {
    YesNoDialog::show("Really?", call(&Listener::yes));
    const Size window = Director::getInstance()->getWinSize();
    // The spinner spans the whole window, so the OK button lies beneath it. The first one is
    // removed before the second is shown; the tap is swallowed while the second is there and gets
    // through once it is removed.
    WaitInterface* wait = WaitInterface::show(scene(), Point(window.width / 2, window.height / 2), window, 64, 0.5f);
    frames();
    wait->remove();
    wait = WaitInterface::show(scene(), Point(window.width / 2, window.height / 2), window, 64);
    frames(2);
    tap(okAlone);
    EXPECT_EQ(calls(), "000");
    wait->remove();
    tap(okAlone);
    EXPECT_EQ(calls(), "100");
}

}
}
