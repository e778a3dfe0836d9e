/*
 * Puts widgets and pages on a simulated stage, drives them with touches, a wheel event and passing
 * time, and checks their state afterwards. Tests with the Widgets fixture work in its scene: they
 * add a node at a known point, aim their input at coordinates derived from it, and let frames or
 * seconds pass so that actions and delayed updates can finish. Steps within a test build on each
 * other, so their order matters. The digest test needs no stage.
 */
#include <SDL2/SDL_events.h>

#include <sstream>

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCSliderBar.h"
#include "Classes/Ext/GUI/CCStarBar.h"
#include "Classes/Ext/GUI/CheckBox.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/ModelWatch.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/SwipeRow.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/DelayOpenViewController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/troops/CountChooser.h"
#include "player/Input.h"
#include "tests/support/SceneStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

class Widgets : public SceneStage {
protected:
    Widgets() { frames(); }
    template <class T>
    T* add(T* node, Point place = {300, 400}) {
        // The point is in scene coordinates, the same ones that tests give to tap and drag. The
        // scene keeps the node alive until it is removed.
        node->setPosition(place);
        scene()->addChild(node);
        return node;
    }
    /// Adds a list at (0, 200) that is 300 points high and scrolled to its top.
    ScrollView* addList(float contentHeight) {
        ScrollView* list = add(ScrollView::create(Size(600, 300)), {0, 200});
        list->setDirection(ScrollDirection::Vertical);
        list->setContentSize(600, contentHeight);
        // Content hangs from the view's upper edge: a height of 900 gives offset -600, and a
        // height of 100 gives 200.
        list->setContentOffset(Point(0, 300 - contentHeight));
        return list;
    }
};

TEST_F(Widgets, RowsReactToTapsOnTheirVisiblePartOnly) {
    Node* row = Node::create();
    row->setContentSize(600, 900);
    addList(900)->addChild(row);
    int taps = 0;
    TapArea::addTo(row, [&] { ++taps; });
    // The row reaches from y -400 to 500, but the list shows just 200 to 500. This point hits the
    // row outside the visible part.
    tap(Point(100, 100));
    EXPECT_EQ(taps, 0);
    tap(Point(100, 300));
    EXPECT_EQ(taps, 1);
    // A touch that moves 100 points is a scroll and must not count as a tap.
    drag(Point(100, 300), Point(100, 400));
    EXPECT_EQ(taps, 1);
}

TEST_F(Widgets, ShortListsLoadMoreOnlyAfterALongPull) {
    int loads = 0;
    PullToLoad* pull = add(PullToLoad::create(addList(100), [&] { ++loads; }));
    const auto pullBy = [&](float way) {
        drag(Point(100, 220), Point(100, 220 + way));
        // Gives the list time to spring back, so that the next pull starts from rest.
        seconds(1);
    };
    pullBy(15);
    EXPECT_EQ(loads, 0);
    pullBy(250);
    EXPECT_EQ(loads, 1);
    pull->setHasMore(false);
    pullBy(250);
    EXPECT_EQ(loads, 1);
}

TEST_F(Widgets, SwipedRowsSettleInTheSwipesDirection) {
    ScrollView* list = addList(900);
    Node* face = add(Node::create(), {0, 0});
    SwipeRow row(-200, -12.5f);
    // The row keeps its state between swipes: 40 points left fall back to -12.5 and 41 open the
    // row to -200, then 85 right are too few to close it and 86 are enough.
    const std::pair<float, float> swipes[] = {{-40, -12.5f}, {-41, -200}, {85, -200}, {86, -12.5f}};
    for (const auto& [way, rest] : swipes) {
        Touch touch(0, Point(300, 300));
        touch.moveTo(Point(300 + way, 300));
        ASSERT_TRUE(row.follow(&touch, face, list));
        row.settle(&touch, face, list);
        seconds(0.5f);
        EXPECT_EQ(face->getPositionX(), rest) << way;
        EXPECT_TRUE(list->isTouchEnabled());
    }
}

