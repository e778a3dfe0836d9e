/*
 * Declares a button with a tick that taps show or hide.
 */
#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Check box. Unused in the game.
class CheckBox : public Node {
public:
    static CheckBox* create(bool selected = false, const std::string& background = "check_box.png");
    bool init(bool selected, const std::string& background);
    void setSelect(bool selected);
    // Reads the tick that init creates, so the box must be initialised first.
    bool isSelected() const { return m_tick->isVisible(); }
    // Restricts taps only: setSelect changes the state whatever this flag says.
    void setCanSelect(bool canSelect) { m_canSelect = canSelect; }
    void setBtnTouchPriority(int priority) { m_button->setTouchPriority(priority); }

private:
    using Node::init;
    void onBtnClick(Object* sender, ControlEvent event);

    CCSafeObject<Button> m_button;
    CCSafeObject<Sprite> m_tick;
    bool m_canSelect = true;
};

}
