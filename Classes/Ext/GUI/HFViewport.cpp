#include "Classes/Ext/GUI/HFViewport.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/CCDevice.h"

namespace game {

namespace {
constexpr int scrollTag = 10000;
constexpr float tapDistance = 15;
constexpr float farDistance = 20;
constexpr float friction = 0.96f;
constexpr float restSpeed = 0.5f;
constexpr double restMilliseconds = 79;
constexpr float smallestMove = 0.0033333334f;  // inches; smaller movements do not change the speed
constexpr float usualDensity = 160;
constexpr float settleFrames = 18.999996376037597f;

bool isSlow(Point velocity) { return std::abs(velocity.x) <= restSpeed && std::abs(velocity.y) <= restSpeed; }

bool isNear(Point a, Point b) { return std::abs(a.x - b.x) < tapDistance && std::abs(a.y - b.y) < tapDistance; }
}

HFViewport* HFViewport::create() { return initialised(new HFViewport); }

bool HFViewport::init() {
    if (!Layer::init()) return false;
    const int density = CCDevice::getDotsPerInch();
    m_pointsPerInch = (density > 0 ? static_cast<float>(density) : usualDensity) / Director::getInstance()->getScaleFactor();
    return true;
}

void HFViewport::onEnter() {
    Layer::onEnter();
    Director::getInstance()->getTouchDispatcher()->addStandardDelegate(this, 0);
}

void HFViewport::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Layer::onExit();
}

double HFViewport::milliseconds() { return clock::now() * 1000; }

Point HFViewport::toTarget(const Touch* touch) const { return m_target->convertToNodeSpace(touch->getLocation()); }

/// Returns a reference to the delegate, usually a scene. Functions that handle touches hold it until they end, because a tap may close the
/// scene.
Ref<Object> HFViewport::holdOwner() const { return dynamic_cast<Object*>(m_delegate); }

// Functions that calculate the limits for scrolling and zooming

Point HFViewport::bounded(Point position) {
    float scale = m_target->getScale();
    m_zoom = scale;
    Size size = m_target->getContentSize();
    Point shift = Point(size.width * m_target->getAnchorPoint().x, size.height * m_target->getAnchorPoint().y) * (1 - scale);
    Point margins = Point(m_margins.width, m_margins.height);
    Point largest =
        Point(m_bound.size.width * scale - windowSize().width, m_bound.size.height * scale - windowSize().height) + shift + margins;
    Point smallest = m_bound.origin * scale - shift + margins;
    // Apply the lower limit last. It then has precedence if the part of the target that can be scrolled to is smaller than the window.
    return {std::max(std::min(position.x, smallest.x), -largest.x), std::max(std::min(position.y, smallest.y), -largest.y)};
}

float HFViewport::getMinZoom() const {
    Size size = m_target ? m_target->getContentSize() : Size();
    float x = size.width > 0 ? windowSize().width / m_bound.size.width : 1;
    float y = size.height > 0 ? windowSize().height / m_bound.size.height : 1;
    return std::max(x, y);
}

Point HFViewport::getCurrentCenterGridPoint() const {
    // Do not convert from the window's space: while a scene opens, it is scaled as a whole.
    return m_target->nodeToParentTransform().inverted().apply(Point(windowSize().width / 2, windowSize().height / 2));
}

// Functions that move the target without a touch

void HFViewport::updatePosition(Point position, bool animated, float duration, bool bound) {
    if (bound) position = bounded(position);
    if (animated)
        m_target->runAction(MoveTo::create(duration, position));
    else
        m_target->setPosition(position);
}

void HFViewport::scrollTo(Point position, Callback* done, bool animated) {
    unscheduleAll();
    Point current = m_target->getPosition();
    Size scene = m_sceneSize * m_target->getScale();
    position.x = position.x > 0 ? current.x : std::max(position.x, windowSize().width - scene.width);
    position.y = position.y > 0 ? current.y : std::max(position.y, windowSize().height - scene.height);
    if (!animated) {
        m_target->setPosition(position);
        return;
    }
    m_mode = Coast;
    Action* move =
        Sequence::create(EaseOut::create(MoveTo::create(0.4f, position), 3), Callback::createWeak(this, &HFViewport::scrollArrived), done);
    move->setTag(scrollTag);
    m_target->runAction(move);
}

void HFViewport::scrollArrived() { m_mode = Idle; }

