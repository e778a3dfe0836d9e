#pragma once

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Band of light that repeatedly moves across a button. The node's position is the middle of the button.
class ButtonLightEffect : public Node {
public:
    /// `interval` is the pause in seconds between two movements. With `kind` 1, the light has the size of its image. With any other kind,
    /// it is as high as the button.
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
