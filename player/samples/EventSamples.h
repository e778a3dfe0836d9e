#pragma once

// Sample events and rewards for entries of the view table.

#include "Classes/engine.h"

namespace game {

class ActivityEventObj;

/// Returns a score event of three days, with rewards and rankings, that starts in `startsIn` seconds.
ActivityEventObj* sampleEvent(int startsIn = -100000);
/// Returns an event of the given panel type, which lasts three days.
ActivityEventObj* sampleEventOfType(int panelType);
/// Returns an event whose page is drawn by Lua scripts. Installs the sample scripts if they are missing.
ActivityEventObj* sampleScriptEvent();
/// Returns the rewards for the places of a ranking: seven rows, each with "rank" and "reward".
Array* sampleRankRewards(int days = 3);

}
