#pragma once

#include <array>
#include <vector>

#include "engine/picture/Texture.h"
#include "tests/support/Stage.h"

namespace engine {

/// Fixture that draws into a hidden window, so that tests can check the pixels.
class Canvas : public Stage {
public:
    Canvas();
    /// Runs one frame and stores its pixels.
    void shoot();
    /// Returns the colour at this window point in the last stored frame.
    Color4 at(Point point) const;
    /// Saves the last stored frame as a PNG file, for debugging.
    void save(const std::string& file) const;
    /// Destroys the drawing context and creates a new one, as after a long time in the background.
    static void loseContext();

    /// Returns a texture of four squares: upper left, upper right, lower left, lower right.
    static Texture* squares(const std::array<Color4, 4>& colors, int side = 20);
    /// Red and green above blue and white.
    static Texture* squares(int side = 20) { return squares({Color4(RED), Color4(GREEN), Color4(BLUE), Color4(WHITE)}, side); }

private:
    std::vector<std::uint8_t> m_pixels;
    int m_width = 0, m_height = 0;
};

/// Whether red, green and blue each differ by at most `tolerance`.
bool isNear(Color4 a, Color4 b, int tolerance = 3);
std::ostream& operator<<(std::ostream& out, Color4 color);

}
