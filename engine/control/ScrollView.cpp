#include "engine/control/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/action/Easing.h"
#include "engine/render/Renderer.h"
#include "engine/run/Clock.h"
#include "engine/run/Director.h"

namespace engine {

namespace {
// The constants below are distances in points, times in seconds, and speeds in points per second.
constexpr float tapTravel = 10;
constexpr float animationTime = 0.3f;
constexpr float slowest = 20;
constexpr double velocityWindow = 0.1;
// Exponential decay rates per second: `friction` for the speed within the content, `frictionOutside` for the speed beyond its ends, and
// `spring` for the distance beyond an end
constexpr float friction = 2, frictionOutside = 20, spring = 10;

float moved(ScrollDirection direction, Point way) {
    float x = direction == ScrollDirection::Vertical ? 0 : std::abs(way.x);
    float y = direction == ScrollDirection::Horizontal ? 0 : std::abs(way.y);
    return direction == ScrollDirection::None ? 0 : std::max(x, y);
}

Point along(ScrollDirection direction, Point way) {
    if (direction == ScrollDirection::None || direction == ScrollDirection::Vertical) way.x = 0;
    if (direction == ScrollDirection::None || direction == ScrollDirection::Horizontal) way.y = 0;
    return way;
}
}

ScrollViewDelegate::~ScrollViewDelegate() = default;

/// State of the current drag, and of the motion that follows it or was started by code.
struct ScrollView::Motion {
    struct Sample {
        double time;
        Point place;
    };
    bool fingerDown = false;
    bool fingerMoved = false;
    unsigned endFrame = 0;
    Point last;
    std::vector<Sample> samples;

    enum class Kind { Rest, Glide, Fly } kind = Kind::Rest;
    Point from, to;
    float elapsed = 0, duration = 0;
    Point velocity;

    bool reporting = false;

    void addSample(Point place) {
        constexpr std::size_t mostSamples = 16;
        if (samples.size() == mostSamples) samples.erase(samples.begin());
        samples.push_back({clock::now(), place});
    }