TEST_F(Widgets, OnlyTheLatestCountdownOfALabelEnds) {
    CCLabelZD* label = add(CCLabelZD::create());
    int ends = 0;
    // Ends of 10 and 1 tell the two countdowns apart: the sum is 1 if the second replaced the
    // first, and 11 if both ended.
    Countdown::show(label, now() + 1, nullptr, [&] { ends += 10; });
    Countdown::show(
        label, now() + 2, [](const std::string& left) { return "in " + left; }, [&] { ++ends; });
    EXPECT_EQ(label->getString(), "in 00:00:02");
    seconds(4);
    EXPECT_EQ(label->getString(), "in 00:00:00");
    EXPECT_EQ(ends, 1);
}

TEST_F(Widgets, WatchedPagesFollowEachNotification) {
    Ref<Node> page = Node::create();
    int shows = 0;
    bool closes = false;
    // Holds the plain pointer by value, because the outer Ref is cleared before the last update.
    ModelWatch::addTo(page, [&, page = page.get()] {
        ++shows;
        post("page.shown");
        if (closes) page->removeFromParent();
    });
    const auto showsAfterNews = [&](bool isNews) {
        shows = 0;
        // Two notifications at once must lead to a single update.
        if (isNews) postAll({"without.observers", "another"});
        frames(3);
        return shows;
    };
    add(page.get());
    EXPECT_EQ(shows, 1);
    EXPECT_EQ(showsAfterNews(false), 0) << "what the page itself posts does not update it again";
    EXPECT_EQ(showsAfterNews(true), 1);

    // Without cleanup the page keeps its watcher. It ignores this news while away and catches up
    // when it is added again.
    page->removeFromParent(false);
    EXPECT_EQ(showsAfterNews(true), 0);
    add(page.get());
    EXPECT_EQ(shows, 1) << "a covered page is updated when it returns";

    closes = true;
    // Leaves the scene as the owner, so the page may be destroyed during its own update. The
    // counter lives in the test and can still be read.
    page = nullptr;
    EXPECT_EQ(showsAfterNews(true), 1) << "a page may close itself";
}

TEST_F(Widgets, SliderThumbKeepsItsMargin) {
    NineSlice* track = CCLoadSprite::createScale9Sprite("bar_back.png");
    track->setContentSize(240, 20);
    CCSliderBar* slider =
        add(CCSliderBar::createSlider(track, CCLoadSprite::createSprite("bar_green.png"), CCLoadSprite::createSprite("slider_knob.png")));
    // The thumb may travel from 20 to 240 - 20 = 220, while the progress scale runs from 0 to 6.
    slider->setLimitMoveValue(20);
    slider->setProgressScaleX(6);
    EXPECT_EQ(slider->getThumb()->getPositionX(), 20);
    EXPECT_EQ(slider->getProgress()->getScaleX(), 0);
    drag(Point(300, 400), Point(600, 400));
    EXPECT_EQ(slider->getThumb()->getPositionX(), 220);
    EXPECT_EQ(slider->getProgress()->getScaleX(), 6);
}

TEST_F(Widgets, TheMouseWheelScrollsListsButNoSliders) {
    Node* track = Node::create();
    track->setContentSize(640, 2000);
    Slider* slider = Slider::create(track, Node::create(), Node::create());
    PopupBaseView* page = PopupBaseView::create();
    page->setContentSize(640, 852);
    const ScrollView* list = scrollInside(page, slider);
    popups()->addPopupInView(page);
    frames();
    SDL_Event wheel{};
    wheel.type = SDL_MOUSEWHEEL;
    // Large enough to reach the end of the list, where the offset is 0.
    wheel.wheel.preciseY = -100;
    wheel.wheel.mouseX = wheel.wheel.mouseY = 300;
    Input().handle(wheel);
    EXPECT_EQ(list->getContentOffset().y, 0) << "the list must stop at its end";
    EXPECT_EQ(slider->getValue(), 0);
}

