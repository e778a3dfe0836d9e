/*
 * Animates a reward in three steps, each started by the end of the one before: the image pops up,
 * flies to the store while shrinking, and is removed together with the shade. Images are children
 * of the HUD and share one shade, which is found by its tag.
 */
#include "Classes/view/guiExt/FlyRewardPic.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/CCModelLayer.h"

namespace game {

namespace {
constexpr int shadeOrder = 10001, shadeTag = 90001;
constexpr int shadeOpacity = 200;
constexpr float popStep = 0.125f, flyTime = 0.5f;
}

void FlyRewardPic::addFlyRewardAnim(const std::string&, Point start, const std::string& picture, float delay) {
    if (!hud()->getChildByTag(shadeTag)) {
        CCModelLayerColor* shade = CCModelLayerColor::create();
        shade->setColor(BLACK);
        shade->setOpacity(shadeOpacity);
        hud()->addChild(shade, shadeOrder, shadeTag);
    }
    auto* flying = initialised(new FlyRewardPic);
    flying->m_delay = delay;
    Sprite* sprite = flying->m_picture = CCLoadSprite::createSprite(picture);
    // `flying` stays at the HUD's origin, so the HUD's coordinates also suit its child.
    sprite->setPosition(hud()->convertToNodeSpace(start));
    flying->addChild(sprite);
    hud()->addChild(flying, shadeOrder + 1);
    sprite->runAction(MoveBy::create(popStep, Point(0, 100)));
    // Four steps of 0.125 seconds: with a delay of 0.2, the flight starts after 0.7 seconds and
    // ends after 1.2.
    sprite->runAction(Sequence::create(ScaleTo::create(popStep, 1.5f), ScaleTo::create(popStep, 1.2f), ScaleTo::create(popStep, 1.4f),
                                       ScaleTo::create(popStep, 1.2f), Callback::createWeak(flying, &FlyRewardPic::playFlyAnim)));
}

void FlyRewardPic::playFlyAnim() {
    const Node* store = hud()->m_store;
    // Without a store, the image shrinks where it is, and the cleanup still follows.
    const Point target = store && store->getParent() ? convertToNodeSpace(store->getParent()->convertToWorldSpace(store->getPosition()))
                                                     : m_picture->getPosition();
    m_picture->runAction(Sequence::create(DelayTime::create(m_delay), ScaleTo::create(flyTime, 0.1f)));
    m_picture->runAction(Sequence::create(DelayTime::create(m_delay), MoveTo::create(flyTime, target),
                                          Callback::createWeak(this, &FlyRewardPic::onFlyRewardDelete)));
}

void FlyRewardPic::onFlyRewardDelete() {
    // Comes before removeFromParent(), after which getParent() would no longer give the HUD.
    if (Node* hud = getParent()) hud->removeChildByTag(shadeTag);
    removeFromParent();
}

}
