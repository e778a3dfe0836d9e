/*
 * Loads the layout of a small animated node and starts its "showAni" sequence; without an
 * animation manager, creation fails.
 */
#include "Classes/view/popup/alliance/AllianceAni.h"

#include "Classes/Ext/CCBLoadFile.h"

namespace game {

AllianceAni* AllianceAni::create() { return initialised(new AllianceAni); }

bool AllianceAni::init() {
    if (!CCBLoadFile("AllianceBtnAni", this, this) || !getAnimationManager()) return false;
    getAnimationManager()->runAnimationsForSequenceNamed("showAni");
    return true;
}

}
