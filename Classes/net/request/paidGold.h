#pragma once

#include "Classes/net/Outcome.h"

namespace google::protobuf {
class Message;
}

namespace game::request {

/// Sends what costs gold, and remembers that for `hasPaidGold`. For the files of this folder only.
void sendPaying(const google::protobuf::Message& message, const Outcome& outcome);
/// Whether the request with this index, which has been answered, paid gold. Forgotten once it is told.
bool hasPaidGold(int index);

}