TEST_F(Widgets, LargeCountsFitTheTextField) {
    const Ref<Node> slider = Node::create(), field = Node::create();
    slider->setContentSize(290, 52);
    field->setContentSize(92, 44);
    CountChooser* count = CountChooser::addTo(slider, field, [] {});
    count->setRange(0, 1234567);
    count->setCount(1234567);
    const Label* text = findShown<Label>(field, [](Label* label) { return label->getString() == "1,234,567"; });
    ASSERT_TRUE(text);
    EXPECT_LE(text->getContentSize().width, text->getParent()->getContentSize().width);
}

TEST_F(Widgets, LockedCheckBoxesCanOnlyBeCleared) {
    CheckBox* box = add(CheckBox::create(true));
    box->setCanSelect(false);
    // The first tap clears the box; the second tries to select it again and is refused.
    for (int i = 0; i < 2; ++i) {
        tap(box->getPosition());
        EXPECT_FALSE(box->isSelected());
    }
    box->setCanSelect(true);
    tap(box->getPosition());
    EXPECT_TRUE(box->isSelected());
}

TEST_F(Widgets, StarsFollowTheLevelUpAndDown) {
    CCStarBar* bar = add(CCStarBar::createStarBar(3));
    const auto litAfter = [&](int lit, float value, bool complete) {
        bar->setProgress(lit, value, complete);
        seconds(0.5f);
        const auto& parts = bar->getChildren();
        // Three parts stay visible whatever the level; the rest are lit stars.
        return std::count_if(parts.begin(), parts.end(), [](const Node* part) { return part->isVisible(); }) - 3;
    };
    EXPECT_EQ(litAfter(1, 0, false), 0);
    EXPECT_EQ(litAfter(2, 5, false), 2);
    EXPECT_EQ(litAfter(1, 5, false), 1);
    EXPECT_EQ(litAfter(3, 9, true), 3);
}

TEST_F(Widgets, PagesSlideInAndOut) {
    const Ref<PopupBaseView> first = PopupBaseView::create(), second = PopupBaseView::create();
    for (PopupBaseView* page : {first.get(), second.get()}) page->setContentSize(640, 852);
    popups()->addPopupInView(first);
    popups()->addPopupInViewWithAnim(second, true);
    // Refused while the second page is still sliding in.
    EXPECT_EQ(popups()->addPopupInViewWithAnim(PopupBaseView::create(), true), -1);
    frames(3);
    // Both pages run during the slide; afterwards the covered one stops but stays in the stack for
    // going back.
    EXPECT_TRUE(first->isRunning());
    EXPECT_GT(second->getPositionX(), 0);
    seconds(0.4f);
    EXPECT_FALSE(first->isRunning());
    EXPECT_EQ(second->getPositionX(), 0);
    popups()->goBackPopupView();
    seconds(0.4f);
    EXPECT_EQ(popups()->getCurrentPopupView(), first.get());
    EXPECT_EQ(first->getPositionX(), 0);
    EXPECT_EQ(popups()->getGoBackViewCount(), 0);
    EXPECT_FALSE(second->isRunning());
}

TEST(Digest, PartsAndFilesGiveTheSameDigest) {
    MD5 pieces("a");
    EXPECT_EQ(pieces.toString(), "0cc175b9c0f1b6a831c399e269772661");
    // Reading the digest must not finish it: "bc" continues after "a" and gives the digest of
    // "abc".
    pieces.update("bc");
    EXPECT_EQ(pieces.toString(), "900150983cd24fb0d6963f7d28e17f72");
    const std::string text(40000, 'x');
    std::istringstream file(text);
    EXPECT_EQ(MD5(file).digest(), MD5(text).digest());
}

TEST_F(Widgets, WaitingViewIsDroppedAfterASceneChange) {
    DelayOpenViewController* waiting = DelayOpenViewController::create();
    ASSERT_TRUE(waiting);
    for (const char* name : {"TipsView", "VipDetailView"}) {
        waiting->viewName = name;
        frames(10, 0.05f);
        post("scene_changed");
        // 0.1 s after the notification the name is still there; after 0.3 s it is gone. The second
        // name shows that the controller can wait again.
        frames(2, 0.05f);
        EXPECT_EQ(waiting->viewName, name);
        frames(4, 0.05f);
        EXPECT_EQ(waiting->viewName, "");
    }
}

}
}
