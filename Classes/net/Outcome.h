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

/// What becomes of a request. It ends once: granted, or not (refused, not sent, the link lost or closed). What waits for it
/// is handed over here and released before either end is told, also when its screen has gone meanwhile:
///
///     request::changeAllianceAnnouncement(text, Outcome(this).disabling(m_saveBtn).granted(&AllianceEditAnnounceView::closeSelf));
///
/// Handlers are methods of the target or functions. They may take the answer, which is null where there is nothing to hand
/// over. Several for the same end run in the order in which they were given.
class Outcome {
public:
    using Handler = std::function<void(engine::Object* answer)>;

    /// Nobody waits.
    Outcome() = default;
    /// The one whose methods are named; it lives until the end.
    explicit Outcome(engine::Object* target);

    template <class Method, class = std::enable_if_t<std::is_member_function_pointer_v<Method>>>
    Outcome& granted(Method method) {
        return granted(bound(method));
    }
    Outcome& granted(std::function<void()> handler);
    Outcome& granted(Handler handler);

    /// Not granted, for whatever reason; the answer is what a refusal tells, if there was one.
    template <class Method, class = std::enable_if_t<std::is_member_function_pointer_v<Method>>>
    Outcome& failed(Method method) {
        return failed(bound(method));
    }
    Outcome& failed(std::function<void()> handler);
    Outcome& failed(Handler handler);

    // What waits, from now on

    Outcome& disabling(engine::Control* control);
    /// A wheel in the middle of the node, which lets touches pass.
    Outcome& wheelOver(engine::Node* area);
    /// A wheel on a shade over the node, which keeps touches away from it.
    Outcome& shading(engine::Node* area, int opacity = 64);
    /// A wheel over the whole window, which keeps all touches away but those on the dialogs of the link.
    Outcome& blocking();
    /// True while the request is out; a member of the target.
    Outcome& raising(bool& flag);
    /// Anything else that has to be undone at either end.
    Outcome& releasing(std::function<void()> release);

    /// Nobody may ask it again before he knows whether it was done. When the answer does not come, the link counts as lost, and the
    /// next log-in tells.
    Outcome& needingAnswer();

    // For those who carry requests

    explicit operator bool() const { return m_ends != nullptr; }
    bool needsAnswer() const;
    /// Lets go of what waits, and leaves the end open.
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
