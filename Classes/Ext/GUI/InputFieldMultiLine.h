#pragma once

#include <climits>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// The field to type into: it wraps words, grows upwards by lines, and stays above the keyboard. Placed by its lower left corner.
///
/// Posts "msg_input_text_event" with the length after each change, "msg_input_add_line" with the height gained or lost, and
/// "InputFieldMultiLine.open" and ".close" when it lifts and lowers the popups.
class InputFieldMultiLine : public Node, public TextFieldDelegate, public TouchDelegate, public TextInputDelegate {
public:
    static InputFieldMultiLine* create(Size size, const std::string& background, int fontSize);
    bool init(Size size, const std::string& background, int fontSize);
    void onEnter() override;
    void onExit() override;

    // Text
    const std::string& getText() const { return m_text; }
    /// As if it were typed, with all limits and notifications.
    void setText(const std::string& text);
    /// Shows while the field is empty and idle.
    void setPlaceHolder(const std::string& text);
    /// Replaces the text at every touch that opens the field.
    void setDefaultText(const std::string& text) { m_defaultText = text; }
    const std::string& getDefaultText() const { return m_defaultText; }
    void setMaxChars(int characters) { m_maxChars = characters; }
    /// The limit also holds for the length in bytes.
    void setcalCharLen(bool countsBytes) { m_countsBytes = countsBytes; }
    bool getcalCharLen() const { return m_countsBytes; }
    void setOnlySingleLine(bool single) { m_onlySingleLine = single; }
    bool getOnlySingleLine() const { return m_onlySingleLine; }
    void setTestId(int id) { m_testId = id; }
    int getTestId() const { return m_testId; }

    // Look
    /// The lines that share the field's height at first; it never has fewer.
    void setLineNumber(int lines) { makeLines(lines, false); }
    void setLineNumberVerticalCenter(int lines) { makeLines(lines, true); }
    int getLineNumber() const { return static_cast<int>(m_labels.size()); }
    /// The lines that it may grow to.
    void setShowLineNum(int lines) { m_maxLines = lines; }
    void setFontColor(Color3 color);
    void setCursorVerticalCenterHeight(float y);
    void resize(Size size);
    /// An unknown picture changes nothing.
    void changeBG(const std::string& background);
    void setBgVisible(bool visible) { m_background->setVisible(visible); }
    void setEnabled(bool enabled);

    // Keyboard
    void openIME();
    void closeIME();
    bool getIsEditing() const { return m_editing; }
    /// The keyboard hides the lower part of the screen, and the upper part is lifted out of it.
    bool isLifting() const { return m_lifted; }
    /// Opening lifts the popups, or the scene, also where the keyboard does not tell its height.
    void setMoveFlag(bool moves) { m_moves = moves; }
    bool getMoveFlag() const { return m_moves; }
    /// By so much; −1 for nearly half the window.
    void setAddH(float height) { m_liftHeight = height; }
    bool onTextFieldDetachWithIME(TextField* field) override;
    bool onTextFieldInsertText(TextField* field, const std::string& text) override;
    bool onTextFieldDeleteBackward(TextField* field, const std::string& deleted) override;
    void keyboardWillShow(const KeyboardInfo& info) override;
    void keyboardWillHide(const KeyboardInfo& info) override;

    // Touches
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
    CCSafeObject<TextField> m_keyboard;         // hidden; only connects the keyboard
    std::vector<CCSafeObject<Label>> m_labels;  // from the bottom
    CCSafeObject<Sprite> m_cursor;
    Weak<Node> m_lifted;

    std::string m_text, m_placeholder, m_defaultText;
    // The text as it is wrapped; a line keeps the line feed that began it
    std::vector<std::string> m_finishedLines;
    std::string m_currentLine;

    Color3 m_color = BLACK;
    float m_fontSize = 0, m_liftHeight = -1;
    int m_minLines = 1, m_maxLines = 0, m_maxChars = INT_MAX, m_touchPriority = -1000, m_testId = 0;
    bool m_enabled = true, m_editing = false, m_moves = false, m_countsBytes = false, m_onlySingleLine = false;
    bool m_touchEnabled = true, m_swallows = false, m_centred = false, m_cursorFixed = false;
};

}
