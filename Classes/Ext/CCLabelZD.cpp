#include "Classes/Ext/CCLabelZD.h"

#include "Classes/Ext/LocalController.h"
#include "engine/text/RichLabel.h"

namespace game {

namespace {
constexpr const char* boldFont = "Arial_Bold.fnt";
constexpr float paintedSize = 30;
}

bool CCLabelZD::m_useBMFont = true;
bool CCLabelZD::m_useRichFont = false;

// System text

CCLabelZDTTF* CCLabelZDTTF::create() { return create("", 30, {}, TextAlign::Left, VerticalAlign::Top); }

CCLabelZDTTF* CCLabelZDTTF::create(const std::string& text, float size) { return create(text, size, {}, TextAlign::Left, VerticalAlign::Top); }

CCLabelZDTTF* CCLabelZDTTF::create(const std::string& text, const std::string& font, float size) {
    CCLabelZDTTF* label = create(text, size);
    label->setFontName(font);
    return label;
}

CCLabelZDTTF* CCLabelZDTTF::create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign) {
    auto* label = new CCLabelZDTTF;
    label->autorelease();
    label->setFontSize(size);
    label->setDimensions(dimensions);
    label->setHorizontalAlignment(align);
    label->Label::setVerticalAlignment(verticalAlign);
    label->setString(text);
    return label;
}

// Bitmap text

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
    BitmapLabel::setScaleX(scale * m_fontSize / paintedSize);
}

void CCLabelZDBMFont::setScaleY(float scale) {
    m_logicalY = scale;
    BitmapLabel::setScaleY(scale * m_fontSize / paintedSize);
}

// Rich text, which shapes scripts that run from right to left

class RichLabelZD : public RichLabel {
public:
    float fontSize = 20;
};

// The label of every screen

void CCLabelZD::initFont() {
    std::string language = LocalController::shared()->getLanguageFileName();
    m_useBMFont = canBeSupportedWithBmpFont(language);
    m_useRichFont = canUseRich(language);
}

bool CCLabelZD::canBeSupportedWithBmpFont(const std::string& language) {
    for (const char* code : {"zh_TW", "zh_CN", "zh-Hans", "ko", "ja", "ru", "th", "pt", "ar", "nl", "fr", "it", "pl", "tr"})
        if (language.find(code) != std::string::npos) return false;
    return true;
}

bool CCLabelZD::canUseRich(const std::string& language) { return language.compare(0, 2, "ar") == 0; }

CCLabelZD* CCLabelZD::create() { return create("", 24); }

CCLabelZD* CCLabelZD::create(const std::string& text, float size) {
    CCLabelZD* label = create(text, boldFont, -1, TextAlign::Left);
    label->setFontSize(size);
    return label;
}

CCLabelZD* CCLabelZD::create(const std::string& text, const std::string&, float size) { return create(text, size); }

CCLabelZD* CCLabelZD::create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign) {
    CCLabelZD* label = create(text, size);
    label->setDimensions(dimensions);
    label->setHorizontalAlignment(align);
    label->setVerticalAlignment(verticalAlign);
    return label;
}

CCLabelZD* CCLabelZD::create(const std::string& text, const std::string& fontFile, float width, TextAlign align) {
    auto* label = new CCLabelZD;
    label->autorelease();
    Node* inner;
    if (m_useBMFont) {
        inner = label->m_bitmap = CCLabelZDBMFont::create(text, fontFile, width, align);
    } else if (m_useRichFont) {
        label->m_rich = new RichLabelZD;
        label->m_rich->autorelease();
        label->m_rich->setDimensions(Size(std::max(0.0f, width), 0));
        label->m_rich->RichLabel::setAlignment(align);
        label->m_rich->setString(text);
        inner = label->m_rich;
    } else {
        inner = label->m_system = CCLabelZDTTF::create(text, 30, {}, align, VerticalAlign::Center);
    }
    inner->setAnchorPoint(0.5f, 0.5f);
    label->setCascade(true);
    label->addChild(inner);
    return label;
}

Node* CCLabelZD::getFontControl() const {
    if (m_bitmap) return m_bitmap;
    return m_system ? static_cast<Node*>(m_system) : m_rich;
}

void CCLabelZD::setString(const std::string& text) {
    if (m_bitmap) m_bitmap->setString(text);
    else if (m_system) m_system->setString(text);
    else m_rich->setString(text);
}

std::string CCLabelZD::getString() const {
    if (m_bitmap) return m_bitmap->getString();
    return m_system ? m_system->getString() : m_rich->getString();
}

Size CCLabelZD::getTextSize() const { return boundingBox().size; }

void CCLabelZD::setFontSize(float size) {
    if (m_bitmap) m_bitmap->setFontSize(size);
    else if (m_system) m_system->setFontSize(size);
    else {
        m_rich->fontSize = size;
        m_rich->setFontSize(size);
    }
}

float CCLabelZD::getFontSize() const {
    if (m_bitmap) return m_bitmap->getFontSize();
    return m_system ? m_system->getFontSize() : m_rich->fontSize;
}

void CCLabelZD::setColor(Color3 color) { getFontControl()->setColor(color); }
Color3 CCLabelZD::getColor() const { return getFontControl()->getColor(); }
void CCLabelZD::setOpacity(int opacity) { getFontControl()->setOpacity(opacity); }
int CCLabelZD::getOpacity() const { return getFontControl()->getOpacity(); }

void CCLabelZD::setAlignment(TextAlign align) {
    if (m_bitmap) m_bitmap->setAlignment(align);
    else if (m_system) m_system->setHorizontalAlignment(align);
    else m_rich->RichLabel::setAlignment(align);
}

void CCLabelZD::setVerticalAlignment(VerticalAlign align) {
    if (m_system) m_system->setVerticalAlignment(align);
}

void CCLabelZD::setDimensions(Size dimensions) {
    if (m_bitmap) m_bitmap->setDimensions(dimensions);
    else if (m_system) m_system->setDimensions(dimensions);
    else m_rich->setDimensions(dimensions);
}

void CCLabelZD::enableStroke(Color3 color, float size) {
    if (m_rich) m_rich->setOutline(color, size);
}

void CCLabelZD::setFntFile(const std::string& file) {
    if (m_bitmap) m_bitmap->setFntFile(file);
}

void CCLabelZD::setAnchorPoint(Point anchor) { getFontControl()->setAnchorPoint(anchor); }
void CCLabelZD::setScale(float scale) { getFontControl()->setScale(scale); }
void CCLabelZD::setScaleX(float scale) { getFontControl()->setScaleX(scale); }
void CCLabelZD::setScaleY(float scale) { getFontControl()->setScaleY(scale); }
float CCLabelZD::getScale() const { return getFontControl()->getScale(); }
float CCLabelZD::getScaleX() const { return getFontControl()->getScaleX(); }
float CCLabelZD::getScaleY() const { return getFontControl()->getScaleY(); }
float CCLabelZD::getOriginScaleX() const { return m_bitmap ? m_bitmap->getOriginScaleX() : getScaleX(); }
float CCLabelZD::getOriginScaleY() const { return m_bitmap ? m_bitmap->getOriginScaleY() : getScaleY(); }
Size CCLabelZD::getContentSize() const { return getFontControl()->getContentSize(); }
Rect CCLabelZD::boundingBox() const { return getFontControl()->boundingBox(); }

void CCLabelZD::setMaxScaleXByWidth(float width) {
    float own = getContentSize().width;
    if (own > width) setScaleX(width / own);
}

}
