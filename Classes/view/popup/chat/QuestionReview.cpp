/*
 * Lets the player write a question and read earlier ones. Entering the page asks the server for
 * the questions; the reply reaches getServerData, which replaces m_questions and calls refreshPage
 * to redraw the chosen tab and the badge. Sending empties the fields first, and a failure puts the
 * text back and leaves a mark in the drafts. The next list of questions uses that mark to find out
 * whether the question arrived after all. Unsent text outlives the page through the drafts, which
 * are written on exit and read in init.
 */
#include "Classes/view/popup/chat/QuestionReview.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/drafts.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/mail.h"
#include "Classes/view/guiExt/emptyNote.h"
#include "Classes/view/guiExt/holdSheets.h"

namespace game {

namespace {
constexpr int sheet = 514;
constexpr std::size_t shortestTitle = 3;
// The third key is a mark, not the text of a field. It holds the title of a question whose sending
// failed, until the next list of questions arrives. A title that can be sent is not blank, so an
// empty value means that nothing was returned.
constexpr const char *titleDraft = "question.title", *textDraft = "question", *returned = "question.returned";
constexpr int longestTitle = 30, longestText = 600, lineHeight = 40;

// The field takes the size of its holder, and the number of lines follows from the height: a
// holder 200 high gets 200 / 40 = 5 lines. The holder must therefore have its final size before
// this call.
InputFieldMultiLine* addInput(Node* holder, int characters, const char* placeholder) {
    constexpr int fontSize = 18;
    auto* input = InputFieldMultiLine::create(holder->getContentSize(), "wentifankui_qiandi1.png", fontSize);
    input->setLineNumberVerticalCenter(static_cast<int>(holder->getContentSize().height) / lineHeight);
    input->setFontColor({255, 243, 214});
    input->setMaxChars(characters);
    input->setPlaceHolder(lang(placeholder));
    holder->addChild(input);
    return input;
}

/// Enlarges the background to this height, unless it is already higher. Returns by how much the height has grown.
float growTo(Node* background, float height) {
    const Size size = background->getContentSize();
    background->setContentSize(size.width, std::max(size.height, height));
    return background->getContentSize().height - size.height;
}

// Supplies the fields that the row reads. The state is above 0 so that the answer is laid out too.
Node* sampleRow() {
    return QuestionReviewCell::create(rowOf({{"time", now()},
                                             {"new", 1},
                                             {"state", 1},
                                             {"title", lang(texts::helpPages)},
                                             {"question", lang(texts::tellWhatHappened)},
                                             {"answer", lang(texts::whatModeratorsAreFor)}}));
}

const ViewEntry<QuestionReview> s_entry("QuestionReview", &QuestionReview::create);
const ViewEntry<QuestionReviewCell> s_row("QuestionReviewCell", &sampleRow);
}

QuestionReview* QuestionReview::create() { return initialised(new QuestionReview); }

bool QuestionReview::init() {
    holdSheets(this, {sheet});
    if (!initWithLayout("QuestionReview")) return false;
    // Has to precede addInput, which copies the size of m_desEnterNode.
    stretchToWindow({m_infoList, m_desEnterNode}, {m_sendBtn});

    m_titleInput = addInput(m_titleEnterNode, longestTitle, texts::askToEnterSubject);
    m_titleInput->setOnlySingleLine(true);
    m_textInput = addInput(m_desEnterNode, longestText, texts::tellWhatHappened);
    fitButtonTitle(m_countryBtn, lang(texts::writeQuestion));
    fitButtonTitle(m_unionBtn, lang(texts::myQuestions));
    fitButtonTitle(m_sendBtn, lang(texts::sendQuestion));
    m_titleLabel->setString(lang(texts::questionSubject));
    m_desLabel->setString(lang(texts::questionText));
    m_titleWarnLabel->setString(lang(texts::minimumLength, std::to_string(shortestTitle)));
    m_desWarnLabel->setString(lang(texts::minimumLength, "1"));
    // There are no questions yet, so this opens the writing tab and hides the badge.
    refreshPage();
    showDraft();
    return true;
}

void QuestionReview::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_countryBtn, m_unionBtn, m_sendBtn, m_questionNode, m_infoList, m_titleLabel, m_titleWarnLabel, m_titleEnterNode,
                 m_desLabel, m_desWarnLabel, m_desEnterNode, m_newNode, m_newQuesNum);
    layout.selector("onCountryClick", this, &QuestionReview::onCountryClick).selector("onUnionClick", this, &QuestionReview::onUnionClick);
    layout.selector("onPostBtnClick", this, &QuestionReview::onPostBtnClick);
}

