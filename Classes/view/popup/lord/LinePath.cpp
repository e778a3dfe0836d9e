/*
 * Splits the connections between tree nodes into short segments and releases them stage by stage
 * for drawing. generatePath cuts each connection into segments, addLineToMap merges those that
 * coincide and files them by starting point, and next follows the end points of the current stage
 * to the segments that start there.
 */
#include "Classes/view/popup/lord/LinePath.h"

namespace game {

namespace {
constexpr int columns = 7;

// Point (2, 1) gives 7 + 2 + 7 = 16. Columns beyond 6 run into the next row: (7, 0) and (0, 1)
// both give 14.
int keyOf(Point point) { return static_cast<int>(point.y) * columns + static_cast<int>(point.x) + columns; }

bool isSame(Point a, Point b) { return static_cast<int>(a.x) == static_cast<int>(b.x) && static_cast<int>(a.y) == static_cast<int>(b.y); }

// Comparing pointers is enough, because addLineToMap returns the stored object for an equal
// segment.
void addOnce(LinePath::Lines& lines, PathLine* line) {
    if (std::none_of(lines.begin(), lines.end(), [line](const Ref<PathLine>& each) { return each.get() == line; })) lines.push_back(line);
}
}

LinePath* LinePath::create(const std::vector<Point>& sources, const std::vector<Point>& targets, const std::vector<bool>& lit) {
    return initialised(new LinePath, sources, targets, lit);
}

bool LinePath::init(const std::vector<Point>& sources, const std::vector<Point>& targets, const std::vector<bool>& lit) {
    // One side must consist of a single node. Empty input or several nodes on both sides leaves
    // nothing to draw.
    finished = sources.empty() || targets.empty() || (sources.size() > 1 && targets.size() > 1);
    if (finished) return true;
    for (Point source : sources)
        for (std::size_t i = 0; i < targets.size(); ++i) generatePath(source, targets[i], i < lit.size() && lit[i]);
    return true;
}

void LinePath::generatePath(Point source, Point target, bool lit) {
    const int from = static_cast<int>(source.x), to = static_cast<int>(target.x), drop = static_cast<int>(target.y - source.y);
    const auto add = [&](int x, int y, int endX, int endY) {
        PathLine* line = PathLine::create();
        line->startPoint = Point(static_cast<float>(x), static_cast<float>(y));
        line->endPoint = Point(static_cast<float>(endX), static_cast<float>(endY));
        line->targetRow = static_cast<int>(target.y);
        line->lit = lit;
        return addLineToMap(line);
    };
    // From (3, 0) to (5, 1), this adds a trunk from (3, 0) to (3, 1), two horizontal pieces to (5,
    // 1) and a last vertical piece to (5, 2). With equal rows there is no trunk, and the first
    // horizontal piece starts the drawing.
    if (drop != 0) {
        PathLine* trunk = add(from, 0, from, drop);
        if (drop > 0) addOnce(m_startLines, trunk);
    }
    const int step = to > from ? 1 : -1;
    for (int x = from; x != to; x += step) {
        PathLine* line = add(x, drop, x + step, drop);
        if (x == from && drop <= 0) addOnce(m_startLines, line);
    }
    if (drop > 0) add(to, 1, to, 2);
}

PathLine* LinePath::addLineToMap(PathLine* line) {
    Lines& group = m_linesByStart[keyOf(line->startPoint)];
    for (const Ref<PathLine>& stored : group) {
        // Both points are compared, since different points can share a key.
        if (!isSame(stored->startPoint, line->startPoint) || !isSame(stored->endPoint, line->endPoint)) continue;
        // A shared segment is lit as soon as one of its connections is.
        stored->lit = stored->lit || line->lit;
        return stored;
    }
    group.push_back(line);
    return line;
}

void LinePath::next() {
    if (finished) return;
    // The first call takes the start lines. The example in generatePath yields four stages, and
    // the fifth call finds nothing and sets finished.
    Lines stage = m_currentLines.empty() ? m_startLines : Lines();
    for (const Ref<PathLine>& line : m_currentLines) {
        // Use each group of segments only once. Otherwise the loop might never end, because two points of a wide tree can have the same
        // key.
        const auto group = m_linesByStart.find(keyOf(line->endPoint));
        if (group == m_linesByStart.end()) continue;
        stage.insert(stage.end(), group->second.begin(), group->second.end());
        m_linesByStart.erase(group);
    }
    m_currentLines = stage;
    finished = stage.empty();
}

}
