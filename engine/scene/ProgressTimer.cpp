/*
 * Draws a part of a sprite in proportion to a percentage, either as a bar or as a pie that opens
 * clockwise from the top. `draw` tints a copy of the sprite's quad and hands it to `drawBar` or
 * `drawPie`, which cut it in coordinates from 0 to 1. The sprite only supplies quad, texture,
 * blending and shader; it is not added as a child.
 */
#include "engine/scene/ProgressTimer.h"

#include "engine/render/Quads.h"

namespace engine {

ProgressTimer* ProgressTimer::create(Sprite* sprite) {
    auto* timer = initialised(new ProgressTimer);
    timer->setAnchorPoint(Point(0.5f, 0.5f));
    timer->setSprite(sprite);
    return timer;
}

void ProgressTimer::setPercentage(float percentage) { m_percentage = std::min(100.0f, std::max(0.0f, percentage)); }

void ProgressTimer::setSprite(Sprite* sprite) {
    m_sprite = sprite;
    // The size is taken once, so a later change of the sprite's size needs another call.
    setContentSize(sprite ? sprite->getContentSize() : Size());
}

void ProgressTimer::draw(Renderer& renderer) {
    if (!m_sprite || !m_sprite->getTexture() || m_percentage <= 0 || getDisplayedOpacity() == 0) return;
    Quad quad = m_sprite->getQuad();
    const Color4 own = premultiplied(getDisplayedColor(), getDisplayedOpacity());
    for (Vertex& corner : quad) {
        const Color4 color = corner.color;
        // 255 is neutral: a corner value of 255 with an own value of 128 gives 128.
        corner.color = {color.r * own.r / 255, color.g * own.g / 255, color.b * own.b / 255, color.a * own.a / 255};
    }
    if (m_type == Type::Bar)
        drawBar(renderer, quad);
    else
        drawPie(renderer, quad);
}

void ProgressTimer::drawBar(Renderer& renderer, const Quad& quad) const {
    const float share = m_percentage / 100;
    // A rate of 1 lets an axis shrink with the share, 0 keeps it full. At 25 % with rate 1 and
    // midpoint 0.5, the width is 0.25, from 0.375 to 0.625.
    const float width = 1 - m_rate.x * (1 - share), height = 1 - m_rate.y * (1 - share);
    const float left = m_midpoint.x * (1 - width), bottom = m_midpoint.y * (1 - height);
    renderer.draw(partOf(quad, left, bottom, left + width, bottom + height), m_sprite->getTexture(), m_sprite->getBlendFunc(),
                  m_sprite->getShader());
}

void ProgressTimer::drawPie(Renderer& renderer, const Quad& quad) const {
    constexpr float round = 6.2831853f;
    const Point centre(std::min(1.0f, std::max(0.0f, m_midpoint.x)), std::min(1.0f, std::max(0.0f, m_midpoint.y)));
    const float end = round * m_percentage / 100;

    std::vector<Vertex> vertices{pointOf(quad, centre.x, centre.y), pointOf(quad, centre.x, 1)};
    // Add the corners that are inside the pie, clockwise from the top.
    for (const Point corner : {Point(1, 1), Point(1, 0), Point(0, 0), Point(0, 1)}) {
        const Point way = corner - centre;
        // With x before y, the angle runs clockwise from the top. At 25 % from the centre, corner
        // (1, 1) at 0.785 is inside the end angle 1.571, and (1, 0) at 2.356 is not.
        float angle = std::atan2(way.x, way.y);
        if (angle < 0) angle += round;
        if (angle > 0 && angle < end) vertices.push_back(pointOf(quad, corner.x, corner.y));
    }
    // The last point is where the end angle meets the edge of the sprite.
    const Point hand(std::sin(end), std::cos(end));
    // Distance to the edge along one axis; a direction almost parallel to that edge gets a huge
    // value, so the other axis decides.
    const auto reach = [](float from, float way) { return way > 1e-6f ? (1 - from) / way : way < -1e-6f ? -from / way : 1e6f; };
    const Point tip = centre + hand * std::min(reach(centre.x, hand.x), reach(centre.y, hand.y));
    vertices.push_back(pointOf(quad, tip.x, tip.y));

    std::vector<std::uint16_t> indices;
    // Triangles fan out from the centre, vertex 0: four vertices give (0, 1, 2) and (0, 2, 3).
    for (std::uint16_t i = 1; i + 1u < vertices.size(); ++i) indices.insert(indices.end(), {0, i, static_cast<std::uint16_t>(i + 1)});
    renderer.draw(vertices, indices, m_sprite->getTexture(), m_sprite->getBlendFunc(), m_sprite->getShader());
}

}
