#pragma once

namespace engine {
class Dictionary;
}

namespace game {

/// Enters what a feature takes from the player's state at log-in, in the file of that feature:
///
///     static EnterInitStep s_queues(23, &takeQueues);
///
/// The 49 steps, 0 to 48, run in order, one a frame. Within a step the global model has read its part already; entries of
/// several features run in no certain order. A state may come again while the player plays, after a lost connection: it
/// replaces what the last one brought.
struct EnterInitStep {
    using Apply = void (*)(engine::Dictionary* state);
    enum Order { Model, Feature };
    EnterInitStep(int step, Apply apply, Order order = Feature);
};

}
