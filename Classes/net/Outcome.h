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

/// Defines what happens when a request ends: which handlers run, and which buttons, spinners and flags are released. A request ends once.
/// The request succeeds if the server grants it. It fails if the server refuses it, if it cannot be sent, or if the connection ends before
/// the reply. A named command without a reply is cancelled, and no handler runs. Everything blocked is released before the handlers run,
/// even if its screen has been closed meanwhile:
///
///     request::changeAllianceAnnouncement(text, Outcome(this).disabling(m_saveBtn).granted(&AllianceEditAnnounceView::closeSelf));
///
/// Handlers are functions, or methods of the object that the constructor receives. They may take the reply's result, which is null for
/// requests without one. Several handlers for the same end run in the order in which they were added.
class Outcome {
public:
    using Handler = std::function<void(engine::Object* answer)>;

    /// Creates an outcome without a target. Its handlers can only be functions.
    Outcome() = default;
    /// Creates an outcome whose handlers can also be methods of `target`. The target is kept alive until the request ends.
    explicit Outcome(engine::Object* target);

    template <class Method, class = std::enable_if_t<std::is_member_function_pointer_v<Method>>>
    Outcome& granted(Method method) {
        return granted(bound(method));
    }
    Outcome& granted(std::function<void()> handler);
    Outcome& granted(Handler handler);

    /// Adds a handler that runs if the request fails. If the server has refused the request, `answer` can contain the details.
    template <class Method, class = std::enable_if_t<std::is_member_function_pointer_v<Method>>>
    Outcome& failed(Method method) {
        return failed(bound(method));
    }
    Outcome& failed(std::function<void()> handler);
    Outcome& failed(Handler handler);

    // Functions that block something from now until the request ends or its reply is overdue

    Outcome& disabling(engine::Control* control);
    /// Shows a spinner in the middle of the node. The player can still tap the node.
    Outcome& spinnerOver(engine::Node* area);
    /// Shows a spinner on a dark layer over the node, and blocks the buttons and lists there.
    Outcome& blocking(engine::Node* area, int opacity = 64);
    /// Shows a spinner over the whole window, and blocks the buttons and lists below it.
    Outcome& blocking();
    /// Sets the flag to true, and to false when everything blocked is released. The flag must be static or a member of the target.
    Outcome& raising(bool& flag);
    /// Adds a function that runs once, at the same time as everything blocked is released.
    Outcome& releasing(std::function<void()> release);
    /// Adds a function that runs once when the request has ended, before its handlers. What is blocked is also released if a reply takes
    /// too long; this function still waits for the reply.
    Outcome& ending(std::function<void()> end);

    /// Marks a request that must not be repeated before its result is known. If its reply is late, the game closes the connection, because
    /// the next log-in shows the result.
    Outcome& notRepeatable();

    // Functions for the code that sends requests and handles replies

    explicit operator bool() const { return m_ends != nullptr; }
    bool isNotRepeatable() const;
    /// Releases everything that is blocked. The request remains open.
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
