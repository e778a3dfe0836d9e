/*
 * Keeps the scene tree, in which colour, transforms, running state and drawing pass from parent to
 * child. Adding a node detaches it from its old parent, links it, and lets it enter if the new
 * parent is running. Removal takes it off the list, calls `onExit` and `cleanup` while `m_parent`
 * is still set, and gives the reference back last. These callbacks may change the tree, so
 * `m_leaving` marks nodes in mid-removal and `Walk` iterates over copies. Children are sorted only
 * when their order is needed. Timers and actions are held by the Director's managers and follow
 * `m_running`.
 */
#include "engine/scene/Node.h"

#include <algorithm>
#include <unordered_map>

#include "engine/action/Action.h"
#include "engine/device/Log.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/touch/Touch.h"

namespace engine {

/// Data that only few nodes have.
struct Node::Extra {
    std::intptr_t userData = 0;
    Ref<Object> userObject, companion;
    std::function<void()> cleanFunction;
};

// The list owns one reference per child, which `addChild` takes and `disown` gives back. The
// pointers in the tag index own nothing.
struct Node::Children {
    std::vector<Node*> list;
    /// Children by tag, for quick searches. Created at the first search among many children, then kept up to date.
    std::unique_ptr<std::unordered_map<int, std::vector<Node*>>> tags;
    // The last arrival number given. A new child gets the next one, so it sorts behind its
    // siblings of equal z.
    int arrivals = 0;
    // False means that the list may be out of draw order, so code that needs the order must call
    // `sort` first.
    bool sorted = true;

