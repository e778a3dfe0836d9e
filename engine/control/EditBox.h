#pragma once

#include <memory>
#include <string>

#include "engine/base/Listener.h"
#include "engine/control/Control.h"
#include "engine/control/TextInput.h"
#include "engine/scene/NineSlice.h"
#include "engine/text/Label.h"

namespace engine {

class ClipNode;
class ColorLayer;
class EditBox;

/// Hears what happens in an edit box. `setText` reports nothing.
class EditBoxDelegate {
public:
    virtual ~EditBoxDelegate();
    virtual void editBoxEditingDidBegin(EditBox*) {}
    virtual void editBoxEditingDidEnd(EditBox*) {}
    /// At each key.
    virtual void editBoxTextChanged(EditBox*, const std::string& /*text*/) {}
    /// For the return key only; the keyboard closes first.
    virtual void editBoxReturn(EditBox*) {}
};

/// A box to type a line into. A tap opens the keyboard, a tap elsewhere closes it; while it is open, the box stays above it.
class EditBox : public Control, public TextInputDelegate {
public:
    /// What can be typed, and which keyboard the device should show.
    enum class InputMode { Any, EmailAddress, Numeric, PhoneNumber, Url, Decimal, SingleLine };
    /// Passwords show as stars, and `InitialCapsAll` turns all letters to capitals; the others advise the device's keyboard.
    enum class InputFlag { Password, Sensitive, InitialCapsWord, InitialCapsSentence, InitialCapsAll, None };
    enum class ReturnType { Default, Done, Send, Search, Go };

    static EditBox* create(Size size, NineSlice* background);
    EditBox();
    ~EditBox() override;
    virtual bool init(Size size, NineSlice* background);
    void setDelegate(EditBoxDelegate* delegate) { m_delegate = delegate; }
    /// Never cut, never reported.
    void setText(const std::string& text);
    /// Follows live typing.
    std::string getText() const { return m_text; }
    void setFontName(const std::string& font);
    void setFontSize(float size);
    void setFontColor(Color3 color);
    void setPlaceHolder(const std::string& text);
    void setPlaceholderFontSize(float size);
    void setPlaceholderFontColor(Color3 color);
    /// Characters that can be typed; 0 or less for any number.
    void setMaxLength(int characters) { m_maxLength = characters; }
    int getMaxLength() const { return m_maxLength; }
    void setInputMode(InputMode mode) { m_mode = mode; }
    void setInputFlag(InputFlag flag);
    /// A wish for the device's keyboard, whose return key has one form for all.
    void setReturnType(ReturnType) {}
    void setTextAlignment(TextAlign align);
    /// Opens and closes the keyboard by code.
    void openKeyboard() { attachWithIME(); }
    void closeKeyboard() { detachWithIME(); }

    /// The background follows.
    void setContentSize(Size size) override;
    using Node::setContentSize;
    void setEnabled(bool enabled) override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    bool canAttachWithIME() override { return isEnabled(); }
    void didAttachWithIME() override;
    void didDetachWithIME() override;
    void insertText(const std::string& text) override;
    void deleteBackward() override;
    void keyboardWillShow(const KeyboardInfo& info) override;
    void keyboardWillHide(const KeyboardInfo& info) override;

private:
    struct OutsideTouch;
    std::string accepted(const std::string& typed) const;
    void typed();
    void lower();
    void show();
    void blink(float seconds);

    NineSlice* m_background = nullptr;
    ClipNode* m_window = nullptr;
    Label* m_label = nullptr;
    Label* m_placeholder = nullptr;
    ColorLayer* m_cursor = nullptr;
    std::unique_ptr<OutsideTouch> m_outside;
    Listener<EditBoxDelegate> m_delegate;
    std::string m_text;
    int m_maxLength = 0;
    float m_lift = 0;
    TextAlign m_align = TextAlign::Left;
    InputMode m_mode = InputMode::Any;
    InputFlag m_flag = InputFlag::None;
};

}
