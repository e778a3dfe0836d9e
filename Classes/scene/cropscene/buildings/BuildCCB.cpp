/*
 * Loads the large or small scaffold, starts its animation and puts particles on the nodes that the
 * layout binds to two lists.
 */
#include "Classes/scene/cropscene/buildings/BuildCCB.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/controller/city/FunBuildController.h"

namespace game {

BuildCCB* BuildCCB::create(bool large) { return initialised(new BuildCCB, large); }

bool BuildCCB::init(bool large) {
    if (!CCBLoadFile(large ? "CityBuild_L" : "CityBuild_S", this, this)) return false;
    // The scaffold appears with an animation only if the player has just ordered the job.
    bool& isNew = buildings()->isJobRequested;
    // `isNew` refers to the shared flag itself. Clearing it afterwards makes the next scaffold
    // start with `Loop`, unless another job is ordered first.
    getAnimationManager()->runAnimationsForSequenceNamed(isNew ? "FadeIn" : "Loop");
    isNew = false;
    onShowParticle();
    return true;
}

void BuildCCB::bindLayout(LayoutBinder& layout) { layout.list("m_famuNode", m_lumberNodes).list("m_datieNode", m_miningNodes); }

void BuildCCB::onShowParticle() {
    // Clear the nodes first, or a repeated call would double the particles.
    onHideParticle();
    const auto add = [](const std::vector<CCSafeObject<Node>>& places, const char* name, int count) {
        for (const auto& place : places)
            for (int i = 1; i <= count; ++i) place->addChild(ParticleController::createParticle(name + std::to_string(i)));
    };
    // The numbers complete the names: each lumber node gets `CityLumbering_1` and
    // `CityLumbering_2`, each mining node `CityMining_1` to `CityMining_3`.
    add(m_lumberNodes, "CityLumbering_", 2);
    add(m_miningNodes, "CityMining_", 3);
}

void BuildCCB::onHideParticle() {
    for (const auto* places : {&m_lumberNodes, &m_miningNodes})
        for (const auto& place : *places) place->removeAllChildren();
}

}
