#pragma once

#include <vector>

#include "Classes/engine.h"

namespace game {

/// The arrow that bounces over whatever the player is to tap.
class GuideArrow : public Sprite {
public:
    static GuideArrow* create();
    bool init() override;
    /// Bounces there for some seconds. A kept arrow asks the camera to stay once when a screen closes.
    void pointAt(Point place, bool keep);
    /// Visits the places in turn.
    void tour(std::vector<Point> places);
    void hide(float seconds = 0);
    bool isKept() const { return isVisible() && m_isKept; }

private:
    void next();
    /// An offer may have opened over the city that the player was sent to.
    void waitToBeSeen(float);
    std::vector<Point> m_places;
    std::size_t m_step = 0;
    bool m_isKept = false;
};

}
