/*
 * Draws a sprite through a clip rectangle whose size follows the progress, while the image itself
 * is neither scaled nor moved. CCProgressAppear passes its share to setProgress, which limits it
 * to 0 to 1, and draw reads it.
 */
#include "Classes/Ext/effects/CCClipSprite.h"

#include <algorithm>

namespace game {

CCClipSprite* CCClipSprite::create(SpriteFrame* frame, Direction direction) {
    CCClipSprite* sprite = initialised(new CCClipSprite);
    sprite->setSpriteFrame(frame);
    sprite->m_direction = direction;
    return sprite;
}

void CCClipSprite::setProgress(float share) { m_progress = std::clamp(share, 0.0f, 1.0f); }

void CCClipSprite::draw(Renderer& renderer) {
    const Size whole = getContentSize();
    const bool isAcross = m_direction == Direction::Right || m_direction == Direction::Left;
    const float width = whole.width * (isAcross ? m_progress : 1), height = whole.height * (isAcross ? 1 : m_progress);
    // Left and Down keep the far edge fixed: at 0.3, a sprite 100 wide is drawn from 70 to 100 for
    // Left.
    const float x = m_direction == Direction::Left ? whole.width - width : 0;
    const float y = m_direction == Direction::Down ? whole.height - height : 0;
    renderer.pushClip(Rect(x, y, width, height));
    Sprite::draw(renderer);
    renderer.popClip();
}

CCProgressAppear* CCProgressAppear::create(float duration) {
    auto* action = new CCProgressAppear(duration);
    action->autorelease();
    return action;
}

void CCProgressAppear::progress(float share) {
    // Has no effect on a target that is not a CCClipSprite.
    if (auto* sprite = dynamic_cast<CCClipSprite*>(m_target)) sprite->setProgress(share);
}

}
