#pragma once

#include "Classes/scene/cropscene/CityNode.h"

namespace game {

/// A monster before the city. A tap has the guards shoot an arrow at it, which does it no harm.
class Animal : public CityNode {
public:
    /// Big and small ones look alike.
    static Animal* create(int place, int kind);
    bool init() override;
    void onClickThis() override;
    void onShowParticle();
    void onHideParticle() { removeParticles(m_leaves); }
    void onAnimalDelete();

private:
    CCSafeObject<Node> m_leaves;
};

}
