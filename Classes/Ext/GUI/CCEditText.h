#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Text field for one or several lines. It can mask its text as a password, and can repeat the text in a bar above the keyboard.
///
/// The node's position is the middle of a single-line field's left edge. A multi-line field is lower: its upper edge is half the given
/// height below the node's position.
class CCEditText : public Node, public TouchDelegate, public TextInputDelegate, public TextFieldDelegate, public KeypadDelegate {
public:
    static CCEditText* create(Size size, const std::string& background, bool multiLine = false, bool showsEditBar = false);
    bool init(Size size, const std::string& background, bool multiLine, bool showsEditBar);
    void onEnter() override;
    void onExit() override;
    /// Ignores the given scale, because the field always keeps its size.
    void setScale(float) override { Node::setScale(1); }
    /// Closes the keyboard. The field cannot be edited afterwards.
    void destory();

    /// Sets the text. A text that exceeds the maximum length is cut off.
    void setString(const std::string& text);
    void setText(const std::string& text) { setString(text); }
    const std::string& getString() const { return m_text; }
    /// Returns the text as it is shown: asterisks for a password.
    std::string getText() const { return m_label->getString(); }
    void setMaxLength(int characters) { m_maxLength = characters; }
    /// Sets whether the text is masked as a password. This affects the shown text only from its next change on.
    void enablePasswordMode(bool masks) { m_masks = masks; }

    void setFontName(const std::string& font) { m_label->setFontName(font); }
    void setFontSize(float size) { m_label->setFontSize(size); }
    void setFontColor(Color3 color) { m_label->setColor(color); }
    void setHorizontalAlignment(TextAlign align);
    void setSingleLine(bool single);
    // These functions do nothing, because all text fields use the same kind of keyboard
    void setInputMode(EditBox::InputMode) {}
    void setInputFlag(EditBox::InputFlag) {}
    void setReturnType(EditBox::ReturnType) {}

    /// Sets whether the player can edit the text. On stage, true also opens the keyboard.
    void setEnabled(bool enabled);
    // `BeforeInputCallBack` runs when the player begins to edit the text. `FinishCallBack` never runs. Both are released in `onExit`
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
    CCSafeObject<TextField> m_keyboard;  // an invisible text field that receives the keyboard's input
    CCSafeObject<Node> m_editBar;
    CCSafeObject<Callback> m_finished, m_beforeInput;
    std::string m_text;
    Size m_size;
    int m_maxLength = -1;
    bool m_multiLine = false, m_masks = false, m_editing = false, m_enabled = true;
};

}
