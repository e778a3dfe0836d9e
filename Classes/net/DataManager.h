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

/// The result code by which an answer says that its request is granted.
struct GrantedBy {
    int result = 0;
};

/// Turns each reply frame into its message and hands that to the handler which the owning feature entered for it.
class DataManager {
public:
    using Handler = std::function<void(google::protobuf::Message& reply, int index)>;

    static DataManager* getInstance();
    /// Asks the link for the frames of all ids that replies may have.
    void RegisterHandle();

    /// One frame: message id, request index, the frame's length field and the payload.
    static void HandleMessage(int id, int index, unsigned length, const std::string& payload);
    /// Tells the player of bytes that are no such message, or that lack a required field; false for the former only.
    static bool Parse(google::protobuf::Message& message, const std::string& payload, int id, int index, unsigned length);

    /// See EnterReply. A later handler of the same message takes the place of the earlier.
    static void enter(const google::protobuf::Message& (*kind)(), GrantedBy granted, Handler handler);
};

/// Enters the handler of a reply or push at load, in the file of the feature that owns it:
///
///     static EnterReply<DseMailPush> s_entry(&MailPushReceive::handleResponse);
///
/// Handlers take the message (best as `const DseMailPush&`) and, if they like, the index of the request it answers. Where the
/// message has a result that grants by another code than 0, the entry says so.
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
