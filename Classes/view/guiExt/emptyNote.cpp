/*
 * Keeps at most one centred note in an area, found again by its tag.
 */
#include "Classes/view/guiExt/emptyNote.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/engine.h"

namespace game {

void showEmptyNote(Node* area, const std::string& text) {
    constexpr int tag = 5100;
    constexpr float fontSize = 24, margin = 40;
    constexpr Color3 colour{153, 122, 83};
    // Removing the old note first makes repeated calls replace the text instead of stacking
    // labels.
    area->removeChildByTag(tag);
    if (text.empty()) return;
    const Size room = area->getContentSize();
    CCLabelZD* note = CCLabelZD::create(text, fontSize, {room.width - 2 * margin, 0}, TextAlign::Center, VerticalAlign::Center);
    note->setColor(colour);
    note->setPosition(room.width / 2, room.height / 2);
    area->addChild(note, 0, tag);
}

}
