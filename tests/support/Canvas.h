#pragma once

#include <array>
#include <vector>

#include "engine/picture/Texture.h"
#include "tests/support/Stage.h"

namespace engine {

/// A stage that draws into a hidden window, so that tests can look at the pixels.
class Canvas : public Stage {
public:
    Canvas();
    /// Runs one frame and takes its picture.
    void shoot();
    /// The colour in the last picture at this point of the window.
    Color4 at(Point point) const;
    /// The last picture as PNG, to look at it.
    void save(const std::string& file) const;
    /// The drawing context goes and comes anew, as after a long time in the background.
    static void loseContext();

    /// Four squares of one colour each: upper left, upper right, lower left, lower right.
    static Texture* squares(const std::array<Color4, 4>& colors, int side = 20);
    /// Red and green above blue and white.
    static Texture* squares(int side = 20) { return squares({Color4(RED), Color4(GREEN), Color4(BLUE), Color4(WHITE)}, side); }

private:
    std::vector<std::uint8_t> m_pixels;
    int m_width = 0, m_height = 0;
};

/// Equal but for rounding.
bool isNear(Color4 a, Color4 b, int tolerance = 3);
std::ostream& operator<<(std::ostream& out, Color4 color);

}
