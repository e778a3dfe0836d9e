/*
 * Draws text through a label that suits the player's language. `CCLabelZD` is a wrapper that
 * creates one inner label, in a bitmap font, the system font or as rich text, and passes its calls
 * on to it. Static flags decide which kind, so `initFont` has to run after the language is known
 * and before labels are created; existing labels keep their kind. A width limit squeezes the text
 * horizontally, and is applied again whenever the text, font size or scale changes.
 */
#include "Classes/Ext/CCLabelZD.h"

#include "Classes/Ext/LocalController.h"
#include "engine/text/RichLabel.h"
#include "engine/text/RichText.h"

namespace game {

namespace {
constexpr const char* boldFont = "Arial_Bold.fnt";
constexpr const char* richFont = "Helvetica";
// The font size at which a bitmap label has its plain scale. Size 15 is drawn at scale 0.5, size
// 60 at scale 2.
constexpr float paintedSize = 30;
}

// Until `initFont` runs, labels are created with the bitmap font.
bool CCLabelZD::m_useBMFont = true;
bool CCLabelZD::m_useRichFont = false;

// `CCLabelZDTTF`, the label in the system font

CCLabelZDTTF* CCLabelZDTTF::create() { return create("", 30, {}, TextAlign::Left, VerticalAlign::Top); }

CCLabelZDTTF* CCLabelZDTTF::create(const std::string& text, float size) {
    return create(text, size, {}, TextAlign::Center, VerticalAlign::Top);
}

CCLabelZDTTF* CCLabelZDTTF::create(const std::string& text, const std::string&, float size) { return create(text, size); }

CCLabelZDTTF* CCLabelZDTTF::create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign) {
    auto* label = new CCLabelZDTTF;
    label->autorelease();
    TextStyle style;
    style.fontSize = size;
    style.dimensions = dimensions;
    style.align = align;
    style.verticalAlign = verticalAlign;
    label->setStyle(style);
    label->setString(text);
    return label;
}

void CCLabelZDTTF::setString(const std::string& text) {
    // A new text has a new width, so the limit must be applied again afterwards.
    Label::setString(text);
    applyMaxWidth();
}

void CCLabelZDTTF::setFontSize(float size) {
    Label::setFontSize(size);
    applyMaxWidth();
}

void CCLabelZDTTF::setScaleX(float scale) {
    // Remembers the scale that the caller asked for, because the limit may reduce the actual one.
    m_fullScaleX = scale;
    Label::setScaleX(scale);
    applyMaxWidth();
}

void CCLabelZDTTF::setMaxWidth(float width) {
    // Restores the full scale first, because `applyMaxWidth` returns early for a width of 0 or
    // less. That is how such a width removes the limit.
    Label::setScaleX(m_fullScaleX);
    m_maxWidth = width;
    applyMaxWidth();
}

void CCLabelZDTTF::applyMaxWidth() {
    if (m_maxWidth <= 0) return;
    // Measures at full scale, so that a short text regains its normal width after a long one. With
    // a limit of 100, a scale of 1 and a measured width of 200, the scale becomes 0.5. The divisor
    // is above 0, since it exceeds a positive limit.
    Label::setScaleX(m_fullScaleX);
    const float drawn = getTextSize().width;
    if (drawn > m_maxWidth) Label::setScaleX(m_fullScaleX * m_maxWidth / drawn);
}

// `CCLabelZDBMFont`, the label in a bitmap font

CCLabelZDBMFont* CCLabelZDBMFont::create() { return create(""); }

CCLabelZDBMFont* CCLabelZDBMFont::create(const std::string& text, float size) {
    CCLabelZDBMFont* label = create(text, boldFont, -1, TextAlign::Left);
    label->setFontSize(size);
    return label;
}

