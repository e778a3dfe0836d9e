#pragma once

#include <vector>

#include "Classes/engine.h"
#include "Classes/scene/world/formation/Soldier.h"

namespace game {

/// A position at which figures fight, relative to the march's position. `direction` is opposite to the one in which they face.
struct AttackTarget {
    Point point;
    float direction = 0;
};
using AttackTargets = std::vector<AttackTarget>;

/// A block of figures in a march's formation. It shows the soldiers of one arm, such as cavalry, in rows.
class Phalanx : public Object {
public:
    static Phalanx* create(int kind, float angle, int total, Sprite* holder, Point origin, const MarchInfo& march);
    bool init(int kind, float angle, int total, Sprite* holder, Point origin, const MarchInfo& march);

    /// Returns the position of a point in the block, rotated by the formation's direction.
    static Point getSoldierPos(int x, int y, float angle, Point origin);
    Point getSoldierPosByRowAndCol(int row, int col, float angle, int rows, int cols, Point origin, int width, int height) const;
    /// Returns the depth of the block, in points.
    int getW() const { return m_rows * m_spacing; }
    /// Returns the figures, row by row.
    const std::vector<Ref<Soldier>>& getSoldiers() const { return m_soldiers; }

    void walk();
    void attack();
    /// Breaks up the formation: each figure runs to one of the targets.
    void spreadTo(const AttackTargets& targets);
    /// Lets figures die in proportion to `losses`, the number of soldiers that this arm has lost.
    void killed(int losses);

private:
    std::vector<Point> pathTo(const AttackTarget& target, int key, int placeInLine) const;
    std::vector<int> shuffledKeys() const;

    std::vector<Ref<Soldier>> m_soldiers;
    Point m_origin;
    int m_kind = 0, m_total = 0, m_killed = 0;
    int m_rows = 1, m_cols = 3, m_spacing = 40;
    bool m_isAgainstCity = false;
};

}
