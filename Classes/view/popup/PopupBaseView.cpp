/*
 * Gives popups their shared behaviour: a dimmed layer behind the content, animations for opening
 * and closing, and a new request for data when a log-in or a new day has made it stale. Opening by
 * zoom stores m_zoomPoint, and closing shrinks the view back to it before
 * onRemoveAnimationPlayBack detaches it. The layer can be removed early, so the methods that use
 * it after init test m_modelLayer for null. ArcPopupBaseView replaces the dimming with a dark
 * texture that has a round hole.
 */
#include "Classes/view/popup/PopupBaseView.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/CCModelLayer.h"

namespace game {

namespace {
constexpr float titleBarHeight = 75;

constexpr const char *loggedIn = "msg_log_in_applied", *newDay = "msg_new_day";

int s_logIns = 0;
// Counts before posting, so an observer that compares presentDay values already sees the new
// log-in.
const InitStepEntry s_lastStep(48, [](Dictionary*) {
    ++s_logIns;
    post(loggedIn);
});

/// Returns a value that changes with each log-in and each new day.
std::pair<int, double> presentDay() { return {s_logIns, data()->tomorrowTime}; }

/// Extends the range to the visible panels of `node`, in points of `view`. What a list contains does not count, because it is clipped.
void includePanels(const Node* node, const Node* view, float& lowest, float& highest) {
    // A hidden node ends the descent, because its children are not drawn either.
    if (!node->isVisible() || dynamic_cast<const ScrollView*>(node)) return;
    if (dynamic_cast<const NineSlice*>(node)) {
        // Goes through world coordinates because panels may be nested, moved or scaled. Taking the
        // minimum and maximum of both edges also copes with a panel that is flipped.
        for (const float edge : {0.0f, node->getContentSize().height}) {
            const float y = view->convertToNodeSpace(node->convertToWorldSpace({0, edge})).y;
            lowest = std::min(lowest, y);
            highest = std::max(highest, y);
        }
    }
    for (const Node* child : node->getChildren()) includePanels(child, view, lowest, highest);
}
}

PopupBaseView* PopupBaseView::create() { return initialised(new PopupBaseView); }

// Posted when the object is destroyed, not when it leaves the screen: a reference held elsewhere
// delays the message.
PopupBaseView::~PopupBaseView() { post("msg_popup_close_event", Integer::create(m_viewId)); }

bool PopupBaseView::init() {
    if (!Node::init()) return false;
    TouchDispatcher::markView(this);
    m_modelLayer = CCModelLayerColor::create();
    m_modelLayer->setOpacity(m_modalOpacity);
    m_modelLayer->setColor(BLACK);
    m_modelLayer->setContentSize(windowSize());
    m_modelLayer->setAnchorPoint(0.5f, 0.5f);
    // The negative order draws the layer behind children added with the default order.
    addChild(m_modelLayer, -1);
    return true;
}

void PopupBaseView::onEnter() {
    CCAniNode::onEnter();
    // Request the view's data again after each log-in and at the start of each day, because it may be out of date.
    for (const char* name : {loggedIn, newDay}) news()->addObserver(this, &PopupBaseView::onLogIn, name);
    // Do so now if that has happened while another page covered this view. Wait a frame, because derived classes have yet to enter.
    if (m_dayWhenLeft && *m_dayWhenLeft != presentDay())
        runAction(Sequence::create(DelayTime::create(0), Callback::createWeak(this, &PopupBaseView::askServer)));
}

// Removes all observers of the view, so derived classes need not do so.
void PopupBaseView::onExit() {
    // Remembers the day for the comparison in onEnter. Before the first exit the value is empty,
    // so the first entry does not send the additional request.
    m_dayWhenLeft = presentDay();
    news()->removeAllObservers(this);
    CCAniNode::onExit();
}

// Opening, closing and sliding share one tag, by which a running movement can be found or stopped.
void PopupBaseView::move(Action* action) {
    action->setTag(moveTag);
    runAction(action);
}

// Starts the opening animation. Without m_useAnimation the view either slides in from the right or
// simply stays where it is. Otherwise it grows from the given point, where -1 for both coordinates
// stands for the middle of the window; a single -1 counts as a real coordinate.
void PopupBaseView::addToLayer(int x, int y) {
    if (!m_useAnimation) {
        if (m_openAnimation) slideBack(getContentSize().width, 0.3f, false);
        return;
    }
    m_aniComplete = false;
    Size size = windowSize();
    m_zoomPoint = x == -1 && y == -1 ? Point(std::floor(size.width / 2), std::floor(size.height / 2)) : Point(x, y);
    // Scale and position are read before they are overwritten below, because they are the end
    // state of the animation. A scale set by fitIntoWindow thus survives the zoom.
    const float scale = getScale();
    Point target = getPosition();
    // A view anchored at its left edge ends at the window's left border, at the top or bottom
    // according to its vertical anchor. Other views keep their position, and their dimmed layer
    // stays transparent until zoomedIn.
    if (getAnchorPoint().x < 0.1f)
        target = Point(0, getAnchorPoint().y > 0.9f ? size.height : 0);
    else if (m_modelLayer)
        m_modelLayer->setOpacity(0);
    setScale(0.001f);
    setPosition(m_zoomPoint);
    move(Sequence::create(Spawn::create(EaseIn::create(ScaleTo::create(0.15f, scale)), EaseIn::create(MoveTo::create(0.15f, target))),
                          Callback::createWeak(this, &PopupBaseView::zoomedIn)));
}

// Shrinks the view if its panels are taller than a low window. For example, with a window 800 high
// and panels from -50 to 950, the span is 1000, the scale 0.8 and the middle 450.
void PopupBaseView::fitIntoWindow() {
    const Size room = windowSize(), size = getContentSize();
    // The range starts as a single point. If the window is high enough, or no panel is found, the
    // span stays 0 and the method returns before dividing by it.
    float lowest = size.height / 2, highest = lowest;
    if (room.height < layoutHeight) includePanels(this, this, lowest, highest);
    if (highest - lowest <= room.height) return;
    const float scale = room.height / (highest - lowest);
    const Point middle(size.width / 2, (lowest + highest) / 2);
    setScale(scale);
    // The position refers to the anchor point, so its distance from the panels' middle is taken
    // off after scaling. In the example, with the anchor at y = 500, the result is 400 - (450 -
    // 500) * 0.8 = 440.
    setPosition(Point(room.width / 2, room.height / 2) - (middle - getAnchorPointInPoints()) * scale);
    // The layer is a child and shrinks with the view, so its size is divided by the scale to cover
    // the window again: 800 / 0.8 = 1000. Its y becomes 450 - 500 = -50, the window's lower edge
    // in the view's points.
    setModelLayerContentSize(room / scale);
    setModelLayerPosition(middle - Point(room.width / 2, room.height / 2) / scale);
}

void PopupBaseView::zoomedIn() {
    if (m_modelLayer) m_modelLayer->setOpacity(m_modalOpacity);
    m_aniComplete = true;
}

// Actions do not advance on a node that is not running, so a closing animation would not reach its
// callback there. Such a view is taken away at once.
void PopupBaseView::removeFromLayer(bool) {
    if (!m_useAnimation || !isRunning()) {
        onRemoveAnimationPlayBack(false);
        return;
    }
    if (m_modelLayer) m_modelLayer->setOpacity(0);
    move(
        Sequence::create(Spawn::create(EaseOut::create(ScaleTo::create(0.15f, 0.01f)), EaseOut::create(MoveTo::create(0.15f, m_zoomPoint))),
                         Callback::createWeak(this, &PopupBaseView::closed)));
}

void PopupBaseView::closed() { onRemoveAnimationPlayBack(true); }

void PopupBaseView::onRemoveAnimationPlayBack(bool) {
    // Leaving the parent may release the last reference, yet m_modelLayer is still written at the
    // end.
    Ref<Node> self = this;
    if (getParent())
        removeFromParent();
    else {
        // This view was removed from its parent without clean-up, so that it could be shown again. Now that it closes for good, clean it
        // up.
        cleanup();
        removeAllChildren();
    }
    // The layer's setters test this pointer, so calls that come after closing do nothing.
    m_modelLayer = nullptr;
}

void PopupBaseView::closeSelf() { popups()->removePopupView(this, true, true); }

// Displaces the view by the given way and lets it glide back to its present position. With toZero,
// x is set to 0 at the end, so a slide that began while the view was displaced still finishes at
// the left border.
void PopupBaseView::slideBack(float way, float seconds, bool toZero) {
    Point end = getPosition();
    setPosition(end + Point(way, 0));
    Action* last = toZero ? Callback::createWeak(this, &PopupBaseView::atZero) : nullptr;
    move(Sequence::create(EaseSineOut::create(MoveTo::create(seconds, end)), last));
}

void PopupBaseView::atZero() { setPositionX(0); }

void PopupBaseView::moveInView(bool fromRight) { slideBack(fromRight ? getContentSize().width : -getContentSize().width, 0.3f, false); }

void PopupBaseView::setReturnPlayAnim() { slideBack(-100, 0.2f, true); }

void PopupBaseView::setTitleName(const std::string& title, const std::string& subtitle) { hud()->setPopupTitleName(title, subtitle); }

float PopupBaseView::getBGHeight() { return windowSize().height - titleBarHeight; }

// Negative when the window is lower than the height the layouts are made for.
float PopupBaseView::getExtendHeight() { return windowSize().height - layoutHeight; }

// Fits the body to its full height minus the spare part. With a body of 900 and upper at -100,
// whole is 1000; a spare of 50 gives a height of 950 and moves upper to -50. The difference
// between the two stays 1000, so a repeated call with the same spare does not shrink the body
// further.
void PopupBaseView::shortenBody(Node* body, Node* panel, Node* upper, float spare) {
    const float whole = body->getContentSize().height - upper->getPositionY(), height = std::floor(whole - spare);
    upper->setPositionY(height - whole);
    body->setContentSize(body->getContentSize().width, height);
    panel->setContentSize(panel->getContentSize().width, height);
    panel->setPositionY(height / 2);
}

void PopupBaseView::changeBGHeight(Node* node) { node->setContentSize(node->getContentSize().width, getBGHeight()); }

void PopupBaseView::changeBGMaxHeight(Node* node) { node->setContentSize(node->getContentSize().width, windowSize().height); }

void PopupBaseView::setModelLayerTouchCallback(std::function<void(Touch*)> callback) {
    if (m_modelLayer) m_modelLayer->setTouchFunction(std::move(callback));
}

// Runs the action, or closes the view if there is none, for a tap outside the body. A null or
// detached body contains no point, so a tap anywhere then counts as outside.
void PopupBaseView::onTapBeside(Node* body, std::function<void()> action) {
    setModelLayerTouchCallback([this, body = Ref<Node>(body), action = std::move(action)](Touch* touch) {
        const auto holds = [&](Point point) {
            return body && body->getParent() && body->boundingBox().containsPoint(body->getParent()->convertToNodeSpace(point));
        };
        // Checks both ends of the touch, so a drag that starts or finishes on the body does not
        // close the view.
        if (holds(touch->getStartLocation()) || holds(touch->getLocation())) return;
        if (action)
            action();
        else
            closeSelf();
    });
}

void PopupBaseView::setModelLayerDisplay(bool visible) {
    if (m_modelLayer) m_modelLayer->setVisible(visible);
}

void PopupBaseView::setModelLayerOpacity(int opacity) {
    if (!m_modelLayer) return;
    // Stored as well as applied, because zoomedIn sets the layer to this value when the opening
    // animation ends.
    m_modalOpacity = opacity;
    m_modelLayer->setOpacity(opacity);
}

void PopupBaseView::setModelLayerColor(Color3 color) {
    if (m_modelLayer) m_modelLayer->setColor(color);
}

void PopupBaseView::setModelLayerTouchPriority(int priority) {
    if (m_modelLayer) m_modelLayer->setTouchPriority(priority);
}

void PopupBaseView::setModelLayerPosition(Point position) {
    if (m_modelLayer) m_modelLayer->setPosition(position);
}

void PopupBaseView::setModelLayerContentSize(Size size) {
    if (m_modelLayer) m_modelLayer->setContentSize(size);
}

void PopupBaseView::removeModelLayer() {
    if (m_modelLayer) m_modelLayer->removeFromParent();
    m_modelLayer = nullptr;
}

bool ArcPopupBaseView::init(int type) {
    if (!PopupBaseView::init()) return false;
    setShowUItype(HudBackArrow);
    showArcModel(type);
    return true;
}

void ArcPopupBaseView::showArcModel(int type) {
    static const std::map<int, Point> centers{{1, {0.31f, 0.63f}}, {2, {0.5f, 0.5f}}, {3, {0.31f, 0.63f}}, {5, {0.5f, 0.6f}}};
    auto found = centers.find(type);
    // The centres are fractions of the window. An unlisted type such as 4 gets the default, which
    // in a window of 640 by 960 lies at (198.4, 528).
    Point center = found == centers.end() ? Point(0.31f, 0.55f) : found->second;
    Size size = windowSize();

    // The layer turns transparent but stays, so its touch callback keeps working while the texture
    // does the darkening. The stored opacity becomes 0 too, so zoomedIn does not bring the dimming
    // back.
    setModelLayerOpacity(0);
    m_spotlight = RenderTexture::create(static_cast<int>(size.width), static_cast<int>(size.height));
    m_spotlight->setPosition(size.width / 2, size.height / 2);
    addChild(m_spotlight);
    Sprite* circle = CCLoadSprite::createSprite("Circle_1.png");
    // The circle grows with the window's height: the scale is 6 at 960 and 7.1 at 1136.
    circle->setScale(size.height / 960 * 6);
    circle->setBlendFunc({0, 0x0303});  // cuts a hole into the dark layer
    circle->setPosition(center.x * size.width, center.y * size.height);
    // The texture is first filled with opaque black, and the circle then takes away from it. In
    // the other order the clearing would wipe out the hole.
    m_spotlight->beginWithClear(0, 0, 0, 1);
    m_spotlight->drawNode(circle);
    m_spotlight->end();
    setContentSize(size);
    // Type 3 appears dark at once; the other types fade in over a quarter of a second to the same
    // opacity.
    if (type == 3)
        m_spotlight->getSprite()->setOpacity(230);
    else {
        m_spotlight->getSprite()->setOpacity(0);
        m_spotlight->getSprite()->runAction(FadeTo::create(0.25f, 230));
    }
}

}
