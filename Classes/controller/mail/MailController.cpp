#include "Classes/controller/mail/MailController.h"

#include "Classes/controller/account/LogOut.h"

namespace game {

namespace {
Ref<MailController> s_instance;
const PurgeAtLogOut s_purge(&MailController::purgeData);

/// The lines or entries of a decoded mail; null when its kind has none.
const Array* entriesOf(const Dictionary* mail) {
    for (const char* key : {"chats", "monster", "collect"})
        if (const Array* entries = mail->arrayForKey(key)) return entries;
    return nullptr;
}

/// Several reports of these kinds make one mail.
bool isGrouped(int type) { return type == MailInfo::Monsters || type == MailInfo::Gathered || type == MailInfo::Gifts; }
}

MailController* MailController::getInstance() {
    if (!s_instance) s_instance = adopt(new MailController);
    return s_instance;
}

void MailController::purgeData() { s_instance = nullptr; }

// Finding

MailInfo* MailController::find(const std::string& uid) const {
    const auto mail = mails.find(uid);
    return mail == mails.end() ? nullptr : mail->second.get();
}

MailInfo* MailController::findConversation(const std::string& partnerUid, bool ofAlliance) const {
    for (const auto& [uid, mail] : mails)
        if (mail->isConversation() && (mail->type != MailInfo::Letter) == ofAlliance && (ofAlliance || mail->fromUid == partnerUid))
            return mail;
    return nullptr;
}

MailInfo* MailController::findReport(int type) const {
    for (const auto& [uid, mail] : mails)
        if (mail->type == type) return mail;
    return nullptr;
}

std::vector<MailInfo*> MailController::getMailListByPageType(MailInfo::Group group) const {
    std::vector<MailInfo*> list;
    for (const auto& [uid, mail] : mails)
        if (mail->group() == group) list.push_back(mail);
    std::stable_sort(list.begin(), list.end(), [](const MailInfo* a, const MailInfo* b) {
        return a->isUnread() != b->isUnread() ? a->isUnread() : a->createTime > b->createTime;
    });
    return list;
}

// Deleting

void MailController::endRemoveAllOpMails() {
    for (const std::string& uid : opMailUids) {
        const MailInfo* mail = find(uid);
        if (mail && !mail->save && !mail->hasReward()) mails.erase(uid);
    }
    clearOpMails();
}

// The server's news

MailInfo* MailController::addMail(const Dictionary* data, bool withContent) {
    Ref<MailInfo>& mail = mails[data->stringForKey("uid")];
    if (mail)
        mail->parse(data);
    else
        mail = adopt(new MailInfo(data));
    if (!withContent) return mail;
    mail->contentFetched = true;
    if (const Array* entries = entriesOf(data)) mail->entries = Array::createWithArray(entries);
    return mail;
}

void MailController::addOneDialogToMailEnd(const Dictionary* data, const std::string& partnerUid, Dictionary* line) {
    MailInfo* mail = find(data->stringForKey("uid"));
    if (!mail) mail = findConversation(partnerUid, data->intForKey("type") != MailInfo::Letter);
    if (!mail) {
        mail = addMail(data, false);
        mail->fromUid = partnerUid;
    }
    mail->entries->addObject(line);
    mail->createTime = line->intForKey("createTime");
    mail->unread = data->intForKey("unread");
    mail->totalNum = std::max(mail->totalNum + 1, static_cast<int>(mail->entries->count()));
}

void MailController::addOlder(MailInfo& mail, const Dictionary* page) {
    const Array* entries = entriesOf(page);
    if (!entries) return;
    // Conversations begin with the oldest line, reports with the newest.
    for (unsigned i = 0; i < entries->count(); ++i)
        mail.entries->insertObject(entries->objectAtIndex(i), mail.isConversation() ? i : mail.entries->count());
    mail.contentFetched = true;
}

void MailController::receive(const Dictionary* data) {
    const int type = data->intForKey("type");
    MailInfo* report = isGrouped(type) ? findReport(type) : nullptr;
    if (!report) {
        addMail(data, isGrouped(type));
        return;
    }
    const Array* news = entriesOf(data);
    for (unsigned i = 0; news && i < news->count(); ++i) report->entries->insertObject(news->objectAtIndex(i), i);
    report->createTime = data->intForKey("createTime");
    report->status = data->intForKey("status");
    ++report->totalNum;
    ++report->unread;
}

}
