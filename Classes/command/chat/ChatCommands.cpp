/*
 * Sends chat requests and files what comes back. Messages pass through `fileMessages` into the
 * chat controller's lines or the mailbox's rooms and then on to the shell's chat screen, while
 * blocked players go into the list in the global data. Answers to several requests do not repeat
 * what was asked, so handlers read the channel, user or item back from the request. Refusals show
 * a hint through `ChatCommand::handleError` unless a command handles them itself.
 */
#include "Classes/command/chat/ChatCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/answers.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/chat/ChatMailInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
using Bridge = ChatServiceLumo;

void hint(const std::string& text, const std::string& title = "") { CCCommonUtils::flyHint("quest_icon_1.png", title, text); }

/// Stores a message of a chat room and returns it for the shell's chat screen. Returns null for an older message of a room that the client
/// does not have.
ChatMailInfo* fileRoomMessage(const Dictionary* message, const std::string& roomId, bool isNew) {
    MailController* mails = mailbox();
    const MailDialogInfo* filed = mails->parseChatRoomDic(message, false, !isNew, isNew);
    return ChatMailInfo::create(mails->find(roomId), filed, isNew, Bridge::RoomChannel);
}

// Files one line of the country or alliance chat. Returns null if the sender is blocked; the line
// is then neither kept nor shown.
ChatMailInfo* fileLine(const Dictionary* message, int screenChannel, bool isNew) {
    ChatInfo line(message);
    line.type = screenChannel == Bridge::AllianceChannel ? ChatInfo::Alliance : ChatInfo::Country;
    if (data()->chatShieldInfo.isShield(line.senderUid)) return nullptr;
    std::vector<ChatInfo>& lines = chat()->lines(line.type);
    // New lines go to the end, older ones to the front. As older lines are inserted one at a time,
    // a batch in the order 3, 2, 1 ends up as 1, 2, 3 before the existing lines.
    lines.insert(isNew ? lines.end() : lines.begin(), line);
    return ChatMailInfo::create(line, isNew);
}

/// Stores the messages of one channel, and passes them to the shell's chat screen. `screenChannel` is a `ChatServiceLumo::Channel`.
void fileMessages(const Array* messages, int screenChannel, const std::string& id, bool isNew) {
    // Without messages, the screen is told so and gets no batch. A batch whose senders are all
    // blocked does not end here, but goes on as an empty array.
    if (!messages || !messages->count()) return Bridge::postNoMoreMessage(screenChannel);
    const bool isChat = screenChannel == Bridge::CountryChannel || screenChannel == Bridge::AllianceChannel;
    Array* filed = Array::create();
    for (Object* entry : *messages) {
        const Dictionary* message = CCCommonUtils::castDict(entry);
        // A null result is left out of the batch, which covers blocked senders and older messages
        // of unknown rooms.
        if (ChatMailInfo* info = isChat ? fileLine(message, screenChannel, isNew) : fileRoomMessage(message, id, isNew))
            filed->addObject(info);
    }
    chat()->notifyMsgToAndroid(filed, screenChannel, id);
}
}

// Shows the hint first and then leaves the rest to the base class. Commands that handle only some
// errors themselves call this for the others.
void ChatCommand::handleError(Dictionary* params) {
    hint(lang(params->stringForKey("errorCode")));
    CommandBase::handleError(params);
}

// A command that is destroyed before `handleRecieve` has accepted a reply tells the player that
// the message was not sent.
LetterCommand::~LetterCommand() {
    if (!m_isAnswered) hint(lang("client.notSent"));
}

// The single `=` is meant: the result is stored for the destructor and also returned.
bool LetterCommand::handleRecieve(Dictionary* reply) { return m_isAnswered = ChatCommand::handleRecieve(reply); }

// Blocking and bans

void ChatLockCommand::handleAnswer(Dictionary* params) {
    const Array* blocked = params->arrayForKey("chatShield");
    // Every player in the answer is added and gets a hint of their own. A missing list adds
    // nothing, but the base class still handles the answer.
    for (long i = 0; blocked && blocked->dictAt(i); ++i) {
        data()->chatShieldInfo.addToList(blocked->dictAt(i));
        hint(lang(texts::playerIsBlockedNow, blocked->dictAt(i)->stringForKey("name")), lang(texts::blockPlayer));
    }
    CommandBase::handleAnswer(params);
}

