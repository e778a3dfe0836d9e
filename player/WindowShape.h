#pragma once

#include <algorithm>
#include <cmath>

/// Keeps the window's proportions. Screens are laid out once for its height in points, so the edge that was not pulled
/// follows the other.
class WindowShape {
public:
    struct Pixels {
        int width, height;
        bool operator==(const Pixels& other) const { return width == other.width && height == other.height; }
    };
    explicit WindowShape(Pixels first = {1, 1})
        : m_aspect(static_cast<double>(first.width) / first.height), m_width(first.width), m_leastWidth(std::min(first.width, narrowest)) {}

    Pixels least() const { return ofWidth(m_leastWidth); }

    /// The size that the window is to take after it was pulled to this one.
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
    int m_width;  // when the window last had its shape
    int m_leastWidth;
};
