/*
 * Checks the order in which the director runs the steps of a frame, changes scenes, and delivers
 * the back key and notifications. Nodes and key delegates append characters to one shared text, so
 * a single comparison shows which calls came and in which order. Tests clear the text after the
 * setup where entering the scene has already written to it. Most effects appear only once frames()
 * has run.
 */
#include "engine/run/Director.h"

#include <thread>

#include "engine/action/Callback.h"
#include "engine/render/Renderer.h"
#include "engine/run/Keypad.h"
#include "engine/run/NotificationCenter.h"
#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace engine {

namespace {

/// Node that appends a character to a text at each event.
struct Witness : Node {
    // Belongs to the test and must outlive the node, whose destructor still writes to it.
    std::string* text;
    explicit Witness(std::string* text) : text(text) {}
    ~Witness() override { *text += "x"; }
    void tick(float) { *text += "t"; }
    void act() { *text += "a"; }
    void draw(Renderer&) override { *text += "d"; }
    void onEnter() override {
        *text += "(";
        // The brackets enclose the base calls here and in onExit, so whatever children write on
        // entering or leaving falls between them.
        Node::onEnter();
    }
    void onExit() override {
        Node::onExit();
        *text += ")";
    }
    void hear(Object*) { *text += "h"; }
};

}

class Frames : public Stage {
protected:
    Director* director = Director::getInstance();
    std::string text;
};

TEST_F(Frames, StepsOfAFrameRunInOrder) {
    Ref<Witness> witness = adopt(new Witness(&text));
    scene()->addChild(witness);
    // Entering the scene has already written "(", which is not part of the frame under test.
    text.clear();
    witness->schedule(&Witness::tick);
    witness->runAction(Callback::create(witness.get(), &Witness::act));
    (new Witness(&text))->autorelease();
    // The director and its renderer are shared by the tests, so this is switched back at the end.
    director->getRenderer()->setSubmitting(false);
    setDrawing(true);
    director->performOnMainThread([&] {
        text += "1";
        // Queued while the queue is being worked off. It runs in the same frame, but after "2",
        // which was already waiting.
        director->performOnMainThread([&] { text += "3"; });
    });
    director->performOnMainThread([&] { text += "2"; });
    frames();
    // Timers come first, then actions and drawing. Next the pool destroys the witness that nobody
    // holds, which writes "x", and the queued functions come last.
    EXPECT_EQ(text, "tadx123");
    director->getRenderer()->setSubmitting(true);
}

TEST_F(Frames, PauseStopsTimersAndStopAnimationStopsFrames) {
    Ref<Witness> witness = adopt(new Witness(&text));
    scene()->addChild(witness);
    text.clear();
    witness->schedule(&Witness::tick);
    director->getRenderer()->setSubmitting(false);
    setDrawing(true);
    director->pause();
    frames();
    // A paused director still draws, but the timer does not tick.
    EXPECT_EQ(text, "d");
    director->resume();
    director->stopAnimation();
    // Joining makes sure that the function is queued before the next frames, so its absence from
    // the text is due to the stop.
    std::thread([&] { director->performOnMainThread([&] { text += "q"; }); }).join();
    frames();
    EXPECT_EQ(text, "d");
    director->startAnimation();
    frames();
    // The function waited in the queue while frames were stopped. The first frame after the start
    // ticks, draws and then runs it.
    EXPECT_EQ(text, "dtdq");
    director->getRenderer()->setSubmitting(true);
}

TEST_F(Frames, ScenesChangeBetweenTwoDrawings) {
    Ref<Witness> old = adopt(new Witness(&text)), fresh = adopt(new Witness(&text));
    scene()->addChild(old);
    Scene* next = Scene::create();
    next->addChild(fresh);
    // Only notes the next scene; until a frame runs, the text shows just the entry of the old one.
    director->replaceScene(next);
    EXPECT_EQ(text, "(");
    frames();
    // The old scene leaves before the new one enters, so the two are never active together. No "x"
    // appears, as `old` still holds its node.
    EXPECT_EQ(text, "()(");
    EXPECT_EQ(director->getRunningScene(), next);
    EXPECT_EQ(next->getContentSize(), Size(640, 852));
}

