#pragma once

// Arguments for the view table.

#include "Classes/engine.h"

namespace game {

class ActivityEventObj;

/// A score event of three days, with rewards and rankings; it starts so many seconds from now.
ActivityEventObj* sampleEvent(int startsIn = -100000);
/// An event of one of the other panel types, which runs for three days.
ActivityEventObj* sampleEventOfType(int panelType);
/// The event that the sample script package draws. Installs that package unless one is there already.
ActivityEventObj* sampleScriptEvent();
/// Seven rows with "rank" and "reward".
Array* sampleRankRewards(int days = 3);

}
