/*
 * Holds a text with its style and shows it as a sprite. Changes to text or style pass through
 * `changed`, which measures the new size at once but leaves the layout to the next `draw`.
 * Outline, shadow and visible part are kept in a separate object that is allocated on first use.
 */
#include "engine/text/Label.h"

#include "engine/text/TextPicture.h"

namespace engine {

TextNode::~TextNode() = default;

// Layouts are cached under text and style, so a field that affects the layout must be compared
// here, or two different styles would share one result.
bool TextStyle::operator==(const TextStyle& o) const {
    return font == o.font && fontSize == o.fontSize && dimensions == o.dimensions && align == o.align && verticalAlign == o.verticalAlign &&
           bold == o.bold;
}

/// Properties that only some labels have.
struct Label::Extras {
    Color3 outlineColor{0, 0, 0}, shadowColor{0, 0, 0};
    float outline = 0;
    Point shadow;
    std::optional<Rect> part;
};

Label* Label::create() { return create("", "", 20); }
Label* Label::create(const std::string& text, const std::string& font, float fontSize) {
    return create(text, font, fontSize, Size(), TextAlign::Center);
}
Label* Label::create(const std::string& text, const std::string& font, float fontSize, Size dimensions, TextAlign align,
                     VerticalAlign verticalAlign) {
    Label* label = initialised(new Label);
    TextStyle style;
    style.font = font;
    style.fontSize = fontSize;
    style.dimensions = dimensions;
    style.align = align;
    style.verticalAlign = verticalAlign;
    label->m_text = text;
    // Runs `changed` even for a default style, so the size is right from the start; assigning the
    // text directly before it avoids measuring twice.
    label->setStyle(style);
    return label;
}

Label::Label() = default;
Label::~Label() = default;

void Label::setString(const std::string& text) {
    if (m_text == text) return;
    m_text = text;
    changed();
}

void Label::setStyle(const TextStyle& style) {
    m_style = style;
    changed();
}

void Label::setFontName(const std::string& font) {
    if (m_style.font == font) return;
    m_style.font = font;
    changed();
}

void Label::setFontSize(float size) {
    if (m_style.fontSize == size) return;
    m_style.fontSize = size;
    changed();
}

void Label::setDimensions(Size dimensions) {
    if (m_style.dimensions == dimensions) return;
    m_style.dimensions = dimensions;
    changed();
}

void Label::setHorizontalAlignment(TextAlign align) {
    if (m_style.align == align) return;
    m_style.align = align;
    changed();
}

void Label::setVerticalAlignment(VerticalAlign align) {
    if (m_style.verticalAlign == align) return;
    m_style.verticalAlign = align;
    changed();
}

// Does not call `changed`: the outline is only painted and affects neither layout nor size.
void Label::setOutline(Color3 color, float width) {
    if (!m_extras) m_extras = std::make_unique<Extras>();
    m_extras->outlineColor = color;
    m_extras->outline = width;
}

void Label::setShadow(Color3 color, Point offset) {
    if (!m_extras) m_extras = std::make_unique<Extras>();
    m_extras->shadowColor = color;
    m_extras->shadow = offset;
}

void Label::setTextureRect(Rect part) {
    if (!m_extras) m_extras = std::make_unique<Extras>();
    m_extras->part = part;
    setContentSize(part.size);
}

void Label::changed() {
    m_layout = nullptr;
    // The part was chosen for the old text, and the size set below is that of the whole new text.
    if (m_extras) m_extras->part = {};
    setContentSize(measureText(m_text, m_style));
}

void Label::draw(Renderer& renderer) {
    const int opacity = getDisplayedOpacity();
    if (m_text.empty() || !opacity) return;
    if (!m_layout) m_layout = TextLayout::of(m_text, m_style);
    TextPaint paint;
    paint.color = premultiplied(getDisplayedColor(), opacity);
    paint.blend = getBlendFunc();
    paint.shader = getShader();
    Point upperLeft(0, getContentSize().height);
    if (m_extras) {
        paint.rim = m_extras->outline;
        paint.rimColor = premultiplied(m_extras->outlineColor, opacity);
        paint.shadow = m_extras->shadow;
        paint.shadowColor = premultiplied(m_extras->shadowColor, opacity);
        paint.part = m_extras->part;
        // Moves the text so that the part's corner lands on the label's. For a part at (30, 10)
        // with size 50 × 20, the text starts at (0, 20) + (−30, 10) = (−30, 30).
        if (paint.part) upperLeft += Point(-paint.part->origin.x, paint.part->origin.y);
    }
    drawText(renderer, *m_layout, upperLeft, paint);
}

}