void ChatUnLockCommand::handleAnswer(Dictionary* params) {
    ChatShieldInfo& blocked = data()->chatShieldInfo;
    const std::string uuid = params->stringForKey("uuid");
    // Ignore an empty id, because it would match all entries without an id.
    for (unsigned i = 0; !uuid.empty() && i < blocked.list->count(); ++i) {
        // The reference keeps the entry alive after its removal from the list, because the hint
        // below still needs its name.
        const Ref<ShieldInfo> entry = blocked.list->at<ShieldInfo>(i);
        if (entry->uuid != uuid) continue;
        // The answer identifies the entry by its "uuid", but the list removes entries by the
        // player's `uid`.
        blocked.removeFromList(entry->uid);
        hint(lang(texts::playerIsUnblockedNow, entry->name), lang(texts::unblock));
    }
    // The panel is refreshed even if no entry matched.
    post("refreshShieldPanel");
    CommandBase::handleAnswer(params);
}

void ChatLockInfoCommand::handleAnswer(Dictionary* params) {
    data()->chatShieldInfo.parse(params->arrayForKey("chatShield"));
    // Set after parsing and before the notification, so that listeners find both the entries and
    // the mark.
    data()->chatShieldInfo.loaded = true;
    post("refreshShieldPanel");
}

ChatBanCommand::ChatBanCommand(const std::string& uid, int seconds) : ChatCommand("chat.ban") {
    putParam("uid", uid);
    putParam("time", seconds);
}

void ChatBanCommand::handleAnswer(Dictionary*) { hint(lang(texts::playerIsMutedNow)); }

void ChatUnBanCommand::handleAnswer(Dictionary* params) {
    // The user's id is taken from the request; the answer supplies only the ban's time and name.
    const std::string uid = getMsgContent()->stringForKey("uid");
    chat()->markBan(ChatInfo::Country, uid, 0, "");
    // Lifting the ban clears it for the country chat, with time 0 and no name. For the alliance
    // chat the values come from the answer, so a ban that it still reports remains marked.
    chat()->markBan(ChatInfo::Alliance, uid, params->intForKey("banTime"), params->stringForKey("banGmName"));
    hint(lang(texts::playerIsUnmutedNow));
}

// Writing messages

NoticeChatCommand::NoticeChatCommand(const std::string& text, bool usePoint, int itemId, const std::string& stamp)
    : LetterCommand("chat.notice") {
    putParam("msg", text);
    putParam("usePoint", usePoint ? 1 : 0);
    // The id is sent as text, but `handleAnswer` reads it back as a number to find the item.
    putParam("itemId", std::to_string(itemId));
    putParam("sendLocalTime", stamp);
}

void NoticeChatCommand::handleAnswer(Dictionary* params) {
    if (params->has("gold")) takeGoldAndTell(params);
    // A notice that was not paid with points costs one item, which the client takes off itself: 2
    // becomes 1, and 0 stays 0.
    if (!getMsgContent()->boolForKey("usePoint")) {
        auto& item = items()->getToolInfoById(getMsgContent()->intForKey("itemId"));
        item.setCNT(std::max(0, item.getCNT() - 1));
    }
    CommandBase::handleAnswer(params);
}

void NoticeChatCommand::handleError(Dictionary* params) {
    // Only the refusal for forbidden notices gets the dialog with a countdown; the others show the
    // usual hint.
    if (params->stringForKey("errorCode") != texts::noticesAreForbidden) return ChatCommand::handleError(params);
    // The new end of the ban must be stored before the dialog asks for the seconds left. If the
    // refusal gives no time, the dialog uses the one already known.
    if (params->has("noticeBanTime")) chat()->setNoticeBanTime(params->doubleForKey("noticeBanTime"));
    YesNoDialog::showTimeWithDes(lang(texts::noticesAreForbidden), lang(texts::banEndsIn), chat()->noticeBanSecondsLeft());
}

// The alliance has a command of its own, and any other channel goes to the country chat. `kind` is
// sent as "post", and `handleAnswer` reads it back to choose the hint.
CountryChatCommand::CountryChatCommand(int channel, const std::string& text, int kind)
    : ChatCommand(channel == ChatInfo::Alliance ? "al.msg" : "chat.country") {
    putParam("msg", text);
    putParam("lang", CCCommonUtils::getLanguage());
    putParam("post", kind);
    putParam("sendLocalTime", "");
}