void HFViewport::unscheduleAll() {
    if (m_target) m_target->stopActionByTag(scrollTag);
    unschedule(&HFViewport::intervalMove);
    unschedule(&HFViewport::intervalZoom);
    m_mode = Idle;
}

void HFViewport::applyPosition(Point way) {
    Point before = m_target->getPosition();
    m_target->setPosition(bounded(before + way));
    m_zoomCentre += m_target->getPosition() - before;
}

// Functions that handle touches

void HFViewport::ccTouchesBegan(const std::vector<Touch*>& touches) {
    if (!m_target) return;
    const Ref<Object> owner = holdOwner();
    unscheduleAll();
    if (m_fingers.size() >= 2) {
        m_movedFar = true;
        return;
    }
    for (Touch* touch : touches)
        if (m_fingers.size() < 3) m_fingers[touch->getID()] = touch->getLocation();
    if (m_fingers.size() == 1) {
        m_movedFar = m_gestureMoved = m_scrollBegan = false;
        m_mode = Scroll;
        m_velocity = {};
        Touch* touch = touches.front();
        m_touchBegan = m_lastMove = touch->getLocation();
        if (m_delegate && canScroll()) {
            m_delegate->onSingleTouchBegin(toTarget(touch));
            m_delegate->onSingleTouchBegin(touch);
        }
    } else if (m_fingers.size() == 2) {
        m_mode = Zoom;
        m_movedFar = true;
        // `m_pinchRemainder` is true while only one touch of a pinch is left. Now there are two touches again.
        m_pinchRemainder = false;
        if (m_zoomEnabled) beginZoom(m_fingers.begin()->second, m_fingers.rbegin()->second);
    }
}

void HFViewport::ccTouchesMoved(const std::vector<Touch*>& touches) {
    if (m_frozen || !m_target) return;
    const Ref<Object> owner = holdOwner();
    Touch* last = nullptr;
    for (Touch* touch : touches) {
        auto finger = m_fingers.find(touch->getID());
        if (finger == m_fingers.end()) continue;
        last = touch;
        // Store the positions of both touches of a pinch, because each of them may be reported alone.
        if (m_mode == Zoom) finger->second = touch->getLocation();
    }
    if (!last) {
        // None of the moved touches belongs to the current gesture, for example because a third finger has moved. End the gesture.
        const bool zoomed = m_zooming;
        m_fingers.clear();
        m_pinchRemainder = false;
        if (zoomed) endZoom();
        return;
    }
    if (m_mode == Zoom && m_fingers.size() == 2 && !m_pinchRemainder) {
        stepZoom(m_fingers.begin()->second, m_fingers.rbegin()->second);
        return;
    }
    if (m_mode != Scroll || !canScroll() || (!m_gestureMoved && isNear(last->getLocation(), m_touchBegan))) return;
    stepScroll(last);
    m_lastMoveTime = milliseconds();
    Point delta = last->getLocation() - m_lastMove;
    if (delta.length() / m_pointsPerInch < smallestMove) return;
    m_velocity = m_gestureMoved ? delta : Point();
    m_lastMove = last->getLocation();
    m_gestureMoved = true;
}

void HFViewport::ccTouchesEnded(const std::vector<Touch*>& touches) {
    if (!m_target) return;
    const Ref<Object> owner = holdOwner();
    const std::size_t before = m_fingers.size();
    Touch* last = nullptr;
    for (Touch* touch : touches)
        if (m_fingers.erase(touch->getID())) last = touch;
    if (!last) return;
    if (before == 2) {
        m_scrollBegan = false;
        m_pinchRemainder = !m_fingers.empty();
        if (!m_pinchRemainder) endZoom();
    } else if (m_pinchRemainder) {
        m_pinchRemainder = false;
        endZoom();
    } else {
        endFinger(last);
    }
}

void HFViewport::endFinger(Touch* touch) {
    if (!m_gestureMoved && isNear(touch->getLocation(), m_touchBegan)) {
        m_mode = Idle;
        if (m_delegate) m_delegate->onSingleTouchEnd(toTarget(touch));
        if (m_delegate) m_delegate->onSingleTouchEnd(touch);
        return;
    }
    if (milliseconds() - m_lastMoveTime > restMilliseconds) m_velocity = {};
    const bool scrolled = std::exchange(m_scrollBegan, false);
    if (scrolled && !m_forceStop)
        endScroll(touch);
    else
        m_mode = Idle;
}

