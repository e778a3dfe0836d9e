#pragma once

#include <vector>

#include "Classes/engine.h"

namespace game {

/// A row of stars for a level; the one that is being filled blinks. Placed by its lower left corner.
class CCStarBar : public Node {
public:
    static CCStarBar* createStarBar(int total);
    bool init(int total);
    /// `lit` counts the star that is being filled, `value` is how far that has come.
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
