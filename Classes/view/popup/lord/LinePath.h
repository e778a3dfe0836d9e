#pragma once

#include <map>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// One straight segment of a line between two nodes of a tree. In its points, x is a column of the tree, and y counts steps downwards from
/// the row of the first node.
class PathLine : public Object {
public:
    static PathLine* create() { return initialised(new PathLine); }
    bool init() { return true; }
    bool isVertical() const { return static_cast<int>(startPoint.y) != static_cast<int>(endPoint.y); }

    Point startPoint, endPoint;
    int targetRow = 0;
    bool lit = false;
};

/// The lines between one node of a tree and others, divided into stages for drawing. To draw them, call `next` and draw
/// `getCurrentPathLine` until `finished` is true.
class LinePath : public Object {
public:
    using Lines = std::vector<Ref<PathLine>>;
    /// `sources` and `targets` contain each node's position as (column, row). `lit` contains for each target whether the line to it is
    /// highlighted.
    static LinePath* create(const std::vector<Point>& sources, const std::vector<Point>& targets, const std::vector<bool>& lit);
    bool init(const std::vector<Point>& sources, const std::vector<Point>& targets, const std::vector<bool>& lit);

    void next();
    const Lines& getCurrentPathLine() const { return m_currentLines; }
    /// Adds the segment and returns it. If the same segment already exists, returns that one instead, highlighted if either of them is.
    PathLine* addLineToMap(PathLine* line);

    bool finished = false;

private:
    void generatePath(Point source, Point target, bool lit);

    Lines m_currentLines, m_startLines;
    std::map<int, Lines> m_linesByStart;
};

}
