#pragma once

#include "Classes/scene/cropscene/CityNode.h"

namespace game {

/// Monster outside the city. A tap makes the guards shoot an arrow at it, without any effect on the game. Unused in the game.
class Animal : public CityNode {
public:
    /// `kind` has no effect: large and small monsters look the same.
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
