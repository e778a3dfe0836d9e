#pragma once

#include <functional>
#include <string>

namespace engine {
class Dictionary;
}

namespace server {

class Session;

/// Enters the answer to a named command. It runs on the game's main thread, and gives the answer's "params" as JSON, in
/// which the marks of `fillMarks` may stand.
struct Command {
    using Function = std::function<std::string(Session&, engine::Dictionary* params)>;
    Command(const char* name, Function function);
    /// Always this sample.
    Command(const char* name, const char* json);

    /// Null for a command that nobody answers.
    static const Function* find(const std::string& name);
    /// The answer of a command that fails with this text id. It leaves the state as it was.
    static std::string refusal(const std::string& textId);
    static std::string refusal(int textId) { return refusal(std::to_string(textId)); }
};

/// Replaces ${now} (seconds) and ${nowMs} (milliseconds), both also with an offset in seconds as in ${nowMs-3600}, and the
/// player's ${uid}, ${name} and ${gold}.
std::string fillMarks(std::string json, Session& session);

}
