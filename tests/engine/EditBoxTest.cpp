/*
 * Drives text input as a user would: a tap or `attachWithIME` attaches a field to the shared
 * `TextInput`, and typed text and deletions go through that object. The delegates record their
 * calls as strings, so one comparison checks which calls came and in what order. The first fixture
 * covers `EditBox` with its modes, limits and the scene that moves above the keyboard; the second
 * covers `TextField`, whose delegate can refuse characters or the closing of the keyboard. The
 * keyboard object outlives each test, so a pretended height has to be set back to 0.
 */
#include "engine/control/EditBox.h"

#include "engine/control/TextField.h"
#include "engine/picture/Texture.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace engine {

namespace {

/// Edit box delegate that records its calls, and can change the text in reply.
class Writer : public Node, public EditBoxDelegate {
public:
    void editBoxEditingDidBegin(EditBox*) override { heard.push_back("begin"); }
    void editBoxEditingDidEnd(EditBox*) override { heard.push_back("end"); }
    void editBoxTextChanged(EditBox* box, const std::string& text) override {
        heard.push_back(text);
        // Calls back into the box while it is still reporting, which the box has to cope with. The
        // text is recorded first, so `heard` holds what was typed and not the answer.
        if (answer) box->setText(answer(text));
    }
    void editBoxReturn(EditBox*) override { heard.push_back("return"); }
    std::vector<std::string> heard;
    std::function<std::string(const std::string&)> answer;
};

using Lines = std::vector<std::string>;

}

class EditBoxes : public Stage {
protected:
    EditBoxes() {
        m_box->setDelegate(m_writer.get());
        m_box->setPosition(300, 400);
        scene()->addChild(m_box);
    }
    // In the destructor, so that the height is reset even when a test stops early.
    ~EditBoxes() override { m_keys->setPretendedHeight(0); }
    void type(const std::string& text) { m_keys->insertText(text); }

    TextInput* m_keys = TextInput::shared();
    Ref<Writer> m_writer = adopt(new Writer);
    EditBox* m_box = EditBox::create(Size(200, 40), NineSlice::createWithSpriteFrame(FrameCache::shared()->whiteFrame()));
};

TEST_F(EditBoxes, TapsOpenAndCloseTheKeyboard) {
    // Nothing is attached yet, so this text must vanish; it appears neither in the box nor in the
    // calls.
    type("lost");
    tap(m_box);
    type("Яш");
    type("城");
    // The last character takes three bytes in UTF-8, and all of them must go at once.
    m_keys->deleteBackward();
    EXPECT_EQ(m_box->getText(), "Яш") << "a whole character must be deleted";
    tap({10, 10});
    type("lost");
    EXPECT_EQ(m_writer->heard, (Lines{"begin", "Яш", "Яш城", "Яш", "end"})) << "closing the keyboard must not report the return key";
    m_box->setEnabled(false);
    tap(m_box);
    EXPECT_EQ(m_keys->getAttached(), nullptr);
}

TEST_F(EditBoxes, OnlyTheReturnKeyReportsReturn) {
    tap(m_box);
    // A line break within longer text, such as pasted text, becomes a space. Only a line break on
    // its own counts as the return key, which ends editing before it reports the return.
    type("two\nlines");
    type("\n");
    EXPECT_EQ(m_writer->heard, (Lines{"begin", "two lines", "end", "return"}));
}

TEST_F(EditBoxes, SetTextNeitherLimitsNorReportsTheText) {
    m_box->setMaxLength(3);
    m_box->setText("a long name");
    EXPECT_EQ(m_box->getText(), "a long name");
    tap(m_box);
    // The text already exceeds the limit of 3, so the new character is dropped without a report.
    // Deleting still works and removes just one character, though the text stays too long.
    type("x");
    m_keys->deleteBackward();
    EXPECT_EQ(m_writer->heard, (Lines{"begin", "a long nam"}));
    // The delegate may change the text while it is typed, for example to group digits.
    m_box->setText("");
    m_box->setMaxLength(12);
    m_writer->answer = [](const std::string& text) { return text == "1234" ? "1,234" : text; };
    type("1234");
    EXPECT_EQ(m_box->getText(), "1,234");
    // Begin, the deletion and "1234": the delegate's own `setText` caused no further report.
    EXPECT_EQ(m_writer->heard.size(), 3u);
}

