#pragma once

#include <functional>
#include <string>

namespace engine {
class Dictionary;
}

namespace server {

class Session;

/// Registers the answer to a named command. The function runs on the game's main thread and returns the answer's "params" as JSON,
/// in which the placeholders of `fillMarks` are allowed.
struct Command {
    using Function = std::function<std::string(Session&, engine::Dictionary* params)>;
    Command(const char* name, Function function);
    /// Registers a command whose answer always has this JSON as its "params".
    Command(const char* name, const char* json);

    /// Returns the function that answers the command; null if none is registered.
    static const Function* find(const std::string& name);
    /// Returns the answer that reports a failure with this text id. The server then restores the player and the realm's records.
    static std::string refusal(const std::string& textId);
    static std::string refusal(int textId) { return refusal(std::to_string(textId)); }
};

/// Replaces ${now} (seconds) and ${nowMs} (milliseconds), both also with an offset in seconds as in ${nowMs-3600}, and the
/// player's ${uid}, ${name} and ${gold}.
std::string fillMarks(std::string json, Session& session);

}
