/*
 * Builds the small widgets that several alliance screens use: text fields, pictures, a question
 * dialog and the font for power values. The functions keep no state, and what they create is added
 * to the holder that the caller passes.
 */
#include "Classes/view/popup/alliance/allianceWidgets.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace allianceWidgets {

// The holder owns the field; the returned pointer is for further setup, such as a delegate or a
// placeholder.
EditBox* addEditBox(Node* holder, Size size, const std::string& background, int maxLength, float fontSize, Color3 color) {
    EditBox* box = EditBox::create(size, CCLoadSprite::createScale9Sprite(background));
    box->setAnchorPoint(0.5f, 0.5f);
    box->setFontSize(fontSize);
    box->setFontColor(color);
    box->setMaxLength(maxLength);
    box->setInputFlag(EditBox::InputFlag::InitialCapsSentence);
    box->setReturnType(EditBox::ReturnType::Done);
    holder->addChild(box);
    return box;
}

EditBox* addDarkEditBox(Node* holder, Size size, const std::string& background, int maxLength, float fontSize) {
    constexpr Color3 ivory{255, 243, 214};
    return addEditBox(holder, size, background, maxLength, fontSize, ivory);
}

// Removes all children of the holder, so it must be a node that contains nothing but the picture.
// The returned sprite belongs to the holder.
Sprite* showPicture(Node* holder, const std::string& picture, float side) {
    Sprite* sprite = CCLoadSprite::createSprite(picture);
    // With a side of 0 the picture keeps its own size.
    if (side > 0) CCCommonUtils::setSpriteMaxSize(sprite, side, true);
    holder->removeAllChildren();
    holder->addChild(sprite);
    return sprite;
}

// Only agreement has a callback; the caller is not told through it when the player declines.
void confirm(const std::string& question, Callback* yes) { YesNoDialog::showVariableTitle(question, yes, lang(texts::ok)); }

// In other languages the label keeps the font it has.
void usePowerFont(CCLabelZD* label) {
    if (CCDevice::getLanguage() == "en") label->setFntFile("pve_fnt_title.fnt");
}

}

}
