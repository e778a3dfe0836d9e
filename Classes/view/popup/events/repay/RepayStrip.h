#pragma once

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// The marks of the tiers around the player's points, and a bar up to these.
class RepayStrip : public Node {
public:
    static RepayStrip* create(Size size);
    /// Animated, the bar fills from the points that the player saw last.
    void show(bool animated);

private:
    void addMarks(int last);
    /// The bar's share for points between this tier and the next.
    float shareOf(int points, int tier) const;
    void moveOn(float wait, int last, float from, float to);

    int m_first = 0, m_steps = 0;
    CCSafeObject<Node> m_marks;
    CCSafeObject<NineSlice> m_bar;
};

}
