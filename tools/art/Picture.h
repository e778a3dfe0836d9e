#pragma once

#include <cairo.h>

#include <cstdint>
#include <memory>
#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// A painted picture: a Cairo surface with the pixel work that the shapes share.
class Picture {
public:
    Picture(int width, int height);
    int width() const { return m_width; }
    int height() const { return m_height; }
    cairo_t* brush() const { return m_brush.get(); }
    cairo_surface_t* surface() const { return m_surface.get(); }
    /// One row of premultiplied 0xAARRGGBB. Call `touched` after writing.
    std::uint32_t* row(int y) const;
    void touched() const { cairo_surface_mark_dirty(surface()); }

    /// At a place in pixels, whatever the brush's own transformation.
    void draw(const Picture& other, double x, double y, double opacity = 1) const;
    /// This picture's silhouette in one colour, grown by `spread` and then blurred.
    Picture silhouette(const Colour& colour, double spread, double blur) const;
    /// A dark line around everything that has been drawn.
    void outline(double width, const Colour& colour);
    /// A soft shadow, down to the right.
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
