#pragma once

#include <map>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// One segment of a connector. In its points, x is a column of the tree, and y counts steps downwards from the row of the source.
class PathLine : public Object {
public:
    static PathLine* create() { return initialised(new PathLine); }
    bool init() { return true; }
    bool isVertical() const { return static_cast<int>(startPoint.y) != static_cast<int>(endPoint.y); }

    Point startPoint, endPoint;
    int targetRow = 0;
    bool lit = false;
};

/// The connectors between one node of a tree and several others, divided into stages for drawing: call `next` and draw
/// `getCurrentPathLine`, until `finished` is true.
class LinePath : public Object {
public:
    using Lines = std::vector<Ref<PathLine>>;
    /// `sources` and `targets` contain (column, row); `lit` contains a flag for each target.
    static LinePath* create(const std::vector<Point>& sources, const std::vector<Point>& targets, const std::vector<bool>& lit);
    bool init(const std::vector<Point>& sources, const std::vector<Point>& targets, const std::vector<bool>& lit);

    void next();
    const Lines& getCurrentPathLine() const { return m_currentLines; }
    /// Adds a segment, unless it already exists: then the existing one is kept, and is lit if either was. Returns the segment that is
    /// stored.
    PathLine* addLineToMap(PathLine* line);

    bool finished = false;

private:
    void generatePath(Point source, Point target, bool lit);

    Lines m_currentLines, m_startLines;
    std::map<int, Lines> m_linesByStart;
};

}
