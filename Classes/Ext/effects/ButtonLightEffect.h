#pragma once

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// A band of light that sweeps over a button again and again. It stands at the button's middle.
class ButtonLightEffect : public Node {
public:
    /// `interval`: the seconds between two sweeps. Kind 1 has a light of its own size; the others fill the height.
    static ButtonLightEffect* create(Size size, Color3 color = WHITE, bool playNow = true, float interval = 2, int kind = 0);
    bool init(Size size, Color3 color, bool playNow, float interval, int kind);
    void playEffect();
    void stopEffect() { m_light->stopAllActions(); }
    void setBlendFunc(BlendFunc blend) { m_light->setBlendFunc(blend); }
    void setEffColor(Color3 color) { m_light->setColor(color); }
    Color3 getEffColor() const { return m_light->getColor(); }
    void setEffBound(Size size) { m_bound = size; }
    Size getEffBound() const { return m_bound; }

private:
    using Node::init;
    void loopEffect();
    Action* pauseAndLoop();

    CCSafeObject<Sprite> m_light;
    Size m_bound;
    float m_interval = 0;
};

}
