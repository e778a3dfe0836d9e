#pragma once

#include <string>

#include "engine/control/Control.h"
#include "engine/control/TextInput.h"
#include "engine/scene/NineSlice.h"
#include "engine/text/Label.h"

namespace engine {

class EditBox;

/// Hears what happens in an edit box. `setText` reports nothing.
class EditBoxDelegate {
public:
    virtual ~EditBoxDelegate();
    virtual void editBoxEditingDidBegin(EditBox*) {}
    virtual void editBoxEditingDidEnd(EditBox*) {}
    /// At each key.
    virtual void editBoxTextChanged(EditBox*, const std::string& /*text*/) {}
    /// For the return key only.
    virtual void editBoxReturn(EditBox*) {}
};

/// A box to type a line into.
class EditBox : public Control, public TextInputDelegate {
public:
    enum class InputMode { Any, EmailAddress, Numeric, PhoneNumber, Url, Decimal, SingleLine };
    enum class InputFlag { Password, Sensitive, InitialCapsWord, InitialCapsSentence, InitialCapsAll, None };
    enum class ReturnType { Default, Done, Send, Search, Go };

    static EditBox* create(Size size, NineSlice* background);
    ~EditBox() override;
    bool init(Size size, NineSlice* background);
    void setDelegate(EditBoxDelegate* delegate) { m_delegate = delegate; }
    EditBoxDelegate* getDelegate() const { return m_delegate; }
    /// Never cut, never reported.
    void setText(const std::string& text);
    /// Follows live typing.
    std::string getText() const { return m_text; }
    void setFont(const std::string& font, float size);
    void setFontName(const std::string& font);
    void setFontSize(float size);
    void setFontColor(Color3 color);
    void setPlaceHolder(const std::string& text);
    std::string getPlaceHolder() const { return m_placeholder; }
    void setPlaceholderFont(const std::string& font, float size);
    void setPlaceholderFontSize(float size);
    void setPlaceholderFontColor(Color3 color);
    /// Characters that can be typed; 0 or less for any number.
    void setMaxLength(int characters) { m_maxLength = characters; }
    int getMaxLength() const { return m_maxLength; }
    void setInputMode(InputMode mode) { m_mode = mode; }
    void setInputFlag(InputFlag flag);
    void setReturnType(ReturnType type) { m_returnType = type; }
    void setTextAlignment(TextAlign align);
    /// Opens and closes the keyboard by code.
    void openKeyboard();
    void closeKeyboard();

    void setContentSizeOfBox(Size size);
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    bool canAttachWithIME() override { return true; }
    void didAttachWithIME() override;
    void didDetachWithIME() override;
    void insertText(const std::string& text) override;
    void deleteBackward() override;
    std::string getContentText() override { return m_text; }

private:
    void show();
    NineSlice* m_background = nullptr;
    Label* m_label = nullptr;
    Label* m_placeholderLabel = nullptr;
    EditBoxDelegate* m_delegate = nullptr;
    std::string m_text, m_placeholder;
    int m_maxLength = 0;
    InputMode m_mode = InputMode::Any;
    InputFlag m_flag = InputFlag::None;
    ReturnType m_returnType = ReturnType::Default;
};

}
