/*
 * Passes finger touches to delegates: first to targeted ones, which can claim and swallow a touch,
 * then to standard ones, which receive the remaining touches as a group. Each registration is a
 * Handler shared by the list of handlers, the sorted copies used while calling, and the contacts
 * of current touches. Removing a delegate sets the pointer in its Handler to null, so loops that
 * still hold the Handler skip it. touchesBegan() creates a Contact and settles who receives the
 * touch; follow() finds it by id for later events and drops it when the touch ends or is
 * cancelled.
 */
#include "engine/touch/Touch.h"

#include <algorithm>
#include <climits>
#include <map>

#include "engine/run/Director.h"
#include "engine/scene/Node.h"

namespace engine {

TouchDelegate::~TouchDelegate() {
    if (m_dispatcher) m_dispatcher->removeDelegate(this);
}

/// Registration of a delegate.
struct TouchDispatcher::Handler {
    TouchDelegate* delegate;  // null after the delegate was removed
    Object* owner;            // the delegate as an Object; null if it is not one
    // Null if the delegate is not a Node. Among equal priorities it then comes after all delegates
    // with a node, and it cannot claim a touch that is already swallowed.
    const Node* node;
    int priority;
    bool targeted;
    bool swallows;
    unsigned number;  // order of registration
};

/// Current touch, and the delegates that receive its events.
struct TouchDispatcher::Contact {
    Ref<Touch> touch;
    Handlers claimers;   // in the order of their claims
    Handlers listeners;  // standard delegates that were registered when the touch began
    bool swallowed = false;
    unsigned firstFrame = Director::getInstance()->getTotalFrames();
};

struct TouchDispatcher::State {
    Handlers handlers;
    std::vector<std::shared_ptr<Contact>> contacts;
    unsigned registrations = 0;

