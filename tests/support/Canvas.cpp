/*
 * Draws test frames in one hidden window and reads their pixels back. `shoot` copies a frame into
 * memory, and `at` and `save` use only that copy, so a changed scene needs another `shoot`.
 */
#include "tests/support/Canvas.h"

#include <cstdlib>
#include <ostream>

#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "player/Window.h"

namespace engine {

namespace {
// Opened on first use and shared by all fixtures. Returns a reference so that `loseContext` can
// replace the window.
std::unique_ptr<Window>& window() {
    static std::unique_ptr<Window> instance = Window::open("test", 640, 852, true);
    return instance;
}
}

Canvas::Canvas() {
    EXPECT_TRUE(window()) << "no drawing context";
    setDrawing(true);
}

void Canvas::shoot() {
    frames();
    // Also sets width and height. Until then both are 0, and `at` returns transparent black for
    // each point.
    m_pixels = Director::getInstance()->getRenderer()->readPixels(m_width, m_height);
}

Color4 Canvas::at(Point point) const {
    // Points count upwards from the bottom, pixel rows downwards from the top: in a frame 852
    // pixels high, y = 0 is row 851.
    const int x = static_cast<int>(point.x), y = m_height - 1 - static_cast<int>(point.y);
    if (x < 0 || y < 0 || x >= m_width || y >= m_height) return {0, 0, 0, 0};
    const std::uint8_t* pixel = &m_pixels[static_cast<std::size_t>(y * m_width + x) * 4];
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

void Canvas::save(const std::string& file) const {
    if (Image* image = Image::createWithPixels(m_width, m_height, m_pixels)) image->saveToFile(file);
}

void Canvas::loseContext() {
    // Destroy the old window first; assigning directly would create the new one while the old
    // still exists.
    window().reset();
    window() = Window::open("test", 640, 852, true);
    Director::getInstance()->restoreContext();
}

Texture* Canvas::squares(const std::array<Color4, 4>& colors, int side) {
    std::vector<std::uint8_t> pixels;
    for (int y = 0; y < 2 * side; ++y) {
        for (int x = 0; x < 2 * side; ++x) {
            // With a side of 20, pixel (25, 5) gives 0 * 2 + 1 = 1, the upper right colour.
            const Color4 color = colors[static_cast<std::size_t>(y / side * 2 + x / side)];
            pixels.insert(pixels.end(), {color.r, color.g, color.b, color.a});
        }
    }
    return Texture::createWithImage(Image::createWithPixels(2 * side, 2 * side, std::move(pixels)));
}

bool isNear(Color4 a, Color4 b, int tolerance) {
    return std::abs(a.r - b.r) <= tolerance && std::abs(a.g - b.g) <= tolerance && std::abs(a.b - b.b) <= tolerance;
}

std::ostream& operator<<(std::ostream& out, Color4 color) { return out << "(" << +color.r << ", " << +color.g << ", " << +color.b << ")"; }

}
