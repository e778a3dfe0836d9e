/*
 * Carries the results of mail commands into the mailbox, the item counts and the alliance points.
 * Commands that send a letter complete the server's reply with what the client already knows and
 * append it to a conversation. Commands that read merge a page of results into mails that are
 * held, or add new ones. Several commands keep a mail's id from the request, because the mail is
 * looked up again when the answer arrives and may be gone by then.
 */
#include "Classes/command/mail/MailCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/command/answers.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/mail/mailContents.h"
#include "Classes/controller/quests/GCMRewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/model/store/ToolInfo.h"
#include "Classes/net/NetResult.h"

namespace game {

namespace {
void takePoints(const Dictionary* params) {
    // The alliance info is dereferenced even if the answer names no points, so it must exist
    // before a reward is collected.
    AllianceInfo& alliance = *data()->playerInfo.allianceInfo;
    take(params, "honor", alliance.accPoint);
    take(params, "alliancepoint", alliance.alliancePoint);
}

void grantRewards(Dictionary* params) {
    GCMRewardController* rewards = GCMRewardController::getInstance();
    rewards->flyToolReward(params->arrayForKey("goods"));
    rewards->flyReward(rewards->retReward(params));
}

/// Adds the fields of a sent letter to the server's reply, so that the reply can be stored as a message of the conversation.
void fillSentMessage(Dictionary* params, int type, const std::string& sender, const std::string& title, const std::string& contents) {
    // "fromUid" gets the partner's id, not the sender's: a letter to player 42 is stored with 42,
    // while "fromName" takes the `sender` argument.
    fill(params, {{"type", type},
                  {"createTime", now()},
                  {"fromName", sender},
                  {"title", title},
                  {"contents", contents},
                  {"fromUid", params->stringForKey("toUid")},
                  {"rewardId", ""},
                  {"save", 0},
                  {"rewardStatus", 0},
                  {"itemIdFlag", 0},
                  {"status", 1}});
}

void spend(int itemId, int count) {
    ToolInfo& item = items()->getToolInfoById(itemId);
    // The count never drops below zero: spending 5 of 3 leaves 0. An item with no stock is left
    // untouched.
    if (item.getCNT() > 0) item.setCNT(std::max(0, item.getCNT() - count));
}

}

bool checkOlderMessages(const Array* page) {
    // A page of 20 may be followed by another, so no end is reported. With 7 messages the end is
    // reported but the result is still true, since those 7 have to be shown; only a null or empty
    // page gives false.
    constexpr unsigned fullPage = 20;
    if (!page || !page->count()) {
        ChatServiceLumo::postNoMoreMessage(ChatServiceLumo::RoomChannel);
        return false;
    }
    if (page->count() < fullPage) ChatServiceLumo::postChannelNoMoreData(ChatServiceLumo::RoomChannel, true);
    return true;
}

void MailFightReportCommand::handleAnswer(Dictionary* params) {
    // A report that cannot be parsed is turned into a refusal with an error code of the client's
    // own, and the success callback is not reached.
    if (!BattleManager::shared()->parseBattleReport(params)) return handleError(rowOf({{"errorCode", "client.damagedReport"}}));
    callSuccess(NetResult::createWithSuccess(nullptr));
}

// Sending letters

MailGiftSendCommand::MailGiftSendCommand(const std::string& name, int consumedItemId, int giftItemId, const std::string& contents,
                                         const std::string& uids, int giftCount)
    : MailCommand("mail.gift.send"),
      m_name(name),
      m_contents(contents),
      m_uids(uids),
      m_consumedItemId(consumedItemId),
      m_giftItemId(giftItemId),
      m_giftCount(giftCount) {
    putParam("name", name);
    putParam("contents", contents);
    putParam("consum_item", std::to_string(consumedItemId));
    putParam("gift_item", std::to_string(giftItemId));
    putText("uids", uids);
    // A count of 0 or less is left out of the request; handleAnswer then deducts one gift.
    if (giftCount > 0) putParam("gift_count", giftCount);
}

MailGiftSendCommand::~MailGiftSendCommand() {
    if (!m_isAnswered) flyHintById("client.notSent");
}

// Keeps the base class's result for the destructor, which shows its hint only if this is still
// false.
bool MailGiftSendCommand::handleRecieve(Dictionary* reply) { return m_isAnswered = MailCommand::handleRecieve(reply); }

void MailGiftSendCommand::handleError(Dictionary* params) {
    hintError(params);
    post("mail_send_gift_success", Integer::create(0));
    // Calls CommandBase directly and so bypasses ErrorDialogCommand; the player has already been
    // given a hint about the refusal.
    CommandBase::handleError(params);
}

void MailGiftSendCommand::handleAnswer(Dictionary* params) {
    spend(m_consumedItemId, 1);
    // The server's remaining count takes precedence over the client's own sum. Without it, 10 held
    // gifts and an m_giftCount of 0 leave 9.
    if (params->has("remainCount"))
        items()->getToolInfoById(m_giftItemId).setCNT(params->intForKey("remainCount"));
    else
        spend(m_giftItemId, std::max(1, m_giftCount));
    post("mail_send_gift_success", Integer::create(1));
    flyHintById(texts::mailedGiftSent);
    fileLetter(params);
}

void MailGiftSendCommand::fileLetter(Dictionary* params) const {
    fillSentMessage(params, MailInfo::AllianceConversation, m_uids.empty() ? m_name : data()->playerInfo.name, "", m_contents);
    const MailInfo* held = mailbox()->findConversation(params->stringForKey("toUid"), false);
    // A conversation already held with this player wins over the id in the reply, so that the gift
    // joins it instead of opening a second one.
    const std::string uid = held ? held->uid : params->stringForKey("uid");
    mailbox()->addOneDialogToMailEnd(params, uid, ChatServiceLumo::MailChannel);
    MailInfo* conversation = mailbox()->find(uid);
    if (!conversation) return;
    // The conversation and the total are raised together; changing just one would put the two
    // counts out of step.
    conversation->unread = plus(conversation->unread, 1);
    data()->mailCount.personalUnread = plus(data()->mailCount.personalUnread, 1);
    post("mailListChange");
}

void MailSendCommand::handleError(Dictionary* params) {
    // Replaces the inherited handling completely, so a letter sent with showHints off fails
    // without any notice to the player.
    if (m_letter.showHints) hintError(params);
}

void MailSendCommand::tellSent() const {
    if (!m_letter.occasion.empty())
        flyHintById(texts::messageSent);
    else
        CCCommonUtils::flyHint("", lang(texts::friendsWillBeNotified), lang(texts::yourMailWasSent, m_letter.senderName));
}

void MailSendCommand::handleAnswer(Dictionary* params) {
    // Moderator letters are stored as ordinary private letters, and every other type as an
    // alliance conversation.
    const bool isPrivate = m_letter.type == MailInfo::Letter || m_letter.type == MailInfo::Moderator;
    fillSentMessage(params, isPrivate ? MailInfo::Letter : MailInfo::AllianceConversation, m_letter.senderName, m_letter.title,
                    m_letter.contents);
    if (m_letter.showHints) tellSent();

    const std::string partnerUid = params->stringForKey("toUid"), serverUid = params->stringForKey("uid");
    // The target is settled in steps, and a later one overrides an earlier one: the partner's id,
    // the letter's own target, the server's new id, and finally the id of a conversation found for
    // the partner.
    std::string target = m_letter.targetMailUid.empty() ? partnerUid : m_letter.targetMailUid;
    // A conversation that was created on the client gets the server's id with its first message.
    if (const Ref<MailInfo> made = mailbox()->find(partnerUid); made && !serverUid.empty()) {
        // `made` keeps the conversation alive while it has no entry. If it is held under partner
        // 42 and the server answers with id 900, it moves from key 42 to key 900, and its own uid
        // changes with the key so that lookups by either agree.
        mailbox()->mails.erase(partnerUid);
        made->uid = target = serverUid;
        mailbox()->mails[serverUid] = made;
    }
    if (const MailInfo* held = mailbox()->findConversation(partnerUid, isPrivate)) target = held->uid;
    mailbox()->addOneDialogToMailEnd(params, target, ChatServiceLumo::MailChannel);
    post("mail_send_success");
}

// Reading mails

void MailDialogTranslateCommand::handleAnswer(Dictionary* params) {
    mailbox()->backInitTranslateMails(params->arrayForKey("result"), m_mailUids);
    // Runs after the translations have been stored, so the callback already finds them in the
    // mailbox.
    CommandBase::handleAnswer(params);
    postAll({"mailsaveListChange", "mailListChange"});
}

MailDialogReadBatchCommand::MailDialogReadBatchCommand(const std::string& fromUser, const std::string& mailUid, int count, int offset)
    : MailCommand("mread.chat"), m_mailUid(mailUid) {
    constexpr int privateLetters = 9;
    // The type is decided when the command is built, so the mail has to be in the mailbox by then;
    // otherwise no "type" is sent.
    if (const MailInfo* mail = mailbox()->find(mailUid); mail && mail->isPrivateLetter()) putParam("type", privateLetters);
    putParam("num", count);
    putParam("offset", offset);
    putParam("fromUser", fromUser);
}

void MailDialogReadBatchCommand::handleAnswer(Dictionary* params) {
    MailInfo* mail = mailbox()->find(m_mailUid);
    if (!mail) return;
    const Array* page = params->arrayForKey("result");
    // Remembered because handleRecieve returns false for an empty page, which tells the caller
    // that nothing was added.
    m_wasEmpty = !checkOlderMessages(page);
    if (m_wasEmpty) return;
    Array* batch = Array::create();
    for (long i = 0; page->dictAt(i); ++i) {
        // Messages are batched for the native screen only while it is enabled and showing;
        // otherwise each is added to the mail held here.
        if (ChatServiceLumo::isChatShowing && ChatServiceLumo::enableNativeMail)
            batch->addObject(
                mailbox()->forNativeScreen(mail, MailDialogInfo::create(page->dictAt(i)), false, ChatServiceLumo::MailChannel));
        else
            mailbox()->addOneDialogToMail(mail, page->dictAt(i), false, -1);
    }
    if (ChatServiceLumo::enableNativeMail)
        mailbox()->notifyMailMsgToAndroid(batch, mail->fromUid);
    else
        post("mailListAdd", Integer::create(page->count()));
    if (!ChatServiceLumo::isChatShowing) post("mailListChange");
}

void MailReadCommand::handleAnswer(Dictionary* params) {
    if (m_isFromChat) return CommandBase::handleAnswer(params);
    const Array* results = params->arrayForKey("result");
    // Results for mails that are no longer held are skipped.
    for (long i = 0; results && results->dictAt(i); ++i)
        if (const Ref<MailInfo> mail = mailbox()->find(results->dictAt(i)->stringForKey("u")))
            mailContents::read(*mail, results->dictAt(i));
    CommandBase::handleAnswer(params);
    postAll({"mailsaveListChange", "mailListChange"});
}

void MailReadBatchCommand::handleAnswer(Dictionary* params) {
    static const std::map<int, int> typeOfList = {
        {Gatherings, MailInfo::Gathered}, {MonsterFights, MailInfo::Monsters}, {Deliveries, MailInfo::ResourceHelp}};
    const Array* results = params->arrayForKey("result");
    if (!results || !results->count()) return;
    const auto grouped = typeOfList.find(m_list);
    for (long i = 0; results->dictAt(i); ++i) {
        const Dictionary* mail = results->dictAt(i);
        // For the list MonsterFights, an entry of type Monsters joins the group mail, which must
        // already be held, and an entry of another type becomes a mail of its own. For a list
        // without an entry in the map, every result is added as a mail.
        if (grouped == typeOfList.end() || mail->intForKey("type") != grouped->second)
            mailbox()->addMail(mail, true, true);
        else if (auto* group = dynamic_cast<MailGroupInfo*>(mailbox()->findByType(grouped->second)))
            group->addOlder(mail);
    }
    post("mailListAdd", Integer::create(results->count()));
}

// Collecting rewards and deleting mails

void MailBatchRewardCommand::handleAnswer(Dictionary* params) {
    takePoints(params);
    grantRewards(params);
    // Comes last, when the points and rewards of the whole batch have been handed out.
    mailbox()->endRewardAllOpMails();
}

void MailGetRewardCommand::handleAnswer(Dictionary* params) {
    takePoints(params);
    MailInfo* mail = mailbox()->find(m_mailUid);
    if (!mail) return;
    mail->rewardStatus = 1;
    grantRewards(params);
    // The message carries the mail's id, so a listener can tell which mail has changed.
    post("mailGetRewardRefresh", String::create(m_mailUid));
}

void MailBatchDelCommand::handleAnswer(Dictionary* params) { mailbox()->endRemoveAllOpMails(params->dictForKey("RetObj")); }

}
