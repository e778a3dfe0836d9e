#pragma once

#include "Classes/Ext/Shorthand.h"

namespace game {

/// Reports an action of the player that a step of the tutorial may wait for. The "%d" in an event stands for the building's type.
inline void notifyTutorial(const std::string& event) { post("guide_index_change", String::create(event)); }
inline void notifyTutorial(const char* event, int type) { post("guide_index_change", String::createWithFormat(event, type)); }

}