CCLabelZDBMFont* CCLabelZDBMFont::create(const std::string& text, const std::string& fontFile, float width, TextAlign align) {
    auto* label = new CCLabelZDBMFont;
    label->autorelease();
    label->setFntFile(fontFile);
    label->setWidth(width);
    label->setAlignment(align);
    label->setString(text);
    return label;
}

// The font size is part of the real scale, so both scales are set again from the values the caller
// asked for.
void CCLabelZDBMFont::setFontSize(float size) {
    m_fontSize = size;
    setScaleX(m_logicalX);
    setScaleY(m_logicalY);
}

void CCLabelZDBMFont::setScale(float scale) {
    setScaleX(scale);
    setScaleY(scale);
}

void CCLabelZDBMFont::setScaleX(float scale) {
    m_logicalX = scale;
    // The caller's scale and the font size are multiplied: scale 2 at size 15 gives 2 × 15 / 30 =
    // 1. `m_logicalX` keeps the 2, so that a later change of size starts from it.
    BitmapLabel::setScaleX(scale * m_fontSize / paintedSize);
}

void CCLabelZDBMFont::setScaleY(float scale) {
    m_logicalY = scale;
    BitmapLabel::setScaleY(scale * m_fontSize / paintedSize);
}

// `CCLabelZD`, the standard label of all screens

void CCLabelZD::initFont() {
    std::string language = LocalController::shared()->getLanguageFileName();
    m_useBMFont = canBeSupportedWithBmpFont(language);
    m_useRichFont = canUseRich(language);
}

bool CCLabelZD::canBeSupportedWithBmpFont(const std::string& language) {
    // The codes are searched anywhere in the name, so a longer name that contains one also counts.
    // Languages without a match, such as "en" or "de", use the bitmap font.
    for (const char* code : {"zh_TW", "zh_CN", "zh-Hans", "ko", "ja", "ru", "th", "pt", "ar", "nl", "fr", "it", "pl", "tr"})
        if (language.find(code) != std::string::npos) return false;
    return true;
}

// Looks at the first two characters only. The result matters just where the bitmap font is ruled
// out, as it is for "ar".
bool CCLabelZD::canUseRich(const std::string& language) { return language.compare(0, 2, "ar") == 0; }

CCLabelZD* CCLabelZD::create() { return create("", 24); }

CCLabelZD* CCLabelZD::create(const std::string& text, float size) {
    CCLabelZD* label = create(text, boldFont, -1, TextAlign::Left);
    label->setFontSize(size);
    return label;
}

// The font name is ignored, because the language decides the font.
CCLabelZD* CCLabelZD::create(const std::string& text, const std::string&, float size) { return create(text, size); }

CCLabelZD* CCLabelZD::create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign) {
    CCLabelZD* label = create(text, size);
    label->setDimensions(dimensions);
    label->setHorizontalAlignment(align);
    label->setVerticalAlignment(verticalAlign);
    return label;
}

// Creates exactly one of the three inner labels; the other methods test these pointers to find out
// which. `fontFile` affects the bitmap label only, and the system label ignores `width`. For rich
// text, a negative `width` such as −1 becomes 0. The sizes 30 and 20 are starting values, which
// the overloads with a `size` replace.
CCLabelZD* CCLabelZD::create(const std::string& text, const std::string& fontFile, float width, TextAlign align) {
    auto* label = new CCLabelZD;
    label->autorelease();
    if (m_useBMFont)
        label->m_bitmap = label->hold(CCLabelZDBMFont::create(text, fontFile, width, align));
    else if (m_useRichFont)
        label->m_rich = label->hold(RichLabel::create(RichText::escaped(text), richFont, 20, Size(std::max(0.0f, width), 0)));
    else
        label->m_system = label->hold(CCLabelZDTTF::create(text, 30, {}, align, VerticalAlign::Center));
    label->setAlignment(align);
    return label;
}

// `m_label` and `m_text` point to the same object: one is used for scaling, the other for text and
// font size. As a child of the wrapper, the inner label stays alive with it.
template <class T>
T* CCLabelZD::hold(T* label) {
    m_label = label;
    m_text = label;
    label->setAnchorPoint(0.5f, 0.5f);
    setCascade(true);
    addChild(label);
    return label;
}