    /// Returns the velocity of the drag in its last moments, in points per second.
    Point fingerVelocity() const {
        double now = clock::now();
        auto first = std::find_if(samples.begin(), samples.end(), [&](const Sample& s) { return now - s.time <= velocityWindow; });
        if (first == samples.end() || samples.back().time <= first->time) return {};
        return (samples.back().place - first->place) / static_cast<float>(samples.back().time - first->time);
    }
};

// Creation

ScrollView* ScrollView::create() { return initialised(new ScrollView); }

ScrollView* ScrollView::create(Size viewSize, Node* container) {
    auto* view = new ScrollView;
    view->autorelease();
    return view->initWithViewSize(viewSize, container) ? view : nullptr;
}

ScrollView::ScrollView() : m_motion(std::make_unique<Motion>()) { setTouchPriority(1); }
ScrollView::~ScrollView() = default;

bool ScrollView::init() { return initWithViewSize(Director::getInstance()->getWinSize(), nullptr); }

bool ScrollView::initWithViewSize(Size viewSize, Node* container) {
    setViewSize(viewSize);
    setContainer(container ? container : Node::create());
    setTouchEnabled(true);
    return true;
}

void ScrollView::setViewSize(Size size) {
    m_viewSize = size;
    Node::setContentSize(size);
}

void ScrollView::setContainer(Node* container) {
    if (!container || container == m_container) return;
    if (m_container) Node::removeChild(m_container);
    m_container = container;
    container->ignoreAnchorPointForPosition(false);
    container->setAnchorPoint(Point(0, 0));
    Node::addChild(container, container->getZOrder(), container->getTag());
}

void ScrollView::setContentSize(Size size) {
    if (m_container) m_container->setContentSize(size);
}

Size ScrollView::getContentSize() const { return m_container->getContentSize(); }

// Scroll offset

Point ScrollView::getContentOffset() const { return m_container->getPosition(); }

void ScrollView::showTop() { setContentOffset(Point(0, minContainerOffset().y)); }

Point ScrollView::minContainerOffset() const {
    Size size = getContentSize();
    return {m_viewSize.width - size.width * m_container->getScaleX(), m_viewSize.height - size.height * m_container->getScaleY()};
}

Point ScrollView::maxContainerOffset() const { return {}; }

Point ScrollView::restingPlace(Point offset) const {
    Point least = minContainerOffset(), most = maxContainerOffset();
    Point rest(least.x > most.x ? most.x : std::clamp(offset.x, least.x, most.x), std::max(least.y, std::min(most.y, offset.y)));
    return offset + along(m_direction, rest - offset);
}

void ScrollView::setContentOffset(Point offset, bool animated) {
    if (animated) return setContentOffsetInDuration(offset, animationTime);
    if (m_motion->kind == Motion::Kind::Glide && !m_motion->reporting) stopMotion();
    moveTo(offset);
}

void ScrollView::setContentOffsetInDuration(Point offset, float seconds) {
    if (seconds <= 0) return setContentOffset(offset);
    m_motion->kind = Motion::Kind::Glide;
    m_motion->from = getContentOffset();
    m_motion->to = offset;
    m_motion->elapsed = 0;
    m_motion->duration = seconds;
    schedule(&ScrollView::run);
}

void ScrollView::moveTo(Point offset) {
    Ref<ScrollView> self(this);
    m_container->setPosition(offset);
    offsetChanged();
}

/// Reports a new offset to the delegate. If the delegate sets another offset, that one is reported too, but at most eight offsets are
/// reported in a row.
void ScrollView::offsetChanged() {
    constexpr int mostReports = 8;
    if (m_motion->reporting) return;
    m_motion->reporting = true;
    Point reported;
    int reports = 0;
    do {
        reported = getContentOffset();
        m_delegate.tell([&](ScrollViewDelegate& delegate) { delegate.scrollViewDidScroll(this); });
    } while (reported != getContentOffset() && ++reports < mostReports);
    m_motion->reporting = false;
}

float ScrollView::getZoomScale() const { return m_container->getScale(); }

// Dragging and scrolling

void ScrollView::setBounceable(bool bounces) {
    if (m_bounces && !bounces) endDrag();
    m_bounces = bounces;
}

bool ScrollView::isDragging() const { return m_motion->fingerDown && m_motion->fingerMoved; }

bool ScrollView::isTouchMoved() const {
    return m_motion->fingerMoved && (m_motion->fingerDown || m_motion->endFrame == Director::getInstance()->getTotalFrames());
}

bool ScrollView::isMovedAround(const Node* node) {
    for (const Node* above = node->getParent(); above; above = above->getParent()) {
        auto* list = dynamic_cast<const ScrollView*>(above);
        if (list && list->isTouchMoved()) return true;
    }
    return false;
}

void ScrollView::stopScrolling() {
    m_motion->fingerDown = false;
    stopMotion();
}

/// Ends a drag or a fling at once. A scroll that code has started goes on.
void ScrollView::endDrag() {
    m_motion->fingerDown = false;
    if (m_motion->kind != Motion::Kind::Glide) stopMotion();
}

void ScrollView::stopMotion() {
    m_motion->kind = Motion::Kind::Rest;
    unschedule(&ScrollView::run);
}

/// Ends the drag. The content moves on with this velocity. Beyond an end, it springs back.
void ScrollView::letGo(Point velocity) {
    m_motion->fingerDown = false;
    m_motion->endFrame = Director::getInstance()->getTotalFrames();
    m_motion->velocity = along(m_direction, velocity);
    m_motion->kind = Motion::Kind::Fly;
    schedule(&ScrollView::run);
}

void ScrollView::run(float seconds) {
    if (m_motion->kind == Motion::Kind::Glide)
        glide(seconds);
    else if (m_motion->kind == Motion::Kind::Fly)
        fly(seconds);
    else
        unschedule(&ScrollView::run);
}

void ScrollView::glide(float seconds) {
    m_motion->elapsed += seconds;
    float share = std::min(1.0f, m_motion->elapsed / m_motion->duration);
    Point to = m_motion->to;
    if (share >= 1) stopMotion();
    moveTo(share >= 1 ? to : m_motion->from + (to - m_motion->from) * EaseSineOut::curve(share, 0));
}

void ScrollView::fly(float seconds) {
    Point offset = getContentOffset(), rest = restingPlace(offset);
    Point& velocity = m_motion->velocity;
    auto step = [&](float& place, float& speed, float end) {
        bool outside = place != end;
        place = end + (place - end) * std::exp(-spring * seconds) + speed * seconds;
        speed *= std::exp(-(outside ? frictionOutside : friction) * seconds);
    };
    step(offset.x, velocity.x, rest.x);
    step(offset.y, velocity.y, rest.y);
    rest = restingPlace(offset);
    if (!m_bounces) offset = rest;
    if (velocity.length() < slowest && offset.distance(rest) < 1) {
        // Stop at whole points, which keeps text sharp.
        offset = restingPlace({std::round(offset.x), std::round(offset.y)});
        stopMotion();
    }
    moveTo(offset);
}

// Touches

void ScrollView::setTouchEnabled(bool enabled) {
    if (!enabled) endDrag();
    Layer::setTouchEnabled(enabled);
}

void ScrollView::registerWithTouchDispatcher() {
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, getTouchPriority(), false);
}

