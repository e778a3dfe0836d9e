#include "engine/scene/ProgressTimer.h"

namespace engine {

ProgressTimer* ProgressTimer::create(Sprite* sprite) {
    auto* timer = initialised(new ProgressTimer);
    timer->setAnchorPoint(Point(0.5f, 0.5f));
    timer->setSprite(sprite);
    return timer;
}

void ProgressTimer::setPercentage(float percentage) { m_percentage = std::min(100.0f, std::max(0.0f, percentage)); }

void ProgressTimer::setSprite(Sprite* sprite) {
    m_sprite = sprite;
    setContentSize(sprite ? sprite->getContentSize() : Size());
}

void ProgressTimer::draw(Renderer&) {}

}
