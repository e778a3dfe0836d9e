#pragma once

#include "Classes/net/Outcome.h"

namespace google::protobuf {
class Message;
}

namespace game::request {

/// Sends a request. Returns its index, which the reply will repeat. Only the files in this folder use this function; all other code calls
/// the function for the specific request.
int send(const google::protobuf::Message& message, const Outcome& outcome = {});

/// Blocks the window until the reply arrives, and marks the request with `Outcome::notRepeatable`. Use this for requests that cost
/// something or cannot be undone, so that a second tap cannot repeat them.
Outcome onlyOnce(Outcome outcome);

}
