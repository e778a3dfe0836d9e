/*
 * Creates sprites that differ from plain ones by their shader. Each is made from a frame by
 * spriteOf, which passes a missing frame on as null, and then gets its shader. The grey shader has
 * no settings and is used as it is; the filter and the wave have uniforms for each sprite and so
 * work on a clone.
 */
#include "Classes/Ext/effects/ShaderSprites.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
const char* const grayFragment = R"(
void main() {
    vec4 color = picture(v_texCoord);
    gl_FragColor = vec4(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.a);
})";

// The texture's colours are already multiplied by their opacity, so the shader must multiply the added brightness by it, too.
const char* const filterFragment = R"(
uniform mat4 filterMat;
uniform float filterVec;
void main() {
    vec4 color = filterMat * (v_color * picture(v_texCoord));
    if (color.a <= 0.0) discard;
    gl_FragColor = color + vec4(vec3(filterVec * color.a), 0.0);
})";

// Shifts each corner in proportion to its distance from `uniformT` in texture coordinates, so a
// corner at that point stays in place. A distance of 0.1 across and 0.05 down moves a corner by
// -20 and -30 - 20 = -50.
const char* const waveVertex = R"(
uniform SHARED vec2 uniformT;
void main() {
    vec2 along = a_texCoord - uniformT;
    vec2 lean = vec2(-along.x * 200.0, -along.x * 300.0 - along.x * along.y * 4000.0);
    gl_Position = u_matrix * vec4(a_position + lean, 0.0, 1.0);
    v_texCoord = a_texCoord;
    v_color = a_color;
})";

// The wave moves parts of the image beyond its frame, where the sprite sheet contains other images. `frameRows` cuts off what is outside
// the frame.
const char* const waveFragment = R"(
uniform SHARED vec2 uniformT;
uniform vec2 frameRows;
uniform float sinWidth;
uniform float sinHeight;
void main() {
    float phase = fract(0.1 * u_time) * 100.0;
    float v = v_texCoord.y + cos(sinWidth * v_texCoord.x - phase) * sinHeight * (v_texCoord.x - uniformT.x) * 10.0;
    gl_FragColor = v_color * picture(vec2(v_texCoord.x, v)) * step(frameRows.x, v) * step(v, frameRows.y);
})";

constexpr float luminance[] = {0.3086f, 0.6094f, 0.0820f};
constexpr float waveAngle = 7, waveHeightShare = 0.12f, waveRoomShare = 0.1f;
constexpr Size drawnBeyondWindow(200, 100);

template <class T>
T* spriteOf(SpriteFrame* frame) {
    T* sprite = frame ? initialised(new T) : nullptr;
    if (sprite) sprite->setSpriteFrame(frame);
    return sprite;
}
}

CCGraySprite* CCGraySprite::createWithSpriteFrame(SpriteFrame* frame) {
    auto* sprite = spriteOf<CCGraySprite>(frame);
    if (sprite) sprite->setShader(Shader::create("CCGraySprite", grayFragment));
    return sprite;
}

CCGraySprite* CCGraySprite::createWithSpriteFrameName(const std::string& name) { return createWithSpriteFrame(CCLoadSprite::getSF(name)); }

FilterSprite* FilterSprite::createWithSpriteFrameName(const std::string& name) {
    auto* sprite = spriteOf<FilterSprite>(CCLoadSprite::getSF(name));
    // These values give the identity matrix and no added brightness, so a new sprite looks like
    // its frame.
    if (sprite) sprite->setParam(WHITE, 0, 1, 1);
    return sprite;
}

void FilterSprite::setParam(Color3 color, float brightness, float contrast, float saturation) {
    setColor(color);
    std::vector<float> matrix(16);
    // Fills column `from` and row `to` of the matrix. Saturation 1 leaves the colours apart, and 0
    // gives all three the same weighted sum. With saturation 0.5 and contrast 1, red keeps 0.3086
    // x 0.5 + 0.5 = 0.6543 of itself and adds 0.1543 to green and to blue.
    for (int from = 0; from < 3; ++from)
        for (int to = 0; to < 3; ++to)
            matrix[from * 4 + to] = contrast * (luminance[from] * (1 - saturation) + (from == to ? saturation : 0));
    matrix.back() = 1;
    // Without the clone, setting one sprite's filter would change the others that use this shader.
    Shader* shader = Shader::create("FilterSprite", filterFragment)->clone();
    shader->setUniform("filterMat", matrix);
    // Keeps medium grey fixed when the contrast changes: at contrast 0.5, 0.5 becomes 0.25 and the
    // added 0.25 restores it.
    shader->setUniform("filterVec", {brightness + (1 - contrast) / 2});
    setShader(shader);
}

CCFlagWaveSprite* CCFlagWaveSprite::create(SpriteFrame* frame) {
    auto* flag = spriteOf<CCFlagWaveSprite>(frame);
    if (flag) flag->makeWave(frame);
    return flag;
}

void CCFlagWaveSprite::makeWave(SpriteFrame* frame) {
    const Size sheet = frame->getTexture()->getContentSize();
    const Rect cloth = getTextureRect();
    const float room = cloth.size.height * waveRoomShare;
    // Adds a tenth of the height above and below, as room for the wave: a cloth 100 high gets a
    // rectangle 120 high. `cloth` keeps the old rectangle, which `frameRows` needs to cut off
    // neighbouring images.
    setTextureRect(Rect(cloth.origin.x, cloth.origin.y - room, cloth.size.width, cloth.size.height + 2 * room));

    Shader* shader = Shader::create("CCFlagWaveSprite", waveFragment, waveVertex)->clone();
    // Texture coordinates are shares of the sheet, so this factor makes the angle grow by 7
    // radians across the cloth, whatever the sizes of cloth and sheet.
    shader->setUniform("sinWidth", {waveAngle * sheet.width / cloth.size.width});
    shader->setUniform("sinHeight", {waveHeightShare * cloth.size.height / sheet.height});
    // Must follow setTextureRect, so that the corner belongs to the enlarged rectangle.
    shader->setUniform("uniformT", {getQuad()[0].u, getQuad()[0].v});
    shader->setUniform("frameRows", {cloth.origin.y / sheet.height, cloth.getMaxY() / sheet.height});
    setShader(shader);
}

// Skips flags whose position lies more than 200 beyond the window's sides or 100 beyond its top or
// bottom. Only the position counts, not the size, so the rim must be wide enough for a flag that
// still reaches into view. The position is relative to the parent, hence the conversion; without a
// parent nothing is drawn.
void CCFlagWaveSprite::draw(Renderer& renderer) {
    const Size window = windowSize(), rim = drawnBeyondWindow;
    const Rect near(-rim.width, -rim.height, window.width + 2 * rim.width, window.height + 2 * rim.height);
    if (getParent() && near.containsPoint(getParent()->convertToWorldSpace(getPosition()))) Sprite::draw(renderer);
}

}
