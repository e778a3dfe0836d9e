/*
 * Shows a text that moves and fades, and removes itself at the end. The label is made with the
 * first text that is set, so setColor() has an effect only after that. Set the type before
 * startAnimation(), which reads it once.
 */
#include "Classes/view/guiExt/CCFloatingText.h"

#include "Classes/Ext/CCLabelZD.h"

namespace game {

namespace {
struct Motion {
    float wait, fade, move;
    Point way;
    bool bordered, grows;
};
// In the order of `FloatingTypeEnum`, whose value is the index: `RiseAndGrow` is 1, the row that
// grows.
const Motion s_motions[] = {{0.5f, 0.8f, 0.5f, {0, 30}, false, false},
                            {0.5f, 0.8f, 0.5f, {0, 30}, false, true},
                            {0.3f, 0.3f, 0.6f, {0, 30}, true, false},
                            {0.3f, 0.3f, 0.6f, {0, -30}, false, false},
                            {0.3f, 0.3f, 0.6f, {0, -30}, true, false}};
}

CCFloatingText* CCFloatingText::create(const std::string& text, int fontSize) {
    CCFloatingText* floating = initialised(new CCFloatingText);
    floating->m_fontSize = fontSize;
    if (!text.empty()) floating->initWithString(text);
    return floating;
}

void CCFloatingText::initWithString(const std::string& text) {
    if (!m_label) {
        m_label = CCLabelZD::create(text, static_cast<float>(m_fontSize));
        m_label->setColor(RED);
        addChild(m_label, 1);
    }
    m_label->setString(text);
}

void CCFloatingText::setColor(Color3 color) {
    if (m_label) m_label->setColor(color);
}

void CCFloatingText::startAnimation() {
    const auto type = static_cast<std::size_t>(m_type);
    const Motion& motion = s_motions[type < std::size(s_motions) ? type : 0];
    if (motion.bordered && m_label) m_label->setFntFile("Arial_Bold_Border.fnt");
    Action* growth = motion.grows ? ScaleTo::create(motion.move, 1.8f) : nullptr;
    runAction(Spawn::create(MoveBy::create(motion.move, motion.way), growth));
    // Runs alongside the move. In row 0, the text moves for 0.5 seconds, then fades for 0.8, and
    // is removed after 1.3.
    runAction(Sequence::create(DelayTime::create(motion.wait), FadeOut::create(motion.fade), RemoveSelf::create()));
}

}
