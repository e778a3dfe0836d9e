#pragma once

#include <cairo.h>

#include <cstdint>
#include <memory>
#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// Image to paint on: a Cairo surface, with pixel operations that all shapes need.
class Picture {
public:
    Picture(int width, int height);
    int width() const { return m_width; }
    int height() const { return m_height; }
    cairo_t* brush() const { return m_brush.get(); }
    cairo_surface_t* surface() const { return m_surface.get(); }
    /// Returns a row of premultiplied 0xAARRGGBB pixels. Call `touched` after changing them.
    std::uint32_t* row(int y) const;
    void touched() const { cairo_surface_mark_dirty(surface()); }

    /// Draws another picture at a position in pixels, independent of the brush's transform.
    void draw(const Picture& other, double x, double y, double opacity = 1) const;
    /// Returns this picture's silhouette in one colour, grown by `spread` and then blurred.
    Picture silhouette(const Colour& colour, double spread, double blur) const;
    /// Adds a line around everything that has been drawn.
    void outline(double width, const Colour& colour);
    /// Adds a soft shadow to the lower right.
    void dropShadow(double distance, double blur, double opacity);
    void grey();
    void save(const std::string& path) const;

private:
    struct Close {
        void operator()(cairo_t* brush) const { cairo_destroy(brush); }
        void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    };
    int m_width, m_height;
    std::unique_ptr<cairo_surface_t, Close> m_surface;
    std::unique_ptr<cairo_t, Close> m_brush;
};

}
