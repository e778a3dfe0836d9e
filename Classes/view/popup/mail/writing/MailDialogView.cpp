/*
 * Turns the messages held by a conversation into table rows and sends what the player types. News
 * of changes leads to refresh(), which takes an arrived message out of the input field, rebuilds
 * the rows and restores the scroll position. A first message or a reply can start another
 * conversation, so m_conversation may be replaced while the page is open. A sent text is
 * remembered in m_sentText: sendMessage() sets it, draft() leaves it out while a request is open,
 * and clearSentText() or restoreDraft() empties it. Drafts are stored outside the page under the
 * key from draftOf().
 */
#include "Classes/view/popup/mail/writing/MailDialogView.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/request/mail.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/mail/mailButtons.h"
#include "Classes/view/popup/mail/writing/MailDialogCell.h"

namespace game {

namespace {
/// Returns the key of the conversation's draft. The key of a conversation with a player is the player's id, because the id of the
/// conversation changes with its first message, and the answer to a moderator's letter begins another conversation with him.
std::string draftOf(const MailInfo& conversation) {
    // The longer prefix keeps rooms and players apart: room 7 gets "talk.room.7", player 7 gets
    // "talk.7".
    if (conversation.type == MailInfo::ChatRoom) return "talk.room." + conversation.chatRoomId;
    return "talk." + conversation.fromUid;
}
}

// Fails without a conversation or a layout. The input field and the list must exist before
// refresh(), which reads both, and m_measure before the table asks for the heights of its rows.
bool MailDialogView::init(MailInfo* conversation) {
    CCLoadSprite::doResourceByVekCommonIndex(503, true);
    if (!conversation || !initWithLayout("MailDialogView")) return false;
    m_conversation = conversation;
    stretchToWindow({m_infoList}, {m_downNode});
    CCCommonUtils::setButtonTitle(m_sendBtn, lang(texts::sendMessage));
    m_saveNode->removeFromParent();
    m_measure = CCLabelZDTTF::create("", 24);
    addInputField();
    addList();
    setCleanFunction([this] { forgetIfUnused(); });
    refresh();
    return true;
}

void MailDialogView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_saveNode, m_addSaveBtn, m_unSaveBtn, m_infoList, m_downNode, m_editNode, m_sendBtn);
    layout.selector("onPostBtnClick", this, &MailDialogView::onPostBtnClick);
    layout.selector("onAddSaveClick", this, &MailDialogView::onAddSaveClick);
}

void MailDialogView::addInputField() {
    m_input = InputFieldMultiLine::create(m_editNode->getContentSize(), "duihua_shurukuang.png", 30);
    m_input->setLineNumberVerticalCenter(1);
    m_input->setCursorVerticalCenterHeight(m_editNode->getContentSize().height / 2);
    m_input->setSwallowsTouches(true);
    m_input->setMoveFlag(true);
    m_input->setTouchPriority(1);
    m_input->setSendButton(m_sendBtn);
    m_editNode->addChild(m_input);
}

void MailDialogView::addList() {
    m_tableView = addTable(m_infoList, this);
    m_pull = PullToLoad::create(m_tableView, [this] { sendReloadMoreMail(); });
    m_pull->setAtTop(true);
    m_pull->setSlowPull(true);
    // While older messages are loading, the row keeps saying so, even if the list is pulled only a
    // little.
    m_pull->onPull = [this](bool isFarEnough) { showPull(isFarEnough || m_isLoadingOlder); };
    addChild(m_pull);
}

void MailDialogView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(title());
    showDraft();
    if (UIComponent::exists()) {
        hud()->m_inUiTitle->addChild(m_saveNode);
        showHud(HudFrame);
    }
    // Opening and closing the input field count as changes too, because refresh() aligns the list
    // differently while the player is typing.
    for (const char* change :
         {"mailPerson_Chat_Change", "mailListDelete", "mailsaveListChange", "InputFieldMultiLine.open", "InputFieldMultiLine.close"})
        news()->addObserver(this, &MailDialogView::refresh, change);
    news()->addObserver(this, &MailDialogView::refreshAddList, "mailListAdd");
    news()->addObserver(this, &MailDialogView::refreshByFirstTalk, "mailpersonrefresh");
    news()->addObserver(this, &MailDialogView::followSentMessage, "mail_send_success");
    news()->addObserver(this, &MailDialogView::keepDraft, "draft.keep");
    news()->addObserver(this, &MailDialogView::showDraft, "draft.show");
    news()->addObserver(this, &MailDialogView::followArrivedText, "draft.arrived");
}

