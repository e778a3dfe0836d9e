/*
 * Runs the chat page: it switches between channels, lists their messages, loads older ones and
 * keeps a draft for each channel. The messages live in `ChatController`; the page reads them by
 * `m_mode` and reloads when "chat_update" is posted. Changes to the input field, the keyboard or
 * the notice bar go through `arrange`, which resizes the list and ends in `reloadAt`.
 * `m_draftPage` names the draft that the input field holds now, so it must be saved before the
 * channel changes. `onEnter` and `onExit` also run when another page covers this one, and they
 * save and restore what the pages share.
 */
#include "Classes/view/popup/chat/ChatView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/FlyRollingText.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/titleRow.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/alliance/Joinalliance.h"
#include "Classes/view/popup/chat/ChatCell.h"

namespace game {

namespace {
constexpr int sheet = 504, touchPriority = 2;
constexpr int longestLine = rules::longestChatLine, mostInputLines = 6, inputFontSize = 24;
constexpr float inputHeight = 41, tabBarHeight = 70, noticeBarHeight = 80;
// The pulls are distances past the top of the list; the pause is in seconds.
constexpr float leastPull = 30, longestPull = 80, pullPause = 5;

const PlayerInfo& player() { return data()->playerInfo; }

void showTab(Button* tab, bool isCurrent) {
    constexpr Color3 current{254, 220, 165}, other{93, 74, 54};
    // The tab of the current channel is disabled, so a tap on it does not reload the list.
    tab->setEnabled(!isCurrent);
    tab->setPreferredSize(Size(151, isCurrent ? 60 : 50));
    CCCommonUtils::setButtonTitleColor(tab, isCurrent ? current : other);
}

/// Creates the sample window, with a few messages.
Node* noticeSample() {
    const std::string words = lang(texts::whatModeratorsAreFor);
    chat()->receiveChat(rowOf({{"senderUid", player().uid}, {"name", player().name}, {"msg", words}, {"time", now()}}));
    for (const int kind : {ChatInfo::Recruitment, ChatInfo::PaidNotice})
        chat()->countryChats.emplace_back(rowOf({{"name", "Edda"},
                                                 {"abbr", "IRO"},
                                                 {"vip", 3},
                                                 {"gmFlag", 2},
                                                 {"post", kind},
                                                 {"msg", lang(texts::whyJoinAnAlliance)},
                                                 {"time", now() + 900}}));
    return ChatView::create(ChatInfo::Country, "", ChatView::Proclaiming);
}

const ViewEntry<ChatView> s_entry("ChatView", [] { return ChatView::create(ChatInfo::Country); });
const ViewEntry<ChatView> s_notice("ChatViewNotice", &noticeSample);
}

ChatView* ChatView::create(int mode, const std::string& id, int state) { return initialised(new ChatView, mode, id, state); }

void ChatView::openChannel(int channel, int state) { popups()->openPage(create(channel, "", state)); }

bool ChatView::init(int mode, const std::string& id, int state) {
    if (!PopupBaseView::init()) return false;
    holdSheets(this, {sheet});
    if (!CCBLoadFile("ChatView", this, this)) return false;
    setContentSize(windowSize());
    addTiledBackground(this, "tongyong_di.png");
    m_mode = mode;
    m_id = id;
    m_state = state;
    // `arrange` calculates from these first values and not from the current ones, so repeated
    // calls do not add up.
    m_tabY = m_tabNode->getPositionY();
    m_editBgHeight = m_editBg->getContentSize().height;
    m_listArea = m_infoList->boundingBox();
    // A message board has no tabs, so the list also takes their 70 units of height.
    if (mode == ChatInfo::Board) {
        m_tabNode->setVisible(false);
        m_listArea.size.height += tabBarHeight;
    }

    setRowOfTitles({{m_countryBtn, lang(texts::kingdomChat)}, {m_unionBtn, lang(texts::myAlliance)}});
    fitButtonTitle(m_sendBtn, lang(texts::sendMessage));
    m_loadingMoreText->setString(lang(texts::loading));
    m_joinText->setString(lang(texts::strongerTogether));
    CCCommonUtils::setButtonTitle(m_joinBtn, lang(texts::joinAllianceNow));
    makeInput();
    makeTable();
    addNoticeHint();
    // This needs the input field and the table, so it comes after both have been made.
    showMode();
    return true;
}

void ChatView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_tabNode, m_countryBtn, m_unionBtn, m_infoList, m_loadingMoreText, m_editBGNode, m_editBg, m_aboveEditNode,
                 m_editNode, m_touchEditNode, m_inputNum, m_sendBtn, m_btnState, m_noticeBGNode, m_noticeTxtNode, m_joinNode, m_joinText,
                 m_joinBtn);
    layout.selector("onCountryClick", this, &ChatView::onCountryClick).selector("onUnionClick", this, &ChatView::onUnionClick);
    layout.selector("onPostBtnClick", this, &ChatView::onPostBtnClick).selector("onChangeState", this, &ChatView::onChangeState);
    layout.selector("onJoinClick", this, &ChatView::onJoinClick);
}

