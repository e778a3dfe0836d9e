/*
 * Shows text with a bitmap font, or entirely in a system font if the bitmap font lacks a visible
 * character. Setters that change the text, font, width, alignment or breaking rule call `layOut`,
 * which decodes the text, wraps it, and stores glyph positions and the content size. `draw` then
 * turns the stored result into quads without measuring again. `m_systemText` decides between the
 * two ways: it is null whenever the bitmap font is in use.
 */
#include <algorithm>
#include <cmath>

#include "engine/base/Utf8.h"
#include "engine/render/Quads.h"
#include "engine/text/Label.h"
#include "engine/text/Letters.h"
#include "engine/text/TextPicture.h"

namespace engine {

namespace {
// Lines may break after these characters. The no-break space 0xa0 is not among them.
constexpr bool isBlank(char32_t c) { return c == ' ' || c == '\t' || c == '\r' || c == 0x3000; }

/// Returns whether the character is invisible, so that a font need not contain it.
constexpr bool isUnseen(char32_t c) {
    return c < ' ' || (c >= 0x7f && c < 0xa0) || c == 0xad || (c >= 0x200b && c <= 0x200f) || c == 0xfeff || isBlank(c);
}
}

BitmapLabel* BitmapLabel::create(const std::string& text, const std::string& fontFile, float width, TextAlign align) {
    return initialised(new BitmapLabel, text, fontFile, width, align);
}

BitmapLabel::BitmapLabel() {
    setAnchorPoint(Point(0.5f, 0.5f));
    setCascade(true);
}

bool BitmapLabel::init() { return Node::init(); }

bool BitmapLabel::init(const std::string& text, const std::string& fontFile, float width, TextAlign align) {
    if (!init()) return false;
    m_text = text;
    m_width = width;
    m_align = align;
    // Comes after the other fields, because loading the font lays out the text with them.
    setFntFile(fontFile);
    return m_font;
}

void BitmapLabel::setString(const std::string& text) {
    if (m_text == text) return;
    m_text = text;
    layOut();
}

void BitmapLabel::setFntFile(const std::string& file) {
    if (m_file == file) return;
    BitmapFont* font = BitmapFont::load(file);
    // If the font cannot be loaded, the label keeps its previous font, file name and layout.
    if (!font) return;
    m_file = file;
    m_font = font;
    layOut();
}

void BitmapLabel::setWidth(float width) {
    if (m_width == width) return;
    m_width = width;
    layOut();
}

void BitmapLabel::setAlignment(TextAlign align) {
    if (m_align == align) return;
    m_align = align;
    layOut();
}

void BitmapLabel::setLineBreakWithoutSpace(bool breaks) {
    if (m_breakAnywhere == breaks) return;
    m_breakAnywhere = breaks;
    layOut();
}

void BitmapLabel::setScale(float scale) {
    Node::setScale(scale);
    // The width limit applies to the scaled label, so a new scale can move the line breaks.
    // Without a limit the layout does not depend on the scale.
    if (m_width > 0) layOut();
}

void BitmapLabel::setScaleX(float scale) {
    Node::setScaleX(scale);
    if (m_width > 0) layOut();
}

/// Inserts line feeds where lines would exceed the width, and removes the spaces there.
void BitmapLabel::wrap(std::vector<char32_t>& characters) const {
    // Converts the limit to the font's units: width 200 at scale 2 leaves 100. The caller makes
    // sure that the scale is not 0; `abs` allows for mirrored labels.
    const float limit = m_width / std::abs(Node::getScaleX());
    std::vector<char32_t> wrapped;
    std::size_t lineStart = 0, wordStart = 0;  // indexes in `wrapped`
    float x = 0, wordX = 0;                    // pen position, now and at the beginning of the word
    char32_t previous = 0;
    // Ends the line before index `at`, replacing the blanks there with a line feed. For "ab cd"
    // and 3, the result is "ab\ncd", and the new line and its word begin at 3.
    const auto feed = [&](std::size_t at) {
        std::size_t end = at;
        while (end > lineStart && isBlank(wrapped[end - 1])) --end;
        wrapped.erase(wrapped.begin() + static_cast<long>(end), wrapped.begin() + static_cast<long>(at));
        wrapped.insert(wrapped.begin() + static_cast<long>(end), '\n');
        lineStart = wordStart = end + 1;
    };
    for (const char32_t character : characters) {
        if (character == '\n') {
            feed(wrapped.size());
            x = wordX = 0;
            previous = 0;
            continue;
        }
        const BitmapFont::Letter* letter = m_font->letter(character);
        // Characters without a letter are invisible ones here, since `layOut` has ruled out the
        // others. They are dropped.
        if (!letter) continue;
        const float kerning = m_font->kerning(previous, character);
        // Measures to the right edge of the letter's image, not to its advance.
        const bool passes = x + kerning + letter->offset.x + letter->rect.size.width > limit;
        // Blanks may pass the limit, because `feed` removes them at a break. The first character
        // of a line stays even if it is too wide, so no break leaves an empty line.
        if (passes && !isBlank(character) && wrapped.size() > lineStart) {
            // A word that is longer than the line is broken at the end of the line.
            const bool wholeWord = !m_breakAnywhere && wordStart > lineStart;
            feed(wholeWord ? wordStart : wrapped.size());
            // A word that moves down takes its width along: with the pen at 90 and the word's
            // start at 60, the pen continues at 30.
            x = wholeWord ? x - wordX : 0;
            wordX = 0;
        }
        wrapped.push_back(character);
        x += letter->advance + kerning;
        previous = character;
        if (isBlank(character)) {
            wordStart = wrapped.size();
            wordX = x;
        }
    }
    characters = std::move(wrapped);
}

// Sets the whole text in the system font, so that one text does not mix two styles. If the font
// file gives no size, the line height stands in for it.
void BitmapLabel::layOutAsSystemText() {
    TextStyle style;
    style.fontSize = m_font->getSize() > 0 ? m_font->getSize() : m_font->getLineHeight();
    style.bold = m_font->isBold();
    style.align = m_align;
    m_systemText = TextLayout::of(m_text, style);
    const float limit = m_width > 0 && Node::getScaleX() != 0 ? m_width / std::abs(Node::getScaleX()) : 0;
    // The text is measured without a limit first and laid out again only if it is too wide, so a
    // short text keeps its natural width.
    if (limit > 0 && m_systemText->size.width > limit) {
        style.dimensions.width = limit;
        m_systemText = TextLayout::of(m_text, style);
    }
    setContentSize(m_systemText->size);
}

void BitmapLabel::layOut() {
    // The glyphs point to letters of the font they were laid out with, so they are dropped before
    // anything else.
    m_glyphs.clear();
    m_systemText = nullptr;
    if (!m_font || m_text.empty()) {
        setContentSize(Size());
        return;
    }
    std::vector<char32_t> characters = utf8::decode(m_text);
    const auto isLacking = [this](char32_t character) { return !isUnseen(character) && !m_font->letter(character); };
    // One missing visible character is enough to switch the whole label. Missing invisible
    // characters do not count.
    if (std::any_of(characters.begin(), characters.end(), isLacking)) return layOutAsSystemText();
    if (m_width > 0 && Node::getScaleX() != 0) wrap(characters);
    // A line feed at the very end starts no new line.
    if (!characters.empty() && characters.back() == '\n') characters.pop_back();

    // Holds one width per line and starts with the first line, so it is never empty and
    // `max_element` below has a result.
    std::vector<float> widths(1);
    float x = 0;
    char32_t previous = 0;
    for (const char32_t character : characters) {
        if (character == '\n') {
            widths.push_back(0);
            x = 0;
            // Kerning must not reach across a line break.
            previous = 0;
            continue;
        }
        const BitmapFont::Letter* letter = m_font->letter(character);
        if (!letter) continue;
        x += m_font->kerning(previous, character);
        m_glyphs.push_back({letter, x, static_cast<int>(widths.size()) - 1});
        // The image of a line's last letter may be wider than its advance, and must fit into the line.
        widths.back() = x + std::max(letter->advance, letter->rect.size.width);
        x += letter->advance;
        previous = character;
    }
    const float width = *std::max_element(widths.begin(), widths.end());
    for (Glyph& glyph : m_glyphs) {
        // In a label 100 wide, a line of 60 has 40 free: centred text moves by 20, right-aligned
        // text by 40.
        const float free = width - widths[static_cast<std::size_t>(glyph.line)];
        if (m_align != TextAlign::Left) glyph.x += m_align == TextAlign::Center ? free / 2 : free;
    }
    setContentSize(Size(width, m_font->getLineHeight() * static_cast<float>(widths.size())));
}

void BitmapLabel::draw(Renderer& renderer) {
    if (!getDisplayedOpacity()) return;
    const Color4 color = premultiplied(getDisplayedColor(), getDisplayedOpacity());
    if (m_systemText) {
        TextPaint paint;
        paint.color = color;
        paint.shader = m_shader;
        return drawText(renderer, *m_systemText, Point(0, getContentSize().height), paint);
    }
    Letters letters(renderer, {}, m_shader);
    for (const Glyph& glyph : m_glyphs) {
        const Rect& rect = glyph.letter->rect;
        // A letter without an image, such as a space, has already moved the pen in `layOut` and
        // needs no quad.
        if (rect.size == Size()) continue;
        const float top = getContentSize().height - m_font->getLineHeight() * static_cast<float>(glyph.line) - glyph.letter->offset.y;
        const Rect place(Point(glyph.x + glyph.letter->offset.x, top - rect.size.height), rect.size);
        letters.add(m_font->getTexture(), texturedQuad(*m_font->getTexture(), rect, false, place, color));
    }
}

}
