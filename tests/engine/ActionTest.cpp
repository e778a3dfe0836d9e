/*
 * Runs engine actions on nodes of a test stage and compares the nodes' properties at chosen
 * moments. The fixture's helper starts an action, spends one frame without time and then advances
 * by an exact amount, so the expected values can be worked out by hand. The tests cover the
 * actions' middle and end states, easing curves, composition, and what happens when callbacks
 * stop, restart or remove things while they run. Several of them also check ownership, by holding
 * weak references and looking at whether nodes and actions are released.
 */
#include "engine/action/Actions.h"

#include "engine/action/Callback.h"
#include "engine/action/Easing.h"
#include "engine/base/Array.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

class ActionTest : public Stage {
protected:
    Node* add() {
        Node* node = Node::create();
        scene()->addChild(node);
        return node;
    }
    /// Starts an action and runs it for this time. A frame without time comes first, because the first frame never advances an action.
    void run(Node* node, Action* action, float seconds) {
        node->runAction(action);
        frames(1, 0);
        frames(1, seconds);
    }
};

/// Properties of a node that actions change.
struct Look {
    Point position;
    // The defaults also stand for "not stated": the check below turns scale 1 into the starting
    // scale 2 and, except for the fade in, opacity 255 into the starting opacity 200.
    float scaleX = 1, scaleY = 1, rotation = 0;
    int opacity = 255, red = 255;
};

TEST_F(ActionTest, ActionsReachTheirMiddleAndEndState) {
    // Two control points and the end point. For "curve to" from (10, 10), the middle is x = 10/8 +
    // 0 + 300/8 + 100/8 = 51.25 and y = 10/8 + 300/8 + 300/8 + 0 = 76.25. For "curve by" the same
    // points are offsets from the start, so the middle is (10 + 50, 10 + 75).
    BezierConfig curve{{0, 100}, {100, 100}, {100, 0}};
    struct Case {
        const char* name;
        std::function<Action*(float)> make;
        Look half, end;
    };
    // All cases start at position (10, 10), scale 2, opacity 200, rotation 0 and full red. The
    // middle of "move to" is therefore (10 + 100) / 2 = 55 and (10 + 20) / 2 = 15, and the jump's
    // is its start height plus the full jump, 10 + 40 = 50.
    const Case cases[] = {
        {"move to",
         [](float t) {
             return MoveTo::create(t, {100, 20});
         },
         {{55, 15}},
         {{100, 20}}},
        {"move by",
         [](float t) {
             return MoveBy::create(t, {100, 20});
         },
         {{60, 20}},
         {{110, 30}}},
        {"jump",
         [](float t) {
             return JumpTo::create(t, {110, 10}, 40, 1);
         },
         {{60, 50}},
         {{110, 10}}},
        {"curve to", [&](float t) { return BezierTo::create(t, curve); }, {{51.25f, 76.25f}}, {{100, 0}}},
        {"curve by", [&](float t) { return BezierBy::create(t, curve); }, {{60, 85}}, {{110, 10}}},
        {"scale to", [](float t) { return ScaleTo::create(t, 3, 5); }, {{10, 10}, 2.5f, 3.5f}, {{10, 10}, 3, 5}},
        {"scale by", [](float t) { return ScaleBy::create(t, 2); }, {{10, 10}, 3, 3}, {{10, 10}, 4, 4}},
        {"rotate to", [](float t) { return RotateTo::create(t, 90); }, {{10, 10}, 2, 2, 45}, {{10, 10}, 2, 2, 90}},
        {"rotate by", [](float t) { return RotateBy::create(t, -540); }, {{10, 10}, 2, 2, -270}, {{10, 10}, 2, 2, -540}},
        {"fade in", [](float t) { return FadeIn::create(t); }, {{10, 10}, 2, 2, 0, 128}, {{10, 10}, 2, 2, 0, 255}},
        {"fade out", [](float t) { return FadeOut::create(t); }, {{10, 10}, 2, 2, 0, 100}, {{10, 10}, 2, 2, 0, 0}},
        {"fade to", [](float t) { return FadeTo::create(t, 100); }, {{10, 10}, 2, 2, 0, 150}, {{10, 10}, 2, 2, 0, 100}},
        {"tint", [](float t) { return TintTo::create(t, 55, 0, 0); }, {{10, 10}, 2, 2, 0, 200, 155}, {{10, 10}, 2, 2, 0, 200, 55}},
        {"place",
         [](float) {
             return Place::create({7, 8});
         },
         {{7, 8}},
         {{7, 8}}},
    };
    for (const Case& test : cases) {
        // An action without length has no middle, so only its end state is checked. It must still
        // reach that state.
        for (float length : {0.0f, 1.0f}) {
            for (bool copied : {false, true}) {
                SCOPED_TRACE(std::string(test.name) + (length > 0 ? "" : " without length") + (copied ? ", copied" : ""));
                Node* node = add();
                node->setPosition(10, 10);
                node->setScale(2);
                node->setOpacity(200);
                auto check = [&](Look wanted) {
                    if (wanted.scaleX == 1) wanted.scaleX = wanted.scaleY = 2;
                    if (wanted.opacity == 255 && std::string(test.name) != "fade in") wanted.opacity = 200;
                    EXPECT_NEAR(node->getPosition().x, wanted.position.x, 0.001f);
                    EXPECT_NEAR(node->getPosition().y, wanted.position.y, 0.001f);
                    EXPECT_FLOAT_EQ(node->getScaleX(), wanted.scaleX);
                    EXPECT_FLOAT_EQ(node->getScaleY(), wanted.scaleY);
                    EXPECT_FLOAT_EQ(node->getRotation(), wanted.rotation);
                    EXPECT_EQ(node->getOpacity(), wanted.opacity);
                    EXPECT_EQ(node->getColor().r, wanted.red);
                };
                Action* action = test.make(length);
                // A clone must behave like the action it was made from, so both run through the
                // same checks.
                run(node, copied ? action->clone() : action, length / 2);
                if (length > 0) check(test.half);
                // Only 0.5 s remain of the long actions. The extra 0.1 s shows that they stop at
                // their end state and do not overshoot.
                frames(1, 0.6f);
                check(test.end);
                EXPECT_EQ(node->numberOfRunningActions(), 0u);
            }
        }
    }
}