void ChatView::makeInput() {
    m_input = InputFieldMultiLine::create(Size(454, inputHeight), "UI_Alliance_TextBox.png", inputFontSize);
    m_input->changeBG("duihua_shurukuang.png");
    m_input->setShowLineNum(mostInputLines);
    m_input->setLineNumberVerticalCenter(1);
    m_input->setMaxChars(longestLine);
    // Let the page handle all touches. The input field would close the keyboard at any touch outside of it, and the send button would move
    // away during the tap.
    m_input->setTouchEnabled(false);
    m_input->setSendButton(m_sendBtn);
    m_editNode->addChild(m_input);
}

void ChatView::makeTable() {
    m_table = TableView::create(this, m_listArea.size);
    m_table->setDirection(ScrollDirection::Vertical);
    m_table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    m_table->setTableDelegate(this);
    m_infoList->addChild(m_table);
}

void ChatView::addNoticeHint() {
    constexpr float fontSize = 22, speed = 60;
    const std::string item = CCCommonUtils::getNameById(std::to_string(ChatController::noticeItem));
    // Without a name for the item, the hint would have a gap, so the bar stays empty.
    if (item.empty()) return;
    m_noticeTxtNode->addChild(FlyRollingText::create(lang(texts::noticeNeedsItem, item), m_noticeTxtNode->getContentSize().width, fontSize,
                                                     {255, 198, 0}, speed, 0));
}

void ChatView::onEnter() {
    PopupBaseView::onEnter();
    showHud(HudPlainPage);
    setTitleName(lang(m_mode == ChatInfo::Board ? texts::leaveNote : texts::messages));
    post("popup_view_in");
    news()->addObserver(this, &ChatView::updateChat, "chat_update");
    news()->addObserver(this, &ChatView::onAddlineEvent, "msg_input_add_line");
    news()->addObserver(this, &ChatView::onEditTextEvent, "msg_input_text_event");
    news()->addObserver(this, &ChatView::keyboardCallBack, "InputFieldMultiLine.open");
    news()->addObserver(this, &ChatView::onInputFieldCloseEvent, "InputFieldMultiLine.close");
    news()->addObserver(this, &ChatView::keepDraft, "draft.keep");
    news()->addObserver(this, &ChatView::showDraft, "draft.show");
    schedule(&ChatView::countSecond, 1);
    // The `false` lets touches pass on to the buttons and the list after the page has seen them.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, false);
    // This also sets `m_draftPage` for the current channel. `updateChat` compares that key below
    // and would otherwise save the input under an old one.
    showDraft();
    // `boardChats` is shared, and another page may have filled it with the board of another alliance, so restore this page's messages.
    if (m_mode == ChatInfo::Board) chat()->boardChats = m_notes;
    // Update the list: messages may have arrived while another page covered this one, or been missed while the connection was lost.
    updateChat();
    askServer();
}

void ChatView::onExit() {
    m_input->closeIME();
    endWaiting();
    unschedule(&ChatView::countSecond);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    post("popup_view_out");
    if (Scene* scene = Director::getInstance()->getRunningScene()) scene->setPositionY(0);
    if (player().isInAlliance() && m_mode != ChatInfo::Board && UIComponent::exists()) hud()->changeChatChannel(m_mode);
    keepDraft();
    // `onEnter` puts these messages back. Both steps are needed because the board of another
    // alliance may be loaded in between.
    if (m_mode == ChatInfo::Board) m_notes = chat()->boardChats;
    PopupBaseView::onExit();
}

// Switching between channels

void ChatView::onCountryClick(Object*, ControlEvent) {
    if (m_mode == ChatInfo::Alliance) changeMode(ChatInfo::Country);
}

