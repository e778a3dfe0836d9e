/*
 * Keeps the uncovered areas of a map as one comma-separated string in the user defaults, under a
 * key chosen by the caller.
 */
#include "Classes/scene/cropscene/FogController.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

FogController* FogController::create(const std::string& key) {
    auto* controller = new FogController;
    controller->key = key;
    controller->autorelease();
    return controller;
}

std::string FogController::getFogOpenArea(const std::string& key) { return defaults()->getStringForKey(key); }

bool FogController::isFogOpen(const std::string& key, const std::string& area) {
    // The added commas make only whole names match: `b1` is not found in `a1,b12`. An empty name
    // is refused because `,,` would match an empty list.
    return !area.empty() && ("," + getFogOpenArea(key) + ",").find("," + area + ",") != std::string::npos;
}

void FogController::saveFogOpenArea(const std::string& key, const std::string& area) {
    // Each area is stored once, so repeated calls do not lengthen the string.
    if (area.empty() || isFogOpen(key, area)) return;
    const std::string areas = getFogOpenArea(key);
    defaults()->setStringForKey(key, areas.empty() ? area : areas + "," + area);
    defaults()->flush();
}

}
