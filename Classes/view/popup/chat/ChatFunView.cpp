/*
 * Shows a small bar of two buttons at a chat message: one writes to its sender, the other blocks
 * or unblocks the sender. `create` checks the message, and `init` then copies it, so the buttons
 * work from that copy. Blocking has two separate forms, one for the chat channels and one for an
 * alliance's message board, and `m_channel` decides which requests are sent. The block button
 * starts from what the client knows and may change when the server answers.
 */
#include "Classes/view/popup/chat/ChatFunView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/chat.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
constexpr float barWidth = 200;

Node* sample() {
    chat()->boardChats = {ChatInfo(rowOf({{"senderUid", "n1"}, {"name", "Edda"}}))};
    return ChatFunView::create(0, ChatInfo::Board, Point(300, 400));
}

const ViewEntry<ChatFunView> s_entry("ChatFunView", &sample, true);
}

ChatFunView* ChatFunView::create(long index, int channel, Point place) {
    const ChatInfo* line = chat()->lineAt(channel, index);
    if (!line || line->isOwn() || line->senderUid == ChatInfo::systemSender) return nullptr;
    return initialised(new ChatFunView, index, channel, place);
}

bool ChatFunView::init(long index, int channel, Point place) {
    if (!PopupBaseView::init() || !CCBLoadFile("AllianceFunBtnView", this, this)) return false;
    // `create` has checked that this message exists, so the pointer is not tested again. The copy
    // stays valid when the list of messages is refilled.
    m_line = *chat()->lineAt(channel, index);
    m_channel = channel;
    const Size window = windowSize();
    setContentSize(window);
    setModelLayerOpacity(0);
    setModelLayerTouchCallback([this](Touch*) { closeSelf(); });
    // Keep the bar inside the right edge: in a window 640 wide, a place at x 500 becomes 440.
    m_topLayer->setPosition(std::min(place.x, window.width - barWidth), place.y);
    fitButtonTitle(m_buttonSendMail, lang(texts::mailThisPlayer));
    // On the board, the button first offers to block; `onBoardsBlocked` changes it if the sender
    // is on the server's list.
    showBlocked(channel != ChatInfo::Board && data()->chatShieldInfo.isShield(m_line.senderUid));
    // Ask the server whether the sender is blocked on the message board, because the client does not have that list.
    if (channel == ChatInfo::Board && data()->playerInfo.isInAlliance() && ownAlliance().rank >= RANK_OFFICER)
        request::blockedOnBoard(Outcome(this).granted(&ChatFunView::onBoardsBlocked));
    return true;
}

void ChatFunView::showBlocked(bool isBlocked) {
    m_isBlocked = isBlocked;
    fitButtonTitle(m_buttonBlock, lang(isBlocked ? texts::unblock : texts::blockPlayer));
}

void ChatFunView::onBoardsBlocked(Object* answer) {
    const Array* list = CCCommonUtils::castDict(answer)->arrayForKey("list");
    // An answer without a list leaves the button as it is.
    for (long i = 0; list && list->dictAt(i); ++i)
        if (list->dictAt(i)->stringForKey("uuid") == m_line.senderUid) showBlocked(true);
}

void ChatFunView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_topLayer, m_buttonSendMail, m_buttonBlock);
    layout.selector("onMailBtnClick", this, &ChatFunView::onMailBtnClick).selector("onBlockBtnClick", this, &ChatFunView::onBlockBtnClick);
}

void ChatFunView::onMailBtnClick(Object*, ControlEvent) {
    closeSelf();
    chat()->sendMail(m_line.name, m_line.senderUid);
}

void ChatFunView::onBlockBtnClick(Object*, ControlEvent) {
    closeSelf();
    const std::string& uid = m_line.senderUid;
    if (uid.empty()) return;
    if (m_channel == ChatInfo::Board) return m_isBlocked ? unblockOnBoard(uid, m_line.name) : askToBlockOnBoard(uid, m_line.name);
    if (m_isBlocked) return request::unblockInChat(uid);
    // The player answers the dialog after this method has returned, so the callback holds its own
    // copy of `uid`, which refers to `m_line` here.
    YesNoDialog::show(lang(texts::askToBlockPlayer, m_line.name), [uid] { request::blockInChat(uid); })->showCancelButton();
}

void ChatFunView::unblockOnBoard(const std::string& uid, const std::string& name) {
    const auto unblocked = [name] {
        CCCommonUtils::flyHint("quest_icon_1.png", lang(texts::unblock), lang("client.unblockedOnBoard", name));
    };
    // The bar has been closed by now, so the outcome gets no owner and the hint uses a copied
    // name.
    request::unblockPlayerOnBoard(uid, Outcome().granted(unblocked));
}

void ChatFunView::askToBlockOnBoard(const std::string& uid, const std::string& name) {
    const auto blocked = [name] {
        CCCommonUtils::flyHint("quest_icon_1.png", lang(texts::blockPlayer), lang("client.blockedOnBoard", name));
    };
    const auto block = [uid, blocked] { request::blockOnBoard(uid, Outcome().granted(blocked)); };
    YesNoDialog::show(lang("client.blockOnBoard", name), block)->showCancelButton();
}

}