    std::shared_ptr<Handler> find(const TouchDelegate* delegate) const {
        for (auto& handler : handlers)
            if (handler->delegate == delegate) return handler;
        return nullptr;
    }
    // Removes the contact and returns it, or null if the id is unknown. The pointer is copied
    // before erase(), which destroys the one in the list.
    std::shared_ptr<Contact> take(int id) {
        auto found = std::find_if(contacts.begin(), contacts.end(), [&](auto& contact) { return contact->touch->getID() == id; });
        if (found == contacts.end()) return nullptr;
        std::shared_ptr<Contact> contact = *found;
        contacts.erase(found);
        return contact;
    }
};

namespace {

/// Place of a view in the draw order: z order and child number of the view and its ancestors, from the root. The larger of two places is
/// drawn later. A node is drawn after its children with negative z and before its other children.
using Place = std::vector<std::pair<int, int>>;

std::vector<const Node*> ancestorsOf(const Node* node) {
    std::vector<const Node*> ancestors;
    for (; node; node = node->getParent()) ancestors.push_back(node);
    return ancestors;
}

// Without a marked ancestor, the root serves as the view, so such delegates share one place and,
// at equal priority, are ordered by registration alone.
const Node* viewOf(const Node* node) {
    while (node && !node->isView() && node->getParent()) node = node->getParent();
    return node;
}

Place placeOf(const Node* view) {
    // After the reversal this entry is last and stands for the node itself among its children. A
    // child with z -1 has (-1, n) at this position and sorts before (0, INT_MIN); a child with z 0
    // and arrival 5 has (0, 5) and sorts after it. For a null view it is the only entry, smaller
    // than the first entry of any root.
    Place place{{0, INT_MIN}};
    for (; view; view = view->getParent()) {
        // A root has no z order among siblings. Its entry tells whether it is running, so that
        // views in a running tree, with (1, 0), receive touches before those in other trees, with
        // (0, 0).
        if (view->getParent())
            place.emplace_back(view->getZOrder(), view->getOrderOfArrival());
        else
            place.emplace_back(view->isRunning(), 0);
    }
    std::reverse(place.begin(), place.end());
    return place;
}

}

TouchDispatcher::TouchDispatcher() : m_state(new State) {}
// Also clears m_dispatcher in the delegates, which may outlive the dispatcher and would otherwise
// call it from their destructors.
TouchDispatcher::~TouchDispatcher() { removeAllDelegates(); }

void TouchDispatcher::addTargetedDelegate(TouchDelegate* delegate, int priority, bool swallows) { add(delegate, priority, true, swallows); }
void TouchDispatcher::addStandardDelegate(TouchDelegate* delegate, int priority) { add(delegate, priority, false, false); }

void TouchDispatcher::add(TouchDelegate* delegate, int priority, bool targeted, bool swallows) {
    if (!delegate) return;
    // Registering again as the same kind updates the present handler, so touches in progress
    // continue. A change between targeted and standard creates a new handler, which is not part of
    // any current contact.
    if (delegate->m_dispatcher == this) {
        auto present = m_state->find(delegate);
        if (present->targeted == targeted) {
            present->swallows = swallows;
            setPriority(priority, delegate);
            return;
        }
    }
    if (delegate->m_dispatcher) delegate->m_dispatcher->removeDelegate(delegate);
    delegate->m_dispatcher = this;
    auto* owner = dynamic_cast<Object*>(delegate);
    auto handler = Handler{delegate, owner, dynamic_cast<Node*>(owner), priority, targeted, swallows, ++m_state->registrations};
    m_state->handlers.push_back(std::make_shared<Handler>(handler));
}

void TouchDispatcher::removeDelegate(TouchDelegate* delegate) {
    // The lookup below relies on this check: m_dispatcher equals this exactly while the list holds
    // a handler for the delegate.
    if (!delegate || delegate->m_dispatcher != this) return;
    delegate->m_dispatcher = nullptr;
    auto handler = m_state->find(delegate);
    handler->delegate = nullptr;
    m_state->handlers.erase(std::find(m_state->handlers.begin(), m_state->handlers.end(), handler));
}

void TouchDispatcher::removeAllDelegates() {
    for (auto& handler : m_state->handlers) {
        handler->delegate->m_dispatcher = nullptr;
        handler->delegate = nullptr;
    }
    m_state->handlers.clear();
    // Touches in progress are dropped without a cancel event; follow() then ignores their later
    // events.
    m_state->contacts.clear();
}

void TouchDispatcher::rejoin(TouchDelegate* delegate, const Touch* touch) {
    if (!isRegistered(delegate)) return;
    // The handler from before the removal is still among the claimers, but its delegate is null,
    // so the new handler must be added. A touch that is just ending is no longer in this list.
    for (auto& contact : m_state->contacts)
        if (contact->touch == touch) contact->claimers.push_back(m_state->find(delegate));
}

void TouchDispatcher::setPriority(int priority, TouchDelegate* delegate) {
    if (!isRegistered(delegate)) return;
    auto handler = m_state->find(delegate);
    if (handler->priority == priority) return;
    handler->priority = priority;
    handler->number = ++m_state->registrations;
}

bool TouchDispatcher::isRegistered(const TouchDelegate* delegate) const { return delegate && delegate->m_dispatcher == this; }

bool TouchDispatcher::isTapping() const {
    constexpr unsigned longestTap = 20;  // number of frames after which a touch is no tap any more
    // The unsigned difference stays right when the counter wraps around. A touch that began in
    // frame 100 counts up to frame 119.
    const unsigned frame = Director::getInstance()->getTotalFrames();
    return std::any_of(m_state->contacts.begin(), m_state->contacts.end(),
                       [frame](auto& contact) { return frame - contact->firstFrame < longestTap; });
}

void TouchDispatcher::markView(Node* node, bool isView) {
    if (node) node->m_isView = isView;
}

/// Returns the targeted or the standard delegates, in the order in which they receive touches.
TouchDispatcher::Handlers TouchDispatcher::ordered(bool targeted) const {
    Handlers handlers;
    // Each view's place is computed once per call. placeFor can point into this map because
    // std::map does not move its elements.
    std::map<const Node*, Place> places;
    std::map<const Handler*, const Place*> placeFor;
    for (auto& handler : m_state->handlers) {
        if (handler->targeted != targeted) continue;
        const Node* view = viewOf(handler->node);
        auto found = places.find(view);
        if (found == places.end()) found = places.emplace(view, placeOf(view)).first;
        placeFor[handler.get()] = &found->second;
        handlers.push_back(handler);
    }
    std::sort(handlers.begin(), handlers.end(), [&](auto& a, auto& b) {
        // Numbers are unique, so no two handlers tie. Within one view and priority, number 8 comes
        // before number 5.
        if (a->priority != b->priority) return a->priority < b->priority;
        const Place *placeA = placeFor[a.get()], *placeB = placeFor[b.get()];
        if (placeA != placeB && *placeA != *placeB) return *placeB < *placeA;
        return a->number > b->number;
    });
    return handlers;
}

void TouchDispatcher::touchesBegan(const std::vector<std::pair<int, Point>>& touches) {
    // Cancel an earlier touch with the same id, whose end was lost.
    std::vector<std::pair<int, Point>> lost;
    // Collected first, because touchesCancelled() changes the list of contacts.
    for (auto& contact : m_state->contacts)
        for (auto& touch : touches)
            if (contact->touch->getID() == touch.first) lost.emplace_back(touch.first, contact->touch->getLocation());
    if (!lost.empty()) touchesCancelled(lost);
    if (!m_enabled) return;

    // Both lists are fixed before any delegate is called: one added during these calls does not
    // receive these touches.
    Handlers targeted = ordered(true), standard = ordered(false);
    std::vector<std::shared_ptr<Contact>> open;
    for (auto& touch : touches) {
        auto contact = std::make_shared<Contact>();
        contact->touch = adopt(new Touch(touch.first, touch.second));
        m_state->contacts.push_back(contact);
        begin(*contact, targeted);
        if (contact->swallowed) continue;
        contact->listeners = standard;
        open.push_back(contact);
    }
    tellAll(standard, open, &TouchDelegate::ccTouchesBegan);
}

void TouchDispatcher::begin(Contact& contact, const Handlers& targeted) {
    // Ancestors of the delegate that swallows the touch. Only these can still claim the touch. They are collected before the delegate is
    // called, because the call may move or destroy it.
    std::vector<const Node*> aroundSwallower;
    // Example: a button in a list swallows the touch. The list, an ancestor, is then asked through
    // ccTouchBeganBelow() and may claim it too; other delegates after the button are skipped.
    for (auto& handler : targeted) {
        if (!handler->delegate || !m_enabled) continue;
        if (contact.swallowed) {
            if (std::find(aroundSwallower.begin(), aroundSwallower.end(), handler->node) == aroundSwallower.end()) continue;
        } else if (handler->swallows) {
            aroundSwallower = ancestorsOf(handler->node);
        }
        Ref<Object> owner = handler->owner;
        bool claims =
            contact.swallowed ? handler->delegate->ccTouchBeganBelow(contact.touch) : handler->delegate->ccTouchBegan(contact.touch);
        if (!claims) continue;
        contact.claimers.push_back(handler);
        if (contact.swallowed || !handler->swallows) continue;
        contact.swallowed = true;
    }
}

void TouchDispatcher::touchesMoved(const std::vector<std::pair<int, Point>>& touches) { follow(touches, Phase::Moved); }
void TouchDispatcher::touchesEnded(const std::vector<std::pair<int, Point>>& touches) { follow(touches, Phase::Ended); }
void TouchDispatcher::touchesCancelled(const std::vector<std::pair<int, Point>>& touches) { follow(touches, Phase::Cancelled); }

void TouchDispatcher::follow(const std::vector<std::pair<int, Point>>& touches, Phase phase) {
    auto one = phase == Phase::Moved   ? &TouchDelegate::ccTouchMoved
               : phase == Phase::Ended ? &TouchDelegate::ccTouchEnded
                                       : &TouchDelegate::ccTouchCancelled;
    auto all = phase == Phase::Moved   ? &TouchDelegate::ccTouchesMoved
               : phase == Phase::Ended ? &TouchDelegate::ccTouchesEnded
                                       : &TouchDelegate::ccTouchesCancelled;
    std::vector<std::shared_ptr<Contact>> open;
    for (auto& touch : touches) {
        std::shared_ptr<Contact> contact = m_state->take(touch.first);
        if (!contact) continue;
        if (phase == Phase::Moved) m_state->contacts.push_back(contact);
        contact->touch->moveTo(touch.second);
        // A copy, because a delegate may call rejoin() during the loop, which appends to the
        // original. The rejoined handler is called from the next event on.
        Handlers claimers = contact->claimers;
        for (auto& handler : claimers) {
            // With dispatching off, contacts are still moved and removed, only the calls are
            // omitted.
            if (!handler->delegate || !m_enabled) continue;
            Ref<Object> owner = handler->owner;
            (handler->delegate->*one)(contact->touch);
        }
        if (!contact->swallowed) open.push_back(contact);
    }
    if (!open.empty()) tellAll(ordered(false), open, all);
}

/// Calls each standard delegate once, with those touches that began while it was registered.
void TouchDispatcher::tellAll(const Handlers& handlers, const std::vector<std::shared_ptr<Contact>>& contacts,
                              void (TouchDelegate::*call)(const std::vector<Touch*>&)) {
    for (auto& handler : handlers) {
        std::vector<Touch*> touches;
        // Handlers are compared, not delegates: one that was removed and registered again since
        // the touch began is not told about it.
        for (auto& contact : contacts)
            if (std::find(contact->listeners.begin(), contact->listeners.end(), handler) != contact->listeners.end())
                touches.push_back(contact->touch);
        if (touches.empty() || !handler->delegate || !m_enabled) continue;
        Ref<Object> owner = handler->owner;
        (handler->delegate->*call)(touches);
    }
}

bool isTouchInside(const Node* node, const Touch* touch) {
    if (!node || !touch || !node->getParent()) return false;
    // The bounding box is in the parent's coordinates, so the location is converted to the
    // parent's space, not the node's own.
    return node->boundingBox().containsPoint(node->getParent()->convertToNodeSpace(touch->getLocation()));
}

}
