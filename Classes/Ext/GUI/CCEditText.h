#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// A field for a longer text, which it can mask, and repeat on a bar above the keyboard.
///
/// A single line lies around the node's height; several lines hang from half their height below it.
class CCEditText : public Node, public TouchDelegate, public TextInputDelegate, public TextFieldDelegate, public KeypadDelegate {
public:
    static CCEditText* create(Size size, const std::string& background, bool multiLine = false, bool showsEditBar = false);
    bool init(Size size, const std::string& background, bool multiLine, bool showsEditBar);
    void onEnter() override;
    void onExit() override;
    /// The field keeps its size.
    void setScale(float) override { Node::setScale(1); }
    /// Takes it off the keyboard for good.
    void destory();

    /// Cut to the maximum length.
    void setString(const std::string& text);
    void setText(const std::string& text) { setString(text); }
    const std::string& getString() const { return m_text; }
    /// What is shown: stars for a password.
    std::string getText() const { return m_label->getString(); }
    void setMaxLength(int characters) { m_maxLength = characters; }
    /// From the next text on.
    void enablePasswordMode(bool masks) { m_masks = masks; }

    void setFontName(const std::string& font) { m_label->setFontName(font); }
    void setFontSize(float size) { m_label->setFontSize(size); }
    void setFontColor(Color3 color) { m_label->setColor(color); }
    void setHorizontalAlignment(TextAlign align);
    void setSingleLine(bool single);
    // Wishes for the device's keyboard, which has one form for all text fields
    void setInputMode(EditBox::InputMode) {}
    void setInputFlag(EditBox::InputFlag) {}
    void setReturnType(EditBox::ReturnType) {}

    /// Switching on opens the keyboard.
    void setEnabled(bool enabled);
    // Both are dropped when the field leaves the stage; only the second is run by the field itself
    void setFinishCallBack(Callback* callback) { m_finished = callback; }
    Callback* getFinishCallBack() const { return m_finished; }
    void setBeforeInputCallBack(Callback* callback) { m_beforeInput = callback; }
    Callback* getBeforeInputCallBack() const { return m_beforeInput; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void keyBackClicked() override { endEditing(); }
    void keyboardWillShow(const KeyboardInfo& info) override;
    void keyboardWillHide(const KeyboardInfo&) override { m_editBar->removeFromParent(); }
    bool onTextFieldDetachWithIME(TextField* field) override;
    bool onTextFieldInsertText(TextField* field, const std::string& text) override;
    bool onTextFieldDeleteBackward(TextField* field, const std::string& deleted) override;

private:
    using Node::init;
    void makeEditBar(bool visible);
    void beginEditing();
    void endEditing();

    CCSafeObject<NineSlice> m_background;
    CCSafeObject<Label> m_label, m_editBarLabel;
    CCSafeObject<TextField> m_keyboard;  // hidden; only connects the keyboard
    CCSafeObject<Node> m_editBar;
    CCSafeObject<Callback> m_finished, m_beforeInput;
    std::string m_text;
    Size m_size;
    int m_maxLength = -1;
    bool m_multiLine = false, m_masks = false, m_editing = false, m_enabled = true;
};

}
