#pragma once

#include <google/protobuf/text_format.h>

#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"
#include "tests/support/GameStage.h"

/// Returns the object as text, such as "{key=value list=[a b]}".
std::string show(engine::Object* object);

template <class Message>
Message read(const std::string& text) {
    Message message;
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
    return message;
}

/// Observer that records the names and objects of these notifications.
class RecordedNotifications {
public:
    RecordedNotifications(std::initializer_list<const char*> names);
    ~RecordedNotifications();
    /// Returns the notifications since the last call, in order, separated by spaces.
    std::string take();

private:
    class Observer;
    std::vector<engine::Ref<Observer>> m_observers;
    std::string m_text;
};

/// Fixture that can pass messages to the client as if the server had sent them.
class Answers : public GameStage {
protected:
    template <class Message>
    void feed(const std::string& text) {
        deliver(Message().GetTypeName(), read<Message>(text).SerializeAsString(), -1);
    }
    /// Passes the message as the reply to a request and returns the result that the sender of the request gets. The client must have logged
    /// in.
    template <class Message>
    std::string ask(const std::string& text) {
        const int index = request();
        deliver(Message().GetTypeName(), read<Message>(text).SerializeAsString(), index);
        return std::exchange(*m_answer, "no answer");
    }

private:
    static void deliver(const std::string& type, const std::string& payload, int index);
    int request();
    /// The result of the last request. Shared with its callback, which the connection may still hold after the fixture is destroyed.
    std::shared_ptr<std::string> m_answer = std::make_shared<std::string>("no answer");
};
