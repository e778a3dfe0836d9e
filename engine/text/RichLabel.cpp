#include "engine/text/RichLabel.h"

namespace engine {

struct RichLabel::State {
    std::string text;
    TextStyle style;
};

RichLabel* RichLabel::create(const std::string& text, const std::string& font, float fontSize, Size dimensions) {
    RichLabel* label = initialised(new RichLabel);
    label->m_state->style.font = font;
    label->m_state->style.fontSize = fontSize;
    label->setDimensions(dimensions);
    label->setString(text);
    return label;
}
RichLabel::RichLabel() : m_state(new State) {}
RichLabel::~RichLabel() = default;
void RichLabel::setString(const std::string& text) { m_state->text = text; }
std::string RichLabel::getString() const { return m_state->text; }
std::string RichLabel::getPlainText() const { return m_state->text; }
void RichLabel::setDimensions(Size dimensions) { m_state->style.dimensions = dimensions; }
void RichLabel::setFontSize(float size) { m_state->style.fontSize = size; }
void RichLabel::setFontName(const std::string& font) { m_state->style.font = font; }
void RichLabel::setAlignment(TextAlign align) { m_state->style.align = align; }
void RichLabel::setOutline(Color3, float) {}
void RichLabel::setLinkTarget(int, Callback*) {}
void RichLabel::setLinkTarget(Callback*) {}
int RichLabel::getLinkCount() const { return 0; }
void RichLabel::setTouchPriority(int) {}
void RichLabel::onEnter() { Node::onEnter(); }
void RichLabel::onExit() { Node::onExit(); }
bool RichLabel::ccTouchBegan(Touch*) { return false; }
void RichLabel::ccTouchEnded(Touch*) {}
void RichLabel::ccTouchCancelled(Touch*) {}
void RichLabel::draw(Renderer&) {}

}
