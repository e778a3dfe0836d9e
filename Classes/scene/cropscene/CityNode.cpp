/*
 * Implements what tappable objects of the city share: their pictures, taps, tint and effects.
 * `loadLayout` creates the body, and `bindLayout` supplies the touch area and the sprite that is
 * tinted. A tap locks the object, lifts it and reaches `onClickThis` after a short delay; the
 * subclass unlocks it through `finishClick`. Effects are kept in a layer outside the object, so
 * they have to be removed separately.
 */
#include "Classes/scene/cropscene/CityNode.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/ParticleController.h"

namespace game {

namespace {
constexpr int shadowTag = 7120, liftTag = 7121;
constexpr int grey = 166;
constexpr float liftHeight = 9;
}

bool CityNode::loadLayout(const std::string& name) {
    if (m_body) m_body->removeFromParent();
    // Forget the old nodes first. If the new layout lacks one of them, the pointer stays null
    // instead of referring to a removed picture.
    m_touchNode = nullptr;
    m_spr = nullptr;
    m_body = CCBLoadFile(name, this, this);
    if (!m_body) return false;
    // The centre of the touch area is the centre of the object's ground. So the object's size is twice the coordinates of that point.
    if (m_touchNode) {
        // For an area that starts at x = 40 and is 121.5 wide, the middle is 100.75, so the width
        // becomes 201.
        const Rect area = m_touchNode->boundingBox();
        setContentSize(std::trunc(2 * area.getMidX()), std::trunc(2 * area.getMidY()));
    }
    return true;
}

void CityNode::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_touchNode, m_spr); }

void CityNode::doBuildDelete() {
    // This node belongs to the effects layer, so it would stay visible after the object itself is
    // removed. Clearing the pointer lets `effects` create a new one later.
    if (m_effects) m_effects->removeFromParent();
    m_effects = nullptr;
}

// Handling of taps

bool CityNode::ccTouchBegan(Touch* touch) { return isTouchInside(m_touchNode, touch); }

void CityNode::ccTouchEnded(Touch*) {
    if (!m_canClick) return;
    // Locks the object until `onCanClick` runs. If a subclass does not call `finishClick`, all
    // later taps are ignored.
    m_canClick = false;
    setGary();
    if (m_body && !m_body->getActionByTag(liftTag)) {
        Action* lift = Sequence::create(EaseOut::create(MoveBy::create(0.1f, {0, liftHeight}), 2),
                                        EaseIn::create(MoveBy::create(0.12f, {0, -liftHeight}), 2));
        lift->setTag(liftTag);
        m_body->runAction(lift);
    }
    // The click comes when the upward half of the lift, which also takes 0.1 seconds, is ending.
    scheduleOnce(&CityNode::click, 0.1f);
}

void CityNode::click(float) { onClickThis(); }

void CityNode::finishClick() { scheduleOnce(&CityNode::onCanClick, 0.2f); }

void CityNode::onCanClick(float) { m_canClick = true; }

// Tint of the object

void CityNode::setGary() {
    if (m_spr) m_spr->setColor({grey, grey, grey});
    onTinted("msg_set_gary");
}

void CityNode::setWhite() {
    if (m_spr) m_spr->setColor({255, 255, 255});
    onTinted("msg_set_white");
}

void CityNode::doPlayShadow() {
    pulse({grey, grey, grey});
    onTinted("msg_play_shadow");
}

void CityNode::pulse(Color3 color) {
    if (!m_spr) return;
    // Stop an earlier pulse, or both would set the sprite's colour. This also allows a change of
    // colour during a pulse.
    m_spr->stopActionByTag(shadowTag);
    Action* tints =
        RepeatForever::create(Sequence::create(TintTo::create(0.5f, color.r, color.g, color.b), TintTo::create(0.5f, 255, 255, 255)));
    tints->setTag(shadowTag);
    m_spr->runAction(tints);
}

void CityNode::doStopShadow() {
    if (m_spr) m_spr->stopActionByTag(shadowTag);
    // A stopped pulse leaves the sprite in a shade between the two colours. As `setWhite` also
    // calls `onTinted`, subclasses receive `msg_set_white` before `msg_stop_shadow`.
    setWhite();
    onTinted("msg_stop_shadow");
}

void CityNode::runTimeline(const std::string& name) {
    if (Timelines* timelines = getAnimationManager(); timelines && timelines->hasTimeline(name))
        timelines->runAnimationsForSequenceNamed(name);
}

// Position of the object on the map

Point CityNode::getOrigin() const { return getParent() ? getParent()->getPosition() : Point(); }

// The object's place in the layout determines its position; its own offset within that place is
// not counted. With a place at (300, 200) and a size of 200 × 120, the top is (400, 320) and the
// centre (400, 260).
Point CityNode::getTop() const { return getOrigin() + Point(getContentSize().width / 2, getContentSize().height); }

Point CityNode::getCentre() const { return getOrigin() + Point(getContentSize().width / 2, getContentSize().height / 2); }

// Particle effects of the object

Node* CityNode::effects() {
    if (!m_effects) {
        m_effects = Node::create();
        // The position is taken once, so the object must already have its parent when the first
        // effect is added.
        m_effects->setPosition(getOrigin());
        if (m_layers.effects) m_layers.effects->addChild(m_effects);
    }
    return m_effects;
}

void CityNode::addParticle(CCSafeObject<Node>& group, const std::string& name, Point at) {
    if (!group) {
        group = Node::create();
        effects()->addChild(group);
    }
    group->addChild(ParticleController::createParticle(name, at));
}

void CityNode::addParticles(CCSafeObject<Node>& group, const std::string& name, int first, int last, Point at) {
    for (int i = first; i <= last; ++i) addParticle(group, name + std::to_string(i), at);
}

// `group` is a reference, so the caller's pointer becomes null and the next `addParticle` starts a
// new group.
void CityNode::removeParticles(CCSafeObject<Node>& group) {
    if (group) group->removeFromParent();
    group = nullptr;
}

}