TEST_F(ActionTest, EasingsChangeThePace) {
    struct Case {
        const char* name;
        Easing* (*make)(IntervalAction*, float);
        // The node moves from 0 to 1 in one second, so its x position is the eased progress
        // itself. `quarter` and `half` are its values after 0.25 s and 0.5 s: "in" with parameter
        // 2 gives 0.25 squared = 0.0625, and "out" gives the square root of 0.25 = 0.5.
        float parameter, quarter, half;
    };
    const Case cases[] = {
        {"in", EaseIn::create, 2, 0.0625f, 0.25f},
        {"out", EaseOut::create, 2, 0.5f, 0.7071f},
        {"in out", EaseInOut::create, 2, 0.125f, 0.5f},
        {"sine in", EaseSineIn::create, 0, 0.0761f, 0.2929f},
        {"sine out", EaseSineOut::create, 0, 0.3827f, 0.7071f},
        {"sine in out", EaseSineInOut::create, 0, 0.1464f, 0.5f},
        {"exponential in", EaseExponentialIn::create, 0, 0.0055f, 0.03125f},
        {"exponential out", EaseExponentialOut::create, 0, 0.8232f, 0.96875f},
        {"exponential in out", EaseExponentialInOut::create, 0, 0.0156f, 0.5f},
        {"back in", EaseBackIn::create, 0, -0.0641f, -0.0877f},
        {"back out", EaseBackOut::create, 0, 0.8174f, 1.0877f},
        {"back in out", EaseBackInOut::create, 0, -0.0438f, 0.5f},
        {"elastic in", EaseElasticIn::create, 0.3f, -0.0055f, -0.0156f},
        {"elastic out", EaseElasticOut::create, 0.3f, 0.9116f, 1.0156f},
        {"elastic in out", EaseElasticInOut::create, 0.3f, -0.0078f, 0.5f},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        Node* node = add();
        run(node, test.make(MoveTo::create(1, {1, 0}), test.parameter), 0.25f);
        EXPECT_NEAR(node->getPositionX(), test.quarter, 0.0001f);
        frames(1, 0.25f);
        EXPECT_NEAR(node->getPositionX(), test.half, 0.0001f);
        frames(1, 0.5f);
        // Compared exactly, because curves that swing past the target, such as back and elastic,
        // must also land on it.
        EXPECT_EQ(node->getPositionX(), 1);
    }
}

TEST_F(ActionTest, MovesAddUpWithOtherChangesOfPosition) {
    Node* node = add();
    node->runAction(MoveBy::create(1, {100, 0}));
    node->runAction(MoveBy::create(0.5f, {0, 30}));
    frames(1, 0);
    frames(1, 0.5f);
    // Changes the position while the first move is half done. A move that computed its position
    // from the start point alone would undo this. All changes have to add up: (100, 0) + (0, 30) +
    // (7, 7) = (107, 37).
    node->setPosition(node->getPosition() + Point(7, 7));
    frames(1, 1);
    EXPECT_EQ(node->getPosition(), Point(107, 37));
}

