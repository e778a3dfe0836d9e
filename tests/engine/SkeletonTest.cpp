/*
 * Draws a small skeleton from files written for the test, and checks pixels and the reports of
 * finished runs. The constructor writes image, atlas and skeleton to a temporary folder and makes
 * that folder a search path, which lets add() load them by bare name. Animations are then advanced
 * by update() or by frames, and the results are read from the drawn picture or from a listener.
 */
#include <unistd.h>

#include <filesystem>

#include "engine/device/Files.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/support/Canvas.h"

namespace engine {

/// Tests with a white square on an arm of 50 points, and animations of one second that each change one property.
class SkeletonTest : public Canvas {
public:
    // The process ID keeps test programs that run at the same time out of each other's folders.
    SkeletonTest() : m_folder(testing::TempDir() + "skeleton" + std::to_string(getpid()) + "/") {
        std::filesystem::create_directories(m_folder);
        Files::shared()->addSearchPath(m_folder);
        // 20 × 20 pixels of 4 bytes make 1,600 bytes, all 255: an opaque white square.
        Image::createWithPixels(20, 20, std::vector<std::uint8_t>(1600, 255))->saveToFile(m_folder + "page.png");
        Files::shared()->write(m_folder + "test.atlas", "\npage.png\nsize: 20,20\nsquare\n  rotate: false\n  xy: 0, 0\n  size: 20, 20\n");
        Files::shared()->write(m_folder + "test.json", R"({
            "bones": [{"name": "root"}, {"name": "arm", "parent": "root", "x": 50}],
            "slots": [{"name": "hand", "bone": "arm", "attachment": "square"}],
            "skins": {"default": {"hand": {"square": {}}}},
            "animations": {
                "move": {"bones": {"arm": {"translate": [{"time": 0}, {"time": 1, "x": 100}]}}},
                "jump": {"bones": {"arm": {"translate": [{"time": 0, "curve": "stepped"}, {"time": 1, "x": 100}]}}},
                "rush": {"bones": {"arm": {"translate": [{"time": 0, "curve": [0, 0.9, 0.1, 1]}, {"time": 1, "x": 100}]}}},
                "turn": {"bones": {"root": {"rotate": [{"time": 0, "angle": 80}, {"time": 1, "angle": -260}]}}},
                "grow": {"bones": {"arm": {"scale": [{"time": 0, "x": 1, "y": 1}, {"time": 1, "x": 5, "y": 1}]}}},
                "hide": {"slots": {"hand": {"attachment": [{"time": 0, "name": "square"}, {"time": 0.4, "name": null}, {"time": 1, "name": "square"}]}}},
                "tint": {"slots": {"hand": {"color": [{"time": 0, "color": "ffffffff"}, {"time": 1, "color": "ff000000"}]}}},
                "still": {}
            }})");
        // Every test writes files of the same names, so data cached by an earlier test must not be
        // used in their place.
        SkeletonData::purgeCache();
    }
    ~SkeletonTest() override {
        Files::shared()->removeSearchPath(m_folder);
        std::filesystem::remove_all(m_folder);
    }

    SkeletonNode* add() {
        SkeletonNode* node = SkeletonNode::createWithFile("test.json", "test.atlas");
        // With the arm at x = 50, the resting square is centred on (250, 200) and reaches 10
        // points to each side.
        node->setPosition(200, 200);
        scene()->addChild(node);
        return node;
    }

private:
    std::string m_folder;
};

TEST_F(SkeletonTest, AnimationsChangeBonesAndSlots) {
    const Color4 white{255, 255, 255, 255}, black{0, 0, 0, 255};
    const struct {
        const char* animation;
        Point place;  // point to check, relative to the node, half-way through the animation
        Color4 color;
    } cases[] = {
        {"still", {50, 0}, white}, {"move", {100, 0}, white},
        {"move", {50, 0}, black},  {"jump", {50, 0}, white},
        {"rush", {145, 0}, white}, {"turn", {0, 50}, white},
        {"grow", {75, 0}, white},  {"grow", {50, 12}, black},
        {"hide", {50, 0}, black},  {"tint", {50, 0}, {128, 64, 64, 255}},
    };
    for (const auto& entry : cases) {
        SkeletonNode* node = add();
        ASSERT_TRUE(node->setAnimation(0, entry.animation, false)) << entry.animation;
        // Leaves one frame of the half second for shoot() to add.
        node->update(0.5f - frameTime);
        shoot();
        const Color4 shown = at(Point(200, 200) + entry.place);
        EXPECT_TRUE(isNear(shown, entry.color))
            << entry.animation << " shows " << shown << " at " << entry.place.x << ", " << entry.place.y;
        // Otherwise the square of this case could cover the point that the next one checks.
        node->removeFromParent();
    }
}

TEST_F(SkeletonTest, EveryRunOfAnAnimationIsReported) {
    SkeletonNode* node = add();
    std::vector<std::pair<int, int>> rounds;
    node->setCompleteListener([&rounds](int track, int count) { rounds.emplace_back(track, count); });
    EXPECT_FALSE(node->setAnimation(0, "unknown", true));
    node->setAnimation(0, "move", true);
    node->setAnimation(3, "tint", false);
    node->addAnimation(3, "still", false, 0.7f);
    // Doubled speed turns 2.1 seconds into 4.2 seconds of animation, enough for four full runs of
    // "move" on track 0.
    node->setTimeScale(2);
    seconds(2.1f);
    using Rounds = std::vector<std::pair<int, int>>;
    EXPECT_EQ(rounds, (Rounds{{0, 1}, {3, 1}, {0, 2}, {3, 1}, {0, 3}, {0, 4}}))
        << "the second animation on track 3 begins 0.7 seconds after the first";
}

TEST_F(SkeletonTest, ListenersMayChangeOrRemoveTheSkeleton) {
    // A weak reference, so that removal from the scene can free the node.
    Weak<SkeletonNode> node = add();
    int calls = 0;
    node->setCompleteListener([&](int, int) {
        if (++calls == 1)
            node->setAnimation(0, "turn", true);
        else
            node->removeFromParent();
    });
    node->setAnimation(0, "move", true);
    // One step spans five full runs of "move". The listener replaces the animation at the first,
    // and the other four must then go unreported.
    node->update(5.5f);
    EXPECT_EQ(calls, 1) << "a replaced animation must not report further runs";
    // The first run of "turn" ends in this time, and the listener removes the node from within its
    // own update.
    seconds(2);
    EXPECT_EQ(calls, 2);
    EXPECT_FALSE(node);
}

TEST_F(SkeletonTest, SkeletonsShareTheirDataAndOneDrawCall) {
    SkeletonNode* first = add();
    SkeletonNode* second = add();
    EXPECT_EQ(first->getData(), second->getData());
    // Both nodes must keep working with the data they hold after the cache has let go of it.
    SkeletonData::purgeCache();
    // Mirrors the arm to the other side of the node, so the two squares appear at x = 250 and
    // about x = 150.
    second->setFlipX(true);
    second->setAnimation(0, "move", true);
    shoot();
    EXPECT_TRUE(isNear(at({250, 200}), {255, 255, 255, 255}));
    EXPECT_TRUE(isNear(at({150, 200}), {255, 255, 255, 255}));
    EXPECT_EQ(Director::getInstance()->getRenderer()->statistics().drawCalls, 1);
}

}
