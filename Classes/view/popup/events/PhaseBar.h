#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class ActivityEventObj;

/// An event's phases as icons along a bar; a member of the screens whose layout uses "ActivityPhases".
class PhaseBar {
public:
    void bind(LayoutBinder& layout);
    /// Places the icons of the first five phases.
    void showPhases(const ActivityEventObj* event);
    /// The phase that runs, counted from 1; 0 before the first.
    void showLevel(int level);

private:
    int m_count = 0;
    CCSafeObject<Node> m_clip;
    CCSafeObject<NineSlice> m_bar;
    std::vector<CCSafeObject<Sprite>> m_icons;  // from 1
};

}
