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
    static void handleResponse(const DseBaseModify& reply, int index);
    /// Takes over the player's gold and resources. Gold 0 stands for none told, unless this request has paid some.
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
