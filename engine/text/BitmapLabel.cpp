#include "engine/text/Label.h"

namespace engine {

struct BitmapFont::Letters {};
BitmapFont::BitmapFont() = default;
BitmapFont::~BitmapFont() = default;
BitmapFont* BitmapFont::load(const std::string&) { return nullptr; }
const BitmapFont::Letter* BitmapFont::letter(char32_t) const { return nullptr; }
float BitmapFont::kerning(char32_t, char32_t) const { return 0; }

BitmapLabel* BitmapLabel::create(const std::string& text, const std::string& fontFile, float width, TextAlign align) {
    BitmapLabel* label = initialised(new BitmapLabel);
    label->setWidth(width);
    label->setAlignment(align);
    label->setFntFile(fontFile);
    label->setString(text);
    return label;
}
BitmapLabel::BitmapLabel() { setAnchorPoint(Point(0.5f, 0.5f)); }
BitmapLabel::~BitmapLabel() = default;
void BitmapLabel::setString(const std::string& text) { m_text = text; }
void BitmapLabel::setFntFile(const std::string& file) { m_file = file; }
void BitmapLabel::setWidth(float width) { m_width = width; }
void BitmapLabel::setAlignment(TextAlign align) { m_align = align; }
void BitmapLabel::setLineBreakWithoutSpace(bool breaks) { m_breakAnywhere = breaks; }
void BitmapLabel::draw(Renderer&) {}

}
