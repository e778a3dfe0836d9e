#pragma once

namespace engine {
class Callback;
}
namespace google::protobuf {
class Message;
}

namespace game::request {

/// Sends a filled-in message; the callback, if any, hears the outcome as NetManager::setCallbackFunc says.
/// For the files of this folder only: everybody else calls the function that is named for what it asks.
void send(const google::protobuf::Message& message, engine::Callback* callback = nullptr);

}
