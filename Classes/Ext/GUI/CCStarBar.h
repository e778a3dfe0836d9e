#pragma once

#include <vector>

#include "Classes/engine.h"

namespace game {

/// Row of stars, one for each step of a task. The star of the current step blinks. The node's position is the lower left corner of the row.
class CCStarBar : public Node {
public:
    static CCStarBar* createStarBar(int total);
    bool init(int total);
    /// `lit` is the number of visible stars, including the blinking one. `value` is the progress within the current step. With `complete`,
    /// all stars are visible and none blinks. `lit` 1 with `value` 0 changes nothing.
    void setProgress(int lit, float value, bool complete);
    void setAllStarUpAnim() {}

private:
    struct Star {
        Node* holder;
        Node* picture;
        Node* particles;
    };
    using Node::init;
    void setInitAnim();
    void setOneStarUpAnim();

    std::vector<Star> m_stars;
    float m_value = 0;
    int m_lit = 0;
    bool m_complete = false;
};

}
