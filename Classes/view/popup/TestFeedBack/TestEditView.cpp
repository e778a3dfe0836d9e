/*
 * Lets the tester edit one answer in a field that grows with its text, and hands the result on
 * through messages. The panel is fitted to the field once in init and again whenever the field
 * reports a new line. When the view leaves the screen, it posts a changed answer first and then
 * the news that the editor has closed; the rows of TestFeedBackView pick out both by the index.
 */
#include "Classes/view/popup/TestFeedBack/TestEditView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"

namespace game {

namespace {
constexpr int fontSize = 20, longestText = 500, mostLines = 12;
constexpr float aroundInput = 130;

const ViewEntry<TestEditView> s_entry(
    "TestEditView", [] { return TestEditView::create(1, ""); }, true);
}

TestEditView* TestEditView::create(int index, const std::string& answer) { return initialised(new TestEditView, index, answer); }

bool TestEditView::init(int index, const std::string& answer) {
    if (!initWithLayout("TestEditView")) return false;
    m_index = index;
    m_answer = answer;
    onTapBeside(m_touchNode);
    fitButtonTitle(m_okBtn, lang(texts::ok));
    m_input = InputFieldMultiLine::create(Size(490, 40), "UI_Chat_text.png", fontSize);
    m_input->setShowLineNum(mostLines);
    m_input->setLineNumberVerticalCenter(1);
    m_input->setMaxChars(longestText);
    m_input->setPlaceHolder(answer.empty() ? lang(texts::enterInviteCode) : answer);
    m_input->setText(answer);
    m_infoNode->addChild(m_input);
    TapArea::addTo(
        m_bg, [this] { m_input->openIME(); }, steadyFinger, 0, false);
    // The observer is only added in onEnter, so the first fit has to be made here.
    onAddLine();
    return true;
}

void TestEditView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_infoNode, m_bg, m_okBtn);
    layout.selector("onOkClick", this, &TestEditView::onOkClick);
}

// The panel is 130 points higher than the input: 40 points of input give 170. m_touchNode must
// keep the same size, because taps outside it close the dialog.
void TestEditView::onAddLine(Object*) {
    const Size size(m_bg->getContentSize().width, m_input->getContentSize().height + aroundInput);
    m_bg->setContentSize(size);
    m_touchNode->setContentSize(size);
}

void TestEditView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &TestEditView::onAddLine, "msg_input_add_line");
}

// A tap beside the panel sends the answer just as the OK button does. An emptied field posts the
// old answer again, so an answer can be replaced but not erased.
void TestEditView::onExit() {
    const std::string& typed = m_input->getText();
    if (typed != m_answer && m_index != -1)
        post("TESTFEEDBACK_DATACHANGE", rowOf({{"index", m_index}, {"suggestion", typed.empty() ? m_answer : typed}}));
    // Sent without a change too, because the row waits for it to switch its background.
    post("TestEditView.CLOSE.EVENT", Integer::create(m_index));
    PopupBaseView::onExit();
}

}
