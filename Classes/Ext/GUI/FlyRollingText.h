#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One line of text that scrolls through a strip of the screen. After `times` passes, it removes itself. If `times` is 0, the text scrolls
/// endlessly. The node's position is the middle of the strip.
class FlyRollingText : public Node {
public:
    static FlyRollingText* create(const std::string& text, float windowWidth, float fontSize, Color3 color, float speed, int times,
                                  const std::string& icon = "");
    /// Returns the time in seconds for which the text scrolls, or 0 if it scrolls endlessly.
    float getRollingTime() const { return m_times * m_passTime; }

private:
    void passed();
    Node* m_line = nullptr;
    float m_passTime = 0;
    int m_times = 0, m_passes = 0;
};

}
