#include "Classes/app/notBuilt.h"

#include <set>

#include "Classes/engine.h"

namespace game {

void notBuilt(const std::string& name) {
    static std::set<std::string> told;
    if (told.insert(name).second) log::warning("not built yet: %s", name.c_str());
}

}
