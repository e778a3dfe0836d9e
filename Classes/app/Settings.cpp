/*
 * Looks up a setting first among the values set by the program, then in the packaged file, and
 * last falls back to the caller's default. The file is parsed once, at the first call of get.
 */
#include "Classes/app/Settings.h"

#include <map>

#include "engine/device/Files.h"
#include "engine/device/Json.h"

namespace game {

using engine::Files;
using engine::Json;

namespace {
std::map<std::string, std::string>& values() {
    static std::map<std::string, std::string> map;
    return map;
}
}

std::string Settings::get(const std::string& name, const std::string& otherwise) {
    static const std::string file = "configuration.json";
    static const Json package = Json::parse(Files::shared()->getString(file), file);
    auto found = values().find(name);
    return found == values().end() ? package.getString(name, otherwise) : found->second;
}

// Takes no lock, so call it before other threads begin to read. Even an empty value overrides the
// package.
void Settings::set(const std::string& name, const std::string& value) { values()[name] = value; }

}
