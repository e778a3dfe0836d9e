/*
 * Drives a vertical ScrollView with simulated touches and frames and checks where its content
 * comes to rest. The view is 400 points high over content of 1,000, so an offset of -600 shows the
 * top and 0 the bottom; values outside that range are overscroll. Watcher stands on the delegate
 * side and may answer a report by scrolling again or removing the view. Row shares touches with
 * the view and reads its state while they are handled.
 */
#include "engine/control/ScrollView.h"

#include "engine/action/Callback.h"
#include "engine/control/Button.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

/// Scroll view delegate that records each offset, and can set another one in reply.
class Watcher : public Node, public ScrollViewDelegate {
public:
    void scrollViewDidScroll(ScrollView* view) override {
        offsets.push_back(view->getContentOffset());
        // Setting the offset here calls this method again before the outer call returns. The
        // nested call ends the chain because its offset equals the limit: 100 is reported, then
        // 30, and 30 > 30 is false.
        if (limit != 0 && view->getContentOffset().y > limit) view->setContentOffset({0, limit});
        if (removes) view->removeFromParent();
    }
    void onClick(Object*, ControlEvent) { ++clicks; }
    std::vector<Point> offsets;
    float limit = 0;
    bool removes = false;
    int clicks = 0;
};

/// Layer that claims touches as a row of a list does, without swallowing them.
class Row : public Layer {
public:
    void registerWithTouchDispatcher() override { Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 2, false); }
    // Refuses a touch that lands while the content is moving, so ccTouchEnded counts no tap for
    // it.
    bool ccTouchBegan(Touch*) override { return !list->isTouchMoved(); }
    void ccTouchMoved(Touch*) override {
        if (stopsList) list->setTouchEnabled(false);
    }
    void ccTouchEnded(Touch*) override {
        ++ends;
        // Read during the end of the touch, so the list must still know at this point that the
        // touch was a drag.
        moved = list->isTouchMoved();
        if (stopsList) list->setTouchEnabled(true);
    }
    ScrollView* list = nullptr;
    bool stopsList = false, moved = false;
    int ends = 0;
};

/// Tests with a list of 200 × 400 points at (100, 100). Its content is 1,000 points high and shows its top.
class ScrollViewTest : public Stage {
protected:
    ScrollViewTest() : watcher(adopt(new Watcher)), view(ScrollView::create({200, 400})) {
        view->setDirection(ScrollDirection::Vertical);
        view->setPosition(100, 100);
        view->setContentSize(200, 1000);
        // 400 - 1000 = -600 puts the top edge of the content at the top edge of the view.
        view->setContentOffset({0, -600});
        scene()->addChild(watcher);
        scene()->addChild(view);
        // Set last, so that the offset chosen above is not in the watcher's records when a test
        // begins.
        view->setDelegate(watcher);
    }
    float y() const { return view->getContentOffset().y; }

    Ref<Watcher> watcher;
    Ref<ScrollView> view;
};

TEST_F(ScrollViewTest, ChildrenAndSizeBelongToTheContainer) {
    Node* child = Node::create();
    view->addChild(child, 3, 7);
    EXPECT_EQ(child->getParent(), view->getContainer());
    EXPECT_EQ(view->getChildByTag(7), child);
    EXPECT_EQ(view->getContainer()->getContentSize(), Size(200, 1000));
    // The content size is that of the container, while the bounding box keeps the size of the
    // visible window.
    EXPECT_EQ(view->getContentSize(), Size(200, 1000));
    EXPECT_EQ(view->boundingBox(), Rect(100, 100, 200, 400));
    EXPECT_EQ(view->minContainerOffset(), Point(0, -600));
    // Empties the container but leaves the container itself attached to the view.
    view->removeAllChildren();
    EXPECT_EQ(view->getContainer()->getParent(), view);
    EXPECT_EQ(view->getContainer()->getChildrenCount(), 0u);
    EXPECT_TRUE(ScrollView::create({10, 10}, Layer::create())->getContainer());
}

