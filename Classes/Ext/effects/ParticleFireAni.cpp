/*
 * Shows a fire of several particle systems that reacts to taps. The node listens for touches only
 * while it is on stage; ccTouchBegan limits how often a tap counts, and ccTouchEnded changes the
 * fire. Whether it burns is not stored but read from the children of `m_fire`.
 */
#include "Classes/Ext/effects/ParticleFireAni.h"

#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
constexpr float touchSide = 120, restSeconds = 0.2f;
constexpr int touchPriority = 3, flames = 4;

void addFlames(Node* node, const std::string& name) {
    for (int i = 1; i <= flames; ++i) node->addChild(ParticleController::createParticle(name + "_" + std::to_string(i)));
}
}

ParticleFireAni* ParticleFireAni::create() { return initialised(new ParticleFireAni); }

bool ParticleFireAni::init() {
    for (Node** part : {&m_touchArea, &m_fire, &m_flare}) addChild(*part = Node::create());
    m_touchArea->setContentSize(touchSide, touchSide);
    m_touchArea->setAnchorPoint(0.5f, 0.5f);
    addFlames(m_fire, "UiFire");
    return true;
}

void ParticleFireAni::onEnter() {
    Node::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, false);
}

void ParticleFireAni::onExit() {
    // Pairs with onEnter, so that the dispatcher sends no touches to a node that has left the
    // stage.
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

bool ParticleFireAni::ccTouchBegan(Touch*) {
    // Refuses a touch during the rest after the previous one, so ccTouchEnded is not called for
    // it. A touch outside the touch area starts a rest, too.
    if (std::exchange(m_resting, true)) return false;
    scheduleOnce(&ParticleFireAni::wake, restSeconds);
    return true;
}

void ParticleFireAni::ccTouchEnded(Touch* touch) {
    if (!isTouchInside(m_touchArea, touch)) return;
    // Decided before the children change, as isBurning counts them. The first tap inside never
    // puts the fire out.
    const bool goesOut = !m_firstTap && isBurning() && data()->getRand(0, 2) == 0;
    m_firstTap = false;
    if (goesOut)
        m_fire->removeAllChildren();
    else if (!isBurning())
        addFlames(m_fire, "UiFire");
    // Removes the previous flare, so that quick taps do not pile up particles.
    m_flare->removeAllChildren();
    addFlames(m_flare, goesOut ? "FireFlicker" : "FireGrow");
}

}