void MailDialogView::onExit() {
    // onEnter() put this node into the title of the HUD, not into the page, so it would stay
    // visible there after the page has closed.
    m_saveNode->removeFromParent();
    readDialogContent();
    PopupBaseView::onExit();
}

// The name is shortened before the moderator's additions are joined to it, so a long name cannot
// push out the language.
std::string MailDialogView::title() const {
    constexpr int longestName = 24;
    const std::string name = shortened(nameWithAlliance(m_conversation->fromName, m_conversation->alliance), longestName);
    if (m_conversation->type != MailInfo::Moderator || data()->playerInfo.isMOD()) return name;
    return "[Mod] " + name + " [" + getModLangeage(m_conversation->modLanguage) + "]";
}

std::string MailDialogView::getModLangeage(const std::string& code) {
    if (code.empty()) return lang(texts::english);
    // Traditional Chinese and Turkish have separate texts, because the table of languages has only one row for both kinds of Chinese, and
    // none for Turkish.
    if (code == "zh-Hant") return lang(texts::traditionalChinese);
    if (code == "tr") return lang("client.turkish");
    return lang(CCCommonUtils::getLanguageFNByLocalSN2(code == "zh-Hans" ? "zh_CN" : code));
}

// Rows of the list

int MailDialogView::countHeld() const { return countOf(m_conversation->dialogs); }

// Lists the newest m_mostRows messages. With 50 held and a limit of 20, `first` is 30 and messages
// 30 to 49 get rows; the next steps raise the limit to 40 and 60, and `first` becomes 0. Only then
// may the null row for older messages on the server be added, because it must stand directly
// before the oldest held message.
void MailDialogView::setData() {
    constexpr int secondsPerStamp = 300;
    const int first = std::max(0, countHeld() - m_mostRows);
    const bool hasMore = first == 0 && m_conversation->dialogs && countHeld() < m_conversation->totalNum;
    m_pull->setHasMore(hasMore);
    m_rows.assign(hasMore, nullptr);
    int stamped = 0;
    // The loop starts at the oldest held message, even if that has no row yet, so that the time
    // stamps do not move when more rows are added.
    for (int i = 0; i < countHeld(); ++i) {
        auto* message = m_conversation->dialogs->at<MailDialogInfo>(i);
        // The gap is counted from the last stamped message, not from the previous one: of messages
        // at 0, 200 and 400 seconds, the first and the third are stamped.
        message->showTime = i == 0 || message->createTime - stamped > secondsPerStamp;
        if (message->showTime) stamped = message->createTime;
        takeFirstTranslation(*message);
        if (i >= first) m_rows.emplace_back(message);
    }
    if (first > 0) scheduleOnce(&MailDialogView::showMoreHeld, 0);
}

/// Shows a new translation instead of the original, but lets the player switch back.
void MailDialogView::takeFirstTranslation(MailDialogInfo& message) {
    // A message is noted as seen only once it has a translation. Later refreshes then leave
    // `showUntranslated` alone, so that the player's own choice lasts.
    if (message.translationMsg.empty() || !m_seenTranslated.insert(&message).second) return;
    const bool isForeign = !MailDialogCell::checkSameLangBySystem(message.originalLang) && !MailDialogCell::isOwn(message);
    if (isForeign && data()->isTranslationOn && message.translationMsg != message.contents) message.showUntranslated = false;
}

void MailDialogView::showMoreHeld(float) {
    // Adding rows reloads the table, so this waits from frame to frame until the player stops
    // dragging.
    if (m_tableView->isDragging()) return scheduleOnce(&MailDialogView::showMoreHeld, 0);
    m_mostRows += rowsAtOnce;
    refresh();
}

void MailDialogView::refresh(Object*) {
    mailButtons::showSaved(*m_conversation, m_unSaveBtn, m_addSaveBtn);
    // This must come before the offset is read: if the sent message has arrived, it scrolls to the
    // newest message, and the list then stays there.
    clearSentText();
    const float offset = m_rows.empty() ? 0 : m_tableView->getContentOffset().y;
    setData();
    m_tableView->reloadData();
    // The open keyboard moves the top of the list out of sight, so even a short conversation is aligned with the bottom.
    const float top = m_tableView->minContainerOffset().y, newest = m_input->isLifting() ? 0 : std::max(top, 0.0f);
    // Offset 0 shows the bottom of the list, so keeping the offset holds the visible messages in
    // place when older rows are added above. In a view 600 high with rows of 1500, `top` is -900
    // and an offset of -200 is kept. With rows of only 400, `top` is 200, which aligns them with
    // the upper edge.
    m_tableView->setContentOffset({0, m_input->getIsEditing() ? newest : std::max(top, std::min(offset, 0.0f))});
}

