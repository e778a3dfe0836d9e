/*
 * Builds a line as a node at the start point, rotated and scaled towards the end, with cells laid
 * along its own x axis. The cells' texture rectangles are longer than the image; the shader wraps
 * them into the image's place on the sheet. Moving the pattern therefore only means shifting a
 * rectangle, which each cell does in update.
 */
#include "Classes/Ext/effects/CCLineBatchedSprite.h"

#include <cmath>

#include "Classes/Ext/CCLoadSprite.h"

namespace game {

namespace {
/// Maximum length in pixels of one cell of a line. In longer cells, texture coordinates would become too imprecise on phones.
constexpr int longestCell = 15360;

// This shader repeats an image along the line. The graphics library itself can only repeat a whole texture, not one image of a sprite
// sheet.
const char* const repeatFragment = R"(
uniform vec3 pattern;
void main() { gl_FragColor = v_color * picture(pattern.xy + vec2(mod(v_texCoord.x, pattern.z), v_texCoord.y)); })";

// Looks among the loaded sprite frames first and only then for a separate image file.
SpriteFrame* patternOf(const std::string& picture) {
    SpriteFrame* frame = CCLoadSprite::getSF(picture);
    return frame ? frame : SpriteFrame::createWithFile(picture);
}

/// Returns the shader for lines with this image. All these lines share one shader, so that they are drawn in one call.
Shader* shaderOf(const std::string& picture, const SpriteFrame* frame) {
    const Size sheet = frame->getTexture()->getContentSize();
    const Rect rect = frame->getRect();
    // The place on the sheet is part of the key because it is also part of the uniform: the same
    // name at another place needs its own shader.
    const std::string key = text::format("LineBatchedLayer %s %g %g", picture.c_str(), rect.origin.x, rect.origin.y);
    if (Shader* known = Shader::forKey(key)) return known;
    Shader* shader = Shader::create(key, repeatFragment);
    shader->setUniform("pattern", {rect.origin.x / sheet.width, rect.origin.y / sheet.height, rect.size.width / sheet.width});
    return shader;
}
}

CCLineBatchedSpriteCell* CCLineBatchedSpriteCell::create(float speed, float halfWidth, Rect rect) {
    CCLineBatchedSpriteCell* cell = initialised(new CCLineBatchedSpriteCell);
    cell->m_speed = speed;
    cell->m_halfWidth = halfWidth;
    cell->setTextureRect(rect);
    return cell;
}

void CCLineBatchedSpriteCell::onEnter() {
    Sprite::onEnter();
    scheduleUpdate();
}

void CCLineBatchedSpriteCell::update(float seconds) {
    if (m_speed == CCLineBatchedSprite::notGiven || m_halfWidth <= 0) return;
    // The phase runs through one image width and wraps at 1. With half width 32 and speed 16, half
    // a second adds 0.25, which shifts the rectangle by 0.25 x 32 x 2 = 16 pixels. The shift is
    // negative so that the pattern moves towards the end of the line.
    m_phase = std::fmod(m_phase + seconds * m_speed / m_halfWidth, 1.0f);
    Rect rect = getTextureRect();
    rect.origin.x = -std::trunc(m_phase * m_halfWidth * 2);
    setTextureRect(rect);
}

CCLineBatchedSprite* CCLineBatchedSprite::create(Point start, Point end, float thickness, float speed, const std::string& picture) {
    const SpriteFrame* frame = patternOf(picture);
    if (!frame || thickness <= 0) return nullptr;
    const Point back = start - end;
    const float scale = thickness == notGiven ? 1 : thickness / frame->getRect().size.height;
    CCLineBatchedSprite* line = initialised(new CCLineBatchedSprite);
    line->m_speed = speed;
    line->setAnchorPoint(0, 0.5f);
    line->setPosition(start);
    line->setScale(scale);
    // Converts the direction into clockwise degrees from 0 up to 360. An end to the right of the
    // start gives atan2 = pi and so 0; an end straight above gives -pi/2 and so 270.
    line->setRotation(static_cast<float>((1 - std::atan2(double{back.y}, double{back.x}) / M_PI) * 180));
    line->setShader(shaderOf(picture, frame));
    // The cells are scaled together with the line, so their length is divided by the scale: 300
    // pixels at scale 0.5 need cells of 600. Equal start and end give a line without cells.
    line->addCells(frame, static_cast<int>(std::hypot(back.x, back.y) / scale));
    return line;
}

// A length of 20000 gives cells of 15360 and 4640. Each cell begins the pattern anew, so the joint
// is seamless only if the image's width divides 15360, as 64 does.
void CCLineBatchedSprite::addCells(const SpriteFrame* frame, int length) {
    const Size pattern = frame->getRect().size;
    for (int x = 0; x < length; x += longestCell) {
        const Rect rect(0, 0, static_cast<float>(std::min(longestCell, length - x)), pattern.height);
        CCLineBatchedSpriteCell* cell = CCLineBatchedSpriteCell::create(m_speed, std::floor(pattern.width / 2), rect);
        cell->setTexture(frame->getTexture());
        cell->setShader(getShader());
        cell->setAnchorPoint(0, 0.5f);
        cell->setPositionX(static_cast<float>(x));
        addChild(cell);
    }
}

void CCLineBatchedSprite::changeUpdatingSpeed(float speed) {
    // Skips the walk through the cells for changes too small to see. The cells keep their phase,
    // so a new speed causes no jump.
    if (std::abs(speed - m_speed) < 0.001f) return;
    m_speed = speed;
    for (Node* child : getChildren())
        if (auto* cell = dynamic_cast<CCLineBatchedSpriteCell*>(child)) cell->setSpeed(speed);
}

CCLineBatchedLayer* CCLineBatchedLayer::create(const std::string& picture) {
    const SpriteFrame* frame = patternOf(picture);
    CCLineBatchedLayer* layer = frame ? initialised(new CCLineBatchedLayer) : nullptr;
    if (layer) layer->setTexture(frame->getTexture());
    return layer;
}

}
