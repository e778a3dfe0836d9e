/*
 * Checks what the game does as time passes: countdowns, the reset at midnight, the return from the
 * background and the wait spinner. The tests don't wait for real time. They either jump with
 * engine::clock::advance, which skips the time in between, or step through it in frames of one
 * second, which lets the controller react to each second. The fixture starts from purged
 * GlobalData and purges the GameController afterwards, because both are shared objects that would
 * carry state into the next test.
 */
#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/AppDelegate.h"
#include "Classes/controller/GameController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "engine/device/Shell.h"
#include "tests/support/SceneStage.h"

namespace game {
namespace {

// Collects the calls in one string, so that a single comparison checks their values, order and
// number.
class Observer : public Object {
public:
    void tick(Object*, int remaining) { heard += std::to_string(remaining) + " "; }
    void finish(Object*) { heard += "end "; }
    std::string heard;
};

class GameClock : public SceneStage {
protected:
    GameClock() {
        GlobalData::purgeData();
        // Empty layers stand in for both scenes, so the tests can switch between them without
        // building the real ones.
        SceneController::registerScene(SCENE_ID_CITY, [](int) { return Layer::create(); });
        SceneController::registerScene(SCENE_ID_LOADING, [](int) { return Layer::create(); });
        game()->onTime(0);
    }
    ~GameClock() override { GameController::purgeData(); }
    GameController* game() const { return GameController::getInstance(); }
    GlobalData* data() const { return GlobalData::shared(); }
    int scene() const { return scenes()->getCurrentSceneId(); }
    // The clock has to move between the two delegate calls, as the absence is measured from one to
    // the other. The frames afterwards let a change of scene take effect before the caller looks
    // at it.
    void awayFor(int seconds) {
        delegate.applicationDidEnterBackground();
        engine::clock::advance(seconds);
        delegate.applicationWillEnterForeground();
        frames(2);
    }
    AppDelegate delegate;
};

TEST_F(GameClock, CountdownReportsEachSecondAndItsEndOnce) {
    Ref<Observer> observer = adopt(new Observer);
    // The observer is matched by the 5 inside the window, not by the key 7. With an end 3 seconds
    // ahead, the first frame of a second reports 2.
    data()->timeWindows[7] = {5, data()->getWorldTime() + 3};
    // The second registration is a duplicate and must not lead to doubled reports.
    for (int i = 0; i < 2; ++i)
        game()->addTimeObserver(5, observer.get(), (GameController::Tick)&Observer::tick, (GameController::Finish)&Observer::finish);
    EXPECT_EQ(game()->timeObserverCount(), 1);
    for (int i = 0; i < 6; ++i) frames(1, 1);
    EXPECT_EQ(observer->heard, "2 1 0 end ");
    EXPECT_EQ(game()->timeObserverCount(), 0);
}

TEST_F(GameClock, DailyAllowancesAreResetAtMidnight) {
    data()->generalConfig.flushHero[2] = 5;
    game()->addMidnightObserver(0);
    for (int day = 0; day < 2; ++day) {
        data()->singleRndGenFreeNum = 0;
        data()->feedCount = 2;
        // The fixture's clock starts at noon, so the first midnight is 12 hours away. Stop shortly before each midnight.
        engine::clock::advance(day == 0 ? 12 * 3600 - 3 : 24 * 3600 - 12);
        // On day 0 this leaves 2 seconds to midnight, and the 8 frames below end 6 seconds after
        // it. The next jump therefore stops 6 seconds before the second midnight. The observer is
        // added just once, so it must also work on the following day.
        frames(1, 1);
        EXPECT_EQ(data()->singleRndGenFreeNum, 0);
        for (int i = 0; i < 8; ++i) frames(1, 1);
        EXPECT_EQ(data()->singleRndGenFreeNum, 5);
        EXPECT_EQ(data()->feedCount, 0);
    }
}

TEST_F(GameClock, LogsOutAfterAMinuteInTheBackground) {
    struct Absence {
        const char* name;
        int seconds;
        bool forShell, paying, staysIn, keepsPopups;
    };
    // The limit is exclusive: 60 seconds are tolerated, 61 are not. Either flag lifts the limit,
    // but only isInOuterActivity also preserves the open popups. Both flags must be cleared on
    // return, or the next absence would be excused too.
    for (const Absence& absence :
         {Absence{"a minute", 60, false, false, true, false}, Absence{"longer", 61, false, false, false, false},
          Absence{"in a screen of the shell", 600, true, false, true, true}, Absence{"paying", 600, false, true, true, false}}) {
        SCOPED_TRACE(absence.name);
        game();  // create the game controller, as the loading scene does in the real game
        scenes()->gotoSceneById(SCENE_ID_CITY);
        frames(2);
        popups()->addPopupInView(PopupBaseView::create());
        data()->isInOuterActivity = absence.forShell;
        data()->isPaying = absence.paying;
        awayFor(absence.seconds);
        EXPECT_EQ(scene(), absence.staysIn ? SCENE_ID_CITY : SCENE_ID_LOADING);
        EXPECT_EQ(popups()->getCurrViewCount(), absence.keepsPopups ? 1 : 0);
        EXPECT_FALSE(data()->isInOuterActivity || data()->isPaying);
        popups()->removeAllPopupView();
    }
}

TEST_F(GameClock, NotificationsAreNotScheduledWhileLoading) {
    std::vector<std::string> calls;
    Shell::setWatcher([&](const std::string&, const std::string& method, const std::vector<ShellValue>&) {
        // Leaving out the first letter makes the search independent of its case.
        if (method.find("otification") != std::string::npos) calls.push_back(method);
    });
    scenes()->gotoLoading();
    awayFor(5);
    EXPECT_EQ(calls, std::vector<std::string>({"cancelNotification"}));
    scenes()->gotoSceneById(SCENE_ID_CITY);
    frames(2);
    calls.clear();
    awayFor(5);
    EXPECT_EQ(calls, std::vector<std::string>({"pushNotification", "cancelNotification"}));
    // The watcher refers to the local vector, so it must be gone before the test returns.
    Shell::setWatcher(nullptr);
}

TEST_F(GameClock, SpinnerDisappearsAfterAMinute) {
    game()->showWaitInterface();
    game()->showWaitInterface();
    Outcome late, next;
    late.blocking();
    const unsigned withWait = SceneStage::scene()->getChildrenCount();
    // Two calls and a blocking request share one spinner, which is why the count drops by just one
    // when the minute is over.
    EXPECT_EQ(withWait, SceneContainer::aboveAll + 2u);
    for (int i = 0; i < 61; ++i) frames(1, 1);
    EXPECT_EQ(SceneStage::scene()->getChildrenCount(), withWait - 1);
    next.blocking();
    late.release();
    EXPECT_TRUE(game()->isWaitShown()) << "a late request must not remove the spinner of the next one";
    next.release();
    EXPECT_FALSE(game()->isWaitShown());
}

}
}
