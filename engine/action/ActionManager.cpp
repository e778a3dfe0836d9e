/*
 * Steps the running actions of all nodes in one pass per `tick`. A map leads from a node to its
 * chain of indexes in the shared list, so lookups by node follow the chain while `tick` walks the
 * list itself. Starting, stepping or stopping an action can call back into the manager. Methods
 * that do so hold a `Busy`, which keeps indexes valid and removed objects alive until the
 * outermost one ends.
 */
#include <cstdint>
#include <unordered_map>

#include "engine/action/Action.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {
constexpr std::uint32_t none = ~0u;
}

/// List of all running actions, in the order of their start. `next` links the actions of one node. The entry of an action that has ended
/// stays empty; `closeGaps` removes the empty entries once there are many.
struct ActionManager::State {
    struct Running {
        Ref<Action> action;  // null if the action has ended
        Ref<Node> node;      // null while the node is paused
        std::uint32_t next = none;
        bool fresh = true;
    };
    struct Target {
        std::uint32_t first = none, last = none;
        bool paused = false;
    };

    std::vector<Running> running;
    std::unordered_map<const Node*, Target> targets;
    std::size_t gaps = 0;
    // New index of each old entry, filled and used by `closeGaps`.
    std::vector<std::uint32_t> moved;

    // Removed actions and nodes are released only when no loop over the list and no call of an action is running.
    std::vector<Ref<Object>> leaving;
    // Number of `Busy` objects alive. Nested calls leave the clean-up to the outermost one.
    int depth = 0;

    struct Busy {
        State& state;
        explicit Busy(State& s) : state(s) { ++state.depth; }
        ~Busy() {
            if (--state.depth > 0) return;
            state.closeGaps();
            while (!state.leaving.empty()) {
                // Releasing an object may run a destructor that calls the manager and adds to
                // `leaving`. The swap keeps that from changing the vector being cleared, and the
                // loop picks up whatever was added.
                std::vector<Ref<Object>> last;
                last.swap(state.leaving);
            }
        }
    };

    /// Returns the index of a running action, or `none`.
    std::uint32_t find(const Action* action) const {
        // A stopped action has a null target, which is never a key because `addAction` rejects
        // null nodes. An action inside a `Sequence` has a target but is not in the chain, so the
        // walk ends at `none`.
        auto target = targets.find(action->getTarget());
        if (target == targets.end()) return none;
        std::uint32_t index = target->second.first;
        while (index != none && running[index].action != action) index = running[index].next;
        return index;
    }

    // Empties an entry that its caller has already taken out of the node's chain. `stop` comes
    // last: it may add actions, which can move the list in memory and make `entry` invalid.
    void leave(std::uint32_t index) {
        Running& entry = running[index];
        Action* action = entry.action;
        if (entry.node) leaving.emplace_back(std::move(entry.node));
        leaving.emplace_back(std::move(entry.action));
        ++gaps;
        action->stop();
    }

    // Unlinks the entry before it is stopped, so that code called by `stop` finds a consistent
    // chain. In a chain 3, 7, 9, removing 7 links 3 to 9, and removing 9 makes 7 the last.
    void remove(std::uint32_t index) {
        Node* node = running[index].action->getTarget();
        auto found = targets.find(node);
        Target& target = found->second;
        std::uint32_t next = running[index].next;
        if (target.first == index) {
            target.first = next;
            if (next == none) {
                node->m_hasActions = false;
                targets.erase(found);
            }
        } else {
            std::uint32_t before = target.first;
            while (running[before].next != index) before = running[before].next;
            running[before].next = next;
            if (next == none) target.last = before;
        }
        leave(index);
    }

    void closeGaps() {
        // Waits for at least 64 gaps that also fill a quarter of the list: 256 entries are
        // compacted from 64 gaps on, 1000 entries from 250.
        if (gaps < 64 || gaps * 4 < running.size()) return;
        moved.resize(running.size());
        std::uint32_t count = 0;
        for (std::size_t i = 0; i < running.size(); ++i) {
            // For the entries A, empty, B the new indexes are 0, 1, 1, so a link to 2 becomes 1.
            // Chains hold no empty entries, so no link needs the value stored for a gap.
            moved[i] = count;
            if (!running[i].action) continue;
            if (i != count) running[count] = std::move(running[i]);
            ++count;
        }
        running.resize(count);
        gaps = 0;
        for (Running& entry : running)
            if (entry.next != none) entry.next = moved[entry.next];
        for (auto& target : targets) {
            target.second.first = moved[target.second.first];
            target.second.last = moved[target.second.last];
        }
    }
};

ActionManager::ActionManager() : m_state(std::make_unique<State>()) {}
// Stops the actions and clears `m_hasActions` in their nodes while the state still exists.
ActionManager::~ActionManager() { removeAllActions(); }

