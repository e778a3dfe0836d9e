#pragma once

#include "Classes/scene/cropscene/CityNode.h"

namespace game {

/// Monster outside the city. Unused in the game.
class Animal : public CityNode {
public:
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
