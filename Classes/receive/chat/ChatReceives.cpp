/*
 * Registers and handles three protobuf messages of the chat: new lines, a page of earlier lines,
 * and the answer to blocking or unblocking a player. The first two convert lines with the same
 * `parseChatInfo`, so the controller sees one format.
 */
#include "Classes/receive/chat/ChatReceives.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseBanUserChat.pb.h"
#include "DseChatReord.pb.h"

namespace game {

static ReplyEntry<DsePushChat> s_lines(&ChatReceive::handleResponse);
static ReplyEntry<DseChatRecord> s_older(&ChatRecordReceive::handleResponse);
static ReplyEntry<DseBanUserChat> s_blocked(&ChatBanReceive::handleResponse);

void ChatReceive::handleResponse(const DsePushChat& push) {
    for (const ExChatInfo& line : push.infos()) {
        Dictionary* row = Dictionary::create();
        ReceiveUtil::parseChatInfo(line, row);
        chat()->receiveChat(row);
    }
}

void ChatRecordReceive::handleResponse(const DseChatRecord& reply) {
    if (reply.ret() != 0 || reply.infos().empty()) return chat()->receiveNoMessage();
    Dictionary* page = rowOf({{"msg", listOf(reply.infos(), &ReceiveUtil::parseChatInfo)}});
    // The whole page takes its type from its first line; if that line has none, the key is left
    // out.
    if (reply.infos(0).has_type()) fill(page, {{"type", reply.infos(0).type()}});
    chat()->retRequestChat(page);
}

void ChatBanReceive::handleResponse(const DseBanUserChat& reply) {
    enum Operation { Block = 1, Unblock = 2 };
    // A refusal leaves the list of blocked players unchanged and shows nothing here.
    if (reply.ret() != 0) return;
    ChatShieldInfo& blocked = data()->chatShieldInfo;
    const ExLiteUser& user = reply.user();
    if (reply.type() == Block) {
        blocked.addToList(rowOf({{"uid", user.userid()}, {"name", user.nickname()}, {"pic", CCCommonUtils::getPicByIndex(user.pic())}}));
        CCCommonUtils::flyHint("quest_icon_1.png", lang(texts::blockPlayer), lang(texts::playerIsBlockedNow, user.nickname()));
    } else if (reply.type() == Unblock) {
        blocked.removeFromList(user.userid());
        CCCommonUtils::flyHint("quest_icon_1.png", lang(texts::unblock), lang(texts::playerIsUnblockedNow, user.nickname()));
        // Sent after the removal, so that a panel which reloads now no longer finds the player.
        ReceiveUtil::tell("refreshShieldPanel");
    }
}

}
