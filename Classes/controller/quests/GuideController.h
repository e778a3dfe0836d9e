#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// The tutorial. There is none yet, so no step of it ever runs.
class GuideController : public Object {
public:
    static GuideController* share();
    bool isInTutorial() const { return false; }
    /// The step that the server holds; "" for a new player.
    std::string getSerVerGuideId() const { return "3079999"; }
};

}
