#pragma once

// Sample events and rewards for entries of the view table.

#include "Classes/engine.h"

namespace game {

class ActivityEventObj;

/// Returns a score event of three days, with rewards and rankings, that starts in `startsIn` seconds.
ActivityEventObj* sampleEvent(int startsIn = -100000);
/// Returns an event of the given panel type, which lasts three days.
ActivityEventObj* sampleEventOfType(int panelType);
/// Returns the event that the sample script package draws. Installs that package if there is none.
ActivityEventObj* sampleScriptEvent();
/// Returns the rewards for the places of a ranking: seven rows, each with "rank" and "reward".
Array* sampleRankRewards(int days = 3);

}
