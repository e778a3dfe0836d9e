/*
 * Shows the message board of one alliance, with a field to write on it. The posts are in
 * chat()->boardChats, a list shared with other pages: askServer() requests them, onRead() replaces
 * the list, and the table reads its rows from there. A new post goes through publish(), from the
 * page's button or from the shell's input, and enters the list once the server has accepted it.
 * The message "chat_update" makes the table reload. Unsent text is kept as a draft for each board.
 */
#include "Classes/view/popup/alliance/AllianceCommentView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/chat/ChatCell.h"

namespace game {

namespace {
constexpr int listPriority = 1;

std::vector<ChatInfo>& board() { return chat()->boardChats; }
int language() { return CCCommonUtils::getLanguageMark(""); }

// Adds an accepted post at the end of the list, where the newest posts are. The message makes
// refresh() show it.
void appendOwn(const std::string& text) {
    board().push_back(ChatInfo::ofOwnPost(text));
    post("chat_update");
}
}

AllianceCommentView* AllianceCommentView::create(const std::string& allianceId) { return initialised(new AllianceCommentView, allianceId); }

bool AllianceCommentView::init(const std::string& allianceId) {
    if (!initWithLayout("AllianceCommentView")) return false;
    m_allianceId = allianceId;
    stretchToWindow({m_infoList}, {m_editBGNode});
    fitButtonTitle(m_sendBtn, lang(texts::leaveNote));
    addInput();
    // The shared list may still hold the posts of another board, so it is emptied before the table
    // first reads it.
    board().clear();
    m_table = addTable(m_infoList, this);
    m_table->setTouchPriority(listPriority);
    askServer();
    return true;
}

void AllianceCommentView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_editNode, m_editBGNode, m_sendBtn, m_inputNum);
    layout.selector("onPostBtnClick", this, &AllianceCommentView::onPostBtnClick);
}

void AllianceCommentView::addInput() {
    m_input = InputFieldMultiLine::create({460, 60}, "UI_Alliance_TextBox.png", 24);
    m_input->setMaxChars(rules::longestChatLine);
    m_input->setShowLineNum(6);
    m_input->setLineNumber(2);
    m_input->setMoveFlag(true);
    m_input->setSwallowsTouches(true);
    m_input->setTouchPriority(1);
    m_editNode->addChild(m_input);
}

void AllianceCommentView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::messageBoard));
    news()->addObserver(this, &AllianceCommentView::refresh, "chat_update");
    news()->addObserver(this, &AllianceCommentView::onInputLength, "msg_input_text_event");
    news()->addObserver(this, &AllianceCommentView::onPopupClosed, "msg_popup_close_event");
    news()->addObserver(this, &AllianceCommentView::keepDraft, "draft.keep");
    news()->addObserver(this, &AllianceCommentView::showDraft, "draft.show");
    // The text kept by the last onExit() returns to the field each time the page is entered.
    showDraft();
    schedule(&AllianceCommentView::countSecond, 1);
    scheduleOnce(&AllianceCommentView::showShellInput, 0.01f);
}

void AllianceCommentView::onExit() {
    post("popup_view_out");
    unschedule(&AllianceCommentView::countSecond);
    keepDraft();
    // Once the page has left the scene, text from the shell's input must no longer reach it.
    ChatServiceLumo::setSendMessageListener(nullptr);
    ChatServiceLumo::disableChatInputView();
    ChatServiceLumo::hideChatInputView();
    PopupBaseView::onExit();
}

void AllianceCommentView::showShellInput(float) {
    ChatServiceLumo::setSendMessageListener(this);
    ChatServiceLumo::showChatInputView();
    ChatServiceLumo::enableChatInputView();
}

void AllianceCommentView::onPopupClosed(Object*) {
    // A count of 1 means that a single popup is left after the closing, so the shell's input is
    // shown again.
    if (popups()->getCurrViewCount() == 1) showShellInput();
}

// Writing a post

void AllianceCommentView::onPostBtnClick(Object*, ControlEvent) {
    // If the post is refused, because it is empty or too early, the text stays in the field.
    if (!publish(m_input->getText())) return;
    m_input->setText("");
    m_input->closeIME();
    m_input->openIME();
}

