/*
 * Draws a number over a green image; init adds the label after the image and sets the first count
 * through setCount, as later changes do.
 */
#include "Classes/Ext/GUI/NoteCountLayer.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/app/ViewTable.h"

namespace game {

namespace {
constexpr float fontSize = 18;
const EnterView<NoteCountLayer> s_entry("NoteCountLayer", [] { return NoteCountLayer::create(7); });
}

NoteCountLayer* NoteCountLayer::create(int count) { return initialised(new NoteCountLayer, count); }

bool NoteCountLayer::init(int count) {
    if (!Node::init()) return false;
    addChild(CCLoadSprite::createSprite("info_green.png"));
    m_label = CCLabelZD::create("", fontSize);
    addChild(m_label);
    setCount(count);
    return true;
}

void NoteCountLayer::setCount(int count) {
    m_label->setString(std::to_string(count));
    // Zero and negative counts both hide the badge.
    setVisible(count > 0);
}

}
