/*
 * Turns connection steps, log-ins and messages into text for a log. Messages go through
 * msgToString, which calls describe for each value, and describe calls msgToString again for a
 * dictionary inside, so nested data is written out as well. Values are neither quoted nor escaped,
 * so the text cannot be parsed back reliably.
 */
#include "Classes/net/LOGGER.h"

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game::LOGGER {

namespace {
// The type label and the text are kept apart, because msgToString puts the key between them.
struct Element {
    std::string type, text;
};

std::string join(const std::vector<std::string>& texts) {
    std::string joined;
    for (std::size_t i = 0; i < texts.size(); ++i) joined += (i ? "," : "") + texts[i];
    return joined;
}

// A null value fails every cast and so gets the last result, "other data type".
Element describe(Object* value) {
    if (auto* string = dynamic_cast<String*>(value)) return {"(string)", string->text()};
    if (auto* integer = dynamic_cast<Integer*>(value)) return {"(int)", integer->stringValue()};
    if (auto* dictionary = dynamic_cast<Dictionary*>(value)) return {"(dictionary)", msgToString(dictionary)};
    if (auto* array = dynamic_cast<Array*>(value)) {
        std::vector<std::string> texts;
        // A list is logged with the type of its last element, an empty list with the type "(array)".
        std::string type = "(array)";
        // A list of the integer 1 and the string "x" gives the type "(string)" and the text "1,x".
        for (Object* entry : *array) {
            const Element element = describe(entry);
            texts.push_back(element.text);
            type = element.type;
        }
        return {type, join(texts)};
    }
    return {"(other data type)", "other data type"};
}
}

std::string sendConnectToServerMsgString(const std::string& address, int port) {
    return "[connect to server]ip:" + address + ",port:" + std::to_string(port);
}

std::string sendConnectToServerResultMsgString(bool connected) {
    return std::string("[connect to server result]") + (connected ? "success" : "fail");
}

std::string sendLoginClientMsgString(const std::string& user, const std::string&, const std::string& zone, Dictionary* params) {
    Dictionary* message = Dictionary::create();
    message->setString(user, "username");
    message->setString(zone, "zone");
    message->setObject(params, "params");
    return "[loginClient]" + msgToString(message);
}

std::string clientMsgToString(const CommandBase& command) {
    Dictionary* message = Dictionary::create();
    message->setString(command.getMsgCmd(), "cmd");
    message->setObject(command.getMsgContent(), "params");
    return "[client]" + msgToString(message);
}

std::string serverMsgToString(Dictionary* message) { return "[server]" + msgToString(message); }

// A string "x" under "a" and an integer 5 under "b" give "{(string)a:x,(int)b:5}" if keys()
// returns them in this order. A null message gives "{}".
std::string msgToString(Dictionary* message) {
    std::vector<std::string> entries;
    for (const std::string& key : message ? message->keys() : std::vector<std::string>()) {
        const Element element = describe(message->objectForKey(key));
        entries.push_back(element.type + key + ":" + element.text);
    }
    return "{" + join(entries) + "}";
}

}
