/*
 * Runs LinePath to its end for several layouts of sources and targets and compares the lines of
 * each stage, as text, with an expected row of stages.
 */
#include "Classes/view/popup/lord/LinePath.h"

#include "tests/support/Stage.h"

namespace game {
namespace {

class Connectors : public Stage {};

/// Returns the stages in which the path is drawn, separated by "|". A line from (3, 0) to (3, 1) is written as "30>31", with a star if it
/// is lit.
std::string stagesOf(LinePath* path) {
    std::string stages;
    while (!path->finished) {
        path->next();
        for (const PathLine* step : path->getCurrentPathLine())
            stages += text::format("%g%g>%g%g%s ", step->startPoint.x, step->startPoint.y, step->endPoint.x, step->endPoint.y,
                                   step->lit ? "*" : "");
        // After the last drawn stage, one more next() finishes the path without a line, so
        // expected texts end in a separator.
        if (!path->finished) stages += "| ";
    }
    return stages;
}

TEST_F(Connectors, GrowFromTheSourceInStages) {
    const struct {
        std::vector<Point> sources, targets;
        // Runs parallel to targets. A shared line is lit if one target behind it is: {false, true}
        // lights the trunk 30>31, but not 31>21.
        std::vector<bool> lit;
        const char* stages;
    } cases[] = {
        {{{3, 1}}, {{3, 2}}, {true}, "30>31* | 31>32* | "},
        {{{3, 1}}, {{2, 2}, {4, 2}}, {false, true}, "30>31* | 31>21 31>41* | 21>22 41>42* | "},
        {{{1, 1}}, {{3, 2}, {2, 2}}, {false, true}, "10>11* | 11>21* | 21>31 21>22* | 31>32 | "},
        {{{3, 1}}, {{5, 1}}, {false}, "30>40 | 40>50 | "},
        {{{2, 1}, {4, 1}}, {{3, 2}}, {false}, "20>21 40>41 | 21>31 41>31 | 31>32 | "},
        {{{1, 1}, {3, 1}}, {{1, 2}, {3, 2}}, {true, true}, ""},
        {{{1, 1}}, {}, {}, ""},
    };
    for (const auto& each : cases) EXPECT_EQ(stagesOf(LinePath::create(each.sources, each.targets, each.lit)), each.stages);
}

}
}
