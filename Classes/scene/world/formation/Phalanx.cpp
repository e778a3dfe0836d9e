/*
 * Arranges figures for one kind of troops in a grid, turned to the march's direction, and moves
 * them in a fight. The number of soldiers chooses the grid in init, and a figure's index in
 * m_soldiers is row * m_cols + col, which the fight code relies on. spreadTo gives each figure a
 * target and a path from pathTo, while killed picks random figures to die one after another.
 */
#include "Classes/scene/world/formation/Phalanx.h"

#include <numeric>

#include "Classes/Ext/CCMathUtils.h"
#include "Classes/controller/world/WorldController.h"

namespace game {

namespace {
constexpr int middleTotal = 10000, largeTotal = 50000;
constexpr int blockWidth = 80, lineWidthAtCity = 150, chariotsWidth = 130, archersWidth = 120;
constexpr int chariotSpacing = 50;
constexpr float dyingTime = 14;

struct Ranks {
    int rows, cols;
};
/// Rows and columns of figures for each arm, with a small, medium and large number of soldiers.
constexpr Ranks ranks[4][3] = {{{1, 4}, {2, 5}, {3, 6}}, {{1, 3}, {2, 3}, {2, 5}}, {{1, 4}, {2, 5}, {3, 6}}, {{1, 1}, {1, 2}, {1, 3}}};

/// Adds a corner and `to` to the path, because figures only walk along an axis or at 45 degrees.
void addBend(std::vector<Point>& path, Point from, Point to) {
    const bool isSlantFirst = CCMathUtils::getRandomInt(0, 1);
    const Point way = to - from;
    // From (0, 0) to (10, 4) the corner is (4, 4) if the slanted part comes first, otherwise (6,
    // 0). A steeper way, such as to (4, 10), starts straight and bends at (0, 6).
    if (std::abs(way.x) > std::abs(way.y)) {
        const float slant = std::copysign(std::trunc(way.y), way.x);
        path.push_back(isSlantFirst ? Point(from.x + slant, to.y) : Point(to.x - slant, from.y));
    } else {
        path.emplace_back(from.x, to.y - std::copysign(std::trunc(way.x), way.y));
    }
    path.push_back(to);
}
}

Phalanx* Phalanx::create(int kind, float angle, int total, Sprite* holder, Point origin, const MarchInfo& march) {
    return initialised(new Phalanx, kind, angle, total, holder, origin, march);
}

bool Phalanx::init(int kind, float angle, int total, Sprite* holder, Point origin, const MarchInfo& march) {
    // Keeps the index kind - 1 within `ranks`.
    if (kind < Soldier::Footman || kind > Soldier::Chariot) return false;
    m_kind = kind;
    m_total = total;
    m_origin = origin;
    m_isAgainstCity = WorldController::isFourGrid(WorldCityType(march.tType));
    // The two comparisons add up to the column: 9999 soldiers give 0, 10000 and 50000 give 1, and
    // 50001 gives 2.
    const Ranks size = ranks[kind - 1][(total >= middleTotal) + (total > largeTotal)];
    m_rows = size.rows;
    m_cols = size.cols;
    // Must precede the loop, because the positions of the rows depend on m_spacing.
    if (kind == Soldier::Chariot) m_spacing = chariotSpacing;
    for (int row = 0; row < m_rows; ++row) {
        for (int col = 0; col < m_cols; ++col) {
            const Point place = getSoldierPosByRowAndCol(row, col, angle, m_rows, m_cols, origin, blockWidth, blockWidth);
            m_soldiers.push_back(Soldier::create(holder, kind, angle, place, march, row, col));
            // Figures lower on the screen are drawn in front of those behind them.
            m_soldiers.back()->setZorder(static_cast<int>(-place.y));
        }
    }
    return true;
}

Point Phalanx::getSoldierPos(int x, int y, float angle, Point origin) {
    // The origin is added before the rotation, so the block turns around the march's position, not
    // its own. At 90 degrees, x = 40 with origin (5, 0) ends at (0, 45).
    const double along = std::trunc(x + origin.x), across = std::trunc(y + origin.y), turn = angle * M_PI / 180;
    return Point(std::trunc(along * std::cos(turn) - across * std::sin(turn)),
                 std::trunc(along * std::sin(turn) + across * std::cos(turn)));
}

Point Phalanx::getSoldierPosByRowAndCol(int row, int col, float angle, int, int cols, Point origin, int, int height) const {
    const int step = height / cols;
    // Centres the columns on the axis: 4 columns in a height of 80 are 20 apart, at -30, -10, 10
    // and 30.
    return getSoldierPos(row * m_spacing, static_cast<int>(col * step + (1 - cols) * step * 0.5), angle, origin);
}

void Phalanx::walk() {
    for (Soldier* figure : m_soldiers) figure->walk();
}

void Phalanx::attack() {
    for (Soldier* figure : m_soldiers) figure->attack();
}

// Behaviour in a fight

std::vector<int> Phalanx::shuffledKeys() const {
    std::vector<int> keys(m_soldiers.size());
    std::iota(keys.begin(), keys.end(), 0);
    // Swaps each entry with a random one at or before it, which yields every index exactly once in
    // random order.
    for (int i = static_cast<int>(keys.size()) - 1; i > 0; --i) std::swap(keys[i], keys[CCMathUtils::getRandomInt(0, i)]);
    return keys;
}

void Phalanx::spreadTo(const AttackTargets& targets) {
    if (targets.empty()) return;
    // Places are unique within the block, so figures that draw the same target do not stand on the
    // same spot.
    const std::vector<int> placesInLine = shuffledKeys();
    for (int key = 0; key < m_rows * m_cols; ++key) {
        const AttackTarget& target = targets[CCMathUtils::getRandomInt(0, static_cast<int>(targets.size()) - 1)];
        m_soldiers[key]->setDirection(target.direction);
        m_soldiers[key]->spreadTo(pathTo(target, key, placesInLine[key]));
    }
}

/// Returns a figure's path to the target. Infantry and cavalry form one line there. Archers and siege engines arrive in formation; then
/// archers form two rows, and siege engines move apart.
std::vector<Point> Phalanx::pathTo(const AttackTarget& target, int key, int placeInLine) const {
    const auto slot = [&](int row, int col, int cols, int width) {
        // Subtracting the rotated origin cancels the block's offset within the march, so the first
        // row is centred on the target.
        return target.point + getSoldierPosByRowAndCol(row, col, target.direction, m_rows, cols, m_origin, width, width) -
               getSoldierPos(0, 0, target.direction, m_origin);
    };
    const int row = key / m_cols, col = key % m_cols, figures = m_rows * m_cols, half = figures / 2;
    if (m_kind == Soldier::Chariot) return {slot(row, col, m_cols, blockWidth), slot(row, col, m_cols, chariotsWidth)};
    // Ten archers have a `half` of 5, so key 7 goes to row 1, column 2. The archer grids hold 4,
    // 10 or 18 figures, so `half` is not zero.
    if (m_kind == Soldier::Archer) return {slot(row, col, m_cols, blockWidth), slot(key / half, key % half, half, archersWidth)};

    const Point from = m_soldiers[key]->getCurrentPos(), to = slot(0, placeInLine, figures, m_isAgainstCity ? lineWidthAtCity : blockWidth);
    std::vector<Point> path;
    // Bending each half separately gives a zigzag of four points instead of one wide corner.
    addBend(path, from, (from + to) / 2);
    addBend(path, (from + to) / 2, to);
    return path;
}

void Phalanx::killed(int losses) {
    // Ignore a repeated call with the same losses: it would select other figures at random, and more would die.
    if (std::exchange(m_killed, losses) == losses || losses <= 0 || m_total <= 0) return;
    const std::int64_t figures = m_rows * m_cols;
    // Rounds down: 30000 of 60000 soldiers lost fells 9 of 18 figures, but 1000 of 20000 fells
    // none of 10.
    std::int64_t fallen = figures * losses / m_total;
    if (losses != m_total && fallen == m_total) --fallen;
    std::vector<int> keys = shuffledKeys();
    // Losses can exceed m_total when the block was built from the leader's troops alone, so the
    // count is capped at the figures present.
    keys.resize(std::min(fallen, figures));
    // Sorted keys let the deaths run from the first row to the last.
    std::sort(keys.begin(), keys.end());
    float delay = 0;
    for (const int key : keys) {
        m_soldiers[key]->playDeadAni(delay);
        // With 18 figures the deaths are about 0.74 seconds apart, and even the last starts before
        // dyingTime is over.
        delay += dyingTime / (figures + 1);
    }
}

}
