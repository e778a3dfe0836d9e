/*
 * Checks when the scheduler calls timers and updates, and what may happen during such a call. A
 * test node notes each call and can run extra code inside it, which lets tests reschedule, remove
 * or even destroy targets while the scheduler is at work. Frames of a chosen length move the time
 * forward, so calls can be predicted exactly. Later tests cover objects that reuse an address, the
 * order of updates, and pausing.
 */
#include "engine/run/Scheduler.h"

#include "engine/run/Clock.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace engine {

namespace {

/// Node that records the calls of its timers. Some tests add it to the scene, others use it without one.
struct Ticker : Node {
    std::vector<float> ticks;
    std::vector<float> others;
    // Runs within tick() and update(), after the call has been noted, so `ticks` already includes
    // the current call.
    std::function<void()> inside;
    // Several tickers may share one string, which then shows the order of their updates.
    std::string* order = nullptr;
    std::string name;

    void tick(float seconds) {
        ticks.push_back(seconds);
        if (inside) inside();
    }
    void other(float seconds) { others.push_back(seconds); }
    void update(float) override {
        if (order) *order += name;
        if (inside) inside();
    }
};

template <class T>
Ref<T> made() {
    // The result holds the only reference to the new object, which the tests of lifetime and
    // retain count rely on.
    return adopt(new T);
}

}

class Timers : public Stage {
protected:
    Ref<Ticker> ticker = made<Ticker>();
    Scheduler* scheduler = Director::getInstance()->getScheduler();
};

// Each case has interval, repeat, delay, and the numbers of the frames (of 0.1 seconds) in which calls come.
TEST_F(Timers, IntervalRepeatAndDelayDecideTheCalls) {
    struct Case {
        float interval;
        // Calls after the first one: 2 gives three calls, 0 a single one.
        unsigned repeat;
        // Unless zero, it replaces the interval before the first call: with interval 0.3 and delay
        // 0.1, calls come in frames 1 and 4.
        float delay;
        std::vector<int> frames;
    };
    const Case cases[] = {
        {0, 2, 0, {1, 2, 3}},
        {0.3f, 1, 0, {3, 6}},
        {0.3f, 1, 0.1f, {1, 4}},
        {0.1f, 0, 0.5f, {5}},
        {0, 0, 0, {1}},
        {0.01f, 3, 0, {1, 2, 3, 4}},  // an interval shorter than a frame: one call per frame, without catching up
        {0.4f, Scheduler::forever, 0, {4, 8}},
    };
    for (const Case& c : cases) {
        scheduler->schedule(ticker.get(), &Ticker::tick, c.interval, c.repeat, c.delay);
        std::vector<int> frames;
        for (int frame = 1; frame <= 10; ++frame) {
            std::size_t before = ticker->ticks.size();
            // `this->` is needed because the local list has the same name as the method.
            this->frames(1, 0.1f);
            // Catching up would spend all four calls of the 0.01 case in frame 1, and the list
            // would be {1} instead of {1, 2, 3, 4}.
            if (ticker->ticks.size() > before) frames.push_back(frame);
        }
        EXPECT_EQ(frames, c.frames) << c.interval << " " << c.repeat << " " << c.delay;
        // A timer removes itself after its last call. Only the endless one is left for the next
        // line to remove.
        EXPECT_EQ(scheduler->isScheduled(ticker.get(), &Ticker::tick), c.repeat == Scheduler::forever);
        scheduler->unschedule(ticker.get(), &Ticker::tick);
    }
}

TEST_F(Timers, CallsReceiveTheTimeSinceTheLastOne) {
    scheduler->schedule(ticker.get(), &Ticker::tick, 1);
    // A frame of five seconds gives one call with 5, not five calls. The count then starts from
    // zero, so the next call comes after three frames, with 1.2 seconds.
    frames(1, 5);
    frames(3, 0.4f);
    ASSERT_EQ(ticker->ticks.size(), 2u);
    EXPECT_FLOAT_EQ(ticker->ticks[0], 5);
    EXPECT_FLOAT_EQ(ticker->ticks[1], 1.2f);
}