bool AllianceCommentView::publish(const std::string& text) {
    if (text.empty()) return false;
    // countSecond() adds 1 each second while the page is open. With an interval of 5, a post 3
    // seconds after the last one is refused.
    if (m_secondsSincePost < chat()->chatInterval) {
        CCCommonUtils::flyText(lang(texts::waitBeforeNextPost));
        return false;
    }
    // The wait starts at the sending, not at the answer, and isn't undone if the request fails.
    m_secondsSincePost = 0;
    // Add the post to the list only while this page is open. All pages share one list of posts, and another page may have filled the list
    // with another board since.
    const auto taken = [this, text] {
        drafts::forgetFailed(draft(), {draft(), text, ""});
        if (isRunning()) appendOwn(text);
    };
    // The field may be empty by the time of the answer, so the text is captured by value. `time`
    // is also taken now, so it is the time of sending and not of the failure.
    const auto failed = [this, text, time = now()] {
        drafts::addUnanswered(draft(), {draft(), text, "", time});
        drafts::restore(draft(), text);
    };
    request::postOnBoard(m_allianceId, text, language(), Outcome(this).granted(taken).failed(failed));
    return true;
}

// Key of the draft. It contains the alliance's id, so each board has its own draft.
std::string AllianceCommentView::draft() const { return drafts::pageOfChat(ChatInfo::Board, m_allianceId); }

void AllianceCommentView::keepDraft(Object*) { drafts::keep(draft(), m_input->getText()); }

void AllianceCommentView::showDraft(Object*) { m_input->setText(drafts::get(draft())); }

void AllianceCommentView::onInputLength(Object* object) {
    // An object of another type leaves the counter as it is.
    if (const auto* length = dynamic_cast<Integer*>(object))
        m_inputNum->setString(CC_ITOA(length->intValue()) + "/" + CC_ITOA(rules::longestChatLine));
}

// List of posts

void AllianceCommentView::askServer() { request::readBoard(m_allianceId, language(), Outcome(this).granted(&AllianceCommentView::onRead)); }

void AllianceCommentView::onRead(Object* object) {
    // An answer that comes after the page was closed must not overwrite the shared list, which
    // another page may be using.
    if (!isRunning()) return;
    board().clear();
    const auto* rows = dynamic_cast<Array*>(object);
    for (long i = 0; rows && rows->dictAt(i); ++i) {
        // Each row goes in front of the earlier ones, which reverses the answer: C, B, A becomes
        // A, B, C. So the answer's first row ends up last, next to where appendOwn() adds.
        ChatInfo& line = *board().emplace(board().begin(), rows->dictAt(i));
        line.type = ChatInfo::Board;
        // A post of the player's own that is on the server's board has arrived, even if its
        // request seemed to fail.
        if (line.isOwn()) drafts::confirm(draft(), line.msg, line.time);
    }
    refresh();
}

void AllianceCommentView::refresh(Object*) {
    // At offset 0 the last row is at the lower edge. This must be read before the reload, which
    // can change the offset.
    const bool wasAtEnd = m_table->getContentOffset().y >= 0;
    reloadInPlace(m_table);
    // A reader at the end stays there and sees the new post. If the rows don't fill the view, the
    // minimum isn't negative and there is nothing to scroll.
    if (wasAtEnd && m_table->minContainerOffset().y < 0) m_table->setContentOffset({});
}

long AllianceCommentView::numberOfCellsInTableView(TableView*) { return static_cast<long>(board().size()); }

Size AllianceCommentView::tableCellSizeForIndex(TableView*, long index) { return {640, ChatCell::heightOf(ChatInfo::Board, index)}; }

TableViewCell* AllianceCommentView::tableCellAtIndex(TableView* table, long index) {
    // The shared list can shrink before the table is reloaded, so an index may be past its end.
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    auto* cell = static_cast<ChatCell*>(table->dequeueCell());
    // There is no row to recycle yet, so a new one is made; otherwise the old row gets the data of
    // this index.
    if (!cell) return ChatCell::create(ChatInfo::Board, index, m_infoList, "");
    cell->setData(ChatInfo::Board, index, "");
    return cell;
}

}
