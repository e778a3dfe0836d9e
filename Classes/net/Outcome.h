#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "engine/base/Object.h"

namespace engine {
class Control;
class Node;
}

namespace game {

/// The handlers for the two possible ends of a request, and everything that is blocked until then. A request ends once: granted, or failed
/// because it was refused or not sent, or because the connection was lost or closed. Whatever is blocked is released before the handlers
/// run, even if its screen has been closed meanwhile:
///
///     request::changeAllianceAnnouncement(text, Outcome(this).disabling(m_saveBtn).granted(&AllianceEditAnnounceView::closeSelf));
///
/// Handlers are methods of the target, or functions. They may take the reply's result, which is null for requests without one. Several
/// handlers for the same end run in the order in which they were added.
class Outcome {
public:
    using Handler = std::function<void(engine::Object* answer)>;

    /// For requests whose end does not matter.
    Outcome() = default;
    /// `target` is the object whose methods are used as handlers. The outcome keeps it alive until the request ends.
    explicit Outcome(engine::Object* target);

    template <class Method, class = std::enable_if_t<std::is_member_function_pointer_v<Method>>>
    Outcome& granted(Method method) {
        return granted(bound(method));
    }
    Outcome& granted(std::function<void()> handler);
    Outcome& granted(Handler handler);

    /// Adds a handler for every kind of failure. `answer` contains the details of a refusal, if there are any.
    template <class Method, class = std::enable_if_t<std::is_member_function_pointer_v<Method>>>
    Outcome& failed(Method method) {
        return failed(bound(method));
    }
    Outcome& failed(std::function<void()> handler);
    Outcome& failed(Handler handler);

    // What is blocked from now until the request ends

    Outcome& disabling(engine::Control* control);
    /// Shows a spinner in the middle of the node, which still receives touches.
    Outcome& wheelOver(engine::Node* area);
    /// Shows a spinner on a dark layer over the node, and blocks the node's touches.
    Outcome& shading(engine::Node* area, int opacity = 64);
    /// Shows a spinner over the whole window, and blocks all touches except those on connection dialogs.
    Outcome& blocking();
    /// Keeps the flag true until the request ends. The flag has to be a member of the target.
    Outcome& raising(bool& flag);
    /// Adds a function that runs once, when everything blocked is released.
    Outcome& releasing(std::function<void()> release);

    /// For requests that must not be repeated before their result is known. If the reply does not arrive in time, the connection is closed,
    /// because the next log-in shows the result.
    Outcome& needingAnswer();

    // For the code that sends requests

    explicit operator bool() const { return m_ends != nullptr; }
    bool needsAnswer() const;
    /// Releases everything that is blocked, without ending the request.
    void release() const;
    void grant(engine::Object* answer = nullptr) const;
    void fail(engine::Object* answer = nullptr) const;

private:
    struct Ends;
    Ends& ends();
    engine::Object* target();
    template <class Result, class Target>
    Handler bound(Result (Target::*method)()) {
        return [target = target(), method](engine::Object*) { (dynamic_cast<Target&>(*target).*method)(); };
    }
    template <class Result, class Target>
    Handler bound(Result (Target::*method)(engine::Object*)) {
        return [target = target(), method](engine::Object* answer) { (dynamic_cast<Target&>(*target).*method)(answer); };
    }
    std::shared_ptr<Ends> m_ends;
};

}
