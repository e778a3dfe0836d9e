#pragma once

#include <google/protobuf/text_format.h>

#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"
#include "tests/support/GameStage.h"

/// {key=value … list=[a b]}
std::string show(engine::Object* object);

template <class Message>
Message read(const std::string& text) {
    Message message;
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
    return message;
}

/// Writes down what is told under these names, each as "name" or "name{…}".
class Heard {
public:
    Heard(std::initializer_list<const char*> names);
    ~Heard();
    /// What came since the last time, in order, with blanks between.
    std::string take();

private:
    class Ear;
    std::vector<engine::Ref<Ear>> m_ears;
    std::string m_text;
};

/// Gives the client messages as if they came from the server, and hears what it makes of them.
class Answers : public GameStage {
protected:
    template <class Message>
    void feed(const std::string& text) {
        deliver(Message().GetTypeName(), read<Message>(text).SerializeAsString(), -1);
    }
    /// The same, as the answer to a request; returns what the one who asked gets. The client must have logged in.
    template <class Message>
    std::string ask(const std::string& text) {
        const int index = request();
        deliver(Message().GetTypeName(), read<Message>(text).SerializeAsString(), index);
        return std::exchange(*m_answer, "no answer");
    }

private:
    static void deliver(const std::string& type, const std::string& payload, int index);
    int request();
    /// Shared with the callback, which the link may still hold when the fixture has gone.
    std::shared_ptr<std::string> m_answer = std::make_shared<std::string>("no answer");
};
