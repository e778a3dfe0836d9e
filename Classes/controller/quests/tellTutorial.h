#pragma once

#include "Classes/Ext/Shorthand.h"

namespace game {

/// The player has done what a step of the tutorial may be waiting for. The event has a "%d" for the building's type.
inline void tellTutorial(const std::string& event) { post("guide_index_change", String::create(event)); }
inline void tellTutorial(const char* event, int type) { post("guide_index_change", String::createWithFormat(event, type)); }

}