void ActionManager::addAction(Action* action, Node* node, bool paused) {
    if (!action || !node) return;
    State::Busy busy(*m_state);
    Ref<Action> held(action);
    // If the action is running, this stops it and empties its old entry. The new index is taken
    // only afterwards, because `stop` may itself add entries.
    removeAction(action);
    auto index = static_cast<std::uint32_t>(m_state->running.size());
    auto added = m_state->targets.try_emplace(node);
    State::Target& target = added.first->second;
    // `paused` counts only for a node without running actions. Otherwise the state stored for the
    // node decides.
    if (added.second) {
        target.first = index;
        target.paused = paused;
        node->m_hasActions = true;
    } else {
        m_state->running[target.last].next = index;
    }
    target.last = index;
    State::Running entry;
    entry.action = std::move(held);
    if (!target.paused) entry.node = node;
    m_state->running.push_back(std::move(entry));
    // Comes after all list changes, because `start` may call back and remove or restart this very
    // action.
    action->start(node);
}

void ActionManager::removeAllActions() {
    State::Busy busy(*m_state);
    // Looks at the map afresh each time, because stopping actions can add or remove its entries.
    while (!m_state->targets.empty()) {
        std::uint32_t first = m_state->targets.begin()->second.first;
        removeAllActionsFromTarget(m_state->running[first].action->getTarget());
    }
}

void ActionManager::removeAllActionsFromTarget(Node* node) {
    auto found = m_state->targets.find(node);
    if (found == m_state->targets.end()) return;
    State::Busy busy(*m_state);
    std::uint32_t index = found->second.first;
    // Detaches the whole chain before stopping anything. An action that a `stop` adds to this node
    // then begins a new chain and is not removed by this loop.
    m_state->targets.erase(found);
    node->m_hasActions = false;
    while (index != none) {
        std::uint32_t next = m_state->running[index].next;
        m_state->leave(index);
        index = next;
    }
}

void ActionManager::removeAction(const Action* action) {
    std::uint32_t index = action ? m_state->find(action) : none;
    if (index == none) return;
    State::Busy busy(*m_state);
    m_state->remove(index);
}

// Searches from the start again after each removal, because `stop` may have changed the chain.
void ActionManager::removeActionByTag(int tag, const Node* target) {
    State::Busy busy(*m_state);
    while (Action* action = getActionByTag(tag, target)) removeAction(action);
}

Action* ActionManager::getActionByTag(int tag, const Node* target) const {
    auto found = m_state->targets.find(target);
    if (found == m_state->targets.end()) return nullptr;
    for (std::uint32_t i = found->second.first; i != none; i = m_state->running[i].next)
        if (m_state->running[i].action->getTag() == tag) return m_state->running[i].action;
    return nullptr;
}

unsigned ActionManager::numberOfRunningActionsInTarget(const Node* target) const {
    auto found = m_state->targets.find(target);
    if (found == m_state->targets.end()) return 0;
    unsigned count = 0;
    for (std::uint32_t i = found->second.first; i != none; i = m_state->running[i].next) ++count;
    return count;
}

void ActionManager::pauseTarget(const Node* target) {
    auto found = m_state->targets.find(target);
    if (found == m_state->targets.end() || found->second.paused) return;
    // The node references go through `leaving`, so the node cannot be destroyed before the loop is
    // done.
    State::Busy busy(*m_state);
    found->second.paused = true;
    for (std::uint32_t i = found->second.first; i != none; i = m_state->running[i].next)
        m_state->leaving.emplace_back(std::move(m_state->running[i].node));
}

void ActionManager::resumeTarget(Node* target) {
    auto found = m_state->targets.find(target);
    if (found == m_state->targets.end() || !found->second.paused) return;
    found->second.paused = false;
    for (std::uint32_t i = found->second.first; i != none; i = m_state->running[i].next) m_state->running[i].node = target;
}

void ActionManager::tick(float seconds) {
    State::Busy busy(*m_state);
    // Actions added or restarted during the loop get higher indexes and wait for the next frame.
    std::size_t count = m_state->running.size();
    for (std::uint32_t i = 0; i < count; ++i) {
        // Must not be used after `step`, which may grow the list and move its entries in memory.
        State::Running& entry = m_state->running[i];
        if (!entry.node) continue;
        Action* action = entry.action;
        float passed = entry.fresh ? 0 : seconds;
        entry.fresh = false;
        unsigned run = action->getRun();
        bool ended = action->step(passed) >= 0;
        // The step may have stopped the action, or restarted it at another index.
        if (ended && action->getRun() == run) m_state->remove(i);
    }
}

}
