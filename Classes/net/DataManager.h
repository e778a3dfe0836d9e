#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>

namespace google::protobuf {
class Message;
}

namespace game {

/// The result code with which the server grants a request. Any other code means a refusal.
struct GrantedBy {
    int result = 0;
};

/// Decodes the messages from the server, and passes each to the handler that is registered for it.
class DataManager {
public:
    using Handler = std::function<void(google::protobuf::Message& reply, int index)>;

    static DataManager* getInstance();
    /// Registers `HandleMessage` for the ids of all replies and pushes.
    void RegisterHandle();

    /// Handles one message. `id`, `index` and `length` are the values from the header of its frame.
    static void HandleMessage(int id, int index, unsigned length, const std::string& payload);
    /// Decodes a message. If it is damaged, shows an error to the player and returns false. If only a required field is missing, shows the
    /// error, too, but returns true.
    static bool Parse(google::protobuf::Message& message, const std::string& payload, int id, int index, unsigned length);

    /// Registers a handler, see `ReplyEntry`. If the message already has a handler, the new one replaces it.
    static void enter(const google::protobuf::Message& (*kind)(), GrantedBy granted, Handler handler);
};

/// Registers the handler of a reply or push when the library loads. Use it in the source file that contains the handler:
///
///     static ReplyEntry<DseMailPush> s_entry(&MailPushReceive::handleResponse);
///
/// The handler's parameters are the message and, if needed, the index of the request that the message answers. `granted` is the result code
/// for success; it is needed only if this code is not 0.
template <class Message>
struct ReplyEntry {
    template <class Function>
    explicit ReplyEntry(Function handler, GrantedBy granted = {}) {
        DataManager::enter([]() -> const google::protobuf::Message& { return Message::default_instance(); }, granted,
                           [handler](google::protobuf::Message& reply, int index) {
                               auto& message = static_cast<Message&>(reply);
                               if constexpr (std::is_invocable_v<Function, Message&, int>)
                                   handler(message, index);
                               else
                                   handler(message);
                           });
    }
};

}
