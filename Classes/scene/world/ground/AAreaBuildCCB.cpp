#include "Classes/scene/world/ground/AAreaBuildCCB.h"

#include "Classes/Ext/CCBLoadFile.h"

namespace game {

void AAreaBuildCCB::setCCBName(const std::string& layout) { CCBLoadFile(layout, this, this); }

void AAreaBuildCCB::onEnter() {
    CCAniNode::onEnter();
    if (getAnimationManager()) getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
}

void AAreaBuildCCB::OnPlayOver() {
    if (!getAnimationManager()) return OnRemoveSelf();
    getAnimationManager()->setAnimationCompletedCallback(this, &AAreaBuildCCB::OnRemoveSelf);
    getAnimationManager()->runAnimationsForSequenceNamed("FadeOut");
}

}