TEST_F(Timers, TimersOfASecondFollowTheClock) {
    scheduler->schedule(ticker.get(), &Ticker::tick, 1);
    // The default frame is 1/48 of a second, so 47 frames fall just short of the first call.
    frames(47);
    EXPECT_EQ(ticker->ticks.size(), 0u);
    EXPECT_EQ(clock::seconds(), startTime);
    frames(1);
    EXPECT_EQ(ticker->ticks.size(), 1u);
    EXPECT_EQ(clock::seconds(), startTime + 1);
    // Adds up to 2975 frames, one short of 62 seconds. Rounding errors must not bring the next
    // call early or delay an earlier one.
    frames(47 + 48 * 60);
    EXPECT_EQ(ticker->ticks.size(), 61u);
    EXPECT_EQ(clock::seconds(), startTime + 61);
}

TEST_F(Timers, SchedulingAgainRestartsTheCount) {
    scheduler->schedule(ticker.get(), &Ticker::tick, 0.2f);
    frames(1, 0.1f);
    // Only 0.1 of the 0.2 seconds have passed. The new interval counts from here, so the call
    // comes in the third frame from now.
    scheduler->schedule(ticker.get(), &Ticker::tick, 0.3f, 0);
    ticker->inside = [&] {
        // The timer is in its last call and would end now. Scheduling it here must survive that
        // and give two more calls, three in total.
        if (ticker->ticks.size() == 1) scheduler->schedule(ticker.get(), &Ticker::tick, 0.2f, 1);
    };
    frames(2, 0.1f);
    EXPECT_EQ(ticker->ticks.size(), 0u);
    frames(1, 0.1f);
    EXPECT_EQ(ticker->ticks.size(), 1u);
    frames(10, 0.1f);
    EXPECT_EQ(ticker->ticks.size(), 3u);
    EXPECT_FALSE(scheduler->isScheduled(ticker.get(), &Ticker::tick));
}

TEST_F(Timers, OneShotTimersWaitForTheNextFrame) {
    ticker->inside = [&] { scheduler->schedule(ticker.get(), &Ticker::other, 0, 0); };
    scheduler->schedule(ticker.get(), &Ticker::tick, 0, 0);
    frames();
    EXPECT_EQ(ticker->others.size(), 0u);
    frames();
    EXPECT_EQ(ticker->others.size(), 1u);
    // A timer that is scheduled again in the frame in which it is due also waits for the next frame.
    ticker->inside = [&] { scheduler->schedule(ticker.get(), &Ticker::other, 0, 0); };
    scheduler->schedule(ticker.get(), &Ticker::tick, 0, 0);
    scheduler->schedule(ticker.get(), &Ticker::other, 0, 0);
    frames();
    EXPECT_EQ(ticker->others.size(), 1u);
}

TEST_F(Timers, TimersMayDestroyTheirTargetsInACall) {
    auto victim = made<Ticker>();
    Weak<Ticker> weakVictim = victim.get();
    // Timers run in the order of scheduling, so this one is called before the victim's.
    scheduler->schedule(ticker.get(), &Ticker::tick, 0);
    scheduler->schedule(victim.get(), &Ticker::tick, 0);
    ticker->inside = [&] {
        victim = nullptr;  // destroyed before its timer is called
        Ticker* self = ticker;
        ticker = nullptr;
        self->others.push_back(1);  // the called target lives until its method returns
        // The test has given up its reference. The one left is held by the scheduler for the
        // length of the call.
        EXPECT_EQ(self->retainCount(), 1);
    };
    Weak<Ticker> weak = ticker.get();
    frames();
    EXPECT_FALSE(weakVictim);
    EXPECT_FALSE(weak);
    // A timer left behind by a destroyed target would be called here.
    frames();
}

