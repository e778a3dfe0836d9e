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
    /// Runs the action for this long after the frame that shows its beginning.
    void run(Node* node, Action* action, float seconds) {
        node->runAction(action);
        frames(1, 0);
        frames(1, seconds);
    }
};

/// What an action has made of a node: position, scale, rotation, opacity, colour.
struct Look {
    Point position;
    float scaleX = 1, scaleY = 1, rotation = 0;
    int opacity = 255, red = 255;
};

TEST_F(ActionTest, ReachesHalfWayAndEnd) {
    BezierConfig curve{{0, 100}, {100, 100}, {100, 0}};
    struct Case {
        const char* name;
        std::function<Action*(float)> make;
        Look half, end;
    };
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
                run(node, copied ? action->clone() : action, length / 2);
                if (length > 0) check(test.half);
                frames(1, 0.6f);
                check(test.end);
                EXPECT_EQ(node->numberOfRunningActions(), 0u);
            }
        }
    }
}

}
}
