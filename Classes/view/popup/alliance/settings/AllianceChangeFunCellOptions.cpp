/*
 * Keeps the state of the switch in the x position of its knob: setTouchBtnOpen() places it,
 * checkTouchBtnIsOpen() reads it, and releaseSwitch() sends it. Whether the request succeeds or
 * fails, followRecord() then sets the switch from the record. For titles, showTitles() writes the
 * current ones, addTitleBoxes() adds the fields, and checkTitles() decides whether the button can
 * be used. titleEditor() picks the widgets by section, so ranks and territories share this code.
 */
#include "Classes/view/popup/alliance/settings/AllianceChangeFunCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"

namespace game {

// This file contains the editors for the recruiting switch and for the titles of ranks and territories.

namespace {
// A knob at 281 counts as open and one at 280 as closed. The limit is 24 from the closed end and
// 40 from the open end.
constexpr float knobClosed = 256, knobOpen = 320, knobMiddle = 280;
constexpr int titleCount = 5;
constexpr std::size_t shortestTitle = 3;
}

bool AllianceChangeFunCell::isOnSwitch(const Touch* touch) const { return isTouchOnShown(m_touchBtnBg, touch); }

// The knob is put exactly at one end, so checkTouchBtnIsOpen() afterwards returns the state set
// here.
void AllianceChangeFunCell::setTouchBtnOpen(bool isOpen) {
    m_touchBtn1->setDisplayFrame(CCLoadSprite::loadResource(isOpen ? "shezhi_yuan2.png" : "shezhi_yuan1.png"));
    m_touchBtnBg->setDisplayFrame(CCLoadSprite::loadResource(isOpen ? "shezhi_di2.png" : "shezhi_di1.png"));
    m_touchBtn1->setPositionX(isOpen ? knobOpen : knobClosed);
    m_touchBtn1->setFlipX(!isOpen);
}

bool AllianceChangeFunCell::checkTouchBtnIsOpen() const { return m_touchBtn1->getPositionX() > knobMiddle; }

void AllianceChangeFunCell::setTouchBtnPox(int dx) {
    const float x = m_touchBtn1->getPositionX() + dx;
    // A knob at 300 moved by 30 would reach 330, beyond 320, so it snaps open. One at 260 moved by
    // -10 snaps closed. Between the ends only the knob moves, and the pictures stay until the
    // release.
    if (x > knobOpen || x < knobClosed)
        setTouchBtnOpen(x > knobOpen);
    else
        m_touchBtn1->setPositionX(x);
}

void AllianceChangeFunCell::releaseSwitch(const Touch* touch) {
    // The flag is cleared at once, because followRecord() skips the switch while it is set.
    const bool wasDragged = std::exchange(m_isDragged, false);
    // A tap on the knob itself changes nothing, while a tap on the background beside it toggles
    // the switch.
    if (!wasDragged && isTouchInside(m_touchBtn1, touch)) return;
    if (wasDragged) setTouchBtnPox(static_cast<int>(touch->getLocation().x - touch->getStartLocation().x));
    // A drag keeps the side on which the knob lies, and a tap takes the opposite one. This must
    // precede the request, which reads the new state from the knob. A drag that ends on its
    // original side sends a request as well.
    setTouchBtnOpen(wasDragged ? checkTouchBtnIsOpen() : !checkTouchBtnIsOpen());
    // Block input until the answer arrives: the record still has the old state, and a reopened row would show it.
    request::openAllianceToAll(
        checkTouchBtnIsOpen(),
        Outcome(this).blocking().granted(&AllianceChangeFunCell::attrSuccess).failed(&AllianceChangeFunCell::followRecord));
}

void AllianceChangeFunCell::attrSuccess() {
    // The hint is chosen from the record and not from the knob, so the record must have the new
    // state before this runs.
    flyHintById(m_alliance->recruit == 1 ? texts::anyoneCanJoinNow : texts::newcomersMustApplyNow);
    followRecord();
}

// Editing the titles of ranks and territories

void AllianceChangeFunCell::bindTitles(LayoutBinder& layout) {
    layout.member("m_rankTip", m_ranks.tip).member("m_rankBtn", m_ranks.button);
    layout.member("m_oldTitle", m_ranks.oldHeading).member("m_newTitle", m_ranks.newHeading);
    layout.members("m_inputRank", m_ranks.inputs).members("m_check", m_ranks.marks);
    layout.member("m_nameTip", m_territories.tip).member("m_nameBtn", m_territories.button);
    layout.member("m_oldTNameTitle", m_territories.oldHeading).member("m_newTNameTitle", m_territories.newHeading);
    layout.members("m_inputName", m_territories.inputs).members("m_tcheck", m_territories.marks);
    for (int i = 0; i < titleCount; ++i) {
        // The names count from 1 and the labels from 0: "m_rank1Txt" goes to labels[0]. In
        // contrast, `inputs` and `marks` are used with the number itself.
        layout.member(("m_rank" + CC_ITOA(i + 1) + "Txt").c_str(), m_ranks.labels[i]);
        layout.member(("m_name" + CC_ITOA(i + 1) + "Txt").c_str(), m_territories.labels[i]);
    }
}

void AllianceChangeFunCell::showTitles() {
    TitleEditor& editor = titleEditor();
    editor.tip->setString(lang(texts::rankTitleRule));
    editor.oldHeading->setString(lang(texts::currentTitle));
    editor.newHeading->setString(lang(texts::newTitle));
    fitButtonTitle(editor.button, lang(texts::change));
    for (int number = 1; number <= titleCount; ++number) {
        if (m_section == RankTitles)
            editor.labels[number - 1]->setString(allianceScreens::rankTitle(number));
        else
            showTerritory(number);
    }
    // Without text fields, this hides the marks and disables the button. With fields, it judges
    // the text they already contain.
    checkTitles();
}

void AllianceChangeFunCell::showTerritory(int number) {
    constexpr float lockGap = 25;
    // A territory without an entry in the map is not held and gets a lock. find() is used because
    // operator[] would add an entry and so make it look held.
    const auto held = m_alliance->territoryTitles.find(number);
    const bool isHeld = held != m_alliance->territoryTitles.end();
    CCLabelZD* label = m_territories.labels[number - 1];
    // A held territory without a title of its own shows the numbered default name, as does one
    // that isn't held.
    label->setString(isHeld && !held->second.second.empty() ? held->second.second : lang(texts::numberedFortress, CC_ITOA(number)));
    m_lock[number]->setVisible(!isHeld);
    // The label's width depends on its text, so the lock is placed after setString(). A label at
    // 100 with a width of 80 puts it at 100 + 40 + 25 = 165.
    m_lock[number]->setPositionX(label->getPositionX() + label->boundingBox().size.width / 2 + lockGap);
}

void AllianceChangeFunCell::addTitleBoxes() {
    const bool isRank = m_section == RankTitles;
    for (int number = 1; number <= titleCount; ++number) {
        // The lock's visibility is set by showTerritory(), so followRecord() must have run before,
        // as it does in open().
        const bool isLocked = !isRank && m_lock[number]->isVisible();
        const char* background = isLocked ? "UI_Alliance_text.png" : "tongyong_bg07.png";
        EditBox* box = allianceWidgets::addDarkEditBox(titleEditor().inputs[number], Size(isRank ? 220 : 200, 40),
                                                       isRank ? "tongyong_toumingdi_07.png" : background, rules::longestTitle);
        box->setEnabled(!isLocked);
        box->setDelegate(this);
        // Locked fields are added too, so that the field for number n stays at index n - 1, where
        // checkTitles() looks for it.
        m_titleBoxes.emplace_back(box);
    }
}

void AllianceChangeFunCell::checkTitles() {
    bool hasText = false, areAllValid = true;
    for (int number = 1; number <= titleCount; ++number) {
        // The server limits the length in bytes.
        const std::size_t length = m_titleBoxes.empty() ? 0 : m_titleBoxes[number - 1]->getText().size();
        // Two Latin letters are too short, but a single Chinese character, three bytes in UTF-8,
        // is long enough.
        const bool isValid = length >= shortestTitle && length <= rules::longestTitle;
        Sprite* mark = titleEditor().marks[number];
        mark->setVisible(length > 0);
        mark->setDisplayFrame(CCLoadSprite::loadResource(isValid ? "Im_dui.png" : "Im_cha.png"));
        hasText |= length > 0;
        areAllValid &= isValid || length == 0;
    }
    // Empty fields don't count as errors, but at least one needs text. One valid title and four
    // empty fields enable the button, and one title of two bytes disables it.
    titleEditor().button->setEnabled(hasText && areAllValid);
}

void AllianceChangeFunCell::modifyRankClick(Object*, ControlEvent) {
    std::array<std::string, titleCount> titles;
    // Fields left empty are sent as empty strings, so each title keeps its position. If there are
    // no fields, all five are empty.
    for (std::size_t i = 0; i < m_titleBoxes.size(); ++i) titles[i] = m_titleBoxes[i]->getText();
    request::changeAllianceRankTitles(titles, Outcome(this).blocking().granted(&AllianceChangeFunCell::modifyRankTitleCallBack));
}

void AllianceChangeFunCell::modifyRankTitleCallBack() {
    flyHintById(texts::rankTitlesChanged);
    // The fields are emptied before showTitles(), whose check then hides the marks and disables
    // the button until something new is typed.
    for (const auto& box : m_titleBoxes) box->setText("");
    showTitles();
}

/// Only disables the button, because the server has no request to change the titles of territories. Unused in the game.
void AllianceChangeFunCell::modifyTNameClick(Object*, ControlEvent) { m_territories.button->setEnabled(false); }

}