void ChatView::onUnionClick(Object*, ControlEvent) {
    if (m_mode != ChatInfo::Country) return;
    changeMode(ChatInfo::Alliance);
    if (!player().isInAlliance() && player().isFirstJoin == 0) popups()->addPopupView(Joinalliance::create());
}

// The order matters: `keepDraft` saves the input under the old channel's key, and `showDraft` then
// moves the key to the new channel. If `m_mode` is set without these two calls, the text of one
// channel stays in the field of the other.
void ChatView::changeMode(int mode) {
    keepDraft();
    m_mode = mode;
    showDraft();
    askFirstPage();
    showMode();
}

void ChatView::showMode() {
    showTab(m_countryBtn, m_mode == ChatInfo::Country);
    showTab(m_unionBtn, m_mode == ChatInfo::Alliance);
    const bool offersNotices = m_mode == ChatInfo::Country && chat()->mayProclaim();
    m_btnState->setVisible(offersNotices);
    // The button for notices takes 80 units at the left, so the field moves right and becomes
    // narrower. For a player who may not send notices, the field keeps the size from `makeInput`.
    if (chat()->mayProclaim()) {
        m_input->resize(Size(offersNotices ? 360 : 460, m_input->getContentSize().height));
        m_input->setPositionX(offersNotices ? 80 : 0);
        m_input->restoreText(m_input->getText());
    }
    showJointxt(m_mode == ChatInfo::Alliance && !player().isInAlliance());
    switchState();
    // Stop the old channel's movement first, or it could carry on in the new list and move it away
    // from the newest message.
    m_table->stopScrolling();
    reloadAt(0);
}

void ChatView::showJointxt(bool shown) {
    m_joinNode->setVisible(shown);
    m_editBGNode->setVisible(!shown);
    if (shown) m_input->closeIME();
}

void ChatView::onJoinClick(Object*, ControlEvent) { chat()->joinAllianceBtnClick(); }

void ChatView::askServer() {
    if (m_mode == ChatInfo::Board)
        return request::readBoard(m_id, CCCommonUtils::getLanguageMark(""), Outcome(this).granted(&ChatView::getServerData));
    askFirstPage();
}

// Requests messages just when they are needed: the list is empty or outdated, the server has more,
// and no request for this channel is running. `insert` returns false in `second` for a channel
// that is already in `m_asked`, so switching to and fro during a request does not send it twice.
void ChatView::askFirstPage() {
    if (m_mode == ChatInfo::Board || (m_mode == ChatInfo::Alliance && !player().isInAlliance())) return;
    const bool isMissing = chat()->lines(m_mode).empty() || chat()->isOutdated(m_mode);
    if (!isMissing || !chat()->hasOlderLines(m_mode) || !m_asked.insert(m_mode).second) return;
    // The callback copies the mode, because `m_mode` may be another channel when the request ends.
    chat()->sendRequestChat(m_mode, Outcome(this).releasing([this, mode = m_mode] { m_asked.erase(mode); }));
}

// `m_state` alone is not enough: it stays `Proclaiming` while the player looks at the alliance's
// channel, where the input is an ordinary message.
bool ChatView::isProclaiming() const { return m_state == Proclaiming && m_mode == ChatInfo::Country && chat()->mayProclaim(); }

void ChatView::onChangeState(Object*, ControlEvent) {
    m_state = m_state == Talking ? Proclaiming : Talking;
    switchState();
}

// Call this after each change of `m_state` or `m_mode`. The two kinds of text have different
// limits, so the counter is renewed, and the notice bar takes space from the list, so the page is
// arranged again.
void ChatView::switchState() {
    const bool proclaims = isProclaiming();
    CCCommonUtils::setButtonSprite(m_btnState, proclaims ? "liaotian_button.png" : "liaotian_button1.png");
    CCCommonUtils::setButtonSprite(m_sendBtn, proclaims ? "btn_green3.png" : "btn_yellow.png");
    m_input->setMaxChars(proclaims ? chat()->getNoticeCharMax() : longestLine);
    m_noticeBGNode->setVisible(proclaims);
    onEditTextEvent();
    arrange();
}

// List of messages

long ChatView::numberOfCellsInTableView(TableView*) { return static_cast<long>(chat()->lines(m_mode).size()); }

Size ChatView::tableCellSizeForIndex(TableView*, long index) { return {m_listArea.size.width, ChatCell::heightOf(m_mode, index)}; }

