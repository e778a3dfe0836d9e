/*
 * Holds one table that maps entry names to preconditions; constructing a `ViewPrecondition`
 * replaces the one under its name, and `reach` looks the name up.
 */
#include "player/samples/ViewPrecondition.h"

#include <map>

namespace game {

namespace {
// A local static is built on first use, so static objects in other files can register in whatever
// order they are initialised.
std::map<std::string, std::function<bool()>>& preconditions() {
    static std::map<std::string, std::function<bool()>> byEntry;
    return byEntry;
}
}

ViewPrecondition::ViewPrecondition(const char* entryName, std::function<bool()> reach) { preconditions()[entryName] = std::move(reach); }

bool ViewPrecondition::reach(const std::string& entryName) {
    const auto found = preconditions().find(entryName);
    return found == preconditions().end() || found->second();
}

}
