#include "Classes/app/Settings.h"

#include <map>

namespace game {

namespace {
std::map<std::string, std::string>& values() {
    static std::map<std::string, std::string> map;
    return map;
}
}

std::string Settings::get(const std::string& name, const std::string& otherwise) {
    auto found = values().find(name);
    return found == values().end() ? otherwise : found->second;
}

void Settings::set(const std::string& name, const std::string& value) { values()[name] = value; }

}
