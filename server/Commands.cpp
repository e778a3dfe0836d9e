/*
 * Answers named commands with JSON. Command objects enter their functions in a table by name,
 * where find looks them up, and fillMarks replaces placeholders in the JSON with the time and the
 * player's data.
 */
#include "server/Commands.h"

#include <cstdlib>

#include "engine/device/Json.h"
#include "engine/device/Log.h"
#include "server/JsonObject.h"
#include "server/Session.h"
#include "server/worldTime.h"

namespace server {

namespace {
std::map<std::string, Command::Function>& table() {
    static std::map<std::string, Command::Function> functions;
    return functions;
}

std::string withoutQuotes(const std::string& quoted) { return quoted.substr(1, quoted.size() - 2); }

// Splits the mark at its first sign: "nowMs-3600" gives the name "nowMs" and the offset -3600,
// added in seconds before the conversion to milliseconds. Without a sign, the offset is 0. An
// unknown mark comes back unchanged.
std::string valueOf(const std::string& mark, const PlayerState& player) {
    const size_t sign = std::min(mark.find_first_of("+-"), mark.size());
    const std::string name = mark.substr(0, sign);
    const std::int64_t time = worldTime() + std::atoll(mark.c_str() + sign);
    if (name == "now") return std::to_string(time);
    if (name == "nowMs") return std::to_string(time * 1000);
    if (name == "uid") return player.uid;
    // Escapes the name for JSON but drops the outer quotes, so that the mark can stand inside a
    // longer string.
    if (name == "name") return withoutQuotes(engine::Json::quote(player.name));
    if (name == "gold") return std::to_string(player.gold);
    return "${" + mark + "}";
}
}

Command::Command(const char* name, Function function) {
    if (!table().emplace(name, std::move(function)).second) engine::log::error("The local server has two answers to %s", name);
}

Command::Command(const char* name, const char* json)
    : Command(name, [sample = std::string(json)](Session&, engine::Dictionary*) { return sample; }) {}

const Command::Function* Command::find(const std::string& name) {
    const auto found = table().find(name);
    return found == table().end() ? nullptr : &found->second;
}

std::string Command::refusal(const std::string& textId) { return JsonObject{{"errorCode", textId}}; }

std::string fillMarks(std::string json, Session& session) {
    for (size_t start = json.find("${"); start != std::string::npos; start = json.find("${", start)) {
        const size_t end = json.find_first_of("}\"", start);
        if (end == std::string::npos) break;
        // A quote before the closing brace means that the string ended first, so this is no mark.
        if (json[end] != '}') {
            start = end;
            continue;
        }
        const std::string value = valueOf(json.substr(start + 2, end - start - 2), session.player());
        json.replace(start, end + 1 - start, value);
        // Skips the inserted text, so that a player's name containing "${gold}" is not filled in
        // and an unknown mark cannot repeat endlessly.
        start += value.size();
    }
    return json;
}

}
