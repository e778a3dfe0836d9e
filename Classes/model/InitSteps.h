#pragma once

namespace engine {
class Dictionary;
}

namespace game {

/// Registers a function that reads a part of the player's state at log-in:
///
///     static InitStepEntry s_queues(23, &takeQueues);
///
/// The 49 steps, 0 to 48, run in order, one per frame. Within a step, `Model` functions run before `Feature` functions; the order among
/// features is undefined. The server may send the state again during the game: each function must then replace the earlier data.
struct InitStepEntry {
    using Apply = void (*)(engine::Dictionary* state);
    enum Order { Model, Feature };
    InitStepEntry(int step, Apply apply, Order order = Feature);
};

}