// Functions that scroll the target while a touch moves, and let it glide on afterwards

void HFViewport::stepScroll(Touch* touch) {
    Point location = touch->getLocation();
    if (!m_scrollBegan) {
        m_scrollBegan = true;
        m_scrollStart = location;
        m_operationStart = m_target->getPosition();
        if (m_delegate) m_delegate->onBeginScroll(toTarget(touch));
    }
    m_scrolling = true;
    Point way = location - m_scrollStart;
    if (way.length() > farDistance) m_movedFar = true;
    if (m_delegate) m_delegate->onStepScroll(toTarget(touch), way / m_target->getScale());
    m_target->setPosition(bounded(m_operationStart + way));
}

void HFViewport::endScroll(Touch* touch) {
    m_velocity.x = std::clamp(m_velocity.x, -m_fastestCoast.x, m_fastestCoast.x);
    m_velocity.y = std::clamp(m_velocity.y, -m_fastestCoast.y, m_fastestCoast.y);
    m_mode = Coast;
    schedule(&HFViewport::intervalMove);
    m_scrolling = false;
    if (m_delegate) m_delegate->onEndScroll(toTarget(touch));
}

void HFViewport::intervalMove(float) {
    applyPosition(m_velocity);
    m_velocity = m_velocity * friction;
    if (!isSlow(m_velocity)) return;
    unschedule(&HFViewport::intervalMove);
    m_mode = Idle;
    if (m_delegate) m_delegate->autoMoveEnd();
}

// Functions that zoom the target

void HFViewport::beginZoom(Point first, Point second) {
    m_fingerDistance = std::max(1.0f, first.distance(second));
    m_zoomCentre = canScroll() ? (first + second) / 2 : Point(windowSize().width / 2, windowSize().height / 2);
    m_zoomCentreInTarget = m_target->convertToNodeSpace(m_zoomCentre);
    m_oldScale = m_target->getScale();
    m_operationStart = m_target->getPosition();
    m_velocity = {};
    if (m_delegate) m_delegate->onBeginZoom(first, second);
}

void HFViewport::stepZoom(Point first, Point second) {
    if (!m_zoomEnabled) return;
    m_zooming = true;
    applyZoom(std::max(m_minimum, std::min(m_maximum, first.distance(second) / m_fingerDistance * m_oldScale)));
    if (m_delegate) m_delegate->onStepZoom(first, second);
}

void HFViewport::applyZoom(float scale) {
    if (!m_zoomEnabled) return;
    m_target->setScale(scale);
    Point moved = m_zoomCentre - m_target->convertToWorldSpace(m_zoomCentreInTarget);
    m_target->setPosition(bounded(m_target->getPosition() + moved));
    m_zoom = scale;
}

void HFViewport::endZoom() {
    float scale = m_target->getScale(), end = scale;
    float lower = m_minimum * 1.2f, upper = m_maximum * 0.8f;
    m_mode = Idle;
    // After a pinch, the scale springs back into the range from `lower` to `upper`. This range is empty if the zoom limits are close
    // together; the scale then stays as it is.
    if (m_bounceBack && lower <= upper) end = std::max(lower, std::min(upper, scale));
    if (end != scale) settle(std::abs(scale - end) / settleFrames);
    m_zooming = false;
    if (m_delegate) m_delegate->onEndZoom(end);
}

void HFViewport::settle(float step) {
    m_mode = Settle;
    m_settleStep = step;
    schedule(&HFViewport::intervalZoom);
}

void HFViewport::intervalZoom(float) {
    if (!m_zoomEnabled) return;
    applyPosition(m_velocity);
    m_velocity = m_velocity * friction;
    float scale = m_target->getScale();
    float lower = m_minimum * 1.2f, upper = m_maximum * 0.8f;
    // Use a minimum step, because ever smaller steps would never reach the limit.
    float step = std::max(m_settleStep, 0.0005f);
    float next = scale > upper ? std::max(scale - step, upper) : scale < lower ? std::min(scale + step, lower) : scale;
    if (next == scale && isSlow(m_velocity)) {
        unschedule(&HFViewport::intervalZoom);
        m_mode = Idle;
        return;
    }
    if (next != scale) applyZoom(m_mode == Hold ? scale : next);
    m_settleStep *= 0.95f;
}

}
