#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One line that slides through a window so many times, then leaves; with 0 times it rolls for ever. Its place is the
/// window's middle.
class FlyRollingText : public Node {
public:
    static FlyRollingText* create(const std::string& text, float windowWidth, float fontSize, Color3 color, float speed, int times,
                                  const std::string& icon = "");
    /// Seconds for all passes; 0 for an endless one.
    float getRollingTime() const { return m_times * m_passTime; }

private:
    void passed();
    Node* m_line = nullptr;
    float m_passTime = 0;
    int m_times = 0, m_passes = 0;
};

}
