/*
 * Flies one picture along a curve from a building to a counter, then has the HUD play that
 * counter's icon. `init` builds the picture and starts the whole action sequence, whose last step
 * calls `onFlyCellDelete` to end the node's life.
 */
#include "Classes/scene/cropscene/effects/FlyCell.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/model/ResourceType.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

namespace {
constexpr float speed = 500, frameSeconds = 0.07f;
}

FlyCell* FlyCell::create(Point start, Point end, int resourceType, const std::string& picture, int frameCount, float delay) {
    return initialised(new FlyCell, start, end, resourceType, picture, frameCount, delay);
}

bool FlyCell::init(Point start, Point end, int resourceType, const std::string& picture, int frameCount, float delay) {
    m_type = resourceType;
    Sprite* icon = CCLoadSprite::createSprite(frameCount > 1 ? picture + "_1.png" : picture);
    if (resourceType != static_cast<int>(ResourceType::Gold))
        CCCommonUtils::makeEffectSpr(icon, picture + "_%d.png", frameCount, frameSeconds);
    icon->setAnchorPoint(0.5f, 0.5f);
    addChild(icon);
    setCascade(true);
    setPosition(start);
    setScale(0.9f);
    // The node stays transparent during the delay, and the zero-length `FadeIn` below shows it at
    // the moment of departure.
    setOpacity(0);

    // Successive icons curve to the left and to the right in turn, each further than the last.
    const int order = static_cast<int>(delay * 10 * 0.5f + 0.01f);
    // Delays that are 0.2 s apart give consecutive orders: 0.4 gives 2 and a bend of 40 to the
    // left, 0.6 gives 3 and 60 to the right. The 0.01 keeps a product just below a whole number
    // from being cut down to the number before.
    const float side = static_cast<float>(order % 2 ? order : -order);
    BezierConfig way{{start.x + 20 * side, start.y}, end, end};
    runAction(Sequence::create(DelayTime::create(delay), FadeIn::create(0), BezierTo::create(start.distance(end) / speed, way),
                               Callback::createWeak(this, &FlyCell::onFlyCellDelete)));
    return true;
}

void FlyCell::onFlyCellDelete() {
    // The HUD can be gone by the time the icon lands.
    if (UIComponent::exists()) hud()->playIconByType(m_type);
    removeFromParent();
}

}
