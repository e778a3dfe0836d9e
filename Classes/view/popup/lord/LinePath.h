#pragma once

#include <map>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// One step of a connector. x is a column of the tree, y counts steps downwards from the source's row.
class PathLine : public Object {
public:
    static PathLine* create() { return initialised(new PathLine); }
    bool init() { return true; }
    bool isVertical() const { return static_cast<int>(startPoint.y) != static_cast<int>(endPoint.y); }

    Point startPoint, endPoint;
    int targetRow = 0;
    bool lit = false;
};

/// The connectors from one node of a tree to many, or from many to one, handed out in the order in which they would grow:
/// until `finished`, call `next` and draw `getCurrentPathLine`.
class LinePath : public Object {
public:
    using Lines = std::vector<Ref<PathLine>>;
    /// Points are (column, row); there is one flag for each target.
    static LinePath* create(const std::vector<Point>& sources, const std::vector<Point>& targets, const std::vector<bool>& lit);
    bool init(const std::vector<Point>& sources, const std::vector<Point>& targets, const std::vector<bool>& lit);

    void next();
    const Lines& getCurrentPathLine() const { return m_currentLines; }
    /// A step that is there already stays, lit if either is. Gives the one that stands.
    PathLine* addLineToMap(PathLine* line);

    bool finished = false;

private:
    void generatePath(Point source, Point target, bool lit);

    Lines m_currentLines, m_startLines;
    std::map<int, Lines> m_linesByStart;
};

}
