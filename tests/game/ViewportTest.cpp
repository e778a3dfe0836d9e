/*
 * Plays touches, mouse events and frames to a viewport and checks where its area ends up. The area
 * logs each callback as a word in one string, so a single comparison covers the kind, number and
 * order of the calls. Coasting, springing back and scrolling proceed with the frames, so tests let
 * frames pass before they read the final state. The expected values rest on a window of 640 × 852
 * points and an area that starts at -500, -500.
 */
#include <SDL2/SDL_events.h>

#include <cmath>

#include "Classes/Ext/GUI/HFViewport.h"
#include "player/Input.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

/// A scrollable area of 2000 × 2000 points that records the calls of its viewport.
class Land : public Layer, public ITouchDelegate {
public:
    // Objects made with new don't get the call of init that create would make. The ground starts
    // away from its edges, so it can move in every direction: its x may lie between 640 - 2000 =
    // -1360 and 0.
    Land() {
        init();
        ground = Layer::create();
        ground->setContentSize(2000, 2000);
        ground->setPosition(-500, -500);
        addChild(ground);
        viewport = HFViewport::create();
        viewport->setViewPortTarget(ground);
        viewport->setTouchDelegate(this);
        viewport->setWorldBound({{0, 0}, {2000, 2000}});
        viewport->setSceneSize(2000, 2000);
        viewport->setZoomLimitationMin(0.5f);
        viewport->setZoomLimitationMax(2);
        addChild(viewport);
    }
    bool onBeginScroll(Point) override {
        heard += "begin ";
        return true;
    }
    void onEndScroll(Point) override { heard += "end "; }
    void onSingleTouchEnd(Point point) override {
        heard += "tap ";
        tapped = point;
        // This may destroy the object if the scene holds the last reference, so no member may be
        // used after it.
        if (leavesWhenTapped) removeFromParent();
    }
    void onSingleTouchEnd(Touch*) override { heard += "touch "; }
    // Logged as a rounded percentage, so 1.1 reads "zoom 110" and float noise doesn't matter.
    void onEndZoom(float scale) override { heard += "zoom " + std::to_string(std::lround(scale * 100)) + " "; }
    void autoMoveEnd() override { heard += "rest "; }
    void onButtonClick(Object*, ControlEvent) { heard += "button "; }

    Node* ground;
    HFViewport* viewport;
    std::string heard;
    Point tapped;
    bool leavesWhenTapped = false;
};

class Viewport : public Stage {
protected:
    Viewport() {
        scene()->addChild(land);
        frames();
    }
    // Places two touches evenly around x = 320 and changes their distance. They stay down, so
    // tests can go on with them or call liftBoth.
    void pinch(float from, float to) {
        touchDown({320 - from / 2, 400}, 1);
        touchDown({320 + from / 2, 400}, 2);
        touchMove({320 - to / 2, 400}, 1);
        touchMove({320 + to / 2, 400}, 2);
    }
    void liftBoth() {
        touchUp({0, 0}, 1);
        touchUp({0, 0}, 2);
    }
    // Members are initialized before the constructor's body runs, so the area exists when it is
    // added to the scene. The test holds its own reference beside that of the scene.
    Ref<Land> land = adopt(new Land);
    Point place() const { return land->ground->getPosition(); }
    float scale() const { return land->ground->getScale(); }
};

TEST_F(Viewport, ShortDragCountsAsATap) {
    drag({100, 100}, {114, 100}, 2);
    EXPECT_EQ(land->heard, "tap touch ");
    // The point is given in the area's coordinates: the touch ends at 114, 100, and the area lies
    // at -500, -500.
    EXPECT_EQ(land->tapped, Point(614, 600));
    EXPECT_EQ(place(), Point(-500, -500));
}

TEST_F(Viewport, ReleasedAreaCoastsUnlessTheTouchHadStopped) {
    drag({500, 400}, {420, 400}, 8);
    // The exponent 74 below is the number of coasting frames: 10 × 0.96^73 is about 0.51 points
    // and still counts, while the next step of 0.49 is too small. The drag itself moves the area
    // by 80 - 20 = 60 points, to -560.
    ASSERT_TRUE(runUntil([&] { return land->viewport->getTouchMode() == HFViewport::Idle; }));
    // The first 20 points only start the drag. After the release, the area moves 10 points in the first frame, and in each further frame
    // 0.96 times as far, until less than half a point is left.
    EXPECT_NEAR(place().x, -560 - 10 * (1 - std::pow(0.96f, 74)) / 0.04f, 0.1f);
    EXPECT_EQ(land->heard, "begin end rest ");

    const Point before = place();
    touchDown({400, 400});
    for (float x : {420.f, 440.f, 460.f}) {
        touchMove({x, 400});
        frames();
    }
    // Frames without movement before the release take away the speed. Only the dragged distance
    // remains, 60 points less the first 20.
    frames(4);
    touchUp({460, 400});
    frames(10);
    EXPECT_EQ(place(), before + Point(40, 0));
}

