#include "Classes/controller/chat/ChatController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/net/request/chat.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

namespace {
constexpr unsigned page = 20;

Ref<ChatController> s_instance;
const PurgeAtLogOut s_purge(&ChatController::purgeData);

bool isKept(int channel) { return channel == ChatInfo::Country || channel == ChatInfo::Alliance; }
bool isBlocked(const std::string& userId) { return GlobalData::shared()->chatShieldInfo.isShield(userId); }

void tellScreens(int channel) {
    post("chat_update");
    if (UIComponent::exists()) UIComponent::getInstance()->updateChatInfo(channel);
}
}

ChatController* ChatController::getInstance() {
    if (!s_instance) s_instance = adopt(new ChatController);
    return s_instance;
}

void ChatController::purgeData() { s_instance = nullptr; }

// Sending

bool ChatController::sendCountryChat(const std::string& text, int channel, int kind, const std::string& stamp) {
    if (text.find_first_not_of(' ') == std::string::npos) {
        CCCommonUtils::flyHint("icon_Chat.png", lang("100111"), lang("100107"));
        return false;
    }
    request::sendLine(static_cast<request::Channel>(channel), static_cast<request::LineKind>(kind),
                      LocalController::shared()->getStringWithoutBlock(text), CCCommonUtils::getLanguageMark(""), text::toInt(stamp));
    return true;
}

bool ChatController::sendRequestChat(int channel) {
    if (!isKept(channel) || !history(channel).hasMore) return false;
    m_requested = channel;
    request::olderChatLines(static_cast<request::Channel>(channel), history(channel).held);
    return true;
}

// The server's news

void ChatController::receiveChat(const Dictionary* line) {
    const ChatInfo info(line);
    if (isKept(info.type)) ++history(info.type).held;
    if (isBlocked(info.senderUid)) return;
    if (isKept(info.type)) lines(info.type).push_back(info);
    tellScreens(info.type);
}

void ChatController::retRequestChat(const Array* older) {
    History& past = history(m_requested);
    past.held += static_cast<int>(older->count());
    past.hasMore = older->count() >= page;
    std::vector<ChatInfo> kept;
    for (unsigned i = 0; i < older->count(); ++i) {
        const ChatInfo info(older->dictAt(i));
        if (!isBlocked(info.senderUid)) kept.push_back(info);
    }
    std::vector<ChatInfo>& present = lines(m_requested);
    present.insert(present.begin(), kept.rbegin(), kept.rend());
    tellScreens(m_requested);
}

void ChatController::forgetAlliance() {
    allianceChats.clear();
    m_alliance = {};
    tellScreens(ChatInfo::Alliance);
}

}
