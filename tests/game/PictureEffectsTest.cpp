/*
 * Draws sprite effects and skeleton animations on a canvas and checks them by pixel colours, node
 * positions, callbacks and the number of quads drawn. A test puts a node into the scene with add()
 * and advances time with frames(), whose arguments are the number of frames and the seconds for
 * each. Pixels read with at() come from the last shoot(), so a new picture has to be taken after
 * each change.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/effects/ButtonLightEffect.h"
#include "Classes/Ext/effects/CCLineBatchedSprite.h"
#include "Classes/Ext/effects/ShaderSprites.h"
#include "Classes/Ext/effects/SpriteSheetAni.h"
#include "Classes/Ext/effects/ZDSkeleton.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/scene/cropscene/places/ZDDockWalloperNode.h"
#include "tests/support/Canvas.h"

namespace game {
namespace {

class PictureEffects : public Canvas {
protected:
    PictureEffects() { CCLoadSprite::loadCommonResource(); }
    // Runs before the destructor of Canvas and drops the cached skeleton data, so that the next
    // test loads its own.
    ~PictureEffects() override { ZDSkeletonDataManager::purge(); }
    template <class T>
    T* add(T* node, Point place = {300, 400}) {
        node->setPosition(place);
        scene()->addChild(node);
        return node;
    }
    int quadsDrawn() {
        // The statistics describe the last rendered picture, so one has to be drawn first.
        shoot();
        return Director::getInstance()->getRenderer()->statistics().quads;
    }
};

TEST_F(PictureEffects, GreyAndFilteredSpritesHaveTheirColours) {
    CCGraySprite* grey = add(CCGraySprite::createWithSpriteFrame(Sprite::createWithTexture(squares())->getSpriteFrame()), {100, 100});
    grey->setColor(BLUE);
    add(CCCommonUtils::addFilterSprite("white.png", RED, 0, 1, 1), {200, 100});
    add(CCCommonUtils::addFilterSprite("white.png", GREEN, 0, 1, 0), {300, 100});
    // Here 0.5 scales the distance from the middle and 0.2 is added: a full channel gives 0.5 +
    // 0.5 * 0.5 + 0.2 = 0.95, or 242 of 255, and an empty one gives 0.45, or 115.
    add(CCCommonUtils::addFilterSprite("white.png", RED, 0.2f, 0.5f, 1), {400, 100});
    shoot();
    EXPECT_PRED3(isNear, at({95, 105}), Color4(76, 76, 76, 255), 3);
    EXPECT_PRED3(isNear, at({200, 100}), Color4(RED), 3);
    EXPECT_PRED3(isNear, at({300, 100}), Color4(155, 155, 155, 255), 3);
    EXPECT_PRED3(isNear, at({400, 100}), Color4(242, 115, 115, 255), 3);
    EXPECT_EQ(CCGraySprite::createWithSpriteFrameName("none.png"), nullptr);
}

TEST_F(PictureEffects, LinePatternMovesTowardsItsEnd) {
    CCLineBatchedLayer* layer = add(CCLineBatchedLayer::create("world_piont.png"), {0, 0});
    layer->addChild(CCLineBatchedSprite::create({100, 100}, {100, 20100}, 32, 4, "world_piont.png"));
    const Node* line = layer->getChildren()[0];
    EXPECT_FLOAT_EQ(line->getRotation(), 270);
    ASSERT_EQ(line->getChildrenCount(), 2u);
    // The line is 20000 long, so 15360 remain for the first child, which is 480 patterns of 32.
    EXPECT_EQ(line->getChildren()[1]->boundingBox().size.width, 4640);
    const auto isArrowAt = [&](float y) { return at({100, y}).b > 200; };
    shoot();
    EXPECT_TRUE(isArrowAt(121));
    EXPECT_TRUE(isArrowAt(121 + 10 * 32));
    EXPECT_FALSE(isArrowAt(137));
    // One frame of two seconds moves the pattern by half its length of 32, so arrows and gaps
    // change places: 121 + 16 = 137.
    frames(1, 2);
    shoot();
    EXPECT_TRUE(isArrowAt(137));
    EXPECT_FALSE(isArrowAt(121));
}

TEST_F(PictureEffects, MonsterCallsBackOnceAfterItsRounds) {
    EXPECT_EQ(ZDFieldMonsterNode::create()->setSkeletonState("none", ZDFieldMonsterNode::Standby, 0, true), nullptr);
    ZDFieldMonsterNode* monster = ZDFieldMonsterNode::create();
    add(ZDSkeletonBatchLayer::create(), {0, 0})->addChild(monster);
    int calls = 0;
    ASSERT_TRUE(monster->setSkeletonState("rm", ZDFieldMonsterNode::Attack, 0, true, Callback::create([&](Object*) { ++calls; }), 2));
    // After 1.9 seconds the two rounds are not over. After 4.9 they are, and the count of 1 shows
    // that the callback is not repeated.
    frames(19, 0.1f);
    EXPECT_EQ(calls, 0);
    frames(30, 0.1f);
    EXPECT_EQ(calls, 1);
    // The offset keeps the figure near x = 300 in both cases below, so it is the monster's own
    // position that decides whether it is drawn, with the limit between -299 and -301.
    monster->getSkeletonAnimation()->setPositionX(600);
    monster->setPosition(-299, 400);
    EXPECT_GT(quadsDrawn(), 0);
    monster->setPosition(-301, 400);
    EXPECT_EQ(quadsDrawn(), 0);
}

TEST_F(PictureEffects, FrameAnimationEndsAtTheFirstMissingFrame) {
    for (const char* name : {"puff_0.png", "puff_1.png", "puff_3.png"})
        FrameCache::shared()->addFrame(CCLoadSprite::getSF("white.png"), name);
    Node* listener = add(Node::create());
    // This long action serves as a marker: the callback is stopAllActions, so its disappearance
    // proves that the callback ran.
    listener->runAction(DelayTime::create(60));
    // The Ref keeps the animation alive after it has left the scene, so getParent() can still be
    // called.
    const Ref<SpriteSheetAni> puff = add(SpriteSheetAni::create("puff_", 2, true, 5, 1, 99));
    puff->setCallback(listener, &Node::stopAllActions);
    puff->play(0.5f);
    frames(16, 0.1f);
    EXPECT_TRUE(puff->getParent());
    frames(3, 0.1f);
    EXPECT_FALSE(puff->getParent());
    EXPECT_EQ(listener->numberOfRunningActions(), 0u);
}

TEST_F(PictureEffects, ButtonLightSweepsRepeatedly) {
    const Node* light = add(ButtonLightEffect::create(Size(220, 60)))->getChildren()[0]->getChildren()[0];
    frames(10, 0.1f);
    EXPECT_EQ(light->getPositionX(), 200);
    // By 2.8 seconds the light is back on the left, which it can only reach by starting another
    // sweep.
    frames(18, 0.1f);
    EXPECT_LT(light->getPositionX(), 100);
}

TEST_F(PictureEffects, DockWorkerRestsWhileTheCargoIsReady) {
    ZDSkeletonAnimation* figure = ZDSkeletonAnimation::create("Skeleton/World/rm.json", "World/World_3.atlas");
    ZDDockWalloperNode* worker = add(ZDDockWalloperNode::create(figure));
    int rounds = 0;
    figure->setCompleteListener([&](int, int) { ++rounds; });
    PortActController* port = PortActController::getInstance();
    port->cargoTime = 1;
    for (const bool isReady : {false, true, false}) {
        port->isCargoOn = isReady;
        worker->setDockWalloperState("dj");
        // Reset after the state is set, so that only rounds completed during the next five seconds
        // count.
        rounds = 0;
        frames(50, 0.1f);
        EXPECT_EQ(rounds == 0, isReady);
    }
}

}
}
