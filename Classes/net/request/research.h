#pragma once

#include "Classes/net/request/buildings.h"

namespace game::request {

/// Levels and running ends of all research.
void researchStates();
void startResearch(int researchId, int gold, Finish finish);
/// A research has run its time.
void reportResearched(int researchId, int queueId, engine::Callback* callback = nullptr);

}
