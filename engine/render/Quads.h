#pragma once

#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"

namespace engine {

/// Returns the quad that draws a part of a texture at `place`, in the node's space. `pixels` is the part in the texture's pixels; if
/// `rotated`, the texture contains that part rotated clockwise, as described at `SpriteFrame`.
inline Quad texturedQuad(const Texture& texture, const Rect& pixels, bool rotated, const Rect& place, Color4 color) {
    const float width = static_cast<float>(texture.getPixelsWide()), height = static_cast<float>(texture.getPixelsHigh());
    const Size stored = rotated ? Size(pixels.size.height, pixels.size.width) : pixels.size;
    const float left = pixels.getMinX() / width, right = (pixels.getMinX() + stored.width) / width;
    const float top = pixels.getMinY() / height, bottom = (pixels.getMinY() + stored.height) / height;
    const float x0 = place.getMinX(), x1 = place.getMaxX(), y0 = place.getMinY(), y1 = place.getMaxY();
    if (rotated)
        return {{{x0, y1, right, top, color}, {x0, y0, left, top, color}, {x1, y1, right, bottom, color}, {x1, y0, left, bottom, color}}};
    return {{{x0, y1, left, top, color}, {x0, y0, left, bottom, color}, {x1, y1, right, top, color}, {x1, y0, right, bottom, color}}};
}

/// Returns the vertex at a relative position in a quad, from (0, 0) at the lower left to (1, 1) at the upper right.
inline Vertex pointOf(const Quad& quad, float x, float y) {
    const auto mix = [x, y](float topLeft, float bottomLeft, float topRight, float bottomRight) {
        return (topLeft * (1 - x) + topRight * x) * y + (bottomLeft * (1 - x) + bottomRight * x) * (1 - y);
    };
    return {mix(quad[0].x, quad[1].x, quad[2].x, quad[3].x), mix(quad[0].y, quad[1].y, quad[2].y, quad[3].y),
            mix(quad[0].u, quad[1].u, quad[2].u, quad[3].u), mix(quad[0].v, quad[1].v, quad[2].v, quad[3].v), quad[0].color};
}

/// Returns the part of a quad from (`left`, `bottom`) to (`right`, `top`). These are relative positions, as in `pointOf`.
inline Quad partOf(const Quad& quad, float left, float bottom, float right, float top) {
    return {{pointOf(quad, left, top), pointOf(quad, left, bottom), pointOf(quad, right, top), pointOf(quad, right, bottom)}};
}

}
