/*
 * Draws the connectors of the research tree as sprites and places its cells on the same grid,
 * where y counts down from the top and rows therefore have negative heights. For one research, the
 * code finds its targets, lets a `LinePath` split the way to them into steps and draws these stage
 * by stage. Meanwhile it sums up the steps in a `Branches`, so the junctions, whose images depend
 * on that sum, come last.
 */
#include "Classes/view/popup/lord/research/scienceLines.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/lord/numbersIn.h"
#include "Classes/view/popup/lord/LinePath.h"

namespace game {

namespace {
constexpr float columnWidth = 80, rowHeight = 240, stepHeight = 80;
constexpr int crossingTargets = 3, middleColumn = 3;

/// Summary of the lines that start at one research. The images of their junctions depend on it.
struct Branches {
    bool any = false, lit = false, litLeft = false, litRight = false;
    int targetsBelow = 0;
};

Point gridPlace(const ScienceItemInfo& science) { return {static_cast<float>(science.column), static_cast<float>(science.row)}; }

void addStep(Node* layer, const PathLine& step, Point source, int tag) {
    const Point start = step.startPoint, end = step.endPoint;
    // With the source in row 1, a step from column 3 at height 0 starts with (320, -200). If it
    // runs sideways, its centre then moves to x 280 or 360 and y -180.
    Point place(columnWidth * (start.x + 1), -rowHeight * source.y - stepHeight * start.y + stepHeight / 2);
    float length = 85;
    if (step.isVertical()) {
        // If the target is two rows below and the step spans one unit, one row is skipped. The
        // line then grows from 100 to 300, and its centre moves down by another 120.
        const float skippedRows = step.targetRow > source.y ? step.targetRow - source.y - end.y + start.y : 0;
        place.y -= 50 + rowHeight / 2 * skippedRows + (start.x == source.x ? 0 : 40);
        length = 100 + 200 * skippedRows;
    } else {
        place.x += end.x < source.x ? -columnWidth / 2 : columnWidth / 2;
        place.y += start.y == 0 ? 20 : -30;
    }
    const auto add = [&](const char* frame, int order, int lineTag) {
        Sprite* line = CCLoadSprite::createSprite(frame);
        line->setScaleY(length / line->getContentSize().height);
        line->setRotation(step.isVertical() ? 0 : 90);
        line->setPosition(place);
        layer->addChild(line, order, lineTag);
    };
    // The unlit line alone carries the tag. Lit lines have a higher order, so they stay visible
    // where they meet unlit lines of other researches in the layer.
    add("technology_tiao04_02.png", step.isVertical() ? -1 : 0, tag);
    if (step.lit) add("technology_tiao04_01.png", 1, Node::noTag);
}

void addJunctions(Node* layer, Point source, const Branches& branches) {
    constexpr int aboveLines = 10;
    const auto add = [&](const std::string& shape, bool lit, Point place, float rotation = 0) {
        Sprite* junction = CCLoadSprite::createSprite(shape + (lit ? "_01.png" : "_02.png"));
        junction->setAnchorPoint(0, 0.5f);
        junction->setPosition(place - Point(0, rowHeight * source.y));
        junction->setRotation(rotation);
        layer->addChild(junction, aboveLines + lit);
    };
    // The junction image depends on whether the research is left of the middle column, right of it, or in it.
    if (source.x < middleColumn)
        add("technology_tiao01", branches.lit, {172.5f, -75}, 270);
    else if (source.x > middleColumn)
        add("technology_tiao01", branches.lit, {485, -57.5f}, 180);
    else {
        // From the middle column the path can go both ways, so each side is lit on its own.
        add("technology_tiao01", branches.litLeft, {155, -82.5f});
        add("technology_tiao01", branches.litRight, {467.5f, -65}, 90);
    }
    if (branches.targetsBelow < crossingTargets)
        add("technology_tiao02", branches.lit, {292, -62});
    else
        add("technology_tiao03", branches.lit, {293, -71});
}
}

// Column 3 and row 1 give (238, -280).
Point scienceCellPlace(const ScienceItemInfo& science) { return {columnWidth * science.column - 2, -rowHeight * science.row - 40}; }

void addScienceLines(Node* layer, const ScienceItemInfo& science) {
    const Point source = gridPlace(science);
    std::vector<Point> targets;
    std::vector<bool> lit;
    Branches branches;
    for (int type : numbersIn(science.relation, ";")) {
        const ScienceItemInfo* target = data()->scienceInfo.find(type);
        if (!target) continue;
        targets.push_back(gridPlace(*target));
        // Must stay parallel to `targets`, so an unknown type skips both lists. A started research
        // lights all its lines; at level 0, only lines to targets at their maximum are lit.
        lit.push_back(science.level > 0 || target->isAtMaximum());
        branches.targetsBelow += target->row > science.row;
    }
    LinePath* path = LinePath::create({source}, targets, lit);
    for (int stage = 0; !path->finished; ++stage) {
        path->next();
        int tag = science.type * 100 + stage * 1000;
        for (const PathLine* step : path->getCurrentPathLine()) {
            addStep(layer, *step, source, tag++);
            branches.any |= !step->isVertical();
            branches.lit |= step->lit;
            branches.litLeft |= step->lit && step->endPoint.x < source.x;
            branches.litRight |= step->lit && step->endPoint.x > source.x;
        }
    }
    // Without a sideways step there is no branching to cover.
    if (branches.any) addJunctions(layer, source, branches);
}

}