// Heights are remembered by text, so equal texts are measured once, and switching between original
// and translation uses a separate entry for each.
Size MailDialogView::tableCellSizeForIndex(TableView*, long index) {
    constexpr float width = 640, loadRowHeight = 50;
    const MailDialogInfo* message = m_rows[index];
    if (!message) return {width, loadRowHeight};
    const auto [known, isNew] = m_textHeights.try_emplace(MailDialogCell::shownText(*message));
    if (isNew) known->second = MailDialogCell::fitText(m_measure, known->first).height;
    return {width, MailDialogCell::rowHeight(*message, known->second)};
}

TableViewCell* MailDialogView::tableCellAtIndex(TableView* table, long index) {
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    auto* cell = static_cast<MailDialogCell*>(table->dequeueCell());
    if (!cell) return MailDialogCell::create(m_rows[index], m_conversation, static_cast<int>(index));
    cell->setData(m_rows[index], m_conversation, static_cast<int>(index));
    return cell;
}

// The page to load follows from the number of held messages by integer division: 45 messages with
// a page size of 20 would give page 2. After a failure, refresh() resets the text of the first
// row.
void MailDialogView::sendReloadMoreMail() {
    if (m_isLoadingOlder) return;
    showPull(true);
    mailbox()->reloadMailDialogMore(text::toInt(m_conversation->uid), countHeld() / MailController::pageSize,
                                    Outcome(this).spinnerOver(m_infoList).raising(m_isLoadingOlder).failed(&MailDialogView::refresh));
}

void MailDialogView::showPull(bool isLoading) {
    // The table has no cell for a row that is scrolled out of sight, and then there is nothing to
    // update.
    Node* first = m_rows.empty() || m_rows[0] ? nullptr : m_tableView->cellAtIndex(0);
    if (first) static_cast<MailDialogCell*>(first)->showPull(isLoading);
}

void MailDialogView::refreshAddList(Object*) { refresh(); }

// Only replaces the conversation; the rows follow with the next refresh(). After a text was sent
// from an empty conversation, a started one is accepted even if its partner's id differs.
void MailDialogView::refreshByFirstTalk(Object* object) {
    auto* started = dynamic_cast<MailInfo*>(object);
    // Ignore a conversation that another player starts while this one is open.
    if (started && (started->fromUid == m_conversation->fromUid || (!m_sentText.empty() && countHeld() == 0))) m_conversation = started;
}

/// Switches to the private conversation with the partner, where a reply to a letter to the whole alliance is stored.
void MailDialogView::followSentMessage(Object*) {
    MailInfo* privateTalk = mailbox()->findConversation(m_conversation->fromUid, true);
    // If no text sent from this page is pending, the page stays with its conversation.
    if (m_sentText.empty() || !privateTalk) return;
    m_conversation = privateTalk;
    refresh();
}

// Writing and sending messages

void MailDialogView::onPostBtnClick(Object*, ControlEvent) {
    sendMessage(m_input->getText());
    m_input->closeIME();
    m_input->openIME();
}

// The handlers are attached before send(), so that they are in place however soon the request
// ends. `m_sentText` and `m_newestBeforeSending` change only if send() has accepted the text.
void MailDialogView::sendMessage(const std::string& text) {
    if (m_isSending) return;
    if (warnIfTooLong(text, rules::longestLetter)) return;
    Outcome outcome(this);
    ++m_openRequests;
    outcome.ending([this] { --m_openRequests; });
    // This is a copy, because the conversation may be replaced before the request ends.
    const drafts::Unanswered sent{draftOf(*m_conversation), text, m_conversation->fromUid, now()};
    outcome.ending(drafts::keepWhileSending(drafts::letters, sent));
    outcome.raising(m_isSending).disabling(m_sendBtn).failed([this, sent](Object* refusal) {
        // Without a refusal it is uncertain whether the message has arrived, so it is noted as
        // unanswered.
        if (!refusal) drafts::addUnanswered(drafts::letters, sent);
        restoreDraft(sent);
    });
    if (!send(text, outcome)) return;
    m_sentText = text;
    // Lets clearSentText() tell the arriving message from an older one of the player's that was
    // already the last.
    m_newestBeforeSending = countHeld() ? m_conversation->dialogs->objectAtIndex(countHeld() - 1) : nullptr;
}

// Nothing needs restoring while the field still begins with the text. If the page has closed or
// the field has changed, the text returns to the draft, unless it is under way again.
void MailDialogView::restoreDraft(const drafts::Unanswered& sent) {
    if (m_sentText == sent.text) m_sentText.clear();
    const bool isStillThere = isRunning() && m_input->getText().compare(0, sent.text.size(), sent.text) == 0;
    if (!isStillThere && !drafts::isUnderWay(drafts::letters, sent)) drafts::restore(sent.page, sent.text);
}