TEST_F(ScrollViewTest, SettingAnOffsetNeverClampsAndReportsAtOnce) {
    view->setContentOffset({0, 500});
    EXPECT_EQ(watcher->offsets, std::vector<Point>({{0, 500}}));
    // An offset set by code does not spring back, even though 500 is far beyond the end at 0.
    seconds(1);
    EXPECT_EQ(y(), 500);
    watcher->offsets.clear();
    watcher->limit = 30;
    view->setContentOffset({0, 100});
    EXPECT_EQ(y(), 30);
    EXPECT_EQ(watcher->offsets, std::vector<Point>({{0, 100}, {0, 30}})) << "the delegate has set the offset again";
    watcher->limit = 0;
    view->setContentOffsetInDuration({0, -300}, 0.5f);
    // Twelve frames end inside the half second of the scroll; 25 frames reach its target.
    frames(12);
    EXPECT_TRUE(y() < 0 && y() > -300);
    frames(13);
    EXPECT_EQ(y(), -300);
    watcher->removes = true;
    view->setContentOffset({0, 0}, true);
    // With the test's own reference gone, the scene keeps the view alive until the watcher removes
    // it in the middle of a scroll callback. The view must survive that call and be freed
    // afterwards.
    Weak<ScrollView> alive(view.get());
    view = nullptr;
    frames(3);
    EXPECT_FALSE(alive.get());
}

TEST_F(ScrollViewTest, ContentFollowsADragAndSpringsBack) {
    touchDown({200, 300});
    touchMove({200, 305});
    EXPECT_FALSE(view->isTouchMoved());
    EXPECT_EQ(y(), -600) << "a small movement still counts as a tap";
    frames();
    // This move passes the tap threshold and starts the drag without shifting the content. Later
    // moves count from here: 330 - 320 = 10, which takes the offset from -600 to -590.
    touchMove({200, 320});
    frames();
    touchMove({240, 330});
    EXPECT_TRUE(view->isTouchMoved() && view->isDragging());
    EXPECT_EQ(view->getContentOffset(), Point(0, -590)) << "only along the scroll direction";
    frames();
    touchUp({240, 330});
    frames();
    EXPECT_GT(y(), -585) << "the content must move on";
    EXPECT_FALSE(view->isDragging());
    seconds(5);
    EXPECT_TRUE(y() > -500 && y() < 0);
    // The momentum ends on a whole point, so resting content is not drawn between pixels.
    EXPECT_EQ(y(), std::round(y()));

    view->setContentOffset({0, -600});
    // Pulls the content past its top edge, from where it has to return to exactly -600.
    drag({200, 400}, {200, 200});
    EXPECT_LT(y(), -600);
    EXPECT_TRUE(runUntil([&] { return y() == -600; }, 100)) << y();
    view->setBounceable(false);
    touchDown({200, 400});
    touchMove({200, 380});
    // Without bouncing, the 180 points dragged since the last move are cut off at the edge instead
    // of leading to -780.
    touchMove({200, 200});
    EXPECT_EQ(y(), -600);
}

TEST_F(ScrollViewTest, ShortContentRestsAtTheTop) {
    // Content shorter than the view rests at 400 - 100 = 300, so the resting offset is positive
    // here.
    view->setContentSize(200, 100);
    view->setContentOffset({0, 300});
    drag({200, 300}, {200, 200});
    EXPECT_TRUE(runUntil([&] { return y() == 300; }, 100)) << y();
}

TEST_F(ScrollViewTest, DragsContinueFromAnOffsetSetMeanwhile) {
    touchDown({200, 300});
    touchMove({200, 320});
    // A drag adds each movement to the current offset rather than to the one at its start: -100 +
    // (325 - 320) = -95.
    view->setContentOffset({0, -100});
    touchMove({200, 325});
    EXPECT_EQ(y(), -95);
}

