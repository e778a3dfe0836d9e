/*
 * Draws a button with a tick on top, whose visibility is the only record of the selected state. A
 * tap reaches onBtnClick, which flips the state through setSelect, and this posts a notification.
 * init sets the tick directly, so creation posts nothing.
 */
#include "Classes/Ext/GUI/CheckBox.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

CheckBox* CheckBox::create(bool selected, const std::string& background) { return initialised(new CheckBox, selected, background); }

bool CheckBox::init(bool selected, const std::string& background) {
    NineSlice* box = CCLoadSprite::createScale9Sprite(background);
    const float side = box->getContentSize().width;
    m_button = Button::create(box);
    m_button->setAdjustBackgroundImage(false);
    m_button->addTarget(this, &CheckBox::onBtnClick, ControlEventTouchUpInside);
    addChild(m_button);
    m_tick = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite("green_yes.png"), side);
    m_tick->setVisible(selected);
    addChild(m_tick);
    return true;
}

void CheckBox::setSelect(bool selected) {
    m_tick->setVisible(selected);
    post(selected ? "checkBoxSelect" : "checkBoxUnselect", this);
}

void CheckBox::onBtnClick(Object*, ControlEvent) {
    // With m_canSelect false, a ticked box can still be cleared, but not ticked again.
    if (m_canSelect || isSelected()) setSelect(!isSelected());
}

}
