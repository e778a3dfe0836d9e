#pragma once

#include "Classes/net/Outcome.h"

namespace google::protobuf {
class Message;
}

namespace game::request {

/// Sends a message, and returns the index that the reply will have. For the files of this folder only: all other code calls the function
/// for the specific request.
int send(const google::protobuf::Message& message, const Outcome& outcome = {});

/// Returns the outcome for a request that costs something or cannot be undone. The window is blocked until the reply arrives, so that a
/// second tap cannot repeat the request.
Outcome onlyOnce(Outcome outcome);

}
