#pragma once

#include <climits>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Text field that wraps words and grows upwards by whole lines. To stay above the keyboard, it moves the pages up or, if no popup is open,
/// the whole scene, but no dialogs. The node's position is its lower left corner.
///
/// The field posts these notifications: "msg_input_text_event" with the text's length after each change; "msg_input_add_line" with the
/// change in height when the number of lines changes; "InputFieldMultiLine.open" when it moves the pages up, and
/// "InputFieldMultiLine.close" when it moves them down again.
class InputFieldMultiLine : public Node, public TextFieldDelegate, public TouchDelegate, public TextInputDelegate {
public:
    static InputFieldMultiLine* create(Size size, const std::string& background, int fontSize);
    bool init(Size size, const std::string& background, int fontSize);
    void onEnter() override;
    void onExit() override;

    // Functions for the text and its limits
    const std::string& getText() const { return m_text; }
    /// Replaces the text as if the player had typed the new one: all limits apply, and the notifications are posted.
    void setText(const std::string& text);
    /// Replaces the text by one that the player has typed earlier. Keeps it whole, even if it is longer than `setMaxChars` allows.
    void restoreText(const std::string& text);
    /// Sets the text that is shown while the field is empty and not being edited.
    void setPlaceHolder(const std::string& text);
    /// Sets a text that replaces the field's text each time the player touches the field.
    void setDefaultText(const std::string& text) { m_defaultText = text; }
    const std::string& getDefaultText() const { return m_defaultText; }
    void setMaxChars(int characters) { m_maxChars = characters; }
    /// Sets what `setMaxChars` limits: the number of bytes if true, the number of characters if false.
    void setcalCharLen(bool countsBytes) { m_countsBytes = countsBytes; }
    bool getcalCharLen() const { return m_countsBytes; }
    void setOnlySingleLine(bool single) { m_onlySingleLine = single; }
    bool getOnlySingleLine() const { return m_onlySingleLine; }
    void setTestId(int id) { m_testId = id; }
    int getTestId() const { return m_testId; }

    // Functions for the field's look
    /// Sets the initial number of lines, which share the field's height. The field never has fewer lines.
    void setLineNumber(int lines) { makeLines(lines, false); }
    void setLineNumberVerticalCenter(int lines) { makeLines(lines, true); }
    int getLineNumber() const { return static_cast<int>(m_labels.size()); }
    /// Sets the number of lines up to which the field grows.
    void setShowLineNum(int lines) { m_maxLines = lines; }
    void setFontColor(Color3 color);
    void setCursorVerticalCenterHeight(float y);
    void resize(Size size);
    /// Changes the background image. Does nothing if the image is missing.
    void changeBG(const std::string& background);
    void setBgVisible(bool visible) { m_background->setVisible(visible); }
    void setEnabled(bool enabled);

    // Functions for the keyboard
    /// Does nothing while a dialog or another page covers the field.
    void openIME();
    void closeIME();
    /// Sets the button that the return key presses on a desktop. With Shift, on phones or without a button, the key begins a new line.
    void setSendButton(Button* button) { m_sendButton = button; }
    /// Presses the send button if a tap could press it and the text is not blank. Returns false if the field has no such button.
    bool pressSendButton() const;
    bool getIsEditing() const { return m_editing; }
    /// Returns true while the field has moved the pages or the scene up.
    bool isLifting() const { return m_lifted; }
    /// If true, opening the field moves the pages or the scene up by the height set with `setAddH`, for devices that do not report their
    /// keyboard's height.
    void setMoveFlag(bool moves) { m_moves = moves; }
    bool getMoveFlag() const { return m_moves; }
    /// Sets the height in points by which the pages or the scene move up, see `setMoveFlag`. −1 means nearly half the window's height.
    void setAddH(float height) { m_liftHeight = height; }
    bool onTextFieldDetachWithIME(TextField* field) override;
    bool onTextFieldInsertText(TextField* field, const std::string& text) override;
    bool onTextFieldDeleteBackward(TextField* field, const std::string& deleted) override;
    void keyboardWillShow(const KeyboardInfo& info) override;
    void keyboardWillHide(const KeyboardInfo& info) override;

    // Functions for touches
    void setTouchEnabled(bool enabled);
    void addTargetedDelegate() { setTouchEnabled(true); }
    void setTouchPriority(int priority);
    int getTouchPriority() const { return m_touchPriority; }
    void setSwallowsTouches(bool swallows);
    bool ccTouchBegan(Touch* touch) override;

private:
    using Node::init;
    void listen();
    void lift(float height);
    void lower();

    bool hasRoomFor(const std::string& character) const;
    bool fits(const std::string& line) const;
    void insertOneChar(const std::string& character);
    void takeBackLine();
    void tellLength();

    void makeLines(int lines, bool centred);
    void addLabel();
    void changeLines(int by);
    void refresh();
    void placeCursor(const Label* line, bool isLowest);

    CCSafeObject<NineSlice> m_background;
    CCSafeObject<TextField> m_keyboard;         // an invisible text field that receives the keyboard's input
    std::vector<CCSafeObject<Label>> m_labels;  // one for each visible line, from the lowest to the highest
    CCSafeObject<Sprite> m_cursor;
    Weak<Node> m_lifted;
    Weak<Button> m_sendButton;

    std::string m_text, m_placeholder, m_defaultText;
    // The lines of the text as they are shown. The player writes in `m_currentLine`, the last line; `m_finishedLines` are the lines above
    // it. If a line begins after a line feed, the line feed is its first character
    std::vector<std::string> m_finishedLines;
    std::string m_currentLine;

    Color3 m_color = BLACK;
    float m_fontSize = 0, m_liftHeight = -1;
    int m_minLines = 1, m_maxLines = 0, m_maxChars = INT_MAX, m_touchPriority = -1000, m_testId = 0;
    bool m_enabled = true, m_editing = false, m_moves = false, m_countsBytes = false, m_onlySingleLine = false;
    bool m_touchEnabled = true, m_swallows = false, m_centred = false, m_cursorFixed = false;
};

}