TEST_F(ActionTest, ActionsCallVirtualSetters) {
    struct Map : Node {
        // The overrides leave a visible trace: x stops at 50 although the action goes to 100, and
        // scale 3 arrives as 3 * 2 = 6. An action that wrote the node's fields directly would show
        // 100 and 3.
        void setPosition(Point p) override { Node::setPosition({std::min(p.x, 50.0f), p.y}); }
        void setScaleX(float scale) override { Node::setScaleX(scale * 2); }
    };
    auto map = adopt(new Map);
    scene()->addChild(map);
    map->runAction(MoveTo::create(0.1f, {100, 0}));
    map->runAction(ScaleTo::create(0.1f, 3));
    frames(8);
    EXPECT_EQ(map->getPositionX(), 50);
    EXPECT_EQ(map->getScaleX(), 6);
}

TEST_F(ActionTest, RotatingTo720TurnsOnceEachRound) {
    Node* node = add();
    node->runAction(RepeatForever::create(RotateTo::create(0.5f, 720)));
    frames(1, 0);
    for (int round = 0; round < 3; ++round) {
        for (float wanted : {90.0f, 180.0f, 270.0f}) {
            // A step is a quarter of the 0.5 s round. An advance of 90 degrees means one turn each
            // round; two full turns would give 180 here.
            frames(1, 0.125f);
            EXPECT_NEAR(std::fmod(node->getRotation(), 360.0f), wanted, 0.01f) << "round " << round;
        }
        // Completes the turn. The angle is not compared here, since rounding could make the
        // remainder either 0 or almost 360.
        frames(1, 0.125f);
    }
    node->stopAllActions();
    // From -90 to 0 the node must pass -45, and not take the long way round.
    node->setRotation(-90);
    run(node, RotateTo::create(1, 0), 0.5f);
    EXPECT_FLOAT_EQ(node->getRotation(), -45);
}

/// Node whose methods actions call. Most of them add a letter to `text`.
class Log : public Node {
public:
    void a() { text += "a"; }
    void b() { text += "b"; }
    void withObject(Object* object) { text += object ? "o" : "-"; }
    void withNode(Node* node) { text += node == this ? "n" : "-"; }
    void restart() {
        text += "r";
        // Each run of the test's sequence adds two letters, so the limit of six ends the restarts
        // after the third run.
        if (text.size() < 6) runAction(again);
    }
    void stopAndMove() {
        stopAllActions();
        runAction(MoveTo::create(0, {5, 5}));
    }
    void leave() {
        // The letter is added after the removal, so the node must outlive the call that takes it
        // off the stage.
        removeFromParent();
        text += "l";
    }
    std::string text;
    // While set, this can form a cycle: the node keeps the sequence, and the sequence keeps the
    // node through a callback. The test has to clear it before it expects the node to be freed.
    Ref<Action> again;
};

TEST_F(ActionTest, SequencesPassLeftoverTimeToTheNextStep) {
    auto log = adopt(new Log);
    scene()->addChild(log);
    std::vector<Action*> steps;
    for (int i = 0; i < 20; ++i) {
        steps.push_back(MoveTo::create(0.015f, {static_cast<float>(i + 1), 0}));
        // The eleventh call writes a different letter, so the text shows the order of the calls as
        // well as their number.
        steps.push_back(i == 10 ? Callback::create(log.get(), &Log::b) : Callback::create(log.get(), &Log::a));
    }
    log->runAction(Sequence::createWithList(steps));
    frames(1, 0);
    frames(7);  // 7 frames last 0.1458 s: nine steps of 0.015 s, and most of the tenth
    EXPECT_EQ(log->text, "aaaaaaaaa");
    // Nine steps take 0.135 s. The remaining 0.0108 s are 0.72 of the tenth, which moves from 9 to
    // 10.
    EXPECT_NEAR(log->getPositionX(), 9.72f, 0.01f);
    // Fifteen frames last 0.3125 s, just more than the 0.3 s of all twenty steps.
    frames(8);
    EXPECT_EQ(log->text, "aaaaaaaaaabaaaaaaaaa");
    EXPECT_EQ(log->getPositionX(), 20);
}

