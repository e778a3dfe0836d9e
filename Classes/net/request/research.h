#pragma once

#include "Classes/net/Outcome.h"
#include "Classes/net/request/buildings.h"

namespace game::request {

/// Levels and running ends of all research.
void researchStates(const Outcome& outcome = {});
void startResearch(int researchId, int gold, Finish finish, const Outcome& outcome = {});
/// A research has run its time.
void reportResearched(int researchId, int queueId, const Outcome& outcome = {});

}
