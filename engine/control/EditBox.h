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

/// Receives the events of an edit box. `setText` causes none.
class EditBoxDelegate {
public:
    virtual ~EditBoxDelegate();
    virtual void editBoxEditingDidBegin(EditBox*) {}
    virtual void editBoxEditingDidEnd(EditBox*) {}
    /// Called after each change that the user makes with the keyboard.
    virtual void editBoxTextChanged(EditBox*, const std::string& /*text*/) {}
    /// Called when the return key has closed the keyboard. Other ways to close the keyboard do not call this.
    virtual void editBoxReturn(EditBox*) {}
};

/// Input field for one line. A tap opens the keyboard and a tap elsewhere closes it. While the keyboard is open, the scene is moved up so
/// that the field stays visible.
class EditBox : public Control, public TextInputDelegate {
public:
    /// Selects which characters can be typed.
    enum class InputMode { Any, EmailAddress, Numeric, PhoneNumber, Url, Decimal, SingleLine };
    /// `Password` shows stars, and `InitialCapsAll` turns all letters into capitals. The other flags have no effect.
    enum class InputFlag { Password, Sensitive, InitialCapsWord, InitialCapsSentence, InitialCapsAll, None };
    enum class ReturnType { Default, Done, Send, Search, Go };

    static EditBox* create(Size size, NineSlice* background);
    EditBox();
    ~EditBox() override;
    virtual bool init(Size size, NineSlice* background);
    void setDelegate(EditBoxDelegate* delegate) { m_delegate = delegate; }
    /// Sets the text without limiting its length and without calling the delegate.
    void setText(const std::string& text);
    /// Returns the current text, also while the user is typing.
    std::string getText() const { return m_text; }
    void setFontName(const std::string& font);
    void setFontSize(float size);
    void setFontColor(Color3 color);
    void setPlaceHolder(const std::string& text);
    void setPlaceholderFontSize(float size);
    void setPlaceholderFontColor(Color3 color);
    /// Sets the length up to which the user can type; 0 or less for no limit.
    void setMaxLength(int characters) { m_maxLength = characters; }
    int getMaxLength() const { return m_maxLength; }
    void setInputMode(InputMode mode) { m_mode = mode; }
    void setInputFlag(InputFlag flag);
    /// Has no effect: the return key of the keyboard always looks the same.
    void setReturnType(ReturnType) {}
    void setTextAlignment(TextAlign align);
    void openKeyboard() { attachWithIME(); }
    void closeKeyboard() { detachWithIME(); }

    /// Sets the size of the edit box and of its background.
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
