/*
 * Plays the bird's flight again and again with random pauses. `fly` starts the animation, its end
 * calls `rest`, and `rest` schedules the next `fly` after a multiple of five seconds, at most 20 *
 * 5 = 100.
 */
#include "Classes/scene/cropscene/life/EagleCCB.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
constexpr int longestRests = 20, restSeconds = 5;
}

EagleCCB* EagleCCB::create() { return initialised(new EagleCCB); }

bool EagleCCB::init() { return CCBLoadFile("Eagle", this, this) != nullptr; }

void EagleCCB::onEnter() {
    CCAniNode::onEnter();
    // Without this callback, the bird would fly once and not return.
    getAnimationManager()->setAnimationCompletedCallback(this, &EagleCCB::rest);
    fly();
}

void EagleCCB::fly(float) { getAnimationManager()->runAnimationsForSequenceNamed("Loop"); }

void EagleCCB::rest() { scheduleOnce(&EagleCCB::fly, static_cast<float>(data()->getRand(0, longestRests) * restSeconds)); }

}
