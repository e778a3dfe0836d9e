#include "Classes/controller/chat/ChatController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/command/chat/ChatCommands.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/chat/ChatMailInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/net/NetController.h"
#include "Classes/net/request/chat.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/mail/mailButtons.h"

namespace game {

namespace {
constexpr unsigned pageSize = 20;

Ref<ChatController> s_instance;
const PurgeAtLogOut s_purge(&ChatController::purgeData);

bool isKept(int channel) { return channel == ChatInfo::Country || channel == ChatInfo::Alliance; }
void confirm(int channel, const ChatInfo& line) {
    if (line.isOwn()) drafts::confirm(drafts::pageOfChat(channel, ""), line.msg, line.time);
}
bool isBlocked(const std::string& userId) { return data()->chatShieldInfo.isShield(userId); }

/// Messages have no id, so compare time, sender and text.
auto isSameAs(const ChatInfo& line) {
    return [&line](const ChatInfo& other) { return other.time == line.time && other.senderUid == line.senderUid && other.msg == line.msg; };
}

void takeSettings(Dictionary* state) {
    const Dictionary* config = CCCommonUtils::castDict(state->objectForKey("dataConfig"));
    if (const Dictionary* service = config->dictForKey("serverConfig")) take(service, "chat_interval", chat()->chatInterval);
    if (const Dictionary* switches = config->dictForKey("function_on2")) chat()->setIsNoticeOpen(switches->boolForKey("k4"));
    if (const Dictionary* notice = config->dictForKey("notice")) {
        chat()->setNoticeShowTime(notice->intForKey("k1"));
        chat()->setNoticeCharMax(notice->intForKey("k2"));
        chat()->setNoticePrice(notice->intForKey("k3"));
    }
    chat()->setNoticeBanTime(CCCommonUtils::castDict(state->objectForKey("user"))->doubleForKey("noticeBanTime"));
    if (Array* blocked = state->arrayForKey("chatShield")) data()->chatShieldInfo.parse(blocked);
}

const InitStepEntry s_settings(19, &takeSettings);
const InitStepEntry s_lines(19, [](Dictionary*) { chat()->startAnew(); });
}

ChatController* ChatController::getInstance() {
    if (!s_instance) s_instance = adopt(new ChatController);
    return s_instance;
}

void ChatController::purgeData() {
    if (!s_instance) return;
    // Remove the observers now, because a pending translation request may keep this controller alive after the log-out.
    news()->removeAllObservers(s_instance);
    s_instance->m_translations.clear();
    s_instance = nullptr;
}

std::vector<ChatInfo>& ChatController::lines(int channel) {
    if (channel == ChatInfo::Board) return boardChats;
    return channel == ChatInfo::Alliance ? allianceChats : countryChats;
}

ChatInfo* ChatController::lineAt(int channel, long index) {
    std::vector<ChatInfo>& all = lines(channel);
    return index >= 0 && index < static_cast<long>(all.size()) ? &all[index] : nullptr;
}

ChatInfo* ChatController::findLine(unsigned serial) {
    for (std::vector<ChatInfo>* all : {&countryChats, &allianceChats, &boardChats})
        for (ChatInfo& line : *all)
            if (line.serial == serial) return &line;
    return nullptr;
}

// Sending

bool ChatController::sendCountryChat(const std::string& text, int channel, int kind, const std::string& stamp, const Outcome& outcome) {
    if (warnIfBlank(text)) return false;
    request::sendLine(static_cast<request::Channel>(channel), static_cast<request::LineKind>(kind),
                      LocalController::shared()->getStringWithoutBlock(text), CCCommonUtils::getLanguageMark(""), text::toInt(stamp),
                      outcome);
    return true;
}

bool ChatController::sendRequestChat(int channel, const Outcome& outcome) {
    return hasOlderLines(channel) && sendRequestChatFromAndroid(channel, outcome);
}

int ChatController::sendRequestChatFromAndroid(int channel, const Outcome& outcome) {
    if (!isKept(channel)) return 0;
    // The main screen and the chat window may both request the newest page: send only one request.
    if (history(channel).isAsked) {
        outcome.fail();
        return 1;
    }
    m_requested = channel;
    Outcome asked = outcome;
    asked.releasing([self = Ref<ChatController>(this), channel] { self->history(channel).isAsked = false; });
    History& past = history(channel);
    past.isAsked = true;
    past.askedFrom = past.isOutdated ? 0 : past.held;
    request::olderChatLines(static_cast<request::Channel>(channel), past.askedFrom, asked);
    return 1;
}

// Paid notices

int ChatController::noticeBanSecondsLeft() const { return static_cast<int>(std::clamp<double>(m_noticeBanTime - now(), 0, INT_MAX)); }

bool ChatController::mayProclaim() const { return m_isNoticeOpen && NetController::shared()->hasAnswerer(); }

bool ChatController::ownsNoticeItem() { return items()->getToolInfoById(noticeItem).getCNT() > 0; }

void ChatController::sendNotice(const std::string& text, int itemId, bool usePoint, const std::string& stamp, const Outcome& outcome) {
    (new NoticeChatCommand(text, usePoint, itemId, stamp))->sendAndRelease(outcome);
}

// Messages from the server

void ChatController::receiveChat(Dictionary* line) {
    const ChatInfo info(line);
    if (isKept(info.type)) ++history(info.type).held;
    if (isBlocked(info.senderUid)) return;
    if (isKept(info.type)) {
        lines(info.type).push_back(info);
        confirm(info.type, info);
        // Sharing a report has no reply of its own, so the player's own message confirms it.
        if (info.isOwn()) mailButtons::confirmShared(info.reportUid);
    }
    if (info.type == ChatInfo::Country && info.post == ChatInfo::PaidNotice) LuaController::getInstance()->addChatNotice(line);
    Array* batch = Array::create();
    batch->addObject(ChatMailInfo::create(info, true));
    notifyChatMsgToAndroid(batch);
    post("chat_update");
    if (scenes()->getCurrentSceneId() != SCENE_ID_REPLAY) showOnHud(info.type);
}

void ChatController::retRequestChat(const Dictionary* page) {
    const Array* older = page->arrayForKey("msg");
    // Prefer the channel that the page names: the player may have requested a page of the other channel in the meantime.
    const int channel = page->has("type") ? page->intForKey("type") : m_requested;
    if (!older || !isKept(channel)) return receiveNoMessage();
    const bool isLast = older->count() < pageSize;
    if (isLast) ChatServiceLumo::postChannelNoMoreData(channel, true);
    if (!older->count()) return receiveNoMessage();

    std::vector<ChatInfo> kept;
    Array* batch = Array::create();
    for (Object* entry : *older) {
        const ChatInfo info(CCCommonUtils::castDict(entry));
        if (isBlocked(info.senderUid)) continue;
        kept.push_back(info);
        confirm(channel, info);
        batch->addObject(ChatMailInfo::create(info, false));
    }
    // A page arrives with the newest message first.
    std::reverse(kept.begin(), kept.end());
    std::vector<ChatInfo>& all = lines(channel);
    History& past = history(channel);
    if (past.isOutdated) {
        takeNewestPage(channel, std::move(kept), isLast);
        past.held += static_cast<int>(older->count());
    } else {
        const auto isKnown = [&all](const ChatInfo& line) { return std::any_of(all.begin(), all.end(), isSameAs(line)); };
        kept.erase(std::remove_if(kept.begin(), kept.end(), isKnown), kept.end());
        all.insert(all.begin(), kept.begin(), kept.end());
        if (isLast) past.hasMore = false;
        // Never lower `held`: a page that the server sends without a request may repeat the newest messages, which are already counted.
        past.held = std::max(past.held, past.askedFrom + static_cast<int>(older->count()));
    }
    notifyChatMsgToAndroid(batch);
    if (!ChatServiceLumo::isChatShowing) showOnHud(channel);
    post("chat_update");
    searchUnanswered(channel);
}

/// Requests the next page while it may contain an unanswered text: the server may have received the text although its reply was lost.
void ChatController::searchUnanswered(int channel) {
    constexpr int mostPages = 5;
    const std::vector<ChatInfo>& all = lines(channel);
    const std::vector<drafts::Unanswered> texts = drafts::unanswered(drafts::pageOfChat(channel, ""));
    const auto mayBeOlder = [&all](const drafts::Unanswered& text) {
        return !text.isUnderWay && (all.empty() || text.mayBeIn({""}, all.front().time));
    };
    if (std::none_of(texts.begin(), texts.end(), mayBeOlder) || history(channel).pagesSearched == mostPages) return;
    ++history(channel).pagesSearched;
    sendRequestChat(channel);
}

/// Adds the newest page of a channel. Older messages are kept only if the page overlaps with them, as there would be a gap otherwise.
void ChatController::takeNewestPage(int channel, std::vector<ChatInfo> page, bool isLast) {
    std::vector<ChatInfo>& all = lines(channel);
    const auto met = page.empty() ? all.end() : std::find_if(all.begin(), all.end(), isSameAs(page.front()));
    History& past = history(channel);
    if (isLast || met == all.end()) {
        all.clear();
        past.hasMore = !isLast;
    } else {
        all.erase(met, all.end());
    }
    past.isOutdated = false;
    // This count may be too low, because `all` does not contain the messages of blocked players. The next page may then repeat some
    // messages.
    past.held = static_cast<int>(all.size());
    all.insert(all.end(), page.begin(), page.end());
}

void ChatController::receiveNoMessage() { ChatServiceLumo::postNoMoreMessage(m_requested); }

void ChatController::startAnew() {
    for (History* past : {&m_country, &m_alliance}) {
        past->isOutdated = true;
        past->pagesSearched = 0;
    }
}

void ChatController::forgetAlliance() {
    if (UIComponent::exists()) {
        hud()->changeChatChannel(ChatInfo::Country);
        // At log-in, members have requested only the alliance's messages.
        catchUp(ChatInfo::Country);
    }
    allianceChats.clear();
    m_alliance = {};
    // Mark the channel as outdated, so that the next alliance's messages are requested.
    m_alliance.isOutdated = true;
    post("chat_update");
}

void ChatController::showLatestMessage(int channel) {
    if (!isKept(channel)) return;
    showOnHud(channel);
    LuaController::getInstance()->changeChatNotice();
}

void ChatController::showOnHud(int channel) {
    if (UIComponent::exists()) hud()->updateChatInfo(channel);
}

}
