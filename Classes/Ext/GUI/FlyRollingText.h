#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One line of text that moves through a window `times` times and then removes itself, or moves endlessly if `times` is 0. The node's
/// position is the middle of the window.
class FlyRollingText : public Node {
public:
    static FlyRollingText* create(const std::string& text, float windowWidth, float fontSize, Color3 color, float speed, int times,
                                  const std::string& icon = "");
    /// Returns the duration of all passes in seconds; 0 if the text moves endlessly.
    float getRollingTime() const { return m_times * m_passTime; }

private:
    void passed();
    Node* m_line = nullptr;
    float m_passTime = 0;
    int m_times = 0, m_passes = 0;
};

}
