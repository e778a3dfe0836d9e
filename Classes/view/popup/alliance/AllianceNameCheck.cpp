/*
 * Judges a typed name or tag in two stages. check() first applies the local rules, and only a text
 * that passes them is sent to the server, whose verdict arrives in onAnswer(). m_checked remembers
 * the last judged text so that the same one isn't sent twice, and isShown() drops answers that
 * come too late. tell() and mark() alone write the outcome to the label, the marks and the button.
 */
#include "Classes/view/popup/alliance/AllianceNameCheck.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/request/alliance.h"

namespace game {

namespace {
constexpr int crossTag = 0, tickTag = 1;
constexpr Color3 warning{255, 0, 0};
constexpr const char* hints[] = {texts::allianceNameRule, texts::allianceTagRule};
/// Text ids, indexed by the results of `CCCommonUtils::checkAliNameForWrongType` and `checkAliAbbrForWrongType`.
constexpr const char* faults[] = {"", texts::allianceNameLength, texts::allianceNameHasSpaceAtEdge, texts::allianceNameLetters,
                                  texts::allianceNameNeedsLetters};
}

AllianceNameCheck* AllianceNameCheck::create(Kind kind, EditBox* box, CCLabelZD* verdict, Node* marks, Button* button) {
    auto* made = new AllianceNameCheck;
    made->autorelease();
    made->m_kind = kind;
    made->m_box = box;
    made->m_verdict = verdict;
    made->m_marks = marks;
    made->m_button = button;
    made->clear();
    return made;
}

void AllianceNameCheck::clear() {
    m_checked.clear();
    if (m_box) m_box->setText("");
    tell(hints[m_kind], false);
    m_marks->setVisible(false);
    m_button->setEnabled(false);
}

void AllianceNameCheck::check() {
    const std::string text = m_box->getText();
    // Stores the new text and compares the old one in a single step. After clear(), an empty field
    // therefore counts as checked and keeps its hint.
    if (std::exchange(m_checked, text) == text) return;
    const int fault = m_kind == Name ? CCCommonUtils::checkAliNameForWrongType(text) : CCCommonUtils::checkAliAbbrForWrongType(text);
    tell(fault ? faults[fault] : hints[m_kind], fault);
    // A text that passes the local rules gets its tick and an enabled button at once; the server's
    // answer may take them back.
    mark(!fault);
    if (fault) return;
    const auto unchecked = [this, text] {
        // The request has failed. Forget the text, so that typing it again sends a new request.
        if (m_checked == text) m_checked.clear();
        if (isShown(text)) mark(false);
    };
    const auto ask = m_kind == Name ? &request::checkAllianceName : &request::checkAllianceAbbreviation;
    ask(text, Outcome(this).granted([this, text](Object* answer) { onAnswer(text, answer); }).failed(unchecked));
}

void AllianceNameCheck::onAnswer(const std::string& text, Object* answer) {
    // If the player types "Wolf" and then "Wolfs", the answer about "Wolf" must not mark the
    // longer name.
    if (!isShown(text)) return;
    const auto* result = dynamic_cast<String*>(answer);
    const bool isTaken = result && result->intValue() == 1;
    // A free tag still gets the cross and a disabled button until it has longestAllianceTag bytes;
    // names have no such condition.
    mark(!isTaken && (m_kind == Name || text.size() >= rules::longestAllianceTag));
    if (isTaken) tell(texts::nameIsTaken, true);
}

void AllianceNameCheck::tell(const char* textId, bool isFault) {
    m_verdict->setString(lang(textId));
    m_verdict->setColor(isFault ? warning : BLACK);
}

void AllianceNameCheck::mark(bool isFree) {
    m_marks->setVisible(true);
    m_marks->getChildByTag(crossTag)->setVisible(!isFree);
    m_marks->getChildByTag(tickTag)->setVisible(isFree);
    m_button->setEnabled(isFree);
}

// Also false once the text field is gone, which turns late answers and failures into no-ops.
bool AllianceNameCheck::isShown(const std::string& text) const { return m_box && m_box->getText() == text; }

}