TableViewCell* ChatView::tableCellAtIndex(TableView* table, long index) {
    // The table may ask for a row that the channel no longer has.
    if (!chat()->lineAt(m_mode, index)) return nullptr;
    // The cast relies on this table holding no rows but `ChatCell`.
    auto* cell = static_cast<ChatCell*>(table->dequeueCell());
    if (!cell) return ChatCell::create(m_mode, index, m_infoList, m_id);
    cell->setData(m_mode, index, m_id);
    return cell;
}

void ChatView::updateChat(Object*) {
    // New messages end the pause after a pull early, so the player can pull again at once.
    m_mayPull = true;
    endWaiting();
    // Each alliance has its own draft. If the player has changed the alliance, save the old draft and show the new alliance's.
    if (m_draftPage != draftOf(m_mode)) {
        keepDraft();
        showDraft();
    }
    showJointxt(m_mode == ChatInfo::Alliance && !player().isInAlliance());
    // This must be read before the reload changes the height. If all messages fitted into the
    // view, go to the newest one. Otherwise keep the offset: it counts from the bottom, so older
    // messages added at the top do not move the text being read.
    const bool showedAll = m_table->minContainerOffset().y >= 0;
    reloadAt(showedAll ? 0 : m_table->getContentOffset().y);
}

/// Reloads the list and restores its scroll offset. Offset 0 shows the newest message.
void ChatView::reloadAt(float offset) {
    // Reloading may scroll the list past its top, which must not count as a pull.
    m_table->setTableDelegate(nullptr);
    m_table->reloadData();
    const float top = m_table->minContainerOffset().y;
    // `top` is the view's height minus the content's. With 1000 units of messages in a view of 600
    // it is -400, and the offset may lie from -400 to 0. With 300 units it is 300, both limits are
    // 300, and the short list stays at the upper edge.
    m_table->setContentOffset(Point(0, std::clamp(offset, top, std::max(0.0f, top))));
    m_table->setTableDelegate(this);
}

/// Fits the list into the area that the input field, the notice bar and the keyboard leave free.
void ChatView::arrange() {
    // `grown` is the height that the input field has gained over one line. A field 101 high gives
    // 60, and with the notice bar the list is raised by 140.
    const float grown = m_input->getContentSize().height - inputHeight, raised = grown + (isProclaiming() ? noticeBarHeight : 0);
    m_editBg->setContentSize(m_editBg->getContentSize().width, m_editBgHeight + grown);
    m_touchEditNode->setContentSize(m_touchEditNode->getContentSize().width, m_editBgHeight + grown);
    m_aboveEditNode->setPositionY(m_editBgHeight + grown);
    m_tabNode->setPositionY(m_tabY - m_lift);

    // The keyboard's lift reduces the height but not the position, so the list loses that part at
    // its top, and the tabs move down by the same amount. The height stops at 0 when nothing is
    // left.
    const Size room(m_listArea.size.width, std::max(0.0f, m_listArea.size.height - raised - m_lift));
    // Read this before `setViewSize`, which changes the least offset. While the player types, the
    // newest message stays in view.
    const bool showsNewest = m_input->getIsEditing() || m_table->minContainerOffset().y >= 0;
    m_infoList->setPositionY(m_listArea.origin.y + raised);
    m_infoList->setContentSize(room);
    m_table->setViewSize(room);
    reloadAt(showsNewest ? 0 : m_table->getContentOffset().y);
}

void ChatView::scrollViewDidScroll(ScrollView*) {
    if (m_mode != ChatInfo::Alliance || m_isWaiting) return;
    // `pull` is how far the list is dragged past its top: with `top` at -400 and an offset of -440
    // it is 40.
    const float top = m_table->minContainerOffset().y, pull = top - m_table->getContentOffset().y;
    // The last pull is stored at each scroll, before the other conditions are tested. When the
    // list springs back, the pull shrinks, and no request is sent.
    const bool grows = pull > std::exchange(m_lastPull, pull);
    if (pull <= leastPull || !grows || !m_mayPull || !player().isInAlliance() || !chat()->hasOlderLines(m_mode)) return;
    // This sets `m_isWaiting`, so the scroll caused by the next offset change returns early.
    askOlderLines();
    const float held = std::min(pull, longestPull);
    m_table->setContentOffset(Point(0, top - held));
    // Put the text in the middle of the gap: with a list 600 high and a gap of 40, it is at 580.
    m_loadingMoreText->setPositionY(m_infoList->getContentSize().height - held / 2);
}

