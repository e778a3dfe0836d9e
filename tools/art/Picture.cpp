/*
 * Combines Cairo drawing with direct work on pixels. Outlines and shadows start as a silhouette:
 * the picture's opacity is copied into a plane of floats, grown, blurred and turned back into
 * pixels of one colour, which are then drawn behind the picture. Both use what has been drawn so
 * far, so an outline that is added before a shadow also casts one. Code that changes pixels gets
 * them from `row` and calls `touched` afterwards, which keeps Cairo and the memory in step.
 */
#include "tools/art/Picture.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <vector>

namespace art {
namespace {

using Plane = std::vector<float>;  // opacity of each pixel, from 0 to 1

/// Blurs with three box blurs in a row, which together are close to a Gaussian blur.
void blurPlane(Plane& plane, int width, int height, double radius) {
    // Each pass averages 2 * reach + 1 pixels: a radius of 4 gives a reach of 2 and a width of 5.
    // A radius below 1 rounds to 0 and leaves the plane as it is.
    const int reach = static_cast<int>(std::lround(radius / 2));
    if (reach < 1) return;
    Plane line(static_cast<std::size_t>(std::max(width, height)));
    const auto blurLine = [&](std::size_t start, std::size_t step, int count) {
        for (int pass = 0; pass < 3; ++pass) {
            // The sum slides along the line: each step adds the pixel that enters the window and
            // subtracts the one that leaves it. Pixels beyond the ends count as 0, because the
            // divisor stays the same there, so opacity fades towards the border.
            float sum = 0;
            for (int i = 0; i < std::min(reach, count); ++i) sum += plane[start + static_cast<std::size_t>(i) * step];
            for (int i = 0; i < count; ++i) {
                if (i + reach < count) sum += plane[start + static_cast<std::size_t>(i + reach) * step];
                if (i - reach - 1 >= 0) sum -= plane[start + static_cast<std::size_t>(i - reach - 1) * step];
                // Results wait in `line`, since later steps of this pass still subtract old values
                // from `plane`.
                line[static_cast<std::size_t>(i)] = sum / static_cast<float>(2 * reach + 1);
            }
            for (int i = 0; i < count; ++i) plane[start + static_cast<std::size_t>(i) * step] = line[static_cast<std::size_t>(i)];
        }
    };
    for (int y = 0; y < height; ++y) blurLine(static_cast<std::size_t>(y) * static_cast<std::size_t>(width), 1, width);
    for (int x = 0; x < width; ++x) blurLine(static_cast<std::size_t>(x), static_cast<std::size_t>(width), height);
}

/// Returns a copy of `plane` in which all opaque areas are larger by `radius` on each side, with smooth edges.
Plane grow(const Plane& plane, int width, int height, double radius) {
    const int reach = static_cast<int>(std::ceil(radius));
    struct Step {
        int x, y;
        float weight;
    };
    std::vector<Step> steps;
    for (int y = -reach; y <= reach; ++y)
        for (int x = -reach; x <= reach; ++x) {
            // The weight falls from 1 to 0 over one pixel around the radius. With a radius of 2, a
            // distance of 1 gives 1, 2 gives 0.5 and 3 gives 0.
            const double weight = std::clamp(radius + 0.5 - std::hypot(x, y), 0.0, 1.0);
            if (weight > 0) steps.push_back({x, y, static_cast<float>(weight)});
        }
    Plane grown = plane;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float value = plane[static_cast<std::size_t>(y * width + x)];
            if (value <= 0) continue;
            for (const auto& step : steps) {
                const int toX = x + step.x, toY = y + step.y;
                if (toX < 0 || toY < 0 || toX >= width || toY >= height) continue;
                float& target = grown[static_cast<std::size_t>(toY * width + toX)];
                // The maximum keeps overlapping copies from adding up. Reading `plane` but writing
                // `grown` keeps new pixels from growing again.
                target = std::max(target, value * step.weight);
            }
        }
    return grown;
}

std::uint32_t pixel(const Colour& colour, double alpha) {
    // Opacity is multiplied into the colours, as Cairo expects: red 0.5 at opacity 0.5 gives 64,
    // with 128 as the opacity byte.
    const auto part = [alpha](double value) { return static_cast<std::uint32_t>(std::lround(std::clamp(value * alpha, 0.0, 1.0) * 255)); };
    return part(1) << 24 | part(colour.red) << 16 | part(colour.green) << 8 | part(colour.blue);
}

}

Picture::Picture(int width, int height)
    : m_width(width),
      m_height(height),
      m_surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)),
      m_brush(cairo_create(m_surface.get())) {}

std::uint32_t* Picture::row(int y) const {
    // Finishes pending drawing, so that the memory contains it. The stride is in bytes, so it is
    // added before the cast.
    cairo_surface_flush(surface());
    return reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface()) + y * cairo_image_surface_get_stride(surface()));
}

void Picture::draw(const Picture& other, double x, double y, double opacity) const {
    cairo_save(brush());
    // Resets only the transform. The operator that the caller has set still applies, and `outline`
    // and `dropShadow` depend on that.
    cairo_identity_matrix(brush());
    cairo_set_source_surface(brush(), other.surface(), x, y);
    cairo_paint_with_alpha(brush(), opacity);
    cairo_restore(brush());
}

Picture Picture::silhouette(const Colour& colour, double spread, double blur) const {
    Plane plane(static_cast<std::size_t>(m_width * m_height));
    for (int y = 0; y < m_height; ++y) {
        const std::uint32_t* from = row(y);
        for (int x = 0; x < m_width; ++x) plane[static_cast<std::size_t>(y * m_width + x)] = static_cast<float>(from[x] >> 24) / 255;
    }
    if (spread > 0) plane = grow(plane, m_width, m_height, spread);
    blurPlane(plane, m_width, m_height, blur);
    Picture result(m_width, m_height);
    for (int y = 0; y < m_height; ++y) {
        std::uint32_t* to = result.row(y);
        for (int x = 0; x < m_width; ++x) to[x] = pixel(colour, plane[static_cast<std::size_t>(y * m_width + x)] * colour.alpha);
    }
    result.touched();
    return result;
}

void Picture::outline(double width, const Colour& colour) {
    const Picture rim = silhouette(colour, width, 0);
    cairo_save(brush());
    cairo_set_operator(brush(), CAIRO_OPERATOR_DEST_OVER);
    draw(rim, 0, 0);
    cairo_restore(brush());
}

void Picture::dropShadow(double distance, double blur, double opacity) {
    const Picture shadow = silhouette({0.08, 0.04, 0.02, opacity}, 0, blur);
    cairo_save(brush());
    cairo_set_operator(brush(), CAIRO_OPERATOR_DEST_OVER);
    draw(shadow, distance * 0.6, distance);
    cairo_restore(brush());
}

void Picture::grey() {
    for (int y = 0; y < m_height; ++y) {
        std::uint32_t* to = row(y);
        for (int x = 0; x < m_width; ++x) {
            // The weights add up to 256, so white stays 255. An average of premultiplied parts
            // can't exceed the opacity, so the pixel stays valid.
            const std::uint32_t light = ((to[x] >> 16 & 255) * 77 + (to[x] >> 8 & 255) * 150 + (to[x] & 255) * 29) >> 8;
            to[x] = (to[x] & 0xff000000u) | light << 16 | light << 8 | light;
        }
    }
    touched();
}

void Picture::save(const std::string& path) const {
    if (cairo_surface_write_to_png(surface(), path.c_str()) != CAIRO_STATUS_SUCCESS) throw std::runtime_error("cannot write " + path);
}

}
