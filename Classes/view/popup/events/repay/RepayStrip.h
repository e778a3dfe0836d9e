#pragma once

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Progress bar of the player's points, with marks for the nearest tiers.
class RepayStrip : public Node {
public:
    static RepayStrip* create(Size size);
    /// Shows the player's points. With `animated`, the bar grows from the points that the player saw last; otherwise it changes at once.
    void show(bool animated);

private:
    void addMarks(int last);
    /// Returns the bar's progress, from 0 to 1, for `points` between `tier` and the next tier.
    float fractionOf(int points, int tier) const;
    void moveOn(float wait, int last, float from, float to);

    int m_first = 0, m_steps = 0;
    CCSafeObject<Node> m_marks;
    CCSafeObject<NineSlice> m_bar;
};

}
