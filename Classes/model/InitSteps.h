#pragma once

namespace engine {
class Dictionary;
}

namespace game {

/// Registers the function with which a feature reads its part of the player's state at log-in. The feature's own file defines it:
///
///     static InitStepEntry s_queues(23, &takeQueues);
///
/// The 49 steps, 0 to 48, run in order, one per frame. Within a step, `Model` functions run before `Feature` functions; the order among
/// features is undefined. After a lost connection the server may send the state again during the game: each function must then replace the
/// earlier data.
struct InitStepEntry {
    using Apply = void (*)(engine::Dictionary* state);
    enum Order { Model, Feature };
    InitStepEntry(int step, Apply apply, Order order = Feature);
};

}
