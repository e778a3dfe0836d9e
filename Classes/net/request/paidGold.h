#pragma once

#include "Classes/net/Outcome.h"

namespace google::protobuf {
class Message;
}

namespace game::request {

/// Sends a request that costs gold, and records this for `hasPaidGold`. Only the files in this folder use this function.
void sendPaying(const google::protobuf::Message& message, const Outcome& outcome);
/// Returns true if `sendPaying` has sent the request with this index. Reply handlers can call this once for each request, because the call
/// removes the record.
bool hasPaidGold(int index);

}
