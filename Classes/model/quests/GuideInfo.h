#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// A step of the tutorial. Unused in the game.
struct GuideInfo {
    void parse(const Dictionary* row);

    std::string id, interface, area, fly, display, bling, mark, decide, step, transition, open;
    int order = 0, plot = 0, arrow = 0, operate = 0, hide = 0;
    bool enforce = false;
};

/// A conversation in the tutorial. Unused in the game.
struct PlotInfo {
    void parse(const Dictionary* row);

    std::string id;
    int order = 0, cover = 0;
    std::vector<std::string> seat, figure, content, name;
};

}
