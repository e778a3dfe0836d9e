#include "engine/text/Label.h"

#include <cmath>

#include "engine/base/Utf8.h"

namespace engine {

TextNode::~TextNode() = default;

bool TextStyle::operator==(const TextStyle& o) const {
    return font == o.font && fontSize == o.fontSize && dimensions == o.dimensions && align == o.align && verticalAlign == o.verticalAlign &&
           lineSpacing == o.lineSpacing && bold == o.bold;
}

Size measureText(const std::string& text, const TextStyle& style) {
    return Size(utf8::length(text) * style.fontSize * 0.55f, std::round(1.15f * style.fontSize));
}

Label* Label::create() { return create("", "", 20); }
Label* Label::create(const std::string& text, const std::string& font, float fontSize) {
    return create(text, font, fontSize, Size(), TextAlign::Center);
}
Label* Label::create(const std::string& text, const std::string& font, float fontSize, Size dimensions, TextAlign align,
                     VerticalAlign verticalAlign) {
    Label* label = initialised(new Label);
    label->m_style.font = font;
    label->m_style.fontSize = fontSize;
    label->m_style.dimensions = dimensions;
    label->m_style.align = align;
    label->m_style.verticalAlign = verticalAlign;
    label->m_text = text;
    label->changed();
    return label;
}

Label::Label() = default;
void Label::setString(const std::string& text) {
    if (m_text == text) return;
    m_text = text;
    changed();
}
void Label::setFontName(const std::string& font) {
    m_style.font = font;
    changed();
}
void Label::setFontSize(float size) {
    m_style.fontSize = size;
    changed();
}
void Label::setDimensions(Size dimensions) {
    m_style.dimensions = dimensions;
    changed();
}
void Label::setHorizontalAlignment(TextAlign align) {
    m_style.align = align;
    changed();
}
void Label::setVerticalAlignment(VerticalAlign align) {
    m_style.verticalAlign = align;
    changed();
}
void Label::setLineSpacing(float spacing) {
    m_style.lineSpacing = spacing;
    changed();
}
void Label::setBold(bool bold) {
    m_style.bold = bold;
    changed();
}
void Label::setOutline(Color3 color, float width) {
    m_outlineColor = color;
    m_outline = width;
}
void Label::setShadow(Color3 color, Point offset) {
    m_shadowColor = color;
    m_shadow = offset;
}
void Label::changed() { setContentSize(measureText(m_text, m_style)); }
void Label::draw(Renderer&) {}

}
