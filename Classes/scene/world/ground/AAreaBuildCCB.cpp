/*
 * Loads a layout into the node, plays its "FadeIn" sequence on entering, and plays "FadeOut"
 * before the node removes itself.
 */
#include "Classes/scene/world/ground/AAreaBuildCCB.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/app/ViewTable.h"

namespace game {

static const ViewEntry<AAreaBuildCCB> s_entry("AAreaBuildCCB", [] {
    AAreaBuildCCB* animation = AAreaBuildCCB::create();
    animation->setCCBName("AAreaBuild");
    return animation;
});

void AAreaBuildCCB::setCCBName(const std::string& layout) { CCBLoadFile(layout, this, this); }

void AAreaBuildCCB::onEnter() {
    CCAniNode::onEnter();
    if (getAnimationManager()) getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
}

// The callback is set only here, so the end of "FadeIn" does not remove the node. Without an
// animation manager it goes at once.
void AAreaBuildCCB::OnPlayOver() {
    if (!getAnimationManager()) return OnRemoveSelf();
    getAnimationManager()->setAnimationCompletedCallback(this, &AAreaBuildCCB::OnRemoveSelf);
    getAnimationManager()->runAnimationsForSequenceNamed("FadeOut");
}

}