TEST_F(ActionTest, CallsMayStopAndRestartActions) {
    auto log = adopt(new Log);
    scene()->addChild(log);
    Action* step = Callback::create(log.get(), &Log::a);
    // The last step restarts the very sequence that is calling it, so the sequence must already
    // count as finished at that moment.
    log->again = Sequence::create(step, DelayTime::create(0.1f), Callback::createWeak(log.get(), &Log::restart));
    log->runAction(log->again);
    seconds(1);
    EXPECT_EQ(log->text, "ararar") << "a finished sequence runs again, also from its own last call";

    // The callback stops its own sequence too, so the step to (9, 9) must not follow. The move to
    // (100, 100) is stopped as well, and only the new move to (5, 5) takes effect.
    log->runAction(Sequence::create(Callback::create(log.get(), &Log::stopAndMove), MoveTo::create(0, {9, 9})));
    log->runAction(MoveTo::create(1, {100, 100}));
    seconds(1.2f);
    EXPECT_EQ(log->getPosition(), Point(5, 5));

    log->text.clear();
    // The first callback removes the node in the middle of the spawn. With `again` and `log`
    // cleared, nothing should keep the node after the next frames.
    log->runAction(Spawn::create(Callback::create(log.get(), &Log::leave), Callback::create(log.get(), &Log::a)));
    log->again = nullptr;
    Weak<Log> alive(log.get());
    log = nullptr;
    frames(2);
    EXPECT_FALSE(alive.get());
}

TEST_F(ActionTest, RepeatAndSpawnRunTheirActions) {
    auto log = adopt(new Log);
    scene()->addChild(log);
    // Each repetition lasts 0.1 s, so two are complete after 0.25 s. The long frame that follows
    // must finish the third and not begin a fourth.
    run(log, Repeat::create(Sequence::create(DelayTime::create(0.1f), Callback::create(log.get(), &Log::a)), 3), 0.25f);
    EXPECT_EQ(log->text, "aa");
    frames(1, 1);
    EXPECT_EQ(log->text, "aaa");

    log->text.clear();
    log->runAction(RepeatForever::create(Callback::create(log.get(), &Log::b)));
    frames(4);
    EXPECT_EQ(log->text, "bbbb") << "an action without duration repeats once per frame";
    log->stopAllActions();

    log->text.clear();
    // The null step is skipped. The spawn lasts as long as its longest part, 0.3 s, so the
    // callback is still waiting at 0.2 s although the move has ended.
    run(log,
        Sequence::create(Spawn::create(MoveTo::create(0.1f, {10, 0}), ScaleTo::create(0.3f, 2)), static_cast<Action*>(nullptr),
                         Callback::create(log.get(), &Log::a)),
        0.2f);
    EXPECT_EQ(log->getPositionX(), 10);
    EXPECT_EQ(log->text, "");
    frames(1, 0.1f);
    EXPECT_EQ(log->text, "a");
}

TEST_F(ActionTest, ActionsPauseWhileTheNodeIsOffStage) {
    Ref<Node> node(Node::create());
    node->runAction(MoveTo::create(0.5f, {50, 0}));
    seconds(1);
    EXPECT_EQ(node->getPositionX(), 0);
    scene()->addChild(node);
    frames(1, 0);
    frames(1, 0.25f);
    // With false, the actions are kept and only pause: 0.25 s of 0.5 s gives x = 25, and 0.125 s
    // more after the return gives 37.5. The removal without an argument further down ends them, so
    // x stays there.
    node->removeFromParent(false);
    seconds(1);
    EXPECT_EQ(node->getPositionX(), 25);
    scene()->addChild(node);
    frames(1, 0.125f);
    EXPECT_FLOAT_EQ(node->getPositionX(), 37.5f);
    node->removeFromParent();
    scene()->addChild(node);
    seconds(1);
    EXPECT_FLOAT_EQ(node->getPositionX(), 37.5f);
}

TEST_F(ActionTest, NodesThatNeverEnterAreFreedWithTheirActions) {
    // These nodes are never added to a scene. If a node and its endless action kept each other
    // alive, they would be left over here.
    for (int i = 0; i < 200; ++i) Node::create()->runAction(RepeatForever::create(MoveBy::create(1, {1, 0})));
    add()->runAction(RepeatForever::create(FadeOut::create(1)));
    frames(2);
    EXPECT_EQ(leftBehind(), "");
}

TEST_F(ActionTest, ActionsAreFoundAndStoppedByTag) {
    Node *node = add(), *other = add();
    // Two actions share tag 2, and stopping by that tag must end both. The node then moves by 1,
    // while the other, whose copies are independent, moves by 1 + 2 + 2 = 5.
    for (int tag : {1, 2, 2}) {
        Action* action = node->runAction(MoveBy::create(1, {static_cast<float>(tag), 0}));
        action->setTag(tag);
        other->runAction(action->clone())->setTag(tag);
    }
    frames(1, 0);
    node->stopActionByTag(2);
    EXPECT_FALSE(node->getActionByTag(2));
    EXPECT_EQ(node->numberOfRunningActions(), 1u);
    frames(1, 1);
    EXPECT_EQ(node->getPositionX(), 1);
    EXPECT_EQ(other->getPositionX(), 5);
}