// Every case first pulls the content 50 points past the top, to -650. After switching off, neither
// further movement nor a spring back may change that offset.
TEST_F(ScrollViewTest, SwitchingOffEndsADragAtOnce) {
    struct Case {
        const char* name;
        std::function<void()> off;
    };
    const Case cases[] = {
        {"touch", [&] { view->setTouchEnabled(false); }},
        {"touch, while code scrolls",
         [&] {
             // The target is the offset the content already has, so the expected result is the
             // same however far this scroll gets.
             view->setContentOffsetInDuration({0, -650}, 0.2f);
             view->setTouchEnabled(false);
         }},
        {"bounce", [&] { view->setBounceable(false); }},
        {"bounce, while code scrolls",
         [&] {
             view->setContentOffsetInDuration({0, -650}, 0.2f);
             view->setBounceable(false);
         }},
        {"stopScrolling", [&] { view->stopScrolling(); }},
        {"timers and actions", [&] { view->unscheduleAllSelectors(); }},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        // Converting one side to a string compares the text; two plain character pointers would
        // compare addresses.
        bool timers = test.name == std::string("timers and actions");
        view->setContentOffset({0, -600});
        touchDown({200, 400});
        touchMove({200, 380});
        touchMove({200, 330});
        // Lifting the finger first starts the spring back, which is what this case has to stop.
        if (timers) touchUp({200, 330});
        EXPECT_EQ(y(), -650);
        test.off();
        touchMove({200, 300});
        if (!timers) touchUp({200, 300});
        seconds(1);
        EXPECT_EQ(y(), -650);
        // Undoes whatever the case switched off, so that the drag below can work and the next case
        // starts alike.
        view->setTouchEnabled(true);
        view->setBounceable(true);
        drag({200, 300}, {200, 400});
        EXPECT_GT(y(), -600) << "the view must still be usable";
        seconds(5);
    }
}

TEST_F(ScrollViewTest, CodeCanScrollWhileTouchesAreOff) {
    // The target of 40 lies outside the range and is still reached, because disabling touches ends
    // drags but not scrolls started by code.
    view->setContentOffsetInDuration({0, 40}, 0.2f);
    view->setTouchEnabled(false);
    seconds(1);
    EXPECT_EQ(y(), 40);
}

TEST_F(ScrollViewTest, RowsReceiveTheSameTouchAsTheView) {
    auto row = adopt(new Row);
    row->list = view;
    row->setTouchEnabled(true);
    scene()->addChild(row, -1);
    tap({200, 300});
    EXPECT_EQ(row->ends, 1);
    EXPECT_FALSE(row->moved);
    drag({200, 300}, {200, 350});
    EXPECT_EQ(row->ends, 2);
    EXPECT_TRUE(row->moved) << "also while the end of the touch is handled";
    // The drag above left the content moving. This tap stops it, and the row declines the touch in
    // ccTouchBegan.
    tap({200, 300});
    EXPECT_EQ(row->ends, 2) << "a touch that stops moving content is not a tap";
    seconds(5);
    float before = y();
    row->stopsList = true;
    drag({200, 300}, {200, 400});
    EXPECT_EQ(row->ends, 3) << "the row keeps its touch";
    // The row switches the list off at its first move, so at most 13 of the 100 points dragged
    // reach the content.
    EXPECT_LE(y(), before + 13);
}

TEST_F(ScrollViewTest, ListsCanBeDraggedByTheirButtons) {
    Button* button = Button::create();
    button->setPreferredSize({100, 50});
    button->setPosition(100, 900);
    button->addTarget(watcher.get(), &Watcher::onClick, ControlEventTouchUpInside);
    view->addChild(button);
    tap(button);
    EXPECT_EQ(watcher->clicks, 1);
    EXPECT_EQ(y(), -600);
    // The centre of the button in window coordinates, taken while the list is at rest.
    Point place = button->convertToWorldSpace({50, 25});
    drag(place, place + Point(0, 20));
    EXPECT_EQ(watcher->clicks, 1) << "the button has given up its press";
    EXPECT_GT(y(), -600);
}

TEST_F(ScrollViewTest, HiddenOrClippedViewsTakeNoTouches) {
    view->setVisible(false);
    drag({200, 300}, {200, 350});
    view->setVisible(true);
    // The view ends at y = 500, so this drag begins above it.
    drag({200, 530}, {200, 580});
    EXPECT_EQ(y(), -600);
    ScrollView* outer = ScrollView::create({640, 300});
    outer->setTouchEnabled(false);
    scene()->addChild(outer);
    outer->addChild(view);
    // The point lies inside the inner view, which reaches up to 500, but above the outer one,
    // which clips at 300.
    drag({200, 350}, {200, 450});
    EXPECT_EQ(y(), -600);
    drag({200, 250}, {200, 280});
    EXPECT_GT(y(), -600);
}

}
}
