#pragma once

#include <algorithm>
#include <cmath>

/// Keeps the window's aspect ratio when the user resizes it, because screens are laid out only once, for the height in points at
/// the start. The edge that was not dragged follows the other.
class WindowShape {
public:
    struct Pixels {
        int width, height;
        bool operator==(const Pixels& other) const { return width == other.width && height == other.height; }
    };
    explicit WindowShape(Pixels first = {1, 1})
        : m_aspect(static_cast<double>(first.width) / first.height), m_width(first.width), m_leastWidth(std::min(first.width, narrowest)) {}

    Pixels least() const { return ofWidth(m_leastWidth); }

    /// Returns the size to give the window after the user has dragged it to the size `pulled`.
    Pixels follow(Pixels pulled, Pixels screen) {
        const int byHeight = widthFor(pulled.height);
        if (std::abs(pulled.width - byHeight) <= 1) {
            m_width = pulled.width;
            return pulled;
        }
        const bool isHeightPulled = std::abs(byHeight - m_width) > std::abs(pulled.width - m_width);
        m_width = std::min({isHeightPulled ? byHeight : pulled.width, screen.width, static_cast<int>(screen.height * m_aspect)});
        m_width = std::max(m_width, m_leastWidth);
        return ofWidth(m_width);
    }

private:
    static constexpr int narrowest = 240;
    int widthFor(int height) const { return static_cast<int>(std::lround(height * m_aspect)); }
    Pixels ofWidth(int width) const { return {width, static_cast<int>(std::lround(width / m_aspect))}; }

    double m_aspect;
    int m_width;  // Width when the window last had the right aspect ratio.
    int m_leastWidth;
};
