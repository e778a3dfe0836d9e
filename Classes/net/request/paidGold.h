#pragma once

#include "Classes/net/Outcome.h"

namespace google::protobuf {
class Message;
}

namespace game::request {

/// Sends a request that costs gold, and records it for `hasPaidGold`. For the files of this folder only.
void sendPaying(const google::protobuf::Message& message, const Outcome& outcome);
/// Whether the request with this index, whose reply is being handled, cost gold. The first call removes the record.
bool hasPaidGold(int index);

}