void QuestionReview::onEnter() {
    PopupBaseView::onEnter();
    showTitle(lang(texts::messages), HudPlainPage);
    news()->addObserver(this, &QuestionReview::getServerData, "msg_get_gm_maillist_back");
    news()->addObserver(this, &QuestionReview::getSendCallBack, "msg_get_gm_mailsend_back");
    news()->addObserver(this, &QuestionReview::getReadCallBack, "msg_get_gm_mailread_back");
    news()->addObserver(this, &QuestionReview::onEditTextEvent, "msg_input_text_event");
    news()->addObserver(this, &QuestionReview::keepDraft, "draft.keep");
    news()->addObserver(this, &QuestionReview::showDraft, "draft.show");
    // Asked last, when the observers that receive the reply are in place.
    askServer();
}

void QuestionReview::askServer() { request::supportQuestions(); }

void QuestionReview::onExit() {
    keepDraft();
    PopupBaseView::onExit();
}

// Writing a question

void QuestionReview::keepDraft(Object*) {
    drafts::keep(titleDraft, m_titleInput->getText());
    drafts::keep(textDraft, m_textInput->getText());
}

// Ends with onEditTextEvent so that the warnings and the send button match the restored text.
void QuestionReview::showDraft(Object*) {
    m_titleInput->setText(drafts::get(titleDraft));
    m_textInput->setText(drafts::get(textDraft));
    onEditTextEvent();
}

void QuestionReview::onEditTextEvent(Object*) {
    // The length is counted in bytes, so a single character of three bytes in UTF-8 is enough,
    // while five spaces still count as blank.
    m_titleWarnLabel->setVisible(isBlank(m_titleInput->getText()) || m_titleInput->getText().size() < shortestTitle);
    m_desWarnLabel->setVisible(isBlank(m_textInput->getText()));
    // Reads the result from the two labels, so they must be updated first.
    m_sendBtn->setEnabled(!m_isAsking && !m_titleWarnLabel->isVisible() && !m_desWarnLabel->isVisible());
}

/// Sends the question. The input fields are emptied at once, so that it cannot be sent twice, and filled again if the request fails.
void QuestionReview::onPostBtnClick(Object*, ControlEvent) {
    // Without a connection the fields are left untouched, so nothing has to be restored.
    if (!NetManager::getInstance()->isConnected()) return onSendFailed();
    // Copies, because the fields are emptied on the next line and the failure handler needs the
    // text later.
    const std::string title = m_titleInput->getText(), text = m_textInput->getText();
    emptyFields();
    Outcome outcome(this);
    // m_isAsking keeps the send button disabled while the request runs. The release handler has to
    // check the fields again, or the button would stay disabled until the next edit, even with a
    // valid text in the fields.
    outcome.raising(m_isAsking).releasing([this] { onEditTextEvent(); }).notRepeatable().failed([this, title, text] {
        drafts::keep(returned, title);
        drafts::restore(titleDraft, title);
        drafts::restore(textDraft, text);
        onSendFailed();
    });
    request::askSupport(title, text, outcome);
}

void QuestionReview::emptyFields() {
    m_titleInput->setText("");
    m_textInput->setText("");
    onEditTextEvent();
}

// Runs on the server's confirmation, and also from getServerData when the list proves that a
// question believed lost has arrived.
void QuestionReview::getSendCallBack(Object*) {
    CCCommonUtils::flyHint("march_icon.png", lang(texts::questionSent), lang(texts::gameMasterAnswersSoon));
}

void QuestionReview::onSendFailed() { CCCommonUtils::flyHint("march_icon.png", "", lang("client.notSent")); }

// Reading earlier questions

void QuestionReview::onCountryClick(Object*, ControlEvent) {
    m_showsList = false;
    refreshPage();
}

void QuestionReview::onUnionClick(Object*, ControlEvent) {
    // Set before the reply, so that refreshPage at the end of getServerData opens the list. If the
    // player returns to the writing tab meanwhile, the flag is false again and the reply leaves
    // that tab open.
    m_showsList = true;
    // The list of questions is shown when it arrives. If the request fails, the current tab stays selected.
    request::supportQuestions(Outcome(this).failed([this] { m_showsList = m_infoList->isVisible(); }));
}

void QuestionReview::getServerData(Object* questions) {
    // The old questions are dropped even if the reply is not an array; the list is then empty.
    m_questions.clear();
    if (const auto* list = dynamic_cast<Array*>(questions))
        for (Object* question : *list) m_questions.emplace_back(CCCommonUtils::castDict(question));
    // Questions with the same time keep the order in which the server sent them.
    std::stable_sort(m_questions.begin(), m_questions.end(),
                     [](const Dictionary* a, const Dictionary* b) { return a->intForKey("time") > b->intForKey("time"); });
    // If sending a question failed, its text is back in the input fields. But perhaps the server has received it, and only the reply was
    // lost: then the question is in this list, so remove its text from the fields.
    const bool hasReturned = !drafts::get(returned).empty();
    // Cleared as soon as it has been read, so only the first list after a failure is compared with
    // the fields.
    drafts::keep(returned, "");
    const Dictionary* newest = m_questions.empty() || !hasReturned ? nullptr : m_questions.front().get();
    // The player may have added words since, so the field only has to begin with the sent text.
    // The extra space makes the match end at a word: a sent "help" matches "help" and "help me",
    // but not "helper".
    const auto beginsWith = [](const auto& field, const std::string& sent) {
        return (field->getText() + " ").compare(0, sent.size() + 1, sent + " ") == 0;
    };
    if (newest && beginsWith(m_titleInput, newest->stringForKey("title")) && beginsWith(m_textInput, newest->stringForKey("question"))) {
        drafts::removeSent(titleDraft, newest->stringForKey("title"));
        drafts::removeSent(textDraft, newest->stringForKey("question"));
        getSendCallBack(nullptr);
    }
    refreshPage();
}