/// Returns the text in the input field without the message that is being sent, which stays there until the server has received it.
std::string MailDialogView::draft() const { return typedAfter(m_openRequests ? m_sentText : ""); }

void MailDialogView::keepDraft(Object*) { drafts::keep(draftOf(*m_conversation), draft()); }

void MailDialogView::showDraft(Object*) {
    const std::string kept = drafts::get(draftOf(*m_conversation));
    // Compares with draft() instead of the whole field, so that a text being sent is not wiped:
    // with "Hello" under way, "Hello again" in the field and " again" kept, nothing changes.
    if (kept != draft()) m_input->setText(kept);
}

// Returns false if nothing was sent; sendMessage() then does not remember the text as sent.
bool MailDialogView::send(const std::string& text, const Outcome& outcome) const {
    constexpr int previewLength = 10;
    const MailInfo& mail = *m_conversation;
    if (mail.type == MailInfo::ChatRoom) {
        if (mail.chatRoomId.empty() || text.empty()) return false;
        mailbox()->sendChatRoomMsg(text, mail.chatRoomId, outcome);
        return true;
    }
    // A conversation whose partner is the player himself stands for letters to the whole alliance.
    // These get a common title and the alliance's id, but no recipient's id.
    const bool isToAlliance = mail.fromUid == data()->playerInfo.uid;
    if (isToAlliance && !data()->playerInfo.isInAlliance()) {
        flyHintById(texts::noAllianceToMail);
        return false;
    }
    return mailbox()->sendMail(isToAlliance ? lang(texts::mailToAllTitle) : mail.fromName, shortened(text, previewLength), text,
                               isToAlliance ? data()->playerInfo.getAllianceId() : "", mail.isOnServer() ? mail.uid : "", countHeld() == 0,
                               mail.type, isToAlliance ? "" : mail.fromUid, 0, "", true, outcome);
}

void MailDialogView::clearSentText() {
    auto* newest = countHeld() ? m_conversation->dialogs->at<MailDialogInfo>(countHeld() - 1) : nullptr;
    // The texts are not compared: a new last message counts as the sent one if it is the player's
    // own.
    if (m_sentText.empty() || !newest || newest == m_newestBeforeSending.get() || !MailDialogCell::isOwn(*newest)) return;
    takeOutOfField(std::exchange(m_sentText, ""));
}

/// Called when a message has reached the server although its request seemed to fail. The message may have started a private conversation
/// with the partner; the page then switches to that.
void MailDialogView::followArrivedText(Object* page) {
    const auto* draft = dynamic_cast<String*>(page);
    // The news carries the key of a draft, so pages of other conversations ignore it. The key must
    // be compared before the conversation is replaced.
    if (!draft || draft->text() != draftOf(*m_conversation)) return;
    if (MailInfo* privateTalk = mailbox()->findConversation(m_conversation->fromUid, true)) m_conversation = privateTalk;
    refresh();
    m_tableView->setContentOffset({});
}

// For "Hello again" and the sent text "Hello" this returns " again". If the player has changed the
// beginning, or `sent` is empty, the whole text is returned.
std::string MailDialogView::typedAfter(const std::string& sent) const {
    const std::string typed = m_input->getText();
    return typed.compare(0, sent.size(), sent) == 0 ? typed.substr(sent.size()) : typed;
}

void MailDialogView::takeOutOfField(const std::string& sent) {
    m_input->setText(typedAfter(sent));
    // Stored at once, so that a later showDraft() does not bring the sent part back.
    drafts::keep(draftOf(*m_conversation), m_input->getText());
    m_tableView->setContentOffset({});
}

// Saving, marking as read and removing the conversation

void MailDialogView::onAddSaveClick(Object*, ControlEvent) {
    if (countHeld() == 0) return;
    mailButtons::toggleSaved(m_conversation, m_unSaveBtn, m_addSaveBtn);
}

// The draft is kept even if nothing was unread; the mailbox is told only if there were unread
// messages.
void MailDialogView::readDialogContent() {
    keepDraft();
    if (m_conversation->unread > 0) mailbox()->exitMailDialog(m_conversation);
}

// Opening a page for a new partner needs an entry in the mailbox. If no message came of it, the
// entry is removed when the page is cleaned up.
void MailDialogView::forgetIfUnused() const {
    if (m_conversation->isEmptyConversation()) mailbox()->mails.erase(m_conversation->key());
}

}
