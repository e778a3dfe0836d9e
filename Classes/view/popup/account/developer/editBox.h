#pragma once

#include <string>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/engine.h"

namespace game {

/// A box for one line, as the testers' screens have them. A length of 0 is free.
inline EditBox* createEditBox(Size size, const std::string& frame, int maxLength, Color3 color, float fontSize = 22) {
    EditBox* box = EditBox::create(size, CCLoadSprite::createScale9Sprite(frame));
    box->setMaxLength(maxLength);
    box->setFontColor(color);
    box->setFontSize(fontSize);
    box->setReturnType(EditBox::ReturnType::Done);
    return box;
}

}