// The reply is matched to a held question by its id, and its mark is removed in the held copy.
void QuestionReview::getReadCallBack(Object* question) {
    for (Dictionary* held : m_questions)
        if (held->intForKey("id") == CCCommonUtils::castDict(question)->intForKey("id")) fill(held, {{"new", 0}});
}

void QuestionReview::refreshPage() {
    m_questionNode->setVisible(!m_showsList);
    m_infoList->setVisible(m_showsList);
    selectTab({m_countryBtn, m_unionBtn}, m_showsList);
    if (m_showsList) {
        // The rows must be built before the marks are cleared. With two new questions, both rows
        // still show their mark, while the badge, counted afterwards, drops to 0 and disappears.
        // The next rebuild shows the rows without marks.
        initQuestionPage();
        clearNorify();
    }
    m_newNode->setVisible(getNewNotifyNum() > 0);
    m_newQuesNum->setString(std::to_string(getNewNotifyNum()));
}

void QuestionReview::initQuestionPage() {
    std::vector<Node*> rows;
    for (const Dictionary* question : m_questions) rows.push_back(QuestionReviewCell::create(question));
    // Created when the tab is first shown, and reused afterwards with new rows.
    if (!m_list) m_infoList->addChild(m_list = RowList::create(m_infoList->getContentSize()));
    m_list->setRows(rows);
    showEmptyNote(m_infoList, rows.empty() ? lang("client.noQuestions") : "");
}

int QuestionReview::getNewNotifyNum() const {
    return static_cast<int>(
        std::count_if(m_questions.begin(), m_questions.end(), [](const auto& each) { return each->boolForKey("new"); }));
}

void QuestionReview::clearNorify() {
    for (Dictionary* question : m_questions) fill(question, {{"new", 0}});
}

QuestionReviewCell* QuestionReviewCell::create(const Dictionary* question) { return initialised(new QuestionReviewCell, question); }

// Stretches the layout to fit the texts. If the question needs 80 more than its background has,
// the answer moves down by 80; if the answer then needs 50 more, the cell becomes 130 higher than
// the layout.
bool QuestionReviewCell::init(const Dictionary* question) {
    constexpr float aroundQuestion = 25, aroundAnswer = 30;
    Node* layout = CCBLoadFile("QuestionReviewCell", this, this);
    if (!layout) return false;
    if (question->has("time")) m_timeLabel->setString(CCCommonUtils::timeStampToDate(question->intForKey("time")));
    m_newNode->setVisible(question->boolForKey("new"));
    m_titleLabel->setString(question->stringForKey("title"));
    m_questionLabel->setString(question->stringForKey("question"));
    // The label must already hold its text, since its height is measured here.
    float growth = growTo(m_questionBG9Spr, m_questionLabel->getContentSize().height + aroundQuestion);
    m_answerNode->setPositionY(m_answerNode->getPositionY() - growth);

    const int state = question->intForKey("state");
    m_answerTitleLabel->setString(lang(state == 0 ? texts::waitingForAnswer : texts::gameMasterAnswers));
    // In state 0 the title says that the answer is awaited, and the answer's background keeps its
    // size from the layout.
    if (state > 0) {
        m_answerLabel->setString(question->stringForKey("answer"));
        // The distance between title and answer text, which the answer's background has to cover
        // as well.
        const float heading = m_answerTitleLabel->getPositionY() - m_answerLabel->getPositionY();
        growth += growTo(m_answerBG9Spr, m_answerLabel->getContentSize().height + aroundAnswer + heading);
    }
    setContentSize(layout->getContentSize() + Size(0, growth));
    growTo(m_BG9Spr, getContentSize().height);
    // Positions count from the bottom, so the contents must be lifted to the new upper edge.
    m_topNode->setPositionY(getContentSize().height);
    return true;
}

void QuestionReviewCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_BG9Spr, m_topNode, m_newNode, m_timeLabel, m_titleLabel, m_questionBG9Spr, m_questionLabel, m_answerNode,
                 m_answerBG9Spr, m_answerTitleLabel, m_answerLabel);
}

}