TEST_F(Viewport, TinyLastMoveDoesNotStopTheCoasting) {
    touchDown({500, 400});
    for (int i = 1; i <= 8; ++i) {
        frames();
        touchMove({500.f - 10 * i, 400});
    }
    // This tiny move follows in the same frame as the last large one. If it alone set the speed,
    // the area would stay near -560 and not pass -700.
    touchMove({420, 400.2f});
    touchUp({420, 400.2f});
    frames(30);
    EXPECT_LT(place().x, -700);
}

TEST_F(Viewport, AreaAlwaysFillsTheWindow) {
    struct Case {
        float scale, anchor;
        Point wanted, found;
    };
    // At scale 1 the position is held between the window's size less the area's size and 0. At
    // half scale the area is 1000 points wide, so the lower x limit is -360. With the anchor in
    // the middle, scaling moves the lower left corner inwards by 500 points, which shifts both
    // limits by -500.
    for (const Case& each : {Case{1, 0, {100, 50}, {0, 0}}, Case{1, 0, {-5000, -5000}, {640 - 2000, 852 - 2000}},
                             Case{1, 0, {-700, -20}, {-700, -20}}, Case{0.5f, 0, {-5000, 10}, {640 - 1000, 0}},
                             Case{0.5f, 0.5f, {0, 0}, {-500, -500}}, Case{0.5f, 0.5f, {-5000, 0}, {640 - 1500, -500}}}) {
        land->ground->setScale(each.scale);
        land->ground->setAnchorPoint(each.anchor, each.anchor);
        land->viewport->updatePosition(each.wanted);
        EXPECT_EQ(place(), each.found) << each.scale << " " << each.wanted.x;
    }
    // The height decides: 852 / 2000 = 0.426 is more than 640 / 2000 = 0.32, and a smaller scale
    // would leave a gap.
    EXPECT_FLOAT_EQ(land->viewport->getMinZoom(), 0.426f);
}

TEST_F(Viewport, MarginsAllowScrollingBeyondTheEdge) {
    // The margins widen the range on both sides, so x may now lie between -1390 and 30.
    land->viewport->setMargins({30, 200});
    land->viewport->updatePosition({5000, 5000});
    EXPECT_EQ(place(), Point(30, 200));
    land->viewport->updatePosition({-5000, -5000});
    EXPECT_EQ(place(), Point(640 - 2000 - 30, 852 - 2000 - 200));
}

TEST_F(Viewport, PinchKeepsItsMiddleAndSpringsBack) {
    struct Case {
        const char* name;
        float from, to, pinched;
        bool bounces;
        float end;
    };
    // The scale follows the ratio of the distances, such as 120 / 100 = 1.2, and stops at the
    // limits, so a ratio of 5 gives 2. After the release it springs back to a fifth inside the
    // limits: 2 × 0.8 = 1.6 and 0.5 × 1.2 = 0.6.
    for (const Case& each : {Case{"a little", 100, 120, 1.2f, true, 1.2f}, Case{"large", 100, 180, 1.8f, true, 1.6f},
                             Case{"too large", 100, 500, 2, true, 1.6f}, Case{"small", 400, 200, 0.5f, true, 0.6f},
                             Case{"without bounce", 100, 180, 1.8f, false, 1.8f}}) {
        SCOPED_TRACE(each.name);
        land->ground->setScale(1);
        land->ground->setPosition(-650, -650);
        land->heard.clear();
        land->viewport->setBounceBack(each.bounces);
        // Remembers which point of the area lies in the middle of the pinch. It must still be
        // there after the scale has changed.
        const Point middle(320, 400), below = land->ground->convertToNodeSpace(middle);
        pinch(each.from, each.to);
        EXPECT_FLOAT_EQ(scale(), each.pinched);
        EXPECT_LT(land->ground->convertToWorldSpace(below).distance(middle), 0.5f);
        liftBoth();
        frames(80);
        EXPECT_NEAR(scale(), each.end, 0.0001f);
        // The zoom is reported once, with the scale after springing back, and the two touches
        // count neither as taps nor as a scroll.
        EXPECT_EQ(land->heard, "zoom " + std::to_string(std::lround(each.end * 100)) + " ");
        EXPECT_EQ(land->viewport->getTouchMode(), HFViewport::Idle);
    }
}

