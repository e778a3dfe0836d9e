/*
 * Slides a light image through a clipping node centred on this node, pauses, and starts over. init
 * places the light left of the clip; playEffect moves it to the right and then, through
 * pauseAndLoop, leads to loopEffect, which resets it and calls playEffect again. Without
 * `playNow`, the loop starts after the first pause, or not by itself if the interval is not above
 * 0.
 */
#include "Classes/Ext/effects/ButtonLightEffect.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCClipNode.h"

namespace game {

namespace {
constexpr float roundEnds = 20, pointsPerSecond = 400;
constexpr int lightOpacity = 200, ownSizeKind = 1;
}

ButtonLightEffect* ButtonLightEffect::create(Size size, Color3 color, bool playNow, float interval, int kind) {
    return initialised(new ButtonLightEffect, size, color, playNow, interval, kind);
}

bool ButtonLightEffect::init(Size size, Color3 color, bool playNow, float interval, int kind) {
    m_interval = interval;
    m_bound = Size(size.width - roundEnds, size.height);
    m_light = CCLoadSprite::createSprite(kind == ownSizeKind ? "ButtonLight_7.png" : "ButtonLight_6.png");
    if (kind != ownSizeKind) m_light->setScale(m_bound.height / m_light->getContentSize().height);
    m_light->setAnchorPoint(0, 0.5f);
    m_light->setPosition(-m_bound.width, m_bound.height / 2);
    m_light->setOpacity(lightOpacity);
    m_light->setColor(color);

    CCClipNode* clip = CCClipNode::create(m_bound);
    clip->setPosition(-m_bound.width / 2, -m_bound.height / 2);
    clip->addChild(m_light);
    addChild(clip);
    if (playNow)
        playEffect();
    else if (interval > 0)
        m_light->runAction(pauseAndLoop());
    return true;
}

void ButtonLightEffect::playEffect() {
    // The light travels from -width to +width, twice the width used for the time. A button 220
    // wide has a bound of 200, so the light covers 400 points in 0.5 seconds.
    Action* sweep = MoveTo::create(m_bound.width / pointsPerSecond, Point(m_bound.width, m_bound.height / 2));
    m_light->runAction(Sequence::create(sweep, pauseAndLoop()));
}

Action* ButtonLightEffect::pauseAndLoop() {
    return Sequence::create(DelayTime::create(m_interval), Callback::createWeak(this, &ButtonLightEffect::loopEffect));
}

void ButtonLightEffect::loopEffect() {
    stopEffect();
    // MoveTo starts from the current position, so without this reset the light would stay at the
    // right end.
    m_light->setPosition(-m_bound.width, m_bound.height / 2);
    playEffect();
}

}
