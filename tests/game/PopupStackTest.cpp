/*
 * Drives the popup stack through its calls and checks which view is on top, which views run, how
 * long the history is and which notifications go out. A page takes the place of the page before
 * it, which moves to the history, while a dialog lies above what is open. Counters in the test
 * page and a log of notifications reveal effects that the calls do not return. Openings, slides
 * and zooms take time, so the tests let frames or seconds pass before they look, or stop halfway
 * on purpose to act during a movement.
 */
#include <array>

#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/popup/CCModelLayer.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/account/start/OpeningView.h"
#include "tests/support/SceneStage.h"
#include "tests/support/allBelow.h"

namespace game {
namespace {

// A popup of 640 by 852 that counts what reaches it. The counters are public so that a test can
// reset them between taps.
class Page : public PopupBaseView, public TouchDelegate {
public:
    static Page* create() { return initialised(new Page); }
    bool init() override {
        if (!PopupBaseView::init()) return false;
        setContentSize(640, 852);
        return true;
    }
    void onEnter() override {
        PopupBaseView::onEnter();
        // The last argument lets a touch go on to other delegates, so that one tap can be counted
        // by several pages. Registration lasts from onEnter to onExit, so a page that is not
        // running counts nothing.
        Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, -1, false);
    }
    void onExit() override {
        Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
        PopupBaseView::onExit();
    }
    // Counts the touch in any case, then returns the claim. A delegate that does not claim a touch
    // does not hear of its end, so `released` can rise only while `claims` is true.
    bool ccTouchBegan(Touch*) override { return ++touched, claims; }
    void ccTouchEnded(Touch*) override { ++released; }
    void refreshWhenGoBack() override { ++refreshed; }
    // Empty unless a test sets it. A dialog with such a function can be opened again after a visit
    // to another page.
    std::function<void()> getReopening() const override { return reopening; }
    std::function<void()> reopening;
    int refreshed = 0, touched = 0, released = 0;
    bool claims = false;
};

/// Observer that records the notifications about popups.
class Posts : public Object {
public:
    Posts() {
        auto* center = CCSafeNotificationCenter::sharedNotificationCenter();
        center->addObserver(this, &Posts::in, "popup_view_in");
        center->addObserver(this, &Posts::out, "popup_view_out");
        center->addObserver(this, &Posts::changed, "scene_changed");
        center->addObserver(this, &Posts::goBack, "msg_main_scence_goback");
    }
    // Empties the log as it returns it, so each check covers just the notifications since the
    // previous call. The words stand in the order of arrival.
    std::string take() { return std::exchange(m_heard, ""); }

private:
    void in(Object*) { m_heard += "in "; }
    void out(Object*) { m_heard += "out "; }
    void changed(Object*) { m_heard += "changed "; }
    void goBack(Object*) { m_heard += "goback "; }
    std::string m_heard;
};

class PopupStack : public SceneStage {
protected:
    // The default argument is evaluated at each call, so `open()` makes a new page every time. The
    // result is a plain pointer: a test that needs the page after it has left the stack keeps it
    // in a `Ref`.
    Page* open(Page* page = Page::create()) {
        popups()->addPopupInView(page);
        frames();
        return page;
    }
    Ref<Posts> m_posts = adopt(new Posts);
};

TEST_F(PopupStack, CoveredDialogsIgnoreTouches) {
    bool isAnswered = false;
    YesNoDialog::showYesDialog("", false, Callback::create([&](Object*) { isAnswered = true; }));
    constexpr Point yes(320, 314);
    seconds(0.6f);
    popups()->addPopupView(PopupBaseView::create());
    seconds(0.6f);
    // The same tap answers the dialog further down, once the cover is gone. This shows that the
    // place is right and that it is the cover that stops the tap here.
    tap(yes);
    EXPECT_FALSE(isAnswered);
    popups()->removeLastPopupView();
    seconds(0.6f);
    tap(yes);
    EXPECT_TRUE(isAnswered);
}

TEST_F(PopupStack, AHighDialogFitsIntoALowWindow) {
    constexpr float side = 640, height = 1000;
    Director::getInstance()->setFrameSize(side, side);
    const struct { bool isAnimated, isCentred; } cases[] = {{false, true}, {true, true}, {false, false}};
    for (const auto& [isAnimated, isCentred] : cases) {
        SCOPED_TRACE(text::format("animated: %d, centred: %d", isAnimated, isCentred));
        Page* dialog = Page::create();
        NineSlice* panel = NineSlice::create();
        panel->setContentSize(500, height);
        panel->setPosition(320, 400);
        dialog->addChild(panel);
        popups()->addPopupView(dialog, isAnimated, isCentred);
        seconds(0.6f);
        EXPECT_NEAR(panel->convertToWorldSpace({0, 0}).y, 0, 1);
        // The panel's 1000 units must shrink to the window's 640, a factor of 0.64, with its lower
        // edge at 0 and its upper edge at 640.
        EXPECT_NEAR(panel->convertToWorldSpace({0, height}).y, side, 1);
        const Node* shade = dialog->getModelLayer();
        const Size size = shade->getContentSize();
        const Point corner = shade->convertToWorldSpace({0, 0}), opposite = shade->convertToWorldSpace({size.width, size.height});
        EXPECT_NEAR(corner.x + corner.y, 0, 1);
        // The shade must still cover the whole window although the dialog is scaled down. Its far
        // corner is at 640, 640, and the sum 1280 checks both coordinates at once.
        EXPECT_NEAR(opposite.x + opposite.y, side + side, 1);
    }
}

TEST_F(PopupStack, TheOpeningCanBeSkippedInALowWindow) {
    for (const float height : {640, 768}) {
        Director::getInstance()->setFrameSize(640, height);
        OpeningView* opening = OpeningView::create();
        popups()->addPopupView(opening);
        // Puts the view's middle at half the window's height, for example at 320 in a window 640
        // high and at 384 in one 768 high.
        opening->setPosition(0, height / 2 - OpeningView::middle);
        const std::vector<Button*> skip = allBelow<Button>(opening);
        ASSERT_EQ(skip.size(), 1);
        // The button's lower left corner must lie above the window's lower edge, so that no part
        // of the button is cut off there.
        EXPECT_GT(skip[0]->convertToWorldSpace({}).y, 0) << height;
        popups()->removeAllPopupView();
    }
}

TEST_F(PopupStack, LatestOfTwoDialogsKeptOnTopIsAnswered) {
    std::string answers;
    // Takes the name by value and the string by reference, because the callback runs long after
    // this function has returned.
    const auto answer = [&](const char* name) { return Callback::create([&answers, name](Object*) { answers += name; }); };
    YesNoDialog::marchAlertShow("", answer("first yes "), answer("first no "))->keepOnTop();
    seconds(2);
    YesNoDialog::showYesDialog("", false, answer("second "))->keepOnTop();
    frames();
    constexpr Point firstNo(212, 314), firstYes(428, 314), second(320, 314);
    // The first two taps aim at buttons of the covered dialog and must do nothing. The third
    // answers the upper dialog, so that the next tap at `firstYes` reaches the lower one.
    for (Point place : {firstNo, firstYes, second}) tap(place);
    EXPECT_EQ(answers, "second ");
    tap(firstYes);
    EXPECT_EQ(answers, "second first yes ");
}

TEST_F(PopupStack, DialogOpenedDuringASlideCanBeAnswered) {
    bool isAnswered = false;
    const Ref<Page> first = open(), second = Page::create();
    popups()->addPopupInViewWithAnim(second);
    seconds(1);
    popups()->goBackPopupView();
    // Lets the slide begin, so that the dialog below opens in the middle of it. The end of the
    // slide must not put the page above the dialog.
    frames();
    const Ref<YesNoDialog> question = YesNoDialog::showYesDialog("", false, Callback::create([&](Object*) { isAnswered = true; }));
    seconds(2);
    EXPECT_EQ(popups()->getCurrentPopupView(), question) << "the back key must affect this dialog";
    tap(Point(320, 314));
    EXPECT_TRUE(isAnswered);
}

TEST_F(PopupStack, GoingBackShowsThePreviousPage) {
    Ref<Page> first = open(), second = open();
    EXPECT_FALSE(first->isRunning());
    EXPECT_EQ(popups()->getGoBackViewCount(), 1);
    // Drops the notifications of the two openings, so that the checks below see those of going
    // back alone.
    m_posts->take();
    popups()->goBackPopupView();
    frames();
    EXPECT_EQ(popups()->getCurrentPopupView(), first);
    EXPECT_TRUE(first->isRunning());
    EXPECT_EQ(first->refreshed, 1);
    EXPECT_EQ(m_posts->take(), "changed out ");
    first->closeSelf();
    // Closing the last page also posts "goback", which going back to another page did not. No
    // frame passes before this check, so the notifications must go out during the call.
    EXPECT_EQ(m_posts->take(), "changed out goback ");
}

TEST_F(PopupStack, GoingBackFromADialogShowsThePageBelow) {
    const Ref<Page> first = open(), second = open();
    popups()->addPopupView(Page::create());
    // With a dialog on top, going back closes the dialog and leaves the page below it in place. It
    // takes a second call to reach the first page.
    popups()->goBackPopupView();
    EXPECT_EQ(popups()->getCurrentPopupView(), second);
    popups()->goBackPopupView();
    EXPECT_EQ(popups()->getCurrentPopupView(), first);
    EXPECT_EQ(popups()->getCurrViewCount(), 1);
}

TEST_F(PopupStack, DialogStaysOpenAboveANewPage) {
    open();
    Page* dialog = Page::create();
    popups()->addPopupView(dialog);
    Page* second = open();
    EXPECT_TRUE(dialog->isRunning());
    // The two open views are the dialog and the new page. The first page has moved to the history
    // and is not counted here.
    EXPECT_EQ(popups()->getCurrViewCount(), 2);
    EXPECT_EQ(popups()->getCurrentPopupView(), second);
}

TEST_F(PopupStack, PageOpenedFromADialogReplacesTheDialog) {
    Ref<Page> first = open(), dialog = Page::create(), waiting = Page::create(), asked = Page::create();
    popups()->addPopupView(dialog);
    popups()->pushPop(waiting);
    // A page is opened on behalf of a node. The call is refused with -1 if that node belongs to a
    // view that is covered or closed.
    EXPECT_EQ(popups()->openPage(Page::create(), first), -1) << "the first page is covered";
    Node* button = Node::create();
    dialog->addChild(button);
    // The button lies inside the top dialog, so the request is valid. The new page then takes the
    // dialog's place.
    EXPECT_NE(popups()->openPage(asked, button), -1);
    frames();
    // The waiting view would open once everything is closed. The new page follows the dialog
    // directly, so its turn must not come here.
    EXPECT_FALSE(dialog->isRunning() || waiting->isRunning());
    EXPECT_TRUE(popups()->isOnTop(asked));
    EXPECT_EQ(popups()->openPage(Page::create(), dialog), -1) << "the dialog is closed";
    popups()->goBackPopupView();
    // The replaced dialog is not part of the history, so the way back leads straight to the first
    // page.
    EXPECT_TRUE(popups()->isOnTop(first));
}

TEST_F(PopupStack, ClosingAllAlsoDropsPagesOfTheHistory) {
    Ref<Page> first = open();
    open();
    m_posts->take();
    popups()->removeAllPopupView();
    EXPECT_EQ(m_posts->take(), "out changed goback ");
    EXPECT_EQ(popups()->getCurrViewCount() + popups()->getGoBackViewCount(), 0);
    // The first page was in the history, not on the screen, and must be emptied too. The `Ref`
    // keeps the object alive for this check.
    EXPECT_EQ(first->getChildrenCount(), 0u);
}

TEST_F(PopupStack, WaitingViewOpensWhenAllPagesAreClosed) {
    Ref<Page> page = open(), waiting = Page::create();
    // False means that the view has been queued because a page is open. With an empty stack, as at
    // the end of this test, the view opens at once and the result is true.
    EXPECT_FALSE(popups()->pushPop(waiting));
    page->closeSelf();
    EXPECT_EQ(popups()->getCurrentPopupView(), waiting);
    popups()->removeAllPopupView();
    EXPECT_TRUE(popups()->pushPop(Page::create()));
}

TEST_F(PopupStack, NoticesWaitForDialogsButNotForPages) {
    std::string shown;
    // Requests a notice and returns the names of all notices shown so far. Each notice opens a
    // dialog, which holds back the next one until it is closed.
    const auto notify = [this, &shown](const char* name) {
        popups()->showNotice([&shown, name] {
            shown += name;
            YesNoDialog::showYesDialog(name);
        });
        frames(2);
        return shown;
    };
    open();
    EXPECT_EQ(notify("a"), "a") << "at once above a page";
    notify("b");
    EXPECT_EQ(notify("c"), "a") << "one after another";
    // Closing the dialog of "a" lets "b" appear, and closing that of "b" lets "c" appear. After
    // the third closing nothing is waiting, so the text stays "abc".
    for (const char* next : {"ab", "abc", "abc"}) {
        popups()->removeLastPopupView();
        frames(2);
        EXPECT_EQ(shown, next);
    }
    popups()->addPopupInViewWithAnim(Page::create());
    EXPECT_EQ(notify("d"), "abc") << "during a slide";
    seconds(1);
    EXPECT_EQ(shown, "abcd");
}

TEST_F(PopupStack, PagesSlideOneAfterAnother) {
    Ref<Page> list = open(), first = Page::create(), second = Page::create();
    open(first);
    popups()->addPopupInViewWithDirection(second, true);
    // A second slide is refused with -1 while one is under way. The removal that follows has no
    // effect either, so the arriving page survives.
    EXPECT_EQ(popups()->addPopupInViewWithDirection(Page::create(), true), -1);
    popups()->removePopupView(second);
    EXPECT_TRUE(second->isRunning());
    seconds(0.6f);
    EXPECT_FALSE(first->isRunning());
    EXPECT_EQ(second->getPositionX(), 0);
    // The way back leads to the list, and skips the first page, which has slid away.
    popups()->goBackPopupView();
    seconds(0.6f);
    EXPECT_EQ(popups()->getCurrentPopupView(), list);
    // The sum counts open pages and history together. A result of 1 means that just the list is
    // left and that neither of the other pages can return.
    EXPECT_EQ(popups()->getCurrViewCount() + popups()->getGoBackViewCount(), 1);
    EXPECT_EQ(list->getPositionX(), 0);
}

TEST_F(PopupStack, PagesCanOpenWhileAnotherSlidesOut) {
    Ref<Page> list = open(), mail = Page::create(), next = Page::create();
    // In the first pass the mail page is sliding out when the next page opens; in the second it is
    // sliding in over the list. Both passes begin and the first ends with the list on top.
    for (bool isOnTheWayBack : {true, false}) {
        SCOPED_TRACE(isOnTheWayBack);
        popups()->addPopupInViewWithAnim(mail);
        if (isOnTheWayBack) {
            seconds(0.5f);
            popups()->goBackPopupView();
        }
        // Three frames are enough to begin the slide but not to finish it, which the next line
        // confirms.
        frames(3);
        EXPECT_TRUE(popups()->isSliding());
        open(next);
        seconds(0.6f);
        EXPECT_EQ(popups()->getCurrentPopupView(), next);
        EXPECT_FALSE(list->isRunning() || mail->isRunning());
        popups()->goBackPopupView();
        seconds(0.6f);
        // On the way back the mail page was already being closed, so the list lies below. In the
        // other case the mail page had been opened, and the interrupted slide must not lose it
        // from the history.
        EXPECT_EQ(popups()->getCurrentPopupView(), isOnTheWayBack ? list : mail) << "going back still works";
        EXPECT_EQ(popups()->getCurrentPopupView()->getPositionX(), 0);
    }
}

TEST_F(PopupStack, TouchesAndBackKeyAreIgnoredDuringASlide) {
    Ref<Page> city = Page::create(), list = Page::create(), mail = Page::create();
    // This page is outside the popup stack and stands for the scene below it, whose touches must
    // be blocked during a slide too.
    scenes()->getCurrentLayerByLevel(0)->addChild(city);
    const auto tapAll = [&] {
        city->touched = list->touched = mail->touched = 0;
        tap(Point(300, 300));
        return std::array{city->touched, list->touched, mail->touched};
    };
    constexpr std::array nobody{0, 0, 0};
    popups()->addPopupInViewWithAnim(list);
    frames(3);
    EXPECT_EQ(tapAll(), nobody) << "the first page arrives";
    seconds(0.5f);
    popups()->addPopupInViewWithAnim(mail);
    frames(3);
    EXPECT_EQ(tapAll(), nobody) << "a page arrives over another";
    Director::getInstance()->getKeypadDispatcher()->dispatchBack();
    seconds(0.5f);
    EXPECT_EQ(popups()->getCurrentPopupView(), mail);
    // The city counts the tap as well, because these pages let touches through, while the covered
    // list is not running. The extra parentheses are needed because the macro would split the
    // braces at their commas.
    EXPECT_EQ(tapAll(), (std::array{1, 0, 1}));
    popups()->goBackPopupView();
    frames(3);
    EXPECT_EQ(tapAll(), nobody) << "the page slides out";
    popups()->removeAllPopupView();
    frames();
    // Closing everything in mid-slide must also lift the block on touches, or the city would stay
    // deaf.
    EXPECT_EQ(tapAll(), (std::array{1, 0, 0})) << "all popups were closed during the slide";

    Ref<Page> dialog = Page::create();
    popups()->addPopupView(dialog, true);
    seconds(0.5f);
    dialog->closeSelf();
    frames(2);
    tap(Point(300, 300));
    EXPECT_TRUE(dialog->isRunning());
    EXPECT_EQ(dialog->touched, 0) << "a closing dialog receives no touches";
}

TEST_F(PopupStack, ADoubleTapOnBackClosesOnePage) {
    // Sets the guard to its usual time for this test. The value is static, so it is put back at
    // the end to keep other tests unaffected.
    const double before = std::exchange(DoubleTapGuard::seconds, DoubleTapGuard::usualSeconds);
    constexpr Point back(300, 300);
    for (const bool slides : {false, true}) {
        SCOPED_TRACE(slides);
        Ref<Page> list = open(), mail = Page::create();
        slides ? popups()->addPopupInViewWithAnim(mail) : popups()->addPopupInView(mail);
        seconds(0.6f);
        tap(back);
        popups()->goBackPopupView();
        seconds(0.3f);
        // If the mail page were still on top, the list would count no touch anyway and the next
        // check would prove nothing.
        ASSERT_EQ(popups()->getCurrentPopupView(), list);
        tap(back);
        EXPECT_EQ(list->touched, 0);
        // The tap 0.3 seconds after the closing was ignored, and the one at about 0.5 seconds
        // counts. It comes just 0.2 seconds after the ignored tap, so that tap must not prolong
        // the wait.
        seconds(0.2f);
        tap(back);
        EXPECT_EQ(list->touched, 1);
    }
    DoubleTapGuard::seconds = before;
}

TEST_F(PopupStack, HeldButtonIsCancelledWhenADialogOpens) {
    const Point button(300, 300);
    const Ref<Page> mail = open();
    // Without the claim the page would not hear of the touch's end in any case, and the checks for
    // 0 would be empty.
    mail->claims = true;
    touchDown(button);
    // Open a popup at the end of a frame, as the handler of a server's reply does.
    Director::getInstance()->performOnMainThread([] { popups()->addPopupView(Page::create()); });
    frames(1);
    touchUp(button);
    EXPECT_EQ(mail->released, 0);

    popups()->getCurrentPopupView()->closeSelf();
    touchDown(button);
    popups()->addPopupInViewWithAnim(Page::create());
    frames(3);
    // A page that has left the stage is no longer registered for touches. It must still be running
    // here, so that a count of 0 can come only from the cancelled touch.
    ASSERT_TRUE(mail->isRunning());
    touchUp(button);
    EXPECT_EQ(mail->released, 0);
}

TEST_F(PopupStack, ClosingAVisitedPageReopensTheDialogOnce) {
    Ref<Page> page = open();
    Ref<Page> dialog;
    const auto openDialog = [&] {
        dialog = Page::create();
        // Stores the new dialog in the same variable, so that `isBack` asks about the latest one.
        // The new dialog has no such function itself.
        dialog->reopening = [&] { popups()->addPopupView(dialog = Page::create()); };
        popups()->addPopupView(dialog);
    };
    const auto isBack = [&] { return dialog->isRunning(); };
    const auto visit = [&] {
        openDialog();
        popups()->visit(Page::create());
        frames();
        EXPECT_FALSE(isBack());
    };
    visit();
    popups()->goBackPopupView();
    EXPECT_FALSE(isBack()) << "the page below the dialog returns first";
    frames();
    EXPECT_TRUE(isBack());
    EXPECT_TRUE(popups()->isOnTop(dialog));
    EXPECT_EQ(popups()->getGoBackViewCount(), 0);
    dialog->closeSelf();
    frames();
    popups()->openPage(Page::create());
    popups()->goBackPopupView();
    frames();
    EXPECT_FALSE(isBack()) << "the dialog reopens only once";

    visit();
    open();
    popups()->goBackPopupView();
    frames();
    EXPECT_FALSE(isBack()) << "the visited page is open again, not yet closed";
    // Closes the visited page, which would bring the dialog back some frames later. The page
    // opened in the next line comes first and cancels that.
    popups()->goBackPopupView();
    popups()->openPage(Page::create());
    frames();
    EXPECT_FALSE(isBack()) << "another page was opened at once";

    visit();
    popups()->removeAllPopupView();
    frames();
    EXPECT_FALSE(isBack()) << "all popups were closed";

    visit();
    // Takes the way back out of the stack before all popups are closed, since closing them would
    // discard it, as the case above shows. It is then handed back to run once no dialog is open.
    const std::function<void()> wayBack = popups()->takeWayBack();
    popups()->removeAllPopupView();
    popups()->reopenAfterDialogs(wayBack);
    Ref<Page> thanks = Page::create();
    popups()->addPopupView(thanks);
    frames();
    EXPECT_FALSE(isBack()) << "the message about the purchase is still open";
    thanks->closeSelf();
    frames();
    EXPECT_TRUE(isBack());
}

TEST_F(PopupStack, LateRepliesOpenNothingAboveANewPage) {
    int opened = 0;
    // Wraps a reply so that it runs only if the view that was on top at the time of asking still
    // is. One reply comes after that page is covered, the other after it is closed.
    const auto ask = [&] { return popups()->whileHere([&](Object*) { ++opened; }); };
    Ref<Page> page = open();
    const auto covered = ask(), left = ask();
    open();
    covered(nullptr);
    popups()->removeAllPopupView();
    left(nullptr);
    EXPECT_EQ(opened, 0);
    ask()(nullptr);
    EXPECT_EQ(opened, 1);
}

TEST_F(PopupStack, DialogsStayInsideTheWindow) {
    Ref<Page> dialog = Page::create();
    dialog->setContent_Size(Size(200, 100));
    popups()->addPopupView(dialog, false, false, Point(600, 300));
    // At x = 600 a dialog 200 wide would reach to 800, so it moves left to 640 - 200 = 440. Its
    // height fits, so y stays 300.
    EXPECT_EQ(dialog->getPosition(), Point(440, 300));
}

TEST_F(PopupStack, DialogZoomsFromTheTouchAndBack) {
    Ref<Page> dialog = Page::create();
    // This call comes before the tap so that the controller exists when the touch arrives, from
    // whose place the dialog will zoom.
    popups();
    tap(Point(100, 200));
    popups()->addPopupView(dialog, true);
    EXPECT_EQ(dialog->getPosition(), Point(100, 200));
    seconds(0.2f);
    EXPECT_EQ(dialog->getPosition(), Point(320, 426));
    EXPECT_EQ(dialog->getScale(), 1);
    EXPECT_EQ(dialog->getModelLayer()->getOpacity(), 175);
    dialog->closeSelf();
    seconds(0.1f);
    EXPECT_TRUE(dialog->isRunning());
    seconds(0.1f);
    EXPECT_FALSE(dialog->isRunning());
}

TEST_F(PopupStack, DimmedLayerCoversATallWindow) {
    Director::getInstance()->setFrameSize(640, 1386);
    Ref<Page> page = open();
    const Node* layer = page->getModelLayer();
    EXPECT_EQ(layer->convertToWorldSpace({}), Point(0, 0));
    EXPECT_EQ(layer->getContentSize().height, 1386);
    // The window is taller than the usual 852 by 1386 - 852 = 534.
    EXPECT_EQ(PopupBaseView::getExtendHeight(), 534);
}

TEST_F(PopupStack, ClosedPagesAreReleased) {
    open();
    open();
    popups()->goBackPopupView();
    popups()->removeAllPopupView();
    frames();
    // Releases the test's own observer, then the controllers, so that what they hold does not
    // count among the objects left behind.
    m_posts = nullptr;
    PopupViewController::purgeData();
    SceneController::purgeData();
    EXPECT_EQ(leftBehind({"Texture", "SpriteFrame", "Cache", "CCSafeNotificationCenter"}), "");
}

}
}