void CountryChatCommand::handleAnswer(Dictionary* params) {
    const int kind = getMsgContent()->intForKey("post");
    if (kind == ChatInfo::Recruitment) hint(lang(texts::invitationPosted));
    if (kind == ChatInfo::BattleReport || kind == ChatInfo::ScoutReport) hint(lang(texts::reportIsShared));
    takeGoldAndTell(params);
}

void CountryChatCommand::handleError(Dictionary* params) {
    // The presence of "banTime" marks the refusal of a muted player. Other refusals get the usual
    // hint.
    if (!params->has("banTime")) return ChatCommand::handleError(params);
    // The server gives the time at which the ban ends, so a "banTime" of 1000 at time 940 leaves
    // 60 seconds. A time already past gives 0, not a negative number.
    const int secondsLeft = std::max(0, params->intForKey("banTime") - now());
    CCCommonUtils::flyText(lang(texts::playerHasMutedYou, params->stringForKey("banGmName"), CC_SECTOA(secondsLeft)));
}

// Reading messages

void GetChatCommand::handleAnswer(Dictionary* params) { chat()->retRequestChat(params); }

// Treats a refusal like an answer without messages, and shows no hint.
void GetChatCommand::handleError(Dictionary*) { chat()->receiveNoMessage(); }

// The "type" and "id" serve the server and the client: `handleAnswer` reads them back to know
// where the messages belong.
GetMsgBySeqIdCommand::GetMsgBySeqIdCommand(int start, int end, int screenChannel, const std::string& id) : ChatCommand("chat.get.by.seq") {
    putParam("start", std::to_string(start));
    putParam("end", std::to_string(end));
    putParam("type", screenChannel);
    putParam("id", id);
}

void GetMsgBySeqIdCommand::handleAnswer(Dictionary* params) {
    // The last argument marks the messages as older ones, so lines of the country and alliance
    // chat go before those already there.
    fileMessages(params->arrayForKey("msg"), getMsgContent()->intForKey("type"), getMsgContent()->stringForKey("id"), false);
}

// Each entry of `rooms` consists of an id, a sequence id and a type, separated by "|". From
// "a|7|3,b|9" only room "a" is asked for, because an entry without exactly three parts is skipped.
GetNewMsgCommand::GetNewMsgCommand(const std::string& rooms) : ChatCommand("chat.get.new") {
    Array* asked = Array::create();
    for (const std::string& entry : CCCommonUtils::splitString(rooms, ",")) {
        const std::vector<std::string> parts = CCCommonUtils::splitString(entry, "|");
        if (parts.size() == 3)
            asked->addObject(rowOf({{"id", parts[0]}, {"seqid", parts[1]}, {"type", Integer::create(text::toInt(parts[2]))}}));
    }
    putParam("rooms", asked);
}

void GetNewMsgCommand::handleAnswer(Dictionary* params) {
    const Array* rooms = params->arrayForKey("rooms");
    for (long i = 0; rooms && rooms->dictAt(i); ++i) {
        const Dictionary* room = rooms->dictAt(i);
        // Unlike in `GetMsgBySeqIdCommand`, the channel and id come from the answer, since one
        // request covers several rooms. The messages count as new and go to the end.
        fileMessages(room->arrayForKey("msg"), room->intForKey("type"), room->stringForKey("id"), true);
    }
}

GetMultiUserInfoCommand::GetMultiUserInfoCommand(const std::vector<std::string>& uids) : ErrorDialogCommand("get.user.info.multi") {
    Array* asked = Array::create();
    // Each id is wrapped in a `String`, because the array holds objects.
    for (const std::string& uid : uids) asked->addObject(String::create(uid));
    putParam("uids", asked);
}

void GetMultiUserInfoCommand::handleAnswer(Dictionary* params) { chat()->getMultiUserInfoCallback(params); }

TranslateCommand::TranslateCommand(const std::string& text) : CommandBase("translate") {
    putParam("msg", text);
    // The target language is always the game's own; the caller chooses only the text.
    putParam("toLang", LocalController::shared()->getLanguageFileName());
}

// Replaces the base class's handling, so the dialog is the only report of a refusal.
void TranslateCommand::handleError(Dictionary* params) { showError(params); }

}