TEST_F(EditBoxes, TypedTextFitsModeAndLength) {
    struct Case {
        EditBox::InputMode mode;
        EditBox::InputFlag flag;
        int maxLength;
        const char* typed;
        const char* text;
    };
    using Mode = EditBox::InputMode;
    using Flag = EditBox::InputFlag;
    // The length counts characters and not bytes, and 0 means no limit. Unsuitable characters are
    // removed before the text is cut: "1a2-3b45" gives "1234", whereas cutting first would leave
    // only "12". A password is returned as typed.
    const Case cases[] = {
        {Mode::Any, Flag::None, 4, "Привет", "Прив"},
        {Mode::Any, Flag::None, 0, "anything, really", "anything, really"},
        {Mode::Numeric, Flag::None, 4, "1a2-3b45", "1234"},
        {Mode::Decimal, Flag::None, 0, "-1.5x", "1.5"},
        {Mode::EmailAddress, Flag::None, 0, "ann @example.com", "ann@example.com"},
        {Mode::Any, Flag::InitialCapsAll, 3, "wölfe", "WÖL"},
        {Mode::Any, Flag::Password, 0, "secret", "secret"},
    };
    tap(m_box);
    for (const Case& c : cases) {
        // The box stays open through all cases, so the text of the previous case must go first.
        m_box->setText("");
        m_box->setInputMode(c.mode);
        m_box->setInputFlag(c.flag);
        m_box->setMaxLength(c.maxLength);
        type(c.typed);
        EXPECT_EQ(m_box->getText(), c.text);
    }
}

TEST_F(EditBoxes, RemovingABoxClosesItsKeyboard) {
    tap(m_box);
    m_box->removeFromParent();
    EXPECT_EQ(m_keys->getAttached(), nullptr);
    EXPECT_EQ(m_writer->heard, (Lines{"begin", "end"}));
}

TEST_F(EditBoxes, TheSceneMovesUpWhileTheKeyboardIsOpen) {
    m_keys->setPretendedHeight(420);
    m_box->setPosition(300, 100);
    EditBox* other = EditBox::create(Size(200, 40), nullptr);
    other->setPosition(300, 600);
    scene()->addChild(other);
    // Taken while the scene is at rest. It is the middle of the other box, to which the box
    // returns when the keyboard closes.
    const Point place = other->convertToWorldSpace({100, 20});
    tap(m_box);
    EXPECT_GE(m_box->convertToWorldSpace({}).y, 420);
    // While the scene is raised, the other box is not at this point. The tap closes the keyboard,
    // the scene sinks back, and the box comes to lie under the finger without being opened.
    tap(place);
    EXPECT_EQ(scene()->getPositionY(), 0);
    EXPECT_EQ(m_keys->getAttached(), nullptr) << "the touch must not reach the box that has moved below it";
    m_box->setPosition(300, 700);
    tap(m_box);
    EXPECT_EQ(scene()->getPositionY(), 0) << "the keyboard does not cover the box";
    // Imitates the system's message that the keyboard is gone, which must detach the box as well.
    m_keys->keyboardHidden({});
    EXPECT_EQ(m_keys->getAttached(), nullptr) << "the user has closed the keyboard";
}

// Tests of `TextField`, from which the game builds its own input fields

