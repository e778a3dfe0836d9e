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

/// The result code of a reply that grants the request.
struct GrantedBy {
    int result = 0;
};

/// Parses each received frame, and passes the message to the handler that a feature has registered for it.
class DataManager {
public:
    using Handler = std::function<void(google::protobuf::Message& reply, int index)>;

    static DataManager* getInstance();
    /// Registers `HandleMessage` for all ids that replies and pushes may have.
    void RegisterHandle();

    /// Handles one frame. `id` is the message id, `index` the request's index, and `length` the frame's length field.
    static void HandleMessage(int id, int index, unsigned length, const std::string& payload);
    /// Parses a payload. Shows the player an error message if the payload is damaged or lacks a required field, but returns false only if
    /// it is damaged.
    static bool Parse(google::protobuf::Message& message, const std::string& payload, int id, int index, unsigned length);

    /// See `EnterReply`. A later handler of the same message replaces the earlier one.
    static void enter(const google::protobuf::Message& (*kind)(), GrantedBy granted, Handler handler);
};

/// Registers the handler of a reply or push when the library loads. Belongs in the source file of the feature:
///
///     static EnterReply<DseMailPush> s_entry(&MailPushReceive::handleResponse);
///
/// Handlers take the message, preferably as `const DseMailPush&`, and optionally the index of the request that it answers. `granted` is
/// needed only if the message's result code for success is not 0.
template <class Message>
struct EnterReply {
    template <class Function>
    explicit EnterReply(Function handler, GrantedBy granted = {}) {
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
