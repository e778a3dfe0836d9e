/*
 * Plays the layout animation, sounds and particles of a harvest for one of four resources. `init`
 * picks the resource and a random start time, `play` then starts everything, and the end of the
 * layout animation calls `end`, which removes the node.
 */
#include "Classes/scene/cropscene/effects/HarvestSkillAni.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
struct Look {
    const char *layout, *sound;
};
constexpr Look looks[] = {
    {"HarvestWood", "harvest_wood"}, {"HarvestFood", "harvest_farm"}, {"HarvestIron", "harvest_iron"}, {"HarvestStone", "harvest_mithril"}};
constexpr int sounds = 9, bursts = 10;
}

HarvestSkillAni* HarvestSkillAni::create(int resourceType) { return initialised(new HarvestSkillAni, resourceType); }

bool HarvestSkillAni::init(int resourceType) {
    // The type is the index into `looks`, so anything outside 0 to 3 is refused here.
    if (resourceType < 0 || resourceType >= static_cast<int>(std::size(looks))) return false;
    m_type = resourceType;
    // The random wait of up to two seconds keeps effects created together from running in step.
    scheduleOnce(&HarvestSkillAni::play, static_cast<float>(data()->getRand(0, 2)));
    return true;
}

void HarvestSkillAni::play(float) {
    if (!CCBLoadFile(looks[m_type].layout, this, this)) return end();
    getAnimationManager()->setAnimationCompletedCallback(this, &HarvestSkillAni::end);
    getAnimationManager()->runAnimationsForSequenceNamed("Harvest");
    // The repeat count leaves out the first call, so 8 repeats give nine sounds.
    schedule(&HarvestSkillAni::playSound, 0.2f, sounds - 1);
    for (int i = 1; i <= bursts; ++i) addChild(ParticleController::createParticle("Harvest_" + std::to_string(i)));
}

void HarvestSkillAni::playSound(float) { game::playSound(looks[m_type].sound); }

void HarvestSkillAni::end() { removeFromParent(); }

}
