/*
 * Data reaches the shell in two steps: a batch is stored under a running number, then the shell is
 * told the number and can fetch the batch. Chat messages and users each have their own dictionary
 * and counter, while messages for rooms are handed to the mailbox. The counters belong to
 * `ChatServiceLumo` and advance by one per batch.
 */
#include "Classes/controller/chat/ChatController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/command/chat/ChatCommands.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/store/VipUtil.h"

// Data for the shell's chat screen.

namespace game {

namespace {
using Bridge = ChatServiceLumo;
constexpr unsigned batchSize = 20;

/// Splits a list into batches. An empty list results in one empty batch.
std::vector<Array*> inBatches(const Array* all) {
    // Starting with one batch keeps `back()` valid. A further batch is opened only when another
    // element needs it: 45 elements give 20, 20 and 5, and 40 give exactly two batches.
    std::vector<Array*> batches{Array::create()};
    for (Object* each : *all) {
        if (batches.back()->count() == batchSize) batches.push_back(Array::create());
        batches.back()->addObject(each);
    }
    return batches;
}

Dictionary* userForScreen(const Dictionary* entry) {
    using Keys = std::pair<const char*, const char*>;
    // Each pair contains the key in the server's answer, then the key that the screen expects.
    // Keys missing from the answer are left out rather than set to 0 or an empty text.
    constexpr Keys texts[] = {{"uid", "uid"}, {"allianceId", "allianceId"}, {"name", "userName"}, {"pic", "headPic"}, {"abbr", "asn"}};
    constexpr Keys numbers[] = {{"rank", "allianceRank"},
                                {"picVer", "headPicVer"},
                                {"gmFlag", "mGmod"},
                                {"lastUpdateTime", "lastUpdateTime"},
                                {"vipEndTime", "vipEndTime"},
                                {"serverId", "serverId"},
                                {"crossFightSrcServerId", "crossFightSrcServerId"}};
    Dictionary* user = Dictionary::create();
    for (const auto& [from, to] : texts)
        if (entry->has(from)) user->setString(entry->stringForKey(from), to);
    for (const auto& [from, to] : numbers)
        if (entry->has(from)) user->setInteger(entry->intForKey(from), to);
    // Kept out of the tables because the value is converted by `VipUtil` and not copied.
    if (entry->has("vipLevel")) user->setInteger(VipUtil::getVipLevel(entry->intForKey("vipLevel")), "vipLevel");
    return user;
}
}

void ChatController::notifyChatMsgToAndroid(Array* messages) {
    // Don't store the messages if the shell has no chat screen, because nothing would ever fetch them.
    if (!Bridge::enableNativeChat) return;
    // Store first, then notify: the shell may fetch the batch as soon as it knows the number. Both
    // lines must use the same number, so it is increased only afterwards.
    nativeBatches->setObject(messages, Bridge::m_curSendChatIndex);
    Bridge::notifyMessageIndex(Bridge::m_curSendChatIndex++, "0");
}

void ChatController::notifyMsgToAndroid(Array* messages, int screenChannel, const std::string& id) {
    const bool isChat = screenChannel == Bridge::CountryChannel || screenChannel == Bridge::AllianceChannel;
    if (!isChat && screenChannel != Bridge::RoomChannel) return;
    // An empty list still gives one empty batch, so the shell is notified even without messages.
    for (Array* batch : inBatches(messages)) {
        if (isChat)
            notifyChatMsgToAndroid(batch);
        else
            mailbox()->notifyMailMsgToAndroid(batch, id);
    }
    // While the shell's chat is showing, the game's own HUD and lists are not updated.
    if (Bridge::isChatShowing) return;
    if (isChat) {
        showOnHud(screenChannel == Bridge::CountryChannel ? ChatInfo::Country : ChatInfo::Alliance);
        post("chat_update");
    } else {
        post("mailListAdd", Integer::create(messages->count()));
        post("mailListChange");
    }
}

void ChatController::getNewMsg(const std::string& rooms) { (new GetNewMsgCommand(rooms))->sendAndRelease(); }

void ChatController::getMultiUserInfo(const std::vector<std::string>& uids) { (new GetMultiUserInfoCommand(uids))->sendAndRelease(); }

void ChatController::getMultiUserInfoCallback(const Dictionary* answer) {
    const Array* entries = answer->arrayForKey("uids");
    if (!entries) return;
    Array* users = Array::create();
    for (Object* entry : *entries) {
        Dictionary* user = userForScreen(CCCommonUtils::castDict(entry));
        users->addObject(user);
        const std::string uid = user->stringForKey("uid");
        // The first data received for a uid stays in `nativeUsers`. The batches below contain the
        // new entry regardless, even one without a uid.
        if (!uid.empty() && !nativeUsers->has(uid)) nativeUsers->setObject(user, uid);
    }
    for (Array* batch : inBatches(users)) {
        nativeUserBatches->setObject(batch, Bridge::m_curUserInfoIndex);
        Bridge::notifyUserInfo(Bridge::m_curUserInfoIndex++);
    }
}

}
