#pragma once

#include "Classes/net/Outcome.h"

namespace google::protobuf {
class Message;
}

namespace game::request {

/// Sends a filled-in message. For the files of this folder only: everybody else calls the function that is named for what it
/// asks.
/// Gives the index that the answer will bear.
int send(const google::protobuf::Message& message, const Outcome& outcome = {});

/// The outcome of what pays or cannot be taken back: the window waits for it, so that no second tap asks the same again.
Outcome onlyOnce(Outcome outcome);

}