namespace {

/// Delegate that records its calls. While `takes` is true, it handles typed and deleted characters itself, so the field's text does not
/// change.
class Owner : public Node, public TextFieldDelegate, public TextInputDelegate {
public:
    bool onTextFieldInsertText(TextField*, const std::string& text) override { return note(text); }
    bool onTextFieldDeleteBackward(TextField*, const std::string& deleted) override { return note("-" + deleted); }
    // Returning true refuses to give up the keyboard.
    bool onTextFieldDetachWithIME(TextField*) override { return keepsKeyboard; }
    void keyboardWillShow(const KeyboardInfo& info) override { note("show " + std::to_string(static_cast<int>(info.end.getMaxY()))); }
    void keyboardWillHide(const KeyboardInfo&) override { note("hide"); }
    // The result doubles as the answer to the field: true means that the delegate has dealt with
    // the character and the field must leave its text alone.
    bool note(const std::string& line) {
        heard.push_back(line);
        return takes;
    }
    Lines heard;
    bool takes = false, keepsKeyboard = false;
};

}

class TextFields : public Stage {
protected:
    TextFields() {
        m_field->setDelegate(m_owner.get());
        scene()->addChild(m_field);
        // The delegate has to be in the scene itself, since only delegates on stage hear of the
        // keyboard.
        scene()->addChild(m_owner);
    }
    TextInput* m_keys = TextInput::shared();
    Ref<Owner> m_owner = adopt(new Owner);
    TextField* m_field = TextField::create("Name", "Helvetica", 24);
};

TEST_F(TextFields, DelegatesMayRefuseTypedText) {
    EXPECT_TRUE(m_field->attachWithIME());
    m_keys->insertText("Añ");
    m_owner->takes = true;
    m_keys->insertText("b");
    m_keys->insertText("\n");
    // The refused deletion is still offered with the character concerned, so "-ñ" is recorded here
    // and again when the deletion is allowed below.
    m_keys->deleteBackward();
    EXPECT_EQ(m_field->getString(), "Añ");
    EXPECT_EQ(m_field->getCharCount(), 2);
    m_owner->takes = false;
    m_keys->deleteBackward();
    EXPECT_EQ(m_field->getString(), "A");
    m_keys->insertText("\n");
    EXPECT_FALSE(m_field->isAttached()) << "the return key closes the keyboard unless the delegate refuses";
    EXPECT_EQ(m_owner->heard, (Lines{"Añ", "b", "\n", "-ñ", "-ñ", "\n"}));
}

TEST_F(TextFields, EmptyFieldsShowTheirColouredPlaceholder) {
    const Size name = measureText("Name", m_field->getStyle());
    EXPECT_EQ(m_field->getContentSize(), name);
    m_field->setColor(RED);
    m_field->setColorSpaceHolder(BLUE);
    // While the field is empty, the placeholder's colour is reported; the text colour is kept and
    // returns with the first text.
    EXPECT_EQ(m_field->getColor(), BLUE);
    m_field->setSecureTextEntry(true);
    m_field->setString("ab");
    EXPECT_EQ(m_field->getContentSize(), measureText("**", m_field->getStyle()));
    EXPECT_EQ(m_field->getColor(), RED);
    m_field->setString("");
    // The placeholder is measured as it is, without the asterisks of secure entry.
    EXPECT_EQ(m_field->getContentSize(), name);
}

TEST_F(TextFields, AllDelegatesOnStageObserveTheKeyboard) {
    m_keys->setPretendedHeight(300);
    Ref<TextField> other = TextField::create("", "", 20);
    scene()->addChild(other);
    EXPECT_TRUE(m_field->attachWithIME());
    m_owner->keepsKeyboard = true;
    // The first field must let go before another can attach, and its delegate refuses, so nothing
    // is shown or hidden.
    EXPECT_FALSE(other->attachWithIME());
    m_owner->keepsKeyboard = false;
    EXPECT_TRUE(other->attachWithIME());
    // The last two calls come from the change to `other`, which has no delegate: the owner hears
    // of the keyboard whichever field is attached.
    EXPECT_EQ(m_owner->heard, (Lines{"show 300", "hide", "show 300"}));
    m_owner->removeFromParent();
    other->removeFromParent();
    EXPECT_EQ(m_keys->getAttached(), nullptr);
    EXPECT_EQ(m_owner->heard.size(), 3u) << "a delegate off stage is not notified";
    m_keys->setPretendedHeight(0);
}

}