    void insert(Node* child);
    bool take(Node* child);
    void sort();
    void addTag(Node* child);
    void removeTag(Node* child);
    Node* find(int tag);
    void renumber();
};

namespace {

// `find` scans up to 16 children one by one; from 17 on it builds the tag index.
constexpr std::size_t fewChildren = 16;

// Arrival numbers differ within a list, so no two children compare as equal and `take` can use a
// binary search. A child with z 0 and arrival 5 comes before one with z 1 and arrival 2.
bool drawnBefore(const Node* a, const Node* b) {
    return a->getZOrder() != b->getZOrder() ? a->getZOrder() < b->getZOrder() : a->getOrderOfArrival() < b->getOrderOfArrival();
}

/// Iterates over a copy of a child list, so that the list may change meanwhile. All iterations share one stack, so that none allocates
/// memory. During any iteration, removed nodes are kept alive until the end of the frame.
class Walk {
public:
    // Keeps an index instead of a pointer, since a nested walk may make the shared stack grow and
    // move.
    explicit Walk(const std::vector<Node*>& list) : m_from(s_stack.size()), m_count(list.size()) {
        s_stack.insert(s_stack.end(), list.begin(), list.end());
    }
    // Cuts the stack back to where this walk began, so walks must end in the reverse order of
    // their start, as local variables do.
    ~Walk() { s_stack.resize(m_from); }
    Walk(const Walk&) = delete;
    Walk& operator=(const Walk&) = delete;
    std::size_t size() const { return m_count; }
    Node* operator[](std::size_t i) const { return s_stack[m_from + i]; }
    static bool isUnderWay() { return !s_stack.empty(); }

private:
    static std::vector<Node*>& s_stack;
    std::size_t m_from, m_count;
};

// The stack is never destroyed, because nodes may still be destroyed while the process ends.
std::vector<Node*>& Walk::s_stack = *new std::vector<Node*>;

/// Releases the parent's reference to a child. If that would destroy the child, it lives until the end of the frame, because code often
/// goes on using a node that it has removed.
void disown(Node* child) {
    // A walk's copy holds no references of its own, so a direct release during a walk could leave
    // a dangling pointer in it.
    if (Walk::isUnderWay() || child->retainCount() == 1)
        child->autorelease();
    else
        child->release();
}

ActionManager* actions() { return Director::getInstance()->getActionManager(); }
Scheduler* scheduler() { return Director::getInstance()->getScheduler(); }

}

// Creation and destruction

Node* Node::create() { return initialised(new Node); }

Node::Node() = default;

Node::Node(const Node& other) : Object(other) { copyLook(other); }

Node& Node::operator=(const Node& other) {
    if (this != &other) copyLook(other);
    return *this;
}

// Z-order, companion and clean-up function are not copied. The tag goes through `setTag` because
// the target of an assignment may be in its parent's tag index.
void Node::copyLook(const Node& other) {
    m_position = other.m_position;
    m_anchor = other.m_anchor;
    m_size = other.m_size;
    m_scaleX = other.m_scaleX;
    m_scaleY = other.m_scaleY;
    m_rotation = other.m_rotation;
    m_skewX = other.m_skewX;
    m_skewY = other.m_skewY;
    m_visible = other.m_visible;
    m_ignoreAnchor = other.m_ignoreAnchor;
    m_cascade = other.m_cascade;
    m_color = other.m_color;
    m_opacity = other.m_opacity;
    setTag(other.m_tag);
    setUserData(other.getUserData());
    setUserObject(other.getUserObject());
    updateDisplayedColor();
}

// Children that others still hold outlive this node, so each loses its parent pointer before the
// release. A running child exits first, while `m_parent` is still set.
Node::~Node() {
    runCleanFunction();
    if (m_hasActions) actions()->removeAllActionsFromTarget(this);
    if (m_hasTimers) scheduler()->unscheduleAllForTarget(this);
    if (!m_children) return;
    for (Node* child : m_children->list) {
        if (child->m_running) child->onExit();
        child->m_parent = nullptr;
        child->release();
    }
}

bool Node::init() { return true; }

Node::Extra& Node::extra() {
    if (!m_extra) m_extra = std::make_unique<Extra>();
    return *m_extra;
}

// Position and size

void Node::setPosition(Point position) { m_position = position; }

void Node::setScale(float scale) {
    setScaleX(scale);
    setScaleY(scale);
}

void Node::setScaleX(float scale) { m_scaleX = scale; }
void Node::setScaleY(float scale) { m_scaleY = scale; }
void Node::setRotation(float degrees) { m_rotation = degrees; }
void Node::setSkewX(float degrees) { m_skewX = degrees; }
void Node::setSkewY(float degrees) { m_skewY = degrees; }
void Node::setAnchorPoint(Point anchor) { m_anchor = anchor; }
void Node::setContentSize(Size size) { m_size = size; }
Rect Node::boundingBox() const { return nodeToParentTransform().apply(Rect({}, m_size)); }

// Appearance

bool Node::isShown() const {
    // Only visibility counts here: a tree outside the running scene is also shown if all nodes up
    // to its root are visible.
    const Node* node = this;
    while (node && node->isVisible()) node = node->m_parent;
    return !node;
}

void Node::setOpacity(int opacity) {
    // The clamp must come before the narrowing cast, so that 300 becomes 255 and not 44.
    m_opacity = static_cast<std::uint8_t>(std::clamp(opacity, 0, 255));
    updateDisplayedColor();
}

void Node::setColor(Color3 color) {
    m_color = color;
    updateDisplayedColor();
}

void Node::setCascade(bool cascade) {
    if (m_cascade == cascade) return;
    m_cascade = cascade;
    // The node's own shown colour does not depend on its flag, so only the children need an
    // update.
    if (m_children)
        for (Node* child : m_children->list) child->updateDisplayedColor();
}

// The parent's shown values already include what cascades from further up, so one step up is
// enough. An own opacity of 128 below a shown opacity of 128 gives 128 * 128 / 255 = 64.
void Node::updateDisplayedColor() {
    Color3 color = m_color;
    std::uint8_t opacity = m_opacity;
    if (m_parent && m_parent->m_cascade) {
        Color3 above = m_parent->m_shownColor;
        color = {color.r * above.r / 255, color.g * above.g / 255, color.b * above.b / 255};
        opacity = static_cast<std::uint8_t>(opacity * m_parent->m_shownOpacity / 255);
    }
    // Descendants depend on this node only through its shown values, so the recursion can end here
    // if these stay the same.
    if (color == m_shownColor && opacity == m_shownOpacity) return;
    m_shownColor = color;
    m_shownOpacity = opacity;
    displayedColorChanged();
    // The loop runs over the list itself, so overrides of `displayedColorChanged` must not add or
    // remove siblings.
    if (m_cascade && m_children)
        for (Node* child : m_children->list) child->updateDisplayedColor();
}

// Children and parent

void Node::Children::insert(Node* child) {
    // With 100 children, arrival 1025 triggers this: they become 1 to 100 and the new child gets
    // 101. With 300 children it waits until the count exceeds 1200, so the cost is spread over
    // many insertions.
    if (arrivals > 1024 && static_cast<std::size_t>(arrivals) > 4 * list.size()) renumber();
    child->m_arrival = ++arrivals;
    // Equal z keeps the list sorted, because the new child has the highest arrival number.
    if (!list.empty() && list.back()->m_zOrder > child->m_zOrder) sorted = false;
    list.push_back(child);
    if (tags) addTag(child);
}

/// Removes a child from the list. Returns false if the child is not in the list.
bool Node::Children::take(Node* child) {
    // The binary search relies on z and arrival being those by which the list was sorted; whoever
    // changes z must clear `sorted`. For an unlisted child it may stop at another one, hence the
    // check before erasing.
    auto found = list.end();
    if (!list.empty() && list.back() == child)
        found = list.end() - 1;
    else if (sorted)
        found = std::lower_bound(list.begin(), list.end(), child, drawnBefore);
    else
        found = std::find(list.begin(), list.end(), child);
    if (found == list.end() || *found != child) return false;
    list.erase(found);
    if (tags) removeTag(child);
    return true;
}

void Node::Children::sort() {
    if (sorted) return;
    sorted = true;
    std::sort(list.begin(), list.end(), drawnBefore);
}

/// Numbers the children from 1 again, in the order of adding, so that the numbers stay small when children are added and removed for hours.
void Node::Children::renumber() {
    std::vector<Node*> byArrival = list;
    std::sort(byArrival.begin(), byArrival.end(), [](Node* a, Node* b) { return a->m_arrival < b->m_arrival; });
    arrivals = 0;
    // The relative order does not change, so a sorted list stays sorted.
    for (Node* child : byArrival) child->m_arrival = ++arrivals;
}

void Node::Children::addTag(Node* child) {
    if (child->m_tag != noTag) (*tags)[child->m_tag].push_back(child);
}

// Looks under the child's current tag, so it must run before the tag changes. Empty entries are
// erased because `find` dereferences the minimum of an entry without checking.
void Node::Children::removeTag(Node* child) {
    auto entry = tags->find(child->m_tag);
    if (entry == tags->end()) return;
    auto& same = entry->second;
    same.erase(std::remove(same.begin(), same.end(), child), same.end());
    if (same.empty()) tags->erase(entry);
}

/// Returns the child with this tag, the first in draw order if there are several.
Node* Node::Children::find(int tag) {
    // Once built, the index stays even if the children become few again, until `removeAllChildren`
    // drops it.
    if (!tags && list.size() > fewChildren) {
        tags = std::make_unique<std::unordered_map<int, std::vector<Node*>>>();
        for (Node* child : list) addTag(child);
    }
    if (tags) {
        auto entry = tags->find(tag);
        return entry == tags->end() ? nullptr : *std::min_element(entry->second.begin(), entry->second.end(), drawnBefore);
    }
    sort();
    for (Node* child : list)
        if (child->m_tag == tag) return child;
    return nullptr;
}

void Node::addChild(Node* child) {
    if (child) addChild(child, child->m_zOrder, child->m_tag);
}

void Node::addChild(Node* child, int zOrder) {
    if (child) addChild(child, zOrder, child->m_tag);
}

void Node::addChild(Node* child, int zOrder, int tag) {
    if (!child) return;
    // The search starts at this node, so adding a node to itself is refused too, before anything
    // has changed.
    for (Node* above = this; above; above = above->m_parent) {
        if (above != child) continue;
        log::error("a node cannot be added below itself");
        return;
    }
    // Leaving the old parent gives up its reference, so this one keeps the child alive until the
    // `retain` below.
    Ref<Node> held = child;
    child->leaveParent();
    if (!m_children) m_children = std::make_unique<Children>();
    child->retain();
    child->m_parent = this;
    // Set after `leaveParent`, which searches by the old values, and before `insert`, which
    // compares z and indexes the tag.
    child->m_zOrder = zOrder;
    child->m_tag = tag;
    m_children->insert(child);
    // Comes before `onEnter`, so that the child enters with its final colour. If this node is not
    // running, the child enters later, together with it.
    child->updateDisplayedColor();
    if (m_running && !child->m_running) child->onEnter();
}

/// Removes this node from its parent without clean-up, before it is added again.
void Node::leaveParent() {
    if (!m_parent) return;
    if (!m_leaving) {
        // Calls `remove` instead of the virtual `removeChild`, so overrides of the latter do not
        // run for a move.
        m_parent->remove(this, false);
        return;
    }
    // The node is being added again during its removal, for instance from its own `onExit`. The
    // old parent no longer lists it, so only its state is completed here.
    m_leaving = false;
    if (m_running) onExit();
    m_parent = nullptr;
}

void Node::removeChild(Node* child, bool cleanup) {
    if (child && child->m_parent == this && !child->m_leaving) remove(child, cleanup);
}

void Node::remove(Node* child, bool cleanup) {
    if (!m_children->take(child)) return;
    child->m_leaving = true;
    // Callbacks of the child may drop the last other reference to this node.
    Ref<Node> held = this;
    child->leaveStage(cleanup);
}

/// Completes the removal of this node. Its parent no longer lists the node, but `m_parent` stays set during `onExit` and `cleanup`.
void Node::leaveStage(bool cleanup) {
    // `m_leaving` is read again after each callback: if the node has been added elsewhere
    // meanwhile, it is false and the new parent's state must not be touched.
    if (m_leaving && m_running) onExit();
    if (m_leaving && cleanup) this->cleanup();
    if (m_leaving) {
        m_leaving = false;
        m_parent = nullptr;
        updateDisplayedColor();
    }
    // This is the old parent's reference. It is due even if the node was added again, since
    // `addChild` took a new one.
    disown(this);
}

void Node::removeChildByTag(int tag, bool cleanup) { removeChild(getChildByTag(tag), cleanup); }

void Node::removeAllChildren(bool cleanup) {
    if (!m_children || m_children->list.empty()) return;
    Ref<Node> held = this;
    m_children->sort();
    std::vector<Node*> leaving;
    // With the list swapped out, callbacks see a node without children, and any child they add
    // stays.
    leaving.swap(m_children->list);
    m_children->tags.reset();
    m_children->arrivals = 0;
    // All are marked before the first one leaves, so a callback that tries to remove a sibling has
    // no effect.
    for (Node* child : leaving) child->m_leaving = true;
    for (Node* child : leaving) child->leaveStage(cleanup);
}

void Node::removeFromParent(bool cleanup) {
    if (m_parent) m_parent->removeChild(this, cleanup);
}

Node* Node::getChildByTag(int tag) const { return m_children && tag != noTag ? m_children->find(tag) : nullptr; }

const std::vector<Node*>& Node::getChildren() const {
    static const std::vector<Node*> none;
    if (!m_children) return none;
    m_children->sort();
    return m_children->list;
}

unsigned Node::getChildrenCount() const { return m_children ? static_cast<unsigned>(m_children->list.size()) : 0; }

// Only marks the list, so many changes of z cost one sort at the next ordered read. The child
// keeps its arrival number and thus its rank among equals.
void Node::reorderChild(Node* child, int zOrder) {
    if (!child || child->m_parent != this || child->m_zOrder == zOrder) return;
    child->m_zOrder = zOrder;
    m_children->sorted = false;
}

void Node::setZOrder(int zOrder) {
    if (m_parent)
        m_parent->reorderChild(this, zOrder);
    else
        m_zOrder = zOrder;
}

void Node::setTag(int tag) {
    if (m_tag == tag) return;
    // A leaving child is already out of the index and must not get back into it.
    bool isIndexed = m_parent && !m_leaving && m_parent->m_children->tags;
    if (isIndexed) m_parent->m_children->removeTag(this);
    m_tag = tag;
    if (isIndexed) m_parent->m_children->addTag(this);
}

void Node::setUserData(std::intptr_t data) {
    // Clearing a value that was never set does not allocate the extra record.
    if (data || m_extra) extra().userData = data;
}

std::intptr_t Node::getUserData() const { return m_extra ? m_extra->userData : 0; }

void Node::setUserObject(Object* object) {
    if (object || m_extra) extra().userObject = object;
}

Object* Node::getUserObject() const { return m_extra ? m_extra->userObject.get() : nullptr; }

void Node::setCompanion(Object* object) { extra().companion = object; }
Object* Node::getCompanion() const { return m_extra ? m_extra->companion.get() : nullptr; }

// Entering and leaving the running scene

void Node::onEnter() {
    if (m_running) return;
    m_running = true;
    resumeSchedulerAndActions();
    if (!m_children) return;
    Walk children(getChildren());
    // Stops if a child's `onEnter` takes this node out of the scene. Children added meanwhile have
    // already entered through `addChild`, as `m_running` is set.
    for (std::size_t i = 0; i < children.size() && m_running; ++i)
        if (children[i]->m_parent == this && !children[i]->m_running) children[i]->onEnter();
}

void Node::onExit() {
    if (!m_running) return;
    // Cleared before the children exit, so that a child added meanwhile does not enter.
    m_running = false;
    pauseSchedulerAndActions();
    if (!m_children) return;
    Walk children(getChildren());
    for (std::size_t i = 0; i < children.size(); ++i)
        if (children[i]->m_parent == this && children[i]->m_running) children[i]->onExit();
}

void Node::cleanup() {
    stopAllActions();
    if (m_hasTimers) scheduler()->unscheduleNodeTimers(this);
    runCleanFunction();
    if (!m_children) return;
    Walk children(getChildren());
    for (std::size_t i = 0; i < children.size(); ++i)
        if (children[i]->m_parent == this) children[i]->cleanup();
}

void Node::setCleanFunction(std::function<void()> function) { extra().cleanFunction = std::move(function); }

void Node::runCleanFunction() {
    if (!m_extra || !m_extra->cleanFunction) return;
    std::function<void()> function;
    // Emptied before the call, so a nested `cleanup` cannot run it twice and the function may set
    // a successor.
    function.swap(m_extra->cleanFunction);
    function();
}

// Timers

void Node::scheduleTimer(TimerMethod method, float interval, unsigned repeat, float delay) {
    // Needed for `onEnter` to resume the timer, which starts paused if the node is not running.
    m_hasTimers = true;
    scheduler()->start(this, method, interval, repeat, delay, !m_running, true);
}

void Node::unscheduleTimer(TimerMethod method) { scheduler()->unscheduleTimer(this, method); }
bool Node::isTimerScheduled(TimerMethod method) const { return scheduler()->isTimerScheduled(this, method); }

void Node::scheduleUpdate(int priority) {
    m_hasTimers = true;
    scheduler()->startUpdate(this, priority, !m_running, true);
}

void Node::unscheduleUpdate() { scheduler()->unscheduleUpdate(this); }
void Node::unscheduleAllSelectors() { scheduler()->unscheduleAllForTarget(this); }

// Actions

Action* Node::runAction(Action* action) {
    if (!action) return nullptr;
    actions()->addAction(action, this, !m_running);
    return action;
}

void Node::stopAllActions() {
    if (m_hasActions) actions()->removeAllActionsFromTarget(this);
}

void Node::stopActionByTag(int tag) { actions()->removeActionByTag(tag, this); }
Action* Node::getActionByTag(int tag) const { return actions()->getActionByTag(tag, this); }
unsigned Node::numberOfRunningActions() const { return m_hasActions ? actions()->numberOfRunningActionsInTarget(this) : 0; }

void Node::pauseSchedulerAndActions() {
    if (m_hasTimers) scheduler()->pauseNodeTimers(this);
    if (m_hasActions) actions()->pauseTarget(this);
}

void Node::resumeSchedulerAndActions() {
    if (m_hasTimers) scheduler()->resumeNodeTimers(this);
    if (m_hasActions) actions()->resumeTarget(this);
}

// Coordinates

Transform Node::nodeToParentTransform() const {
    Transform t{m_scaleX, 0, 0, m_scaleY, m_position.x, m_position.y};
    if (m_rotation != 0) {
        // Negative because positive angles turn clockwise while y points up. At 90 degrees and
        // scale 1, (1, 0) maps to (0, -1).
        float angle = -m_rotation * static_cast<float>(M_PI / 180);
        float cosine = std::cos(angle), sine = std::sin(angle);
        t.a = cosine * m_scaleX;
        t.b = sine * m_scaleX;
        t.c = -sine * m_scaleY;
        t.d = cosine * m_scaleY;
    }
    if (m_skewX != 0 || m_skewY != 0) {
        float x = std::tan(m_skewX * static_cast<float>(M_PI / 180)), y = std::tan(m_skewY * static_cast<float>(M_PI / 180));
        // Multiplied on the right, so the skew applies before scale and rotation.
        t = t * Transform{1, y, x, 1, 0, 0};
    }
    Point anchor = getAnchorPointInPoints();
    if (anchor == Point()) return t;
    if (m_ignoreAnchor) {
        t.tx += anchor.x;
        t.ty += anchor.y;
    }
    // Shifts the origin so that the anchor lands on the position. With size 100 x 50, anchor (0.5,
    // 0.5), scale 2 and position (200, 100), the origin goes to (100, 50) and the anchor point
    // (50, 25) to (200, 100).
    t.tx -= t.a * anchor.x + t.c * anchor.y;
    t.ty -= t.b * anchor.x + t.d * anchor.y;
    return t;
}

Transform Node::nodeToWorldTransform() const {
    Transform t = nodeToParentTransform();
    for (const Node* above = m_parent; above; above = above->m_parent) t = above->nodeToParentTransform() * t;
    return t;
}

Point Node::convertToNodeSpace(Point world) const { return nodeToWorldTransform().inverted().apply(world); }
Point Node::convertToWorldSpace(Point local) const { return nodeToWorldTransform().apply(local); }
Point Node::convertToWorldSpaceAR(Point local) const { return convertToWorldSpace(local + getAnchorPointInPoints()); }
Point Node::convertTouchToNodeSpace(const Touch* touch) const { return convertToNodeSpace(touch->getLocation()); }

// Drawing

void Node::visit(Renderer& renderer) {
    if (!isVisible()) return;
    renderer.push(nodeToParentTransform());
    if (!m_children || m_children->list.empty()) {
        draw(renderer);
    } else {
        Walk children(getChildren());
        std::size_t i = 0;
        // Relies on the sorted copy, in which negative z comes first; `i` carries on into the
        // second loop. Children removed during drawing fail the parent check.
        for (; i < children.size() && children[i]->m_zOrder < 0; ++i)
            if (children[i]->m_parent == this) children[i]->visit(renderer);
        draw(renderer);
        for (; i < children.size(); ++i)
            if (children[i]->m_parent == this) children[i]->visit(renderer);
    }
    renderer.pop();
}

}