TEST_F(ActionTest, CallbacksKeepTheirTargetAlive) {
    auto log = adopt(new Log);
    Ref<Callback> plain(Callback::create(log.get(), &Log::a));
    Ref<Callback> object(Callback::create(log.get(), &Log::withObject));
    Ref<Callback> weak(Callback::createWeak(log.get(), &Log::b));
    // No object is set yet, so the method gets null and writes "-".
    object->execute();
    object->setObject(log);
    object->execute();
    object->setObject(nullptr);
    log->runAction(Callback::create(log.get(), &Log::withNode));
    scene()->addChild(log);
    frames(1);
    EXPECT_EQ(log->text, "-on");

    log->removeFromParent();
    Weak<Log> alive(log.get());
    log = nullptr;
    frames(1);
    // Only the two strong callbacks, `plain` and `object`, still hold the node. The weak one does
    // not count.
    ASSERT_TRUE(alive.get());
    EXPECT_EQ(plain->getCallTarget(), alive.get());
    plain->execute();
    EXPECT_EQ(alive->text, "-ona");
    plain = object = nullptr;
    frames(1);
    EXPECT_FALSE(alive.get());
    // The target is gone, so this call must do nothing.
    weak->execute();
}

TEST_F(ActionTest, AnimationsShowTheirFramesInOrder) {
    Array* pictures = Array::create();
    // Frame 0 is what the sprite shows at first and is not part of the animation. The frames have
    // equal contents, so `shown` tells them apart by identity.
    std::vector<Ref<SpriteFrame>> frame;
    for (int i = 0; i < 4; ++i) {
        frame.emplace_back(SpriteFrame::create(TextureCache::shared()->whiteTexture(), Rect(0, 0, 1, 1)));
        if (i > 0) pictures->addObject(frame.back());
    }
    Sprite* sprite = Sprite::createWithSpriteFrame(frame[0]);
    scene()->addChild(sprite);
    auto shown = [&] {
        for (int i = 0; i < 4; ++i)
            if (sprite->getSpriteFrame() == frame[i]) return i;
        return -1;
    };
    // Two loops of three pictures at 0.1 s last 0.6 s. Samples are taken in the middle of each
    // picture, from 0.05 s on; the last two come after the end and still see picture 3.
    Ref<Animation> twice(Animation::createWithSpriteFrames(pictures, 0.1f, 2));
    run(sprite, Animate::create(twice), 0.05f);
    std::string order = std::to_string(shown());
    for (int i = 0; i < 7; ++i) {
        frames(1, 0.1f);
        order += std::to_string(shown());
    }
    EXPECT_EQ(order, "12312333");
    EXPECT_EQ(sprite->numberOfRunningActions(), 0u);

    twice->setLoops(2147483647);
    twice->setRestoreOriginalFrame(true);
    // This is 1000000.5 picture lengths. 1000000 modulo 3 is 1, so the second picture of the round
    // is showing, which is frame 2.
    run(sprite, Animate::create(twice), 100000.05f);
    EXPECT_EQ(shown(), 2) << "the animation must stay exact for hours";
    sprite->stopAllActions();
    // The sprite showed frame 3 before this run, and stopping brings it back.
    EXPECT_EQ(shown(), 3);
}

TEST_F(ActionTest, ShowHideBlinkAndRemoveSelfChangeTheNode) {
    Ref<Node> node(add());
    // Each of the two blinks lasts 0.5 s and begins hidden: the node is hidden at 0.1 s and
    // visible at 0.3 s. At 0.6 s the second blink has begun, and stopping there must not leave the
    // node hidden.
    run(node, Blink::create(1, 2), 0.1f);
    EXPECT_FALSE(node->isVisible());
    frames(1, 0.2f);
    EXPECT_TRUE(node->isVisible());
    frames(1, 0.3f);
    node->stopAllActions();
    EXPECT_TRUE(node->isVisible()) << "the earlier visibility is restored";
    run(node, Hide::create(), 0);
    EXPECT_FALSE(node->isVisible());
    run(node, Sequence::create(Show::create(), RemoveSelf::create()), 0);
    EXPECT_TRUE(node->isVisible());
    EXPECT_FALSE(node->getParent());
}

}
}
