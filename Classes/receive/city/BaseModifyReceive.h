#pragma once

#include <initializer_list>

class DseBaseModify;

namespace engine {
class Dictionary;
}

namespace game {

/// Answers to the city's requests: one message for many operations, told apart by its type.
class BaseModifyReceive {
public:
    /// Gold 0 stands for "as before" where the request has paid none, and is taken out of the answer before its handler sees it.
    static void handleResponse(DseBaseModify& reply, int index);
    /// Takes over the player's gold and resources.
    static void dealResultDict(const DseBaseModify& reply);
    /// The reply's queue as the queue controller takes it; null when the reply has none.
    static engine::Dictionary* queueOf(const DseBaseModify& reply);
};

/// Enters what a feature does with the granted answers of these types, in the file of the feature:
///
///     static EnterCityAnswer s_moving({op::city::Move}, &buildMove);
///
/// Refused requests tell the player why; whoever sent one hears of it through its callback.
struct EnterCityAnswer {
    EnterCityAnswer(std::initializer_list<int> types, void (*handler)(const DseBaseModify& reply));
};

}