TEST_F(Frames, TheWindowIsAlways640PointsWide) {
    director->setFrameSize(1080, 1920);
    EXPECT_FLOAT_EQ(director->getWinSize().width, 640);
    // The width is fixed at 640 and the height follows the shape of the surface: 640 * 1920 / 1080
    // is about 1137.8.
    EXPECT_FLOAT_EQ(director->getWinSize().height, 640.0f * 1920 / 1080);
    // Surface coordinates run downwards and points upwards, so the middle of the bottom edge,
    // (540, 1920), becomes (320, 0).
    Point point = director->fromSurface(540, 1920);
    EXPECT_FLOAT_EQ(point.x, 320);
    EXPECT_NEAR(point.y, 0, 1e-3);
    director->setFrameSize(0, 500);  // the size before the surface exists is ignored
    EXPECT_FLOAT_EQ(director->getWinSize().width, 640);
}

TEST_F(Frames, PurgeDestroysAllObjects) {
    Ref<Witness> witness = adopt(new Witness(&text));
    scene()->addChild(witness);
    witness->schedule(&Witness::tick);
    director->pause();
    // Now the scene holds the last reference, so destroying the scene must destroy the witness.
    witness = nullptr;
    EXPECT_EQ(leftBehind(), "");
    // The witness leaves the stage properly before it is destroyed.
    EXPECT_EQ(text, "()x");
    EXPECT_FALSE(director->isPaused());
}

namespace {

// Counted through Object, so that the test can destroy it by clearing its Ref, even in the middle
// of a dispatch.
struct Key : Object, KeypadDelegate {
    std::string* text;
    std::string name;
    int priority;
    bool swallows = false;
    std::function<void()> inside;
    Key(std::string* text, std::string name, int priority) : text(text), name(std::move(name)), priority(priority) {}
    void keyBackClicked() override {
        *text += name;
        // Comes last, because it may drop the test's reference to this very object.
        if (inside) inside();
    }
    bool isClickSwallowed() override { return swallows; }
    int getPriority() override { return priority; }
};

}

TEST_F(Frames, BackKeyReachesDelegatesUntilOneSwallowsIt) {
    KeypadDispatcher* keypad = director->getKeypadDispatcher();
    std::map<std::string, Ref<Key>> keys;
    for (auto& [name, priority] : std::vector<std::pair<std::string, int>>{{"a", 0}, {"b", 1}, {"c", 0}, {"d", -1}, {"e", 1}}) {
        keys[name] = adopt(new Key(&text, name, priority));
        keypad->addDelegate(keys[name]);
    }
    keypad->dispatchBack();
    // Lower priorities come first, and among equal ones the latest added: "d" at -1, then "c"
    // before "a" at 0, and "e" before "b" at 1.
    EXPECT_EQ(text, "dcaeb");
    text.clear();
    keys["d"]->inside = [&] {
        keys["c"] = nullptr;  // destroyed before its turn to receive the key
        keys["d"] = nullptr;  // destroys itself while it handles the key
    };
    keys["e"]->swallows = true;
    keypad->dispatchBack();
    // "d" was heard before it went, "c" was destroyed before its turn, and "e" swallows the key,
    // so "b" gets nothing.
    EXPECT_EQ(text, "dae");
}

TEST_F(Frames, NotificationsReachOnlyLivingObservers) {
    NotificationCenter* center = NotificationCenter::shared();
    Ref<Witness> first = adopt(new Witness(&text)), second = adopt(new Witness(&text));
    center->addObserver(first.get(), &Witness::hear, "news");
    // The same observer, method and name again must not lead to a second call, hence "hh" and not
    // "hhh".
    center->addObserver(first.get(), &Witness::hear, "news");
    center->addObserver(second.get(), &Witness::hear, "news");
    center->postNotification("news");
    EXPECT_EQ(text, "hh");
    second = nullptr;
    center->postNotification("news");
    // The "x" comes from the destructor of `second`, which never unregistered itself. The
    // notification after it reaches only `first`.
    EXPECT_EQ(text, "hhxh");
    center->removeObserver(first, "news");
    center->postNotification("news");
    EXPECT_EQ(text, "hhxh");
}

}
