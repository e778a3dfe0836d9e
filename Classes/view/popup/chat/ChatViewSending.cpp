#include "Classes/view/popup/chat/ChatView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceType.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/YesNoDialog.h"

// Sending chat messages, posts on the message board and paid notices. If a text cannot be sent, the player finds it in the input field
// again.

namespace game {

namespace {
std::string masked(const std::string& text) { return LocalController::shared()->getStringWithoutBlock(text); }
}

void ChatView::onPostBtnClick(Object*, ControlEvent) {
    if (m_secondsSinceSend < chat()->chatInterval) {
        // After a double tap, the field is already empty at the second tap: show no hint then.
        if (!m_input->getText().empty()) CCCommonUtils::flyText(lang(texts::waitBeforeNextPost));
        return;
    }
    if (!NetManager::getInstance()->isConnected())
        return CCCommonUtils::flyHint("icon_Chat.png", lang(texts::messages), lang("client.notSent"));
    if (!isProclaiming() && warnIfTooLong(m_input->getText(), rules::longestChatLine)) return;
    m_secondsSinceSend = 0;
    // Restart the timer that counts the seconds since the last message. Otherwise, its next tick could come too early.
    schedule(&ChatView::countSecond, 1);
    if (m_mode == ChatInfo::Board) return postOnBoard(m_input->getText());
    if (isProclaiming()) {
        m_input->closeIME();
        return sendNotice();
    }
    const SentLine sent{m_input->getText(), m_mode, now()};
    Outcome outcome(this);
    outcome.ending(drafts::keepWhileSending(m_draftPage, {m_draftPage, sent.text, "", sent.time}));
    chat()->sendCountryChat(sent.text, m_mode, ChatInfo::Ordinary, "", outcome.failed([this, sent] { restoreDraft(sent); }));
    startNextLine();
}

// Posts on the message board

void ChatView::getServerData(Object* rows) {
    // Ignore an answer for a covered page, because another board may be shown now. The page requests its board again when it reappears.
    if (!isRunning()) return;
    std::vector<ChatInfo>& board = chat()->boardChats;
    board.clear();
    const auto* newestFirst = dynamic_cast<Array*>(rows);
    for (long i = newestFirst ? newestFirst->count() : 0; i-- > 0;) {
        board.emplace_back(CCCommonUtils::castDict(newestFirst->objectAtIndex(i)));
        board.back().type = ChatInfo::Board;
        if (board.back().isOwn()) drafts::confirm(m_draftPage, board.back().msg, board.back().time);
    }
    updateChat();
}

void ChatView::postOnBoard(const std::string& text) {
    if (warnIfBlank(text)) return;
    const std::string posted = masked(text);
    const auto failed = [page = m_draftPage, text, time = now()] { drafts::addUnanswered(page, {page, text, "", time}); };
    const auto granted = [this, page = m_draftPage, text, posted] {
        drafts::forgetFailed(page, {page, text, ""});
        callBackSuccess(text, posted);
    };
    request::postOnBoard(m_id, posted, CCCommonUtils::getLanguageMark(""),
                         Outcome(this).disabling(m_sendBtn).granted(granted).failed(failed));
}

void ChatView::callBackSuccess(const std::string& typed, const std::string& posted) {
    onTaken(ChatInfo::Board, typed);
    if (!isRunning()) return;
    chat()->boardChats.push_back(ChatInfo::ofOwnPost(posted));
    post("chat_update");
}

// Paid notices

void ChatView::sendNotice() {
    if (const int seconds = chat()->noticeBanSecondsLeft()) {
        YesNoDialog::showTimeWithDes(lang(texts::noticesAreForbidden), lang(texts::banEndsIn), seconds);
        return;
    }
    if (warnIfBlank(m_input->getText())) return;
    // Check the length again: the player may have typed the text as a chat message, which can be longer than a notice.
    const int longest = chat()->getNoticeCharMax();
    if (static_cast<int>(utf8::length(m_input->getText())) > longest)
        return CCCommonUtils::flyHint("icon_Chat.png", lang(texts::messages), lang("client.noticeTooLong", std::to_string(longest)));
    const std::string item = CCCommonUtils::getNameById(std::to_string(ChatController::noticeItem));
    if (ChatController::ownsNoticeItem())
        YesNoDialog::show(lang(texts::askToUseItem, item), Callback::create(this, &ChatView::sureSendNoticeByTool));
    else
        YesNoDialog::showButtonAndGold(lang(texts::askToPayForNotice, item), Callback::create(this, &ChatView::sureSendNoticeByPoint),
                                       lang(texts::ok), chat()->getNoticePrice());
}

void ChatView::sureSendNoticeByPoint() {
    if (CCCommonUtils::isEnoughResourceByType(static_cast<int>(ResourceType::Gold), chat()->getNoticePrice()))
        proclaim(true);
    else
        YesNoDialog::showYesDialog(lang(texts::askToBuyMoreGold));
}

void ChatView::proclaim(bool paysGold) {
    const std::string typed = m_input->getText();
    chat()->sendNotice(masked(typed), ChatController::noticeItem, paysGold, "",
                       Outcome(this).disabling(m_sendBtn).granted([this, typed] { onTaken(ChatInfo::Country, typed); }));
}

}
