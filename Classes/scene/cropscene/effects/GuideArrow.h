#pragma once

#include <vector>

#include "Classes/engine.h"

namespace game {

/// Arrow that bounces above the thing that the player should tap.
class GuideArrow : public Sprite {
public:
    static GuideArrow* create();
    bool init() override;
    /// Shows the arrow at `place` for some seconds. With `keep`, a screen that closes meanwhile does not move the camera back to
    /// its earlier view.
    void pointAt(Point place, bool keep);
    /// Points at the places in turn, for some seconds in total. The present tutorial does not use this.
    void tour(std::vector<Point> places);
    void hide(float seconds = 0);
    bool isKept() const { return isVisible() && m_isKept; }

private:
    void next();
    /// Waits until no view covers the city, and only then starts the time after which the arrow disappears.
    void waitToBeSeen(float);
    std::vector<Point> m_places;
    std::size_t m_step = 0;
    bool m_isKept = false;
};

}