bool ScrollView::takeTouch(Touch* touch) {
    if (m_motion->fingerDown || !isShown() || !isTouchInside(this, touch) || !Renderer::isInsideClips(this, touch->getLocation()))
        return false;
    bool caught = m_motion->kind == Motion::Kind::Fly && m_motion->velocity.length() > slowest;
    stopMotion();
    m_motion->fingerDown = true;
    m_motion->fingerMoved = caught;
    m_motion->last = convertTouchToNodeSpace(touch);
    m_motion->samples.clear();
    m_motion->addSample(m_motion->last);
    return true;
}

bool ScrollView::ccTouchBegan(Touch* touch) { return takeTouch(touch); }
bool ScrollView::ccTouchBeganBelow(Touch* touch) { return takeTouch(touch); }

void ScrollView::ccTouchMoved(Touch* touch) {
    if (!m_motion->fingerDown) return;
    Point place = convertTouchToNodeSpace(touch), way = place - m_motion->last;
    if (!m_motion->fingerMoved && moved(m_direction, way) < tapTravel) return;
    // The first few points of a touch only show that it is a drag. The content follows only the movement after them.
    if (!m_motion->fingerMoved) way = {};
    m_motion->fingerMoved = true;
    m_motion->last = place;
    m_motion->addSample(place);
    Point offset = getContentOffset() + along(m_direction, way);
    moveTo(m_bounces ? offset : restingPlace(offset));
}

void ScrollView::ccTouchEnded(Touch*) {
    if (m_motion->fingerDown) letGo(m_motion->fingerMoved ? m_motion->fingerVelocity() : Point());
}

void ScrollView::ccTouchCancelled(Touch*) {
    if (m_motion->fingerDown) letGo({});
}

void ScrollView::onExit() {
    if (m_motion->fingerDown) letGo({});
    Layer::onExit();
}

// Children

void ScrollView::addChild(Node* child, int zOrder, int tag) { m_container->addChild(child, zOrder, tag); }
void ScrollView::removeAllChildren(bool cleanup) { m_container->removeAllChildren(cleanup); }
void ScrollView::removeChild(Node* child, bool cleanup) { m_container->removeChild(child, cleanup); }
Node* ScrollView::getChildByTag(int tag) const { return m_container->getChildByTag(tag); }

// Drawing

Rect ScrollView::getViewRect() const { return nodeToWorldTransform().apply(Rect({}, m_viewSize)); }

void ScrollView::visit(Renderer& renderer) {
    if (!isVisible()) return;
    if (!m_clips) return Layer::visit(renderer);
    renderer.push(nodeToParentTransform());
    renderer.pushClip(Rect({}, m_viewSize));
    renderer.pop();
    Layer::visit(renderer);
    renderer.popClip();
}

}
