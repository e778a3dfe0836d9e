/*
 * Shows a form with a server field, a name field and a row for each question. The boxes and rows
 * are built when the controller has its data, either at once or after the message
 * TESTFEEDBACK_OPEN. Texts from the two fields go straight into the shared controller, which the
 * OK button then checks and sends. The view, its rows and the answer editor talk through messages:
 * the view locks the rows while a field is in use, and the editor reports to the row with the same
 * index.
 */
#include "Classes/view/popup/TestFeedBack/TestFeedBackView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/TestFeedBackController.h"
#include "Classes/view/popup/TestFeedBack/TestEditView.h"

namespace game {

namespace {
constexpr Color3 idle{130, 130, 130}, written{255, 243, 214};
// The gap between rows is in points, the pause after editing in seconds.
constexpr float betweenRows = 10, editPause = 0.5f;

TestFeedBackController* feedback() { return TestFeedBackController::shared(); }

void setBoxColor(EditBox* box, Color3 color) {
    box->setFontColor(color);
    box->setPlaceholderFontColor(color);
}

const ViewEntry<TestFeedBackView> s_entry("TestFeedBackView", &TestFeedBackView::create);
}

TestFeedBackView* TestFeedBackView::create() { return initialised(new TestFeedBackView); }

bool TestFeedBackView::init() {
    if (!initWithLayout("TestFeedBackView-1")) return false;
    // Has to come before fillIn, which takes the size of the list from m_listNode.
    stretchToWindow({m_listNode}, {m_bottomNode});
    m_serverLabel->setString(lang(texts::kingdomLabel));
    m_rawLabel->setString(lang(texts::nameLabel));
    m_infoTTF->setString(lang(texts::tellWhatYouThink));
    fitButtonTitle(m_okBtn, lang(texts::ok));
    return true;
}

void TestFeedBackView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::suggestionsTitle));
    // The server box doubles as the sign that the form has been built, so entering again does not
    // add a second set of boxes and rows.
    if (m_serverBox) return;
    if (feedback()->getHasInit()) return fillIn();
    // Listen before sending the request, so that the message cannot arrive unheard.
    news()->addObserver(this, &TestFeedBackView::fillIn, "TESTFEEDBACK_OPEN");
    feedback()->initFeedBack(Outcome().spinnerOver(m_viewNode));
}

void TestFeedBackView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_viewNode, m_listNode, m_bottomNode, m_serverNode, m_rawNode, m_okBtn, m_serverLabel, m_rawLabel, m_infoTTF);
    // onCloseClick is inherited, while onOkClick belongs to this class.
    layout.selector("onOkClick", this, &TestFeedBackView::onOkClick).selector("onCloseBtnClick", this, &TestFeedBackView::onCloseClick);
}

void TestFeedBackView::fillIn(Object*) {
    // One filling is enough: a repeated message would add everything again.
    news()->removeObserver(this, "TESTFEEDBACK_OPEN");
    // Only this box is remembered. editBoxReturn treats a box that is not this one as the name
    // field.
    m_serverBox = addBox(m_serverNode, feedback()->getServerId());
    m_serverBox->setInputMode(EditBox::InputMode::Numeric);
    addBox(m_rawNode, feedback()->getName().empty() ? lang(texts::writeHere) : feedback()->getName());

    std::vector<Node*> rows;
    for (Object* question : *feedback()->questions) rows.push_back(TestFeedBackCell::create(CCCommonUtils::castDict(question)));
    RowList* list = RowList::create(m_listNode->getContentSize());
    list->setRows(rows, betweenRows);
    m_listNode->addChild(list);
}

EditBox* TestFeedBackView::addBox(Node* holder, const std::string& placeholder) {
    EditBox* box = EditBox::create(Size(320, 50), CCLoadSprite::createScale9Sprite("hospital_text_bg.png"));
    box->setFontSize(24);
    box->setPlaceHolder(placeholder);
    box->setDelegate(this);
    setBoxColor(box, feedback()->getName().empty() ? idle : written);
    holder->addChild(box);
    return box;
}

// Locks the rows: on "0", each cell clears m_isEditable and ignores taps. The pending allowRows is
// cancelled first; otherwise, moving from one field to the other within half a second would unlock
// the rows during typing.
void TestFeedBackView::editBoxEditingDidBegin(EditBox* box) {
    setBoxColor(box, written);
    unschedule(&TestFeedBackView::allowRows);
    post("TESTFEEDBACK_EDIT", String::create("0"));
}

