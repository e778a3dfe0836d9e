/*
 * Shows a creature on the city map that can be tapped: the tap is finished first, and then, if
 * there is an effects layer, a `GongJian2` is created there between a fixed point and the
 * creature's centre.
 */
#include "Classes/scene/cropscene/life/Animal.h"

#include "Classes/scene/battle/BattleSkills.h"

namespace game {

namespace {
constexpr Point guards{2040, 1180};
constexpr int arcVariant = 1;
}

Animal* Animal::create(int, int) { return initialised(new Animal); }

bool Animal::init() { return loadLayout("Animal"); }

void Animal::onClickThis() {
    setWhite();
    finishClick();
    if (m_layers.effects) GongJian2::create(m_layers.effects, guards, getCentre(), arcVariant, "jian_3.png");
}

void Animal::onShowParticle() { addParticle(m_leaves, "Leaf", getTop() - getOrigin()); }

void Animal::onAnimalDelete() {
    onHideParticle();
    doBuildDelete();
}

}
