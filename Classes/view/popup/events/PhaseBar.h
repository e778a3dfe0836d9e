#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class ActivityEventObj;

/// Bar with icons for an event's phases. Screens whose layout uses "ActivityPhases" have it as a member.
class PhaseBar {
public:
    void bind(LayoutBinder& layout);
    /// Shows icons for up to five phases.
    void showPhases(const ActivityEventObj* event);
    /// `level` is the number of the current phase, counted from 1, or 0 before the first.
    void showLevel(int level);

private:
    int m_count = 0;
    CCSafeObject<Node> m_clip;
    CCSafeObject<NineSlice> m_bar;
    std::vector<CCSafeObject<Sprite>> m_icons;  // the icons of the phases, indexed from 1
};

}
