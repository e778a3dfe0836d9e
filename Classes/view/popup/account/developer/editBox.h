#pragma once

#include <string>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/engine.h"

namespace game {

/// Creates a single-line text field for the testers' screens. A `maxLength` of 0 means no limit.
inline EditBox* createEditBox(Size size, const std::string& frame, int maxLength, Color3 color, float fontSize = 22) {
    EditBox* box = EditBox::create(size, CCLoadSprite::createScale9Sprite(frame));
    box->setMaxLength(maxLength);
    box->setFontColor(color);
    box->setFontSize(fontSize);
    box->setReturnType(EditBox::ReturnType::Done);
    return box;
}

}