// Stores the text also if the tester leaves the field without the return key.
void TestFeedBackView::editBoxEditingDidEnd(EditBox* box) {
    editBoxReturn(box);
    // The rows stay locked for another half second, so a tap that comes right after editing does
    // not open an editor.
    scheduleOnce(&TestFeedBackView::allowRows, editPause);
}

void TestFeedBackView::allowRows(float) { post("TESTFEEDBACK_EDIT", String::create("1")); }

// An emptied field gets the stored value back: with "12" stored as the server, clearing the box
// shows "12" again. If nothing is stored either, the box turns grey and the controller is left
// alone. Running twice for the same edit does no harm, since the second run stores the same text.
void TestFeedBackView::editBoxReturn(EditBox* box) {
    const bool isServer = box == m_serverBox;
    if (box->getText().empty()) box->setText(isServer ? feedback()->getServerId() : feedback()->getName());
    if (box->getText().empty())
        setBoxColor(box, idle);
    else if (isServer)
        feedback()->setServerId(box->getText());
    else
        feedback()->setName(box->getText());
}

// Checks the values in the controller, not the boxes, and so relies on editBoxReturn having stored
// them. A server of "0" counts as missing. If a value is missing, the hint appears and the form
// stays open.
void TestFeedBackView::onOkClick(Object*, ControlEvent) {
    const std::string& server = feedback()->getServerId();
    if (server.empty() || server == "0" || feedback()->getName().empty()) return showHint("请输入服务器号和名字");
    feedback()->sendCmd();
    closeSelf();
}

// The row for one question

TestFeedBackCell* TestFeedBackCell::create(const Dictionary* question) { return initialised(new TestFeedBackCell, question); }

bool TestFeedBackCell::init(const Dictionary* question) {
    constexpr float width = 580, aroundText = 70, steadiness = 10;
    if (!TableViewCell::init() || !CCBLoadFile("TestFeedBackCell", this, this)) return false;
    m_index = question->intForKey("index");
    m_infoTTF1->setString(question->stringForKey("content"));
    showAnswer(question->stringForKey("suggestion"));
    // The text must be set before this, as its height decides the row's: a question 50 points high
    // makes a row of 120. Background and touch area follow the row.
    setContentSize(width, m_infoTTF1->getContentSize().height + aroundText);
    m_sprBG->setContentSize(getContentSize());
    m_touchNode->setContentSize(getContentSize());
    TapArea::addTo(
        m_touchNode, [this] { edit(); }, steadiness);
    news()->addObserver(this, &TestFeedBackCell::onEditable, "TESTFEEDBACK_EDIT");
    news()->addObserver(this, &TestFeedBackCell::onAnswer, "TESTFEEDBACK_DATACHANGE");
    news()->addObserver(this, &TestFeedBackCell::onEditorClosed, "TestEditView.CLOSE.EVENT");
    return true;
}

void TestFeedBackCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoTTF1, m_infoTTF2, m_touchNode, m_sprBG); }

// The row shows only whether there is an answer. The text itself is kept for the editor, which
// starts with it.
void TestFeedBackCell::showAnswer(const std::string& answer) {
    constexpr Color3 answered{163, 34, 3}, open{0, 36, 217};
    m_answer = answer;
    m_infoTTF2->setString(lang(answer.empty() ? texts::tapToAnswer : texts::feedbackAnswered));
    m_infoTTF2->setColor(answer.empty() ? open : answered);
}

void TestFeedBackCell::edit() {
    if (!m_isEditable) return;
    // Marks the row while its editor is open; onEditorClosed changes the picture again.
    m_sprBG->setSpriteFrame(CCLoadSprite::loadResource("Mail_frame10.png"));
    popups()->addPopupView(TestEditView::create(m_index, m_answer));
}

void TestFeedBackCell::onEditable(Object* flag) { m_isEditable = static_cast<Value*>(flag)->stringValue() == "1"; }

// Every row receives this message, so the index decides whose answer changed. Two questions with
// the same index would both take it.
void TestFeedBackCell::onAnswer(Object* change) {
    const Dictionary* answer = CCCommonUtils::castDict(change);
    if (answer->intForKey("index") == m_index) showAnswer(answer->stringForKey("suggestion"));
}

void TestFeedBackCell::onEditorClosed(Object* index) {
    if (static_cast<Value*>(index)->intValue() == m_index) m_sprBG->setSpriteFrame(CCLoadSprite::loadResource("Mail_frame009.png"));
}

}
