#pragma once

#include "Classes/engine.h"

namespace game {

/// Decorative fire. Taps make it flare up, put it out or light it again.
class ParticleFireAni : public Node, public TouchDelegate {
public:
    static ParticleFireAni* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    bool isBurning() const { return m_fire->getChildrenCount() > 0; }
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    void wake(float) { m_resting = false; }

    Node *m_touchArea = nullptr, *m_fire = nullptr, *m_flare = nullptr;
    bool m_firstTap = true, m_resting = false;
};

}
