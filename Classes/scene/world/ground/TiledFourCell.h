/*
 * Stores each corner as 0 or its own bit, so that the sum of the four is also the bit mask. Values
 * passed to the setters must keep to this.
 */
#pragma once

#include "Classes/engine.h"

namespace game {

/// Says which corners of a tile are inside an area. Unused in the game.
class TiledFourCell : public Node {
public:
    enum Corner { RightTop = 1, LeftTop = 2, RightBottom = 4, LeftBottom = 8, AllCorners = 15 };

    static TiledFourCell* create() { return initialised(new TiledFourCell); }

    void setiLeftTop(int weight) { m_leftTop = weight; }
    void setiLeftBottom(int weight) { m_leftBottom = weight; }
    void setiRightTop(int weight) { m_rightTop = weight; }
    void setiRightBottom(int weight) { m_rightBottom = weight; }
    int getiTotalNum() const { return m_leftTop + m_leftBottom + m_rightTop + m_rightBottom; }

    // Adding a corner twice changes nothing: 5 and then 4 still give a total of 5.
    void addCorners(int corners) {
        m_rightTop |= corners & RightTop;
        m_leftTop |= corners & LeftTop;
        m_rightBottom |= corners & RightBottom;
        m_leftBottom |= corners & LeftBottom;
    }

private:
    int m_leftTop = 0, m_leftBottom = 0, m_rightTop = 0, m_rightBottom = 0;
};

}
