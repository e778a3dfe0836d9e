/*
 * Drives the game's text fields through taps and the shared keyboard, and compares what the player
 * would see with what the field stores. Taps attach a field to the one shared TextInput, typed
 * text goes through that object to the field, and visible labels, posted numbers and the position
 * of the scene show the result. The keyboard outlives a test, so its settings are restored when
 * the fixture is destroyed. Layout is read after frames have run, which the helper for adding
 * fields takes care of.
 */
#include "Classes/Ext/GUI/CCEditText.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"
#include "tests/support/SceneStage.h"

namespace game {
namespace {

/// Observer that records the numbers posted with a notification.
class Numbers : public Object {
public:
    // Only numbers posted after the construction are recorded, so create the observer before the
    // action that posts them.
    explicit Numbers(const char* name) { news()->addObserver(this, &Numbers::hear, name); }
    std::vector<int> heard;

private:
    // The cast is unchecked, so this class fits only notifications that carry an Integer.
    void hear(Object* number) { heard.push_back(static_cast<Integer*>(number)->intValue()); }
};

class TextFields : public SceneStage {
protected:
    // The next test gets the same keyboard object and would otherwise start with a pretended
    // height or without an on-screen keyboard.
    ~TextFields() override {
        keyboard()->setPretendedHeight(0);
        keyboard()->setOnScreen(true);
    }
    // Each line is 30 points high, so the default field starts at 60 points and may grow to 120.
    InputFieldMultiLine* addField(Node* parent, int lines = 2, int mostLines = 4) {
        InputFieldMultiLine* field = InputFieldMultiLine::create(Size(200, 30.0f * lines), "edit_box.png", 24);
        field->setShowLineNum(mostLines);
        field->setLineNumber(lines);
        field->setPosition(100, 100);
        parent->addChild(field);
        frames();
        return field;
    }
    /// Returns the visible lines of the field, from top to bottom.
    static std::vector<std::string> linesOf(const Node* field) {
        std::vector<std::string> lines;
        // Labels are inserted at the front, so the result has the reverse order of the children.
        // This relies on the field adding its lowest line first.
        for (Node* child : field->getChildren())
            if (auto* label = dynamic_cast<Label*>(child); label && label->isVisible()) lines.insert(lines.begin(), label->getString());
        return lines;
    }
    static TextInput* keyboard() { return TextInput::shared(); }
    using Lines = std::vector<std::string>;
};

TEST_F(TextFields, WordsWrapAndReturnWhenTheyFitAgain) {
    InputFieldMultiLine* field = addField(scene());
    tap(field);
    // The break comes after the space, which stays at the end of the first line. Eight deletions
    // leave "tall watch", which fits into one line again, while the second line remains as an
    // empty label.
    keyboard()->insertText("tall watchtowersxx");
    EXPECT_EQ(linesOf(field), (Lines{"tall ", "watchtowersxx"}));
    for (int i = 0; i < 8; ++i) keyboard()->deleteBackward();
    EXPECT_EQ(linesOf(field), (Lines{"tall watch", ""}));
    // A word without spaces must be broken inside. Where that happens depends on the font, so only
    // the joined lines and a second line that isn't empty are checked.
    field->setText(std::string(12, 'W'));
    EXPECT_EQ(linesOf(field)[0] + linesOf(field)[1], std::string(12, 'W'));
    EXPECT_NE(linesOf(field)[1], "");
}

TEST_F(TextFields, FieldGrowsToItsMaximumAndShrinksAgain) {
    InputFieldMultiLine* field = addField(scene());
    const auto growth = adopt(new Numbers("msg_input_add_line"));
    tap(field);
    // The second of two line breaks in a row is dropped. The text then has five lines, of which
    // the last four are visible, at 4 × 30 = 120 points.
    for (const char* key : {"a", "\n", "\n", "b", "\n", "c", "\n", "d", "\n", "ü"}) keyboard()->insertText(key);
    EXPECT_EQ(field->getText(), "a\nb\nc\nd\nü");
    EXPECT_EQ(linesOf(field), (Lines{"b", "c", "d", "ü"}));
    EXPECT_EQ(field->getContentSize().height, 120);
    // The text has nine characters, so there are more deletions than it needs and some reach an
    // empty field. The field shrinks by two lines and stops at the two it started with.
    for (int i = 0; i < 12; ++i) keyboard()->deleteBackward();
    EXPECT_EQ(linesOf(field), (Lines{"", ""}));
    EXPECT_EQ(growth->heard, (std::vector<int>{30, 30, -30, -30}));
}

TEST_F(TextFields, PastedTextIsCutAtTheLimit) {
    InputFieldMultiLine* field = addField(scene(), 1, 1);
    const auto lengths = adopt(new Numbers("msg_input_text_event"));
    field->setMaxChars(3);
    field->setOnlySingleLine(true);
    // The line break is removed and doesn't use up the limit, so three letters remain and the
    // fourth is cut. The length is posted once, after the cut.
    field->setText("ä\nöüß");
    EXPECT_EQ(field->getText(), "äöü");
    EXPECT_EQ(lengths->heard, (std::vector<int>{3}));
    // With this flag a letter such as ä counts for more than one. If each counts as two, the first
    // fits into the limit of 3, and the second would make 4.
    field->setcalCharLen(true);
    field->setText("äöü");
    EXPECT_EQ(field->getText(), "ä");
    field->restoreText("äöü");
    EXPECT_EQ(field->getText(), "äöü") << "a text that was typed earlier stays whole";
    keyboard()->insertText("x");
    EXPECT_EQ(field->getText(), "äöü");
    field->setText("");
    EXPECT_EQ(lengths->heard.back(), 0);
}

TEST_F(TextFields, ClosingAViewUndoesTheKeyboardsShift) {
    keyboard()->setPretendedHeight(300);
    PopupBaseView* page = PopupBaseView::create();
    page->setContentSize(640, 852);
    popups()->addPopupInView(page);
    // The parent is kept here because the page may no longer have one after it is closed.
    const Node* level = page->getParent();
    InputFieldMultiLine* field = addField(page);
    field->setPlaceHolder("Name");
    EXPECT_EQ(linesOf(field)[0], "Name");
    tap(field);
    EXPECT_EQ(linesOf(field)[0], "");
    // The field stands at 100 and the keyboard reaches up to 300, so the level that holds the page
    // rises by the difference.
    EXPECT_EQ(level->getPositionY(), 200);
    tap(Point(500, 700));
    EXPECT_FALSE(field->getIsEditing());
    EXPECT_EQ(level->getPositionY(), 0);
    // This time the page closes while its field is still being edited. No tap outside ends the
    // editing first, so closing must itself lower the level and detach the keyboard.
    tap(field);
    page->closeSelf();
    EXPECT_EQ(level->getPositionY(), 0);
    EXPECT_EQ(keyboard()->getAttached(), nullptr);
}

TEST_F(TextFields, FieldsBelowADialogIgnoreTouches) {
    PopupBaseView* page = PopupBaseView::create();
    popups()->addPopupInView(page);
    InputFieldMultiLine* field = addField(page);
    CCEditText* editText = CCEditText::create(Size(300, 40), "edit_box.png");
    page->addChild(editText);
    editText->setPosition(100, 400);
    const Point insideEditText = page->convertToWorldSpace(Point(200, 400));
    tap(field);
    EXPECT_TRUE(field->getIsEditing());
    PopupBaseView* dialog = PopupBaseView::create();
    popups()->addPopupView(dialog);
    frames();
    EXPECT_EQ(keyboard()->getAttached(), nullptr) << "the keyboard would cover the dialog";
    tap(field);
    EXPECT_FALSE(field->getIsEditing());
    // This call doesn't pass through the touch handling, so the field has to check for a covering
    // dialog here as well.
    field->openIME();
    EXPECT_FALSE(field->getIsEditing()) << "a page may try to open the keyboard when a late reply arrives";
    tap(insideEditText);
    EXPECT_EQ(keyboard()->getAttached(), nullptr);
    dialog->closeSelf();
    frames();
    tap(field);
    EXPECT_TRUE(field->getIsEditing());
    // The tap moves the keyboard from one field straight to the other: the first stops editing,
    // yet something stays attached.
    tap(insideEditText);
    EXPECT_FALSE(field->getIsEditing());
    EXPECT_NE(keyboard()->getAttached(), nullptr);
    // This view is added to the scene directly and not through the popups, so the keyboard must
    // also close on this path.
    scene()->addChild(CityCrashView::create());
    EXPECT_EQ(keyboard()->getAttached(), nullptr) << "the keyboard would cover the button for a new city";
}

TEST_F(TextFields, DesktopKeyboardsDoNotMoveTheScene) {
    for (const bool isOnScreen : {true, false}) {
        keyboard()->setOnScreen(isOnScreen);
        InputFieldMultiLine* field = addField(scene());
        field->setMoveFlag(true);
        tap(field);
        EXPECT_TRUE(field->getIsEditing());
        EXPECT_EQ(scene()->getPositionY() > 0, isOnScreen);
        // The first pass has raised the scene. Removing the field has to lower it, or the second
        // pass would still find it above 0.
        field->removeFromParent();
    }
}

TEST_F(TextFields, OnlyAnOnScreenKeyboardTakesTheTapThatClosesIt) {
    for (const bool isOnScreen : {true, false}) {
        keyboard()->setOnScreen(isOnScreen);
        InputFieldMultiLine* field = addField(scene());
        field->setSwallowsTouches(true);
        bool isPressed = false;
        Node* button = Node::create();
        button->setContentSize(100, 100);
        button->setPosition(300, 500);
        scene()->addChild(button);
        TapArea::addTo(button, [&] { isPressed = true; });
        tap(field);
        // The point lies inside the button. An on-screen keyboard uses up this tap for closing,
        // whereas with a desktop keyboard the same tap also presses the button.
        tap(Point(350, 550));
        EXPECT_FALSE(field->getIsEditing());
        EXPECT_EQ(isPressed, !isOnScreen);
        button->removeFromParent();
        field->removeFromParent();
    }
}

TEST_F(TextFields, PasswordFieldMasksAndLimitsItsText) {
    CCEditText* field = CCEditText::create(Size(300, 40), "edit_box.png");
    field->setPosition(100, 400);
    field->setMaxLength(4);
    field->enablePasswordMode(true);
    scene()->addChild(field);
    field->setText("äö");
    frames();
    tap(Point(200, 400));
    // Deletes the whole letter ö, although it takes two bytes. From "ä" and the five new letters,
    // the limit of four letters then keeps "äüßx".
    keyboard()->deleteBackward();
    keyboard()->insertText("üßxyz");
    EXPECT_EQ(field->getString(), "äüßx");
    EXPECT_EQ(field->getText(), "****");
    // A second tap on the field that is being edited closes the keyboard.
    tap(Point(200, 400));
    EXPECT_EQ(keyboard()->getAttached(), nullptr);
}

}
}
