#pragma once

#include <string>

#include "engine/base/Listener.h"
#include "engine/control/TextInput.h"
#include "engine/text/Label.h"

namespace engine {

class TextField;

/// Delegate that can refuse changes of a text field. Each function is called before the change, and returns true to refuse it.
class TextFieldDelegate {
public:
    virtual ~TextFieldDelegate();
    virtual bool onTextFieldAttachWithIME(TextField*) { return false; }
    virtual bool onTextFieldDetachWithIME(TextField*) { return false; }
    /// Called before text is inserted. `text` may be a whole pasted text. "\n" is the return key, which closes the keyboard unless the
    /// delegate refuses it.
    virtual bool onTextFieldInsertText(TextField*, const std::string& /*text*/) { return false; }
    virtual bool onTextFieldDeleteBackward(TextField*, const std::string& /*deleted*/) { return false; }
};

/// Single line of text for keyboard input; shows a placeholder while it is empty.
class TextField : public Label, public TextInputDelegate {
public:
    static TextField* create(const std::string& placeholder, const std::string& font, float fontSize);
    static TextField* create(const std::string& placeholder, Size dimensions, TextAlign align, const std::string& font, float fontSize);
    void onExit() override;
    void setDelegate(TextFieldDelegate* delegate) { m_delegate = delegate; }
    void setString(const std::string& text) override;
    std::string getString() const override { return m_input; }
    /// Returns the number of characters, not bytes.
    int getCharCount() const;
    void setPlaceHolder(const std::string& text);
    void setColorSpaceHolder(Color3 color);
    void setColor(Color3 color) override;
    void setSecureTextEntry(bool secure);

    bool attachWithIME() override { return TextInputDelegate::attachWithIME(); }
    bool detachWithIME() override { return TextInputDelegate::detachWithIME(); }
    bool canAttachWithIME() override;
    bool canDetachWithIME() override;
    void insertText(const std::string& text) override;
    void deleteBackward() override;

private:
    void show();
    bool isRefused(bool (TextFieldDelegate::*question)(TextField*));
    Listener<TextFieldDelegate> m_delegate;
    std::string m_input, m_placeholder;
    Color3 m_textColor{255, 255, 255}, m_placeholderColor{127, 127, 127};
    bool m_secure = false;
};

}
