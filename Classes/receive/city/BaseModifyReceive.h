#pragma once

#include <initializer_list>

class DseBaseModify;

namespace engine {
class Dictionary;
}

namespace game {

/// Handles the answers to the city's requests. All operations share one message type; `type()` tells them apart.
class BaseModifyReceive {
public:
    /// Passes the answer to the handler of its operation. If the request has cost no gold, 0 gold in the answer means "unchanged" and is
    /// ignored, except in the list of buildings.
    static void handleResponse(DseBaseModify& reply, int index);
    /// Updates the player's gold and resources.
    static void dealResultDict(const DseBaseModify& reply);
    /// Returns the reply's queue in the format of the queue controller; null if the reply has none.
    static engine::Dictionary* queueOf(const DseBaseModify& reply);
};

/// Registers a feature's handler for granted answers of these types. The feature's own file defines it:
///
///     static CityAnswerEntry s_moving({op::city::Move}, &buildMove);
///
/// A refused request reaches no handler: its sender is informed through the callback. The player usually sees the reason.
struct CityAnswerEntry {
    CityAnswerEntry(std::initializer_list<int> types, void (*handler)(const DseBaseModify& reply));
};

}