void ChatView::askOlderLines() {
    // `m_mayPull` stays false until the timer fires or messages arrive. A request that fails
    // quickly therefore does not allow the next pull at once.
    m_mayPull = false;
    m_isWaiting = true;
    scheduleOnce(&ChatView::allowPull, pullPause);
    m_loadingMoreText->setVisible(true);
    m_table->setTouchEnabled(false);
    chat()->sendRequestChat(m_mode, Outcome(this).spinnerOver(m_infoList).releasing([this] { endWaiting(); }));
}

void ChatView::allowPull(float) {
    m_mayPull = true;
    endWaiting();
}

void ChatView::endWaiting() {
    // The request, the timer, new messages and `onExit` can each end the wait. The first one does
    // the work and the others find the flag cleared.
    if (!std::exchange(m_isWaiting, false)) return;
    m_loadingMoreText->setVisible(false);
    m_table->setTouchEnabled(true);
    // `reloadAt` limits the offset, which closes the gap: -440 becomes -400.
    reloadAt(m_table->getContentOffset().y);
}

// Input field and drafts

void ChatView::ccTouchEnded(Touch* touch) {
    if (isTouchOnShown(m_touchEditNode, touch))
        m_input->openIME();
    else
        m_input->closeIME();
}

void ChatView::onEditTextEvent(Object*) {
    const int limit = isProclaiming() ? chat()->getNoticeCharMax() : longestLine;
    // The limit is in characters and not in bytes, so the counter uses `utf8::length`.
    m_inputNum->setString(std::to_string(utf8::length(m_input->getText())) + "/" + std::to_string(limit));
}

void ChatView::keyboardCallBack(Object* keyboard) {
    // Heights from several events add up until the keyboard closes and the lift returns to 0.
    m_lift += CCCommonUtils::castDict(keyboard)->floatForKey("adjustheight");
    arrange();
}

void ChatView::onInputFieldCloseEvent(Object*) {
    m_lift = 0;
    arrange();
}

void ChatView::startNextLine() {
    m_input->setText("");
    // Delete the saved draft now, and not when the page closes: the game may be killed before that.
    drafts::keep(m_draftPage, "");
    onEditTextEvent();
    m_input->openIME();
    // The empty field may be lower than before, so give the space back to the list.
    arrange();
}

/// Called when the server has accepted a post or a notice. The player may have changed the channel or closed the page meanwhile.
void ChatView::onTaken(int channel, const std::string& typed) {
    // The draft belongs to the channel that the text was sent to, which may not be the one shown
    // now.
    drafts::removeSent(draftOf(channel), typed);
    if (m_mode == channel) m_input->openIME();
}

// Uses the stored key and not `draftOf(m_mode)`: after a change of alliance, the text in the field
// still belongs to the old key.
void ChatView::keepDraft(Object*) { drafts::keep(m_draftPage, m_input->getText()); }

void ChatView::showDraft(Object*) {
    m_draftPage = draftOf(m_mode);
    const std::string draft = drafts::get(m_draftPage);
    // Skip equal text, because `fillInput` would also arrange the page and reload the list.
    if (draft != m_input->getText()) fillInput(draft);
}

std::string ChatView::draftOf(int channel) const { return drafts::pageOfChat(channel, m_id); }

/// Whether the message is in the channel. The server may have received it although its reply was lost with the connection.
bool ChatView::hasArrived(const SentLine& sent) const {
    constexpr int clocksDiffer = 5;
    // Compare the filtered text, because the channel shows messages in that form.
    const std::string shown = LocalController::shared()->getStringWithoutBlock(sent.text);
    const auto& lines = chat()->lines(sent.channel);
    // The time tells this message from an older one with the same words. For a message sent at
    // 100, a line from 96 counts as its arrival, but a line from 94 does not.
    return std::any_of(lines.begin(), lines.end(),
                       [&](const ChatInfo& line) { return line.isOwn() && line.msg == shown && line.time + clocksDiffer >= sent.time; });
}

/// Puts a message that could not be sent back into the draft of its channel, so that the player can send it again.
void ChatView::restoreDraft(const SentLine& sent) {
    if (hasArrived(sent)) return;
    const std::string page = draftOf(sent.channel);
    drafts::addUnanswered(page, {page, sent.text, "", sent.time});
    drafts::restore(page, sent.text);
}

void ChatView::fillInput(const std::string& text) {
    // The counter and the layout depend on the text, so both are renewed after it.
    m_input->restoreText(text);
    onEditTextEvent();
    arrange();
}

}