TEST_F(Timers, NewObjectsAtAnOldAddressHaveNoTimers) {
    // Building both objects in the same storage guarantees equal addresses, which the heap does
    // not. They must be destroyed by hand, and never deleted.
    alignas(Ticker) static char place[sizeof(Ticker)];
    auto* first = new (place) Ticker;
    scheduler->schedule(first, &Ticker::tick, 0);
    first->~Ticker();
    auto* second = new (place) Ticker;
    // The timer of the first object must not pass to the second, although address and method are
    // the same.
    EXPECT_FALSE(scheduler->isScheduled(second, &Ticker::tick));
    scheduler->schedule(second, &Ticker::other, 0);
    frames();
    EXPECT_EQ(second->ticks.size(), 0u);
    EXPECT_EQ(second->others.size(), 1u);
    second->~Ticker();
}

TEST_F(Timers, UpdatesRunByPriorityAndMayRescheduleThemselves) {
    std::string order;
    std::vector<Ref<Ticker>> tickers;
    // Lower priorities run first, and equal ones in the order they were added, so "c" comes before
    // "d".
    for (auto& [name, priority] : std::vector<std::pair<std::string, int>>{{"c", 5}, {"a", -1}, {"b", 0}, {"d", 5}}) {
        auto added = made<Ticker>();
        added->name = name;
        added->order = &order;
        scheduler->scheduleUpdate(added, priority);
        // Scheduling twice must not lead to two calls per frame.
        scheduler->scheduleUpdate(added, priority);
        tickers.push_back(added);
    }
    Ticker* a = tickers[1];
    a->inside = [&] {
        scheduler->unscheduleUpdate(a);
        // Moves "a" behind the others during its own update. It must not run again in this frame,
        // which would give "abcda".
        scheduler->scheduleUpdate(a, 9);
    };
    frames();
    EXPECT_EQ(order, "abcd");
    a->inside = [&] { scheduler->unscheduleUpdate(a); };
    frames(2);
    // The next frame gives "bcda", in which "a" leaves for good, and the last one "bcd".
    EXPECT_EQ(order, "abcdbcdabcd");
}

TEST_F(Timers, NodeTimersPauseOffStageAndSchedulerTimersRun) {
    // Timers started through the node wait until it is on stage. The one given to the scheduler
    // directly runs in each frame.
    ticker->schedule(&Ticker::tick);
    ticker->scheduleUpdate();
    scheduler->schedule(ticker.get(), &Ticker::other, 0);
    std::string updates;
    ticker->order = &updates;
    ticker->name = "u";
    frames();
    EXPECT_EQ(ticker->ticks.size(), 0u);
    EXPECT_EQ(ticker->others.size(), 1u);

    scene()->addChild(ticker);
    frames();
    EXPECT_EQ(ticker->ticks.size(), 1u);
    EXPECT_EQ(updates, "u");

    // With false the node keeps its timers. They pause while it is off stage and continue when it
    // returns.
    ticker->removeFromParent(false);
    frames();
    scene()->addChild(ticker);
    EXPECT_EQ(ticker->ticks.size(), 1u);
    frames();
    EXPECT_EQ(ticker->ticks.size(), 2u);

    // Without the argument the node's own timers are removed, so returning to the scene does not
    // revive them. The scheduler's timer goes on and reaches its fifth call.
    ticker->removeFromParent();
    scene()->addChild(ticker);
    frames();
    EXPECT_EQ(ticker->ticks.size(), 2u);
    EXPECT_EQ(updates, "uu");
    EXPECT_EQ(ticker->others.size(), 5u);

    // This also removes the timer that was given to the scheduler directly.
    ticker->unscheduleAllSelectors();
    frames();
    EXPECT_EQ(ticker->others.size(), 5u);
}

TEST_F(Timers, TimersPauseWithTheirTarget) {
    // The last argument starts the target paused, so no call comes before resumeTarget().
    scheduler->schedule(ticker.get(), &Ticker::tick, 0, Scheduler::forever, 0, true);
    EXPECT_TRUE(scheduler->isTargetPaused(ticker));
    frames();
    EXPECT_EQ(ticker->ticks.size(), 0u);
    scheduler->resumeTarget(ticker);
    frames();
    scheduler->pauseTarget(ticker);
    frames();
    EXPECT_EQ(ticker->ticks.size(), 1u);
}

}