TEST_F(Viewport, PinchContinuesAfterATouchIsLiftedBriefly) {
    pinch(100, 120);
    touchUp({260, 400}, 1);
    // The new touch is 100 points from the other one, and the move makes that 150. The factor 1.5
    // starts from this new distance and not from the 120 before the lift.
    touchDown({280, 400}, 1);
    touchMove({230, 400}, 1);
    EXPECT_FLOAT_EQ(scale(), 1.2f * 1.5f);
}

TEST_F(Viewport, EqualZoomLimitsKeepTheScale) {
    land->viewport->setZoomLimitationMin(1);
    land->viewport->setZoomLimitationMax(1);
    // With both limits at 1, springing back inside them would aim at 0.8 or 1.2, so it must not
    // happen at all.
    pinch(100, 300);
    liftBoth();
    frames(80);
    EXPECT_EQ(scale(), 1);
}

TEST_F(Viewport, ThirdTouchEndsThePinch) {
    pinch(100, 180);
    touchDown({50, 50}, 3);
    touchMove({90, 50}, 3);
    const float ended = scale();
    // After the third touch, the first two no longer change the scale, although they are still
    // down.
    touchMove({0, 400}, 1);
    EXPECT_EQ(scale(), ended);
    liftBoth();
    touchUp({90, 50}, 3);
    frames(80);
    EXPECT_NEAR(scale(), 1.6f, 0.0001f);
    land->heard.clear();
    // Shows that no touch is left over from the pinch, which would keep a single tap from
    // counting.
    tap(Point(100, 100));
    EXPECT_EQ(land->heard, "tap touch ");
}

TEST_F(Viewport, TheMouseWheelZoomsAlsoBesideAButton) {
    Button* button = Button::create();
    button->setPreferredSize({80, 80});
    button->setPosition(220, 426);
    button->addTarget(land.get(), &Land::onButtonClick, ControlEventTouchUpInside);
    land->addChild(button);
    frames();
    SDL_Event wheel{};
    wheel.type = SDL_MOUSEWHEEL;
    wheel.wheel.preciseY = 1;
    // Half of the window's height, so the place is the same whether y counts from the top or from
    // the bottom.
    wheel.wheel.mouseY = 426;
    Input desktop;
    // The button reaches from 180 to 260.
    for (const int x : {180, 260, 320}) {
        wheel.wheel.mouseX = x;
        desktop.handle(wheel);
    }
    EXPECT_NEAR(scale(), 1.1f, 0.001f);
    // The end of the zoom isn't reported yet. The click below ends it, so "zoom 110" comes before
    // the tap, and the click itself isn't lost.
    EXPECT_EQ(land->heard, "");
    SDL_Event click{};
    click.button = {SDL_MOUSEBUTTONDOWN, 0, 0, 0, SDL_BUTTON_LEFT, SDL_PRESSED, 1, 0, 320, 426};
    desktop.handle(click);
    click.type = SDL_MOUSEBUTTONUP;
    desktop.handle(click);
    EXPECT_EQ(land->heard, "zoom 110 tap touch ") << "a click right after the wheel must count";
}

TEST_F(Viewport, ScrollToRunsItsCallbackAtTheEnd) {
    bool arrived = false;
    // The x of 100 lies beyond the limit of 0. The area then keeps its x of -500 and moves only in
    // y.
    land->viewport->scrollTo({100, -900}, Callback::create([&](Object*) { arrived = true; }));
    frames(25);
    EXPECT_TRUE(arrived);
    EXPECT_EQ(place(), Point(-500, -900));
    EXPECT_EQ(land->viewport->getTouchMode(), HFViewport::Idle);
    land->viewport->scrollTo({-100, -100}, nullptr);
    frames();
    // Touching the area while it scrolls stops it where it is, and the remaining frames don't move
    // it any further.
    touchDown({100, 100});
    const Point stopped = place();
    frames(30);
    EXPECT_EQ(place(), stopped);
}

TEST_F(Viewport, LockedAreaDoesNotMove) {
    land->viewport->setMovable(false);
    drag({500, 400}, {420, 400}, 8);
    frames(10);
    EXPECT_EQ(place(), Point(-500, -500));
    // A locked viewport reports nothing at all, neither the start of a scroll nor a tap.
    EXPECT_EQ(land->heard, "");
    land->viewport->setMovable(true);
    land->viewport->setFreezeMove(true);
    drag({500, 400}, {420, 400}, 8);
    EXPECT_EQ(place(), Point(-500, -500));
}

TEST_F(Viewport, TapCallbackMayDestroyTheArea) {
    land->leavesWhenTapped = true;
    const Weak<Object> watched(land.get());
    // Gives up the test's own reference, so that only the scene keeps the area alive. The tap
    // callback then destroys it while the viewport is still handling the touch. From here on, the
    // helpers that read land can't be used.
    land = nullptr;
    tap(Point(100, 100));
    EXPECT_FALSE(watched);
}

}
}