void CCLabelZD::setString(const std::string& text) {
    // Rich text is escaped, so that characters of its markup appear as typed. `getString` returns
    // the plain text again.
    m_text->setString(m_rich ? RichText::escaped(text) : text);
    applyMaxWidth();
}

std::string CCLabelZD::getString() const { return m_rich ? m_rich->getPlainText() : m_text->getString(); }

void CCLabelZD::setFontSize(float size) {
    m_text->setFontSize(size);
    applyMaxWidth();
}

float CCLabelZD::getFontSize() const {
    if (m_bitmap) return m_bitmap->getFontSize();
    return m_system ? m_system->getFontSize() : m_rich->getFontSize();
}

void CCLabelZD::setAlignment(TextAlign align) {
    if (m_bitmap) m_bitmap->setAlignment(align);
    if (m_system) m_system->setAlignment(align);
    if (m_rich) m_rich->setAlignment(align);
}

// Has an effect on rich text only. The system label keeps the vertical alignment from its
// creation.
void CCLabelZD::setVerticalAlignment(VerticalAlign align) {
    if (m_rich) m_rich->setVerticalAlignment(align);
}

void CCLabelZD::enableStroke(Color3 color, float size) {
    if (m_rich) m_rich->setOutline(color, size);
}

void CCLabelZD::setDimensions(Size dimensions) {
    if (m_bitmap) m_bitmap->setDimensions(dimensions);
    if (m_system) m_system->setDimensions(dimensions);
    if (m_rich) m_rich->setDimensions(dimensions);
    applyMaxWidth();
}

// The other two kinds of label keep their own fonts.
void CCLabelZD::setFntFile(const std::string& file) {
    if (m_bitmap) m_bitmap->setFntFile(file);
}

void CCLabelZD::setScale(float scale) {
    setScaleX(scale);
    setScaleY(scale);
}

void CCLabelZD::setScaleX(float scale) {
    m_fullScaleX = scale;
    // The scale goes to the inner label, not to the wrapper node itself.
    m_label->setScaleX(scale);
    applyMaxWidth();
}

void CCLabelZD::setMaxWidth(float width) {
    // As in `CCLabelZDTTF`, restoring the full scale first lets a width of 0 lift the limit.
    m_label->setScaleX(m_fullScaleX);
    m_maxWidth = width;
    applyMaxWidth();
}

void CCLabelZD::applyMaxWidth() {
    if (m_maxWidth <= 0) return;
    m_label->setScaleX(m_fullScaleX);
    const float drawn = getTextSize().width;
    if (drawn > m_maxWidth) m_label->setScaleX(m_fullScaleX * m_maxWidth / drawn);
}

// Shrinks once, for the present text. The reduced scale is stored as the full scale, so a shorter
// text set later stays narrow, unlike with `setMaxWidth`.
void CCLabelZD::setMaxScaleXByWidth(float width) {
    const float drawn = getTextSize().width;
    if (drawn > width) setScaleX(getScaleX() * width / drawn);
}

// Lowers the font size in steps of 1 until the text fits: 24, 23, 22 and so on. The search ends at
// 11, even if the text is still too large, and a starting size of 11 or less is kept.
void CCLabelZD::setFittingString(const std::string& text, float fontSize, Size room) {
    constexpr float smallest = 11;
    // A side of `room` that is 0 or less sets no limit. The half point of tolerance keeps rounding
    // from costing a font size.
    const auto fits = [this, room] {
        const Size size = getTextSize();
        return (room.width <= 0 || size.width <= room.width + 0.5f) && (room.height <= 0 || size.height <= room.height + 0.5f);
    };
    setString(text);
    setFontSize(fontSize);
    while (fontSize > smallest && !fits()) setFontSize(--fontSize);
}

}
