#include "Classes/receive/mail/MailReceives.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/AnswerTable.h"
#include "DseMailOpt.pb.h"
#include "DseMailPush.pb.h"

namespace game {

static EnterReply<DseMailOpt> s_answer(&MailOptReceive::handleResponse);
static EnterReply<DseMailPush> s_news(&MailPushReceive::handleResponse);

namespace {
using Reply = DseMailOpt;

MailController* box() { return MailController::getInstance(); }

Dictionary* rowOfMail(const ExMail& mail, bool withContents) {
    Dictionary* row = Dictionary::create();
    ReceiveUtil::parseMailInfo(mail, row, withContents);
    return row;
}

Dictionary* rowOfLine(const ExMail& mail, const ExMail4ChatData& line) {
    Dictionary* row = Dictionary::create();
    ReceiveUtil::parseMailLine(mail, line, row);
    return row;
}

/// Who wrote a line that the player sent, or that answers him.
std::string writerOf(const ExMail& mail, const ExMail4ChatData& line) {
    const PlayerInfo& player = GlobalData::shared()->playerInfo;
    return line.userid() == player.uid ? player.name : mail.sendername();
}

Object* sent(const Reply& reply) {
    for (const ExMail& mail : reply.mail())
        for (const ExMail4ChatData& line : mail.chatmail().content()) {
            Dictionary* row = rowOfLine(mail, line);
            fill(row, {{"fromName", writerOf(mail, line)}, {"createTime", GlobalData::shared()->getWorldTime()}});
            box()->addOneDialogToMailEnd(rowOfMail(mail, false), mail.chatmail().frdid(), row);
        }
    return nullptr;
}

Object* page(const Reply& reply) {
    if (reply.page() == 0 && reply.mail_size()) box()->mails.clear();
    for (const ExMail& mail : reply.mail()) box()->addMail(rowOfMail(mail, false), false);
    ReceiveUtil::parseMailUnReadCount(reply.unread(), false);
    GlobalData::shared()->totalMail = reply.total();
    Dictionary* change = rowOf({{"group", reply.mailgroup()}});
    if (reply.page() > 0) fill(change, {{"add", reply.mail_size()}});
    return change;
}

Object* contents(const Reply& reply) {
    for (const ExMail& mail : reply.mail())
        if (box()->find(std::to_string(mail.id()))) box()->addMail(rowOfMail(mail, true), true);
    ReceiveUtil::tell("mailsaveListChange");
    return nullptr;
}

void tellLines(const Reply& reply) { ReceiveUtil::tell("mailListAdd", Integer::create(reply.mail_size())); }

Object* allianceConversation(const Reply& reply) {
    for (const ExMail& mail : reply.mail()) box()->addMail(rowOfMail(mail, true), true);
    tellLines(reply);
    return nullptr;
}

/// The conversation with a player when it is opened, and then older lines of it.
Object* conversation(const Reply& reply) {
    for (const ExMail& mail : reply.mail()) {
        Dictionary* row = rowOfMail(mail, true);
        MailInfo* held = box()->find(std::to_string(mail.id()));
        if (held && held->contentFetched)
            MailController::addOlder(*held, row);
        else
            box()->addMail(row, true);
    }
    tellLines(reply);
    return nullptr;
}

Object* sharedReport(const Reply& reply) { return reply.mail_size() ? rowOfMail(reply.mail(0), true) : nullptr; }

Object* read(const Reply& reply) {
    ReceiveUtil::parseMailUnReadCount(reply.unread(), true);
    return nullptr;
}

Object* rewarded(const Reply& reply) {
    if (!reply.mail_size()) return nullptr;
    const ExMail& mail = reply.mail(0);
    Array* rewards = Array::create();
    ReceiveUtil::parseRewardInfo(mail.reward(), rewards);
    RewardController::getInstance()->retReward(rewards, false);
    CCCommonUtils::flyHint("", "", lang("160025"));
    const std::string id = std::to_string(mail.id());
    if (MailInfo* held = box()->find(id)) held->rewardStatus = 1;
    ReceiveUtil::tell("mailGetRewardRefresh", String::create(id));
    return nullptr;
}

Object* chosenDeleted(const Reply&) {
    box()->endRemoveAllOpMails();
    ReceiveUtil::tell("mailsaveListChange");
    return nullptr;
}

Object* groupDeleted(const Reply&) { return nullptr; }

const AnswerTable<Reply>& answers() {
    static const AnswerTable<Reply> table = {
        {1, {&sent, "mail_send_success"}},
        {2, {&sent, "mail_send_success"}},
        {11, {&page, "mailListChange"}},
        {12, {&contents, "mailListChange"}},
        {13, {&allianceConversation}},
        {14, {&conversation}},
        {15, {&sharedReport}},
        {23, {&read}},
        {25, {&rewarded, "mailreloadmore"}},
        {31, {&chosenDeleted, "mailListChange"}},
        {32, {&groupDeleted, "mailreloadmore"}},
    };
    return table;
}
}

void MailOptReceive::handleResponse(const DseMailOpt& reply, int index) { answers().deliver(reply, index); }

void MailPushReceive::handleResponse(const DseMailPush& push) {
    const ExMail& mail = push.mail();
    Dictionary* row = rowOfMail(mail, true);
    const auto& lines = mail.chatmail().content();
    if (row->has("chats") && !lines.empty())
        // The last line is the new one.
        box()->addOneDialogToMailEnd(row, mail.senderid(), rowOfLine(mail, *lines.rbegin()));
    else
        box()->receive(row);
    if (MailInfo* held = box()->find(std::to_string(mail.id()))) held->status = mail.unread() <= 0;
    ReceiveUtil::parseMailUnReadCount(push.unread(), false);
    ReceiveUtil::tell("mailListChange");
}

}
