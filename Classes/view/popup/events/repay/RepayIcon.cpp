/*
 * Counts down the repay event's remaining time on an icon, posts "repay.info.init" once the time
 * is up, and switches the icon's particle effects on or off.
 */
#include "Classes/view/popup/events/repay/RepayIcon.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/events/RepayController.h"

namespace game {

RepayIcon* RepayIcon::create() { return initialised(new RepayIcon); }

bool RepayIcon::init() {
    if (!Node::init() || !CCBLoadFile("RepayIcon", this, this)) return false;
    schedule(&RepayIcon::tick, countdownInterval);
    tick(0);
    return true;
}

void RepayIcon::showPartical(bool show) {
    if (!show) m_aniNode->removeAllChildren();
    // Existing sparkles are kept, so repeated calls with true don't pile up more.
    if (!show || m_aniNode->getChildrenCount() > 0) return;
    for (const char* name : {"Rose_3", "VIPGlow_3"})
        if (Node* sparks = ParticleController::createParticle(name)) m_aniNode->addChild(sparks);
}

void RepayIcon::tick(float) {
    const int left = repay()->getSecondsLeft();
    // The first tick comes from init, before the icon is running, and must not post.
    if (left >= 1)
        m_lblTime->setString(CC_SECTOA(left));
    else if (isRunning())
        post("repay.info.init");
}

}
