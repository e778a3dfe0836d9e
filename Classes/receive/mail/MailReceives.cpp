#include "Classes/receive/mail/MailReceives.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/mail/mailContents.h"
#include "Classes/controller/quests/GCMRewardController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/PushBase.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/mail.h"
#include "Classes/receive/AnswerTable.h"
#include "DseMailOpt.pb.h"
#include "DseMailPush.pb.h"

namespace game {

static ReplyEntry<DseMailOpt> s_answer(&MailOptReceive::handleResponse);
static ReplyEntry<DseMailPush> s_news(&MailPushReceive::handleResponse);
static PushEntry s_namedNews("push.mail",
                             [](Dictionary* push) { MailPush::handleResponse(push->has("params") ? push->dictForKey("params") : push); });

namespace {
using Reply = DseMailOpt;

std::string idOf(const ExMail& mail) { return std::to_string(mail.id()); }
bool isConversation(const ExMail& mail) {
    return mail.type() == MailInfo::Moderator || MailController::getPageTypeByMailType(mail.type()) == ConversationPage;
}
bool isGrouped(const ExMail& mail) {
    return mail.type() == MailInfo::Monsters || mail.type() == MailInfo::Gathered || mail.type() == MailInfo::ResourceHelp;
}

Dictionary* rowOfMail(const ExMail& mail, bool withContents) {
    Dictionary* row = Dictionary::create();
    ReceiveUtil::parseMailInfo(mail, row, withContents);
    return row;
}

// Sent letters

Dictionary* rowOfSentLine(const Reply& reply, const ExMail& mail, const ExMail4ChatData& line) {
    const PlayerInfo& player = data()->playerInfo;
    Dictionary* row = Dictionary::create();
    ReceiveUtil::parseMailLine(mail, line, row);
    // Leave out the player's portrait: the conversation shows the partner's.
    row->removeObjectForKey("pic");
    row->removeObjectForKey("picVer");
    if (mail.chatmail().has_frdpic()) fill(row, {{"mailFromPic", CCCommonUtils::getPicByIndex(mail.chatmail().frdpic())}});
    fill(row,
         {{"type", reply.type() == op::mail::WriteToAlliance ? MailInfo::AllianceConversation : static_cast<int>(line.chat().sendtoall())},
          {"createTime", line.has_time() ? line.time() : now()},
          {"fromName", line.userid() == player.uid ? player.name : mail.sendername()},
          {"oldName", mail.chatmail().frdname()},
          {"mailFromUid", mail.chatmail().frdid()},
          {"title", lang(std::to_string(mail.titleid()))},
          {"message", lang(std::to_string(mail.messageid()))},
          {"rewardId", ""},
          {"save", 0},
          {"rewardStatus", 0},
          {"itemIdFlag", 0},
          {"status", 1}});
    return row;
}

/// Returns the id of the conversation that a sent message belongs to.
std::string conversationOf(const ExMail& sent) {
    const std::string id = idOf(sent);
    for (const auto& [uid, mail] : mailbox()->mails) {
        if (mail->uid == id && (mail->type == MailInfo::Letter || mail->type == MailInfo::AllianceConversation)) break;
        if (mail->tabType != MailInfo::PersonalTab || mail->fromUid != sent.chatmail().frdid() || mail->isPrivateLetter()) continue;
        if (mail->type == MailInfo::AllianceLetter) mail->type = MailInfo::AllianceConversation;
        return mail->type == sent.type() ? mail->uid : id;
    }
    return id;
}

// Sent letters that the server has not confirmed

std::set<std::string> partnerOf(const ExMail& mail) {
    return {mail.senderid(), mail.sendername(), mail.chatmail().frdid(), mail.chatmail().frdname()};
}

void confirmOwnLines(const ExMail& mail) {
    for (const ExMail4ChatData& line : mail.chatmail().content())
        if (line.userid() == data()->playerInfo.uid) drafts::confirm(drafts::letters, line.chat().content(), line.time(), partnerOf(mail));
}

/// Returns whether the conversation may contain, up to the time `latest`, a letter that the server received but whose confirmation was
/// lost.
bool mayHaveUnanswered(const ExMail& mail, int latest) {
    const std::vector<drafts::Unanswered> letters = drafts::unanswered(drafts::letters);
    const auto mayBeHere = [&](const drafts::Unanswered& letter) { return letter.mayBeIn(partnerOf(mail), latest); };
    return isConversation(mail) && std::any_of(letters.begin(), letters.end(), mayBeHere);
}

/// Requests a page of the conversation if it may contain an unconfirmed letter, and then the older pages. No message of the page is newer
/// than `latest`. The list of mails, which has just arrived, does not include the messages. `requestsLeft` limits the search even if the
/// player opens the conversation again and again.
void searchUnanswered(const ExMail& mail, int latest, int page = 0, int requestsLeft = 10) {
    constexpr int mostPages = 5;
    if (page == mostPages || !requestsLeft || !mayHaveUnanswered(mail, latest)) return;
    const Ref<MailInfo> searched = mailbox()->find(idOf(mail));
    request::olderLines(idOf(mail), page, Outcome().granted([mail, page, requestsLeft, searched] {
        const MailInfo* held = mailbox()->find(idOf(mail));
        // If the inbox has been loaded again meanwhile, its new record has a search of its own, which begins with the newest page.
        if (searched && searched != held) return;
        const auto* oldest = held && held->dialogs ? held->dialogs->at<MailDialogInfo>(0) : nullptr;
        if (!oldest || static_cast<int>(held->dialogs->count()) >= held->totalNum) return;
        // If the conversation is being opened, its newest page is about to replace all messages. Continue after that page, to leave no gap.
        const int next = mailbox()->isOpening(*held) ? 1 : page + 1;
        searchUnanswered(mail, oldest->createTime, next, requestsLeft - 1);
    }));
}

// Contents of mails

/// Updates the mail's state from the server: the player may have changed the mail or written in it, and the reply to that may have been
/// lost with the connection.
void takeState(MailInfo& mail, const Dictionary* row) {
    take(row, "createTime", mail.createTime);
    take(row, "save", mail.save);
    take(row, "rewardStatus", mail.rewardStatus);
    take(row, "status", mail.status);
}

void takeOlderEntries(MailGroupInfo& group, const Dictionary* page) {
    const Array* entries = group.entriesIn(page);
    long added = 0;
    for (; entries && entries->dictAt(added); ++added) group.addOlder(entries->dictAt(added));
    post("mailListAdd", Integer::create(added));
}

void takeConversation(const Reply& reply, const ExMail& mail, bool clearFirst) {
    Dictionary* row = rowOfMail(mail, true);
    MailInfo* held = mailbox()->find(idOf(mail));
    if (!held) {
        mailbox()->beginEmptyConversation(row);
        mailbox()->addMail(row, true, false);
        return post("mailPerson_Chat_Change");
    }
    held->contentFetched = true;
    if (!isConversation(mail)) return;
    mailbox()->refreshMailDialogContent(idOf(mail), row, clearFirst, true);
    post("mailListAdd", Integer::create(reply.mail_size()));
}

void reportPurchase(const ExMail& mail) {
    constexpr int purchaseNotice = 2;
    if (mail.type() != MailInfo::System || mail.subtype() != purchaseNotice) return;
    for (const auto& [id, offer] : data()->exchangeItems) {
        // A monthly card is paid once but sends a mail each day. Report the payment only for the mail that contains items.
        if (offer->id == std::to_string(mail.payid()) && (offer->type != "4" || mail.reward().item_size()))
            AppLibHelper::sendPayLog(text::format("%f", offer->pay_dollar / 100.0), "");
    }
}

// Results for refused requests. The request's failure handler receives them. After a lost connection, it receives null instead, and so can
// tell the two cases apart.

/// Result if the server refuses to send the alliance's conversation. The page then opens with the messages that the client has.
Object* openAllTheSame(const Reply&) { return Boolean::create(true); }

/// Result if the server refuses a letter. Without it, the letter would count as one that may have arrived although its reply was lost.
Object* notTaken(const Reply&) { return Boolean::create(false); }

/// Result if the server refuses to send a shared report. The player then reads that the report no longer exists.
Object* nothingToRead(const Reply&) { return Boolean::create(false); }

// New mails

void addDropsToBag(const Array* loads) {
    constexpr int itemReward = 7;
    for (long i = 0; loads && loads->dictAt(i); ++i) {
        const Array* drops = loads->dictAt(i)->arrayForKey("drop");
        for (long j = 0; drops && drops->dictAt(j); ++j) {
            if (drops->dictAt(j)->intForKey("type") != itemReward) continue;
            if (const Dictionary* item = drops->dictAt(j)->dictForKey("value"))
                items()->addTool(item->intForKey("itemId"), item->intForKey("count"), item->stringForKey("uuid"));
            break;
        }
    }
}

void fileMessage(const Dictionary* message, bool isPrivate) {
    // In an alliance's conversation, any member can be the sender, so search by the conversation's id first.
    const MailInfo* conversation = mailbox()->find(message->stringForKey("uid"));
    if (!conversation || !conversation->dialogs) conversation = mailbox()->findConversation(message->stringForKey("fromUid"), isPrivate);
    if (conversation && !conversation->isEmptyConversation())
        mailbox()->addOneDialogToMailEnd(message, conversation->uid, ChatServiceLumo::MailChannel);
    else
        mailbox()->pushMailDialogFirst(message);
}
}

void MailOptReceive::handleResponse(const Reply& reply, int index) {
    static const AnswerTable<Reply> answers = {
        {op::mail::Write, {&playerOrAllianceMailBack, nullptr, &notTaken}},
        {op::mail::WriteToAlliance, {&playerOrAllianceMailBack, nullptr, &notTaken}},
        {op::mail::List, {&getMailListBack}},
        {op::mail::Read, {&openMailBack, "mailListChange"}},
        {op::mail::OpenAllianceConversation, {&OpenAllianceMailBack, nullptr, &openAllTheSame}},
        {op::mail::OpenConversation, {&openDialogMailBack}},
        {op::mail::ReadShared, {&getReportBack, nullptr, &nothingToRead}},
        {op::mail::MarkRead, {&markReadBack}},
        {op::mail::TakeReward, {&getMailRewardBack, "mailreloadmore"}},
        {op::mail::Delete, {&deleteMailBack}},
        {op::mail::DeleteGroup, {&deleteAllBack}},
    };
    answers.deliver(reply, index);
    for (const ExMail& mail : reply.mail()) confirmOwnLines(mail);
}

Object* MailOptReceive::playerOrAllianceMailBack(const Reply& reply) {
    for (const ExMail& mail : reply.mail())
        for (const ExMail4ChatData& line : mail.chatmail().content())
            mailbox()->addOneDialogToMailEnd(rowOfSentLine(reply, mail, line), conversationOf(mail), ChatServiceLumo::MailChannel);
    post("mail_send_success");
    return nullptr;
}

Object* MailOptReceive::getMailListBack(const Reply& reply) {
    const auto decode = [](const ExMail& mail, Dictionary* row) { ReceiveUtil::parseMailInfo(mail, row, false); };
    ReceiveUtil::parseMailUnReadCount(reply.unread(), false);
    mailbox()->addPage(reply.mailgroup(), reply.page(), listOf(reply.mail(), decode));
    data()->mailCount.totalMails = reply.total();
    Dictionary* change = rowOf({{"group", reply.mailgroup()}});
    if (reply.page() > 0) fill(change, {{"add", reply.mail_size()}});
    post("mailListChange", change);
    for (const ExMail& mail : reply.mail()) searchUnanswered(mail, mail.time());
    return nullptr;
}

Object* MailOptReceive::openMailBack(const Reply& reply) {
    Array *filled = Array::create(), *rewarded = Array::create();
    for (const ExMail& mail : reply.mail()) {
        String* uid = String::create(idOf(mail));
        MailInfo* held = mailbox()->find(uid->text());
        if (!held) continue;
        const bool hadReward = held->hasReward();
        Dictionary* row = rowOfMail(mail, true);
        // Keep a mail as read if the player has read it on the client and it has no new messages: the server may not know yet.
        if (!held->isUnread() && row->intForKey("createTime") <= held->createTime) fill(row, {{"status", 1}, {"unread", 0}});
        takeState(*held, row);
        if (hadReward && !held->hasReward()) rewarded->addObject(uid);
        mailContents::read(*held, row);
        filled->addObject(uid);
    }
    for (Object* uid : *filled) post("mailContentRead", uid);
    for (Object* uid : *rewarded) post("mailGetRewardRefresh", uid);
    post("mailsaveListChange");
    return filled;
}

Object* MailOptReceive::OpenAllianceMailBack(const Reply& reply) {
    for (const ExMail& mail : reply.mail()) takeConversation(reply, mail, true);
    return nullptr;
}

/// Handles a conversation that is being opened, older messages of a conversation, and older entries of a grouped report.
Object* MailOptReceive::openDialogMailBack(const Reply& reply) {
    if (!reply.mail_size() && !mailbox()->isOpeningDialog()) post("mailListAdd", Integer::create(0));
    for (const ExMail& mail : reply.mail()) {
        const Ref<MailInfo> held = mailbox()->find(idOf(mail));
        if (isConversation(mail)) {
            takeConversation(reply, mail, held && mailbox()->isOpening(*held));
        } else if (auto* group = dynamic_cast<MailGroupInfo*>(held.get())) {
            takeOlderEntries(*group, rowOfMail(mail, true));
        } else if (held) {
            mailContents::read(*held, rowOfMail(mail, true));
        }
    }
    return nullptr;
}

Object* MailOptReceive::getReportBack(const Reply& reply) { return reply.mail_size() ? rowOfMail(reply.mail(0), true) : nullptr; }

Object* MailOptReceive::markReadBack(const Reply& reply) {
    ReceiveUtil::parseMailUnReadCount(reply.unread(), true);
    return nullptr;
}

Object* MailOptReceive::getMailRewardBack(const Reply& reply) {
    if (!reply.mail_size()) return nullptr;
    const ExMail& mail = reply.mail(0);
    Array* rewards = Array::create();
    ReceiveUtil::parseRewardInfo(mail.reward(), rewards);
    prizes()->retReward(rewards, false);
    flyHintById(texts::rewardIsYours);
    if (MailInfo* held = mailbox()->find(idOf(mail))) held->rewardStatus = 1;
    post("mailGetRewardRefresh", String::create(idOf(mail)));
    reportPurchase(mail);
    return nullptr;
}

// These replies do not list the deleted mails, so the code that sent the request removes them from the mailbox.

Object* MailOptReceive::deleteMailBack(const Reply&) { return nullptr; }

Object* MailOptReceive::deleteAllBack(const Reply&) { return nullptr; }

void MailPushReceive::handleResponse(const DseMailPush& push) {
    const ExMail& mail = push.mail();
    ReceiveUtil::parseMailUnReadCount(push.unread(), true);
    Dictionary* row = rowOfMail(mail, isGrouped(mail));
    if (MailController::getPageTypeByMailType(mail.type()) == ConversationPage) {
        const auto& lines = mail.chatmail().content();
        if (lines.empty()) return;
        ReceiveUtil::parseMailLine(mail, *lines.rbegin(), row);
        fill(row, {{"fromName", mail.sendername()}});
    }
    MailPush::handleResponse(row);
}

void MailPush::handleResponse(Dictionary* mail) {
    if (!mail) return;
    if (mail->has("reward")) GCMRewardController::getInstance()->retReward(mail->dictForKey("reward"));
    const int type = mail->intForKey("type");
    const MailInfo* group = mailbox()->findByType(type);
    switch (type) {
        case MailInfo::Letter:
        case MailInfo::Moderator: return fileMessage(mail, true);
        case MailInfo::AllianceLetter:
        case MailInfo::AllianceConversation: return fileMessage(mail, false);
        case MailInfo::Gathered:
            addDropsToBag(mail->arrayForKey("collect"));
            return group ? mailbox()->addOneResourceToMail(mail, group->uid) : mailbox()->pushMailResourceFirst(mail);
        case MailInfo::ResourceHelp:
            return group ? mailbox()->addOneResourceHelpToMail(mail, group->uid) : mailbox()->pushMailResourceHelpFirst(mail);
        case MailInfo::Monsters: return group ? mailbox()->addOneMonsterToMail(mail, group->uid) : mailbox()->pushMailMonsterFirst(mail);
        default: mailbox()->addMail(mail, false, true);
    }
}

}
