/*
 * Remembers the reported names in a static set, so repeated calls log nothing new, while the hint
 * can appear again at each touch that ends.
 */
#include "Classes/app/notBuilt.h"

#include <set>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/engine.h"

namespace game {

void notBuilt(const std::string& name) {
    static std::set<std::string> told;
    if (told.insert(name).second) log::warning("not built yet: %s", name.c_str());
    if (Director::getInstance()->getTouchDispatcher()->isTellingEnd()) CCCommonUtils::flyHint("", "", lang("not_built"));
}

}
