/*
 * Stores the player's mails by uid and keeps counters, paging and the browsed list in step with
 * them. Received mails pass through `file`, which creates or reuses the record; `addMailToList`
 * then counts the new unread ones. `addPage` merges a page from the server, and a first page with
 * rows replaces the stored mails unless it was requested for news only. Grouped reports are one
 * mail with several entries and have their own path through `pushGroup` and `addNewestEntry`.
 * Posted messages tell open pages about changes.
 */
#include "Classes/controller/mail/MailController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/mail/mailContents.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
Ref<MailController> s_instance;
const PurgeAtLogOut s_purge(&MailController::purgeData);
const InitStepEntry s_rooms(19, [](Dictionary* state) {
    // Only the presence of the switch counts; its value is not read.
    const Dictionary* switches = CCCommonUtils::castDict(state->objectForKey("dataConfig"))->dictForKey("function_on3");
    if (switches && switches->has("k5")) mailbox()->setChatRoomEnable(true);
});

const InitStepEntry s_renewal(48, [](Dictionary*) { mailbox()->renewMails(); });

// Grouped types need their own class here, because `fileGroup` and `addNewestEntry` cast the
// record to `MailGroupInfo` and give up on a plain `MailInfo`.
MailInfo* createRecord(int type) {
    switch (type) {
        case MailInfo::Gathered: return MailResourceCellInfo::create();
        case MailInfo::ResourceHelp: return MailResourceHelpCellInfo::create();
        case MailInfo::Monsters: return MailMonsterCellInfo::create();
        default: return MailInfo::create();
    }
}

// Whether the client knows this mail as read although the row still says unread. The time tells an
// outdated row from new content: if the held mail is from 100, a row from 100 counts as read, but
// one from 120 stays unread.
bool wasReadSince(const Dictionary* row, const MailInfo& held) {
    return !row->boolForKey("status") && !held.isUnread() && row->intForKey("createTime") <= held.createTime;
}

const char* changeOf(const MailInfo& group) {
    return group.type == MailInfo::Monsters ? "mailMonster_List_Change" : "mailResource_List_Change";
}
}

MailController* MailController::getInstance() {
    if (!s_instance) s_instance = adopt(new MailController);
    return s_instance;
}

void MailController::purgeData() { s_instance = nullptr; }

// Finding mails

MailInfo* MailController::find(const std::string& uid) const {
    const auto mail = mails.find(uid);
    return mail == mails.end() ? nullptr : mail->second.get();
}

// Returns the first match in the order of the uids, which need not be the newest mail.
MailInfo* MailController::findByType(int type) const {
    for (const auto& [uid, mail] : mails)
        if (mail->type == type) return mail;
    return nullptr;
}

MailInfo* MailController::findConversation(const std::string& partnerUid, bool isPrivate) const {
    // A private letter matches under any tab. Other mails must be in the personal tab, so that a
    // different mail from the same sender is not taken for the conversation.
    for (const auto& [uid, mail] : mails)
        if (mail->fromUid == partnerUid && mail->isPrivateLetter() == isPrivate && (isPrivate || mail->tabType == MailInfo::PersonalTab))
            return mail;
    return nullptr;
}

// Storing received mails

void MailController::clearMails() {
    mails.clear();
    m_pages = {};
    // A first page that is still on its way as news is then treated as a normal one and replaces
    // the list.
    m_awaitsNews = false;
    MailCountObj& counters = data()->mailCount;
    // Keep the total, because it counts all mails on the server, not only those on the client.
    const int total = counters.totalMails;
    counters.clearAll();
    counters.totalMails = total;
}

/// Stores a received mail. A mail that the client already has keeps its record unless the type has changed, because a screen may be showing
/// the record.
MailInfo* MailController::file(const Dictionary* mail) {
    const int type = mail->intForKey("type");
    // For an unknown uid, this adds an empty entry to the map, and the reference lets the new
    // record be stored straight into it.
    Ref<MailInfo>& record = mails[mail->stringForKey("uid")];
    if (!record || record->type != type) record = createRecord(type);
    record->parse(mail);
    return record;
}

MailInfo* MailController::addMailToList(const Dictionary* row, bool withContent) {
    MailInfo* mail = file(row);
    mail->contentFetched = withContent;
    if (Dictionary* detail = row->dictForKey("detail"); detail && withContent) mailContents::read(*mail, detail);
    // Mails that are read, come with their content or belong to the personal tab are not counted
    // here.
    if (withContent || !mail->isUnread() || mail->tabType == MailInfo::PersonalTab) return mail;
    // Counts on every call, even if the mail was already stored. `addPage` therefore skips known
    // mails before it gets here.
    ++countersOf(*mail).all;
    ++countersOf(*mail).unread;
    if (mail->type == MailInfo::UpdateNotice) ++data()->mailCount.updateNoticeUnread;
    return mail;
}

MailInfo* MailController::addMail(const Dictionary* row, bool withContent, bool notify) {
    const Ref<MailInfo> mail = addMailToList(row, withContent);
    if (notify && !withContent) postAll({"mailListChange", "mailsaveListChange"});
    // Looks the mail up again, because a receiver of the messages may have deleted it; the result
    // is then null. The reference above keeps the uid readable until here.
    return find(mail->uid);
}

void MailController::addMails(const Array* list, bool withContent) {
    for (long i = 0; list && list->dictAt(i); ++i) addMailToList(list->dictAt(i), withContent);
    postAll({"mailListChange", "mailsaveListChange", "mailPerson_Chat_Change"});
}

void MailController::addPage(int tab, int page, const Array* rows) {
    // Drops a late page of a tab that is no longer the one asked for.
    if (m_askedTab && *m_askedTab != tab) return;
    // The flag is used up by the first page only; a later page leaves it set, because the right
    // side is not evaluated then.
    const bool isNews = page == 0 && std::exchange(m_awaitsNews, false);
    const int brought = static_cast<int>(rows->count());
    // The copy keeps the old records alive through `clearMails`, so that the loop can still see
    // which mails had been read.
    const auto before = mails;
    if (page == 0 && brought && !isNews) clearMails();
    int known = 0, elsewhere = 0;
    for (long i = 0; rows->dictAt(i); ++i) {
        Dictionary* row = rows->dictAt(i);
        const std::string uid = row->stringForKey("uid");
        // Skip mails that the client already has: pages overlap if mails arrived or were deleted between the requests.
        if (find(uid)) {
            ++known;
            elsewhere += !isHere(*find(uid));
            continue;
        }
        // The page's unread counts include mails that the player has read or deleted since the page was requested: subtract these.
        const auto old = before.find(uid);
        const bool isGone = m_goneSince.count(uid), isRead = old != before.end() && wasReadSince(row, *old->second);
        // A deleted mail whose row says read was not part of the unread count, so nothing is
        // subtracted for it.
        if (isRead || (isGone && !row->boolForKey("status"))) {
            int& unread = data()->unreadMail[getPageTypeByMailType(row->intForKey("type"))];
            unread = std::max(0, unread - 1);
        }
        // Has to happen before `addMail` parses the row; otherwise, the mail would become unread
        // again and be counted as such.
        if (isRead) fill(row, {{"status", 1}, {"unread", 0}});
        // Mails deleted since the request are not stored again. `elsewhere` counts the rows that
        // the asked tab does not list.
        if (!isGone) elsewhere += !isHere(*addMail(row, false, false));
    }
    if (isNews)
        m_pages.renewed(known, countHere());
    else
        m_pages.came(page, brought, countHere(), elsewhere);
}

// Without an asked tab, no mail is here. Mails that are not on the server are left out, because
// the result is used for paging through the server's list.
bool MailController::isHere(const MailInfo& mail) const { return m_askedTab && isListedIn(*m_askedTab, mail) && mail.isOnServer(); }

int MailController::countHere() const {
    return static_cast<int>(std::count_if(mails.begin(), mails.end(), [this](const auto& each) { return isHere(*each.second); }));
}

// Grouped reports

MailResourceCellInfo* MailController::createResourceCellInfo(const Dictionary* mail) {
    // The group is only built from the mail, not stored in `mails`; `fileGroup` does that.
    MailResourceCellInfo* group = MailResourceCellInfo::create();
    group->parse(mail);
    return group;
}

MailGroupInfo* MailController::fileGroup(const Dictionary* mail) {
    auto* group = dynamic_cast<MailGroupInfo*>(file(mail));
    // The record of another type is already stored at this point; it just cannot be treated as a
    // group.
    if (!group) return nullptr;
    group->contentFetched = true;
    if (!group->totalNum && group->type != MailInfo::ResourceHelp) group->totalNum = 1;
    return group;
}

void MailController::pushGroup(const Dictionary* mail) {
    MailGroupInfo* group = fileGroup(mail);
    if (!group) return;
    // A push contains only the group's newest entry. The older ones have to be fetched before the group is shown.
    group->contentFetched = static_cast<int>(group->entries()->count()) >= group->totalNum;
    if (!group->isUnread()) return;
    ++data()->mailCount.systemUnread;
    // A group counts as one mail, so only its first entry raises the number of mails, while each
    // unread push raises the unread count.
    if (group->totalNum == 1) ++data()->mailCount.systemCount;
    postAll({changeOf(*group), "mailListChange"});
}

void MailController::addOneResourceToMail(const Dictionary* entry, MailResourceCellInfo* group) {
    if (group) group->addOlder(entry);
}

void MailController::addOneMonsterToMail(const Dictionary* entry, MailMonsterCellInfo* group) {
    if (group) group->addOlder(entry);
}

void MailController::addOneResourceHelpToMail(const Dictionary* entry, MailResourceHelpCellInfo* group) {
    if (group) group->addOlder(entry);
}

void MailController::addNewestEntry(const Dictionary* mail, const std::string& groupUid) {
    auto* group = dynamic_cast<MailGroupInfo*>(find(groupUid));
    if (!group) return;
    const Array* entries = group->entriesIn(mail);
    // A gathering report without a list of entries gets an empty entry, so that it is still added
    // and counted. For the other types, the mail is then ignored.
    const Dictionary* entry = entries ? entries->dictAt(0) : group->type == MailInfo::Gathered ? Dictionary::create() : nullptr;
    if (!entry) return;
    group->addNewest(entry);
    // Take over the unread state of the new entry. Otherwise, the group's row would look read while the tab counts an unread mail.
    take(mail, "unread", group->unread);
    take(mail, "status", group->status);
    ++group->totalNum;
    postAll({"mailListChange", changeOf(*group)});
}

// Lists and counters

MailPage MailController::getPageTypeByMailType(int type, int) {
    if (type == MailInfo::Letter || type == MailInfo::AllianceLetter || type == MailInfo::AllianceConversation) return ConversationPage;
    // Each type without a rule of its own lands among the reports.
    return type == MailInfo::System ? NoticePage : ReportPage;
}

bool MailController::isListedIn(int page, const MailInfo& mail) {
    // Saving a mail does not move it: it is listed on the saved page and also on the page of its
    // type.
    return page == SavedPage ? mail.save == 1 : getPageTypeByMailType(mail.type) == page;
}

// The order of the tests decides: a mail in the studio tab counts there even if it is an
// announcement. The comparison with `AllianceInvitation` relies on the numeric order of the types.
MailController::CounterKind MailController::getMailTabTypeByInfo(const MailInfo* mail) {
    if (mail->tabType == MailInfo::StudioTab) return StudioCounter;
    if (mail->isAnnouncement()) return AnnounceCounter;
    if (mail->type <= MailInfo::AllianceInvitation) return PlayerCounter;
    return mail->type == MailInfo::Moderator ? ModeratorCounter : SystemCounter;
}

// Returns references to the counters in the global data, so that callers can change them directly.
// An unknown tab falls back to the system counters.
MailController::Counters MailController::countersOf(const MailInfo& mail) {
    MailCountObj& counters = data()->mailCount;
    switch (mail.tabType) {
        case MailInfo::PersonalTab: return {counters.personalCount, counters.personalUnread};
        case MailInfo::AnnounceTab: return {counters.announceCount, counters.announceUnread};
        case MailInfo::StudioTab: return {counters.tab3Count, counters.tab3Unread};
        case MailInfo::ReportTab: return {counters.reportCount, counters.reportUnread};
        case MailInfo::ModeratorTab: return {counters.modCount, counters.modUnread};
        default: return {counters.systemCount, counters.systemUnread};
    }
}

int MailController::getCountByType(int tab) const {
    int count = 0;
    for (const auto& [uid, mail] : mails) {
        const bool isPersonal = mail->tabType == MailInfo::PersonalTab;
        const int broadTab = mail->isAnnouncement() ? MailInfo::AnnounceTab : isPersonal ? MailInfo::PersonalTab : MailInfo::SystemTab;
        // A mail counts for its own tab and for its broad one, but once per call. A report that is
        // no announcement is thus included for both `ReportTab` and `SystemTab`.
        count += mail->tabType == tab || broadTab == tab;
    }
    return count;
}

// Sorts the given array itself, newest first, and returns it. Uids without a stored mail get the
// time 0 and go to the end.
Array* MailController::getSortMailByTime(Array* uids) const {
    std::vector<std::pair<int, Ref<Object>>> timed;
    for (unsigned i = 0; i < uids->count(); ++i) {
        const MailInfo* mail = find(uids->stringAt(i));
        timed.emplace_back(mail ? mail->getCreateTime() : 0, uids->objectAtIndex(i));
    }
    std::stable_sort(timed.begin(), timed.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    // The references in `timed` keep the uids alive while the array is empty.
    uids->removeAllObjects();
    for (const auto& [time, uid] : timed) uids->addObject(uid);
    return uids;
}

Array* MailController::listUnreadFirst(const std::function<bool(const MailInfo&)>& fits) const {
    Array *unread = Array::create(), *read = Array::create();
    for (const auto& [key, mail] : mails)
        if (fits(*mail)) (mail->status == 1 ? read : unread)->addObject(String::create(key));
    // Both halves are sorted separately: unread mails from 5 and 9 and read ones from 12 and 3
    // give 9, 5, 12, 3.
    getSortMailByTime(unread)->addObjectsFromArray(getSortMailByTime(read));
    return unread;
}

Array* MailController::getMailListByPageType(int page) const {
    if (page != ReportPage && page != NoticePage) return nullptr;
    Array* list = listUnreadFirst([page](const MailInfo& mail) { return getPageTypeByMailType(mail.type) == page; });
    // An empty list becomes null, which the users of `browseList` take as no list.
    return list->count() ? list : nullptr;
}

void MailController::copyMailListByPageType(int type) { browseList = getMailListByPageType(getPageTypeByMailType(type)); }

void MailController::addNewsToBrowseList(int type) {
    // Without a saved list, `all` stays null and both loops do nothing.
    const Ref<Array> all = browseList ? getMailListByPageType(getPageTypeByMailType(type)) : nullptr;
    std::set<std::string> known;
    for (long i = 0; all && browseList->objectAtIndex(i); ++i) known.insert(browseList->stringAt(i));
    // New mails go to the front in their own order: a saved list C, D and a current list A, B, C,
    // D give A, B, C, D. The saved uids keep their places, so browsing does not jump.
    for (long i = 0, place = 0; all && all->objectAtIndex(i); ++i)
        if (!known.count(all->stringAt(i))) browseList->insertObject(all->objectAtIndex(i), place++);
}

MailInfo* MailController::ifHasOtherEmail(const std::string& uid, bool previous) const {
    // Mails may have been deleted since the list was saved: skip them.
    MailInfo* before = nullptr;
    bool isPassed = false;
    // One walk serves both directions. If B was deleted from A, B, C, the mail after A is C and
    // the one before C is A. At either end, or if the uid is not in the list, the result is null.
    for (long i = 0; browseList && browseList->objectAtIndex(i); ++i) {
        if (browseList->stringAt(i) == uid) {
            if (previous) return before;
            isPassed = true;
        } else if (MailInfo* mail = find(browseList->stringAt(i))) {
            if (isPassed) return mail;
            before = mail;
        }
    }
    return nullptr;
}

void MailController::setMailReadByUid(const std::string& uid) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    mail->status = 1;
    if (!mail->isGrouped()) return;
    int& unread = data()->mailCount.systemUnread;
    // Takes all unread entries of the group off the counter and sets them to 0, so a second call
    // subtracts nothing: 5 with 3 unread entries becomes 2 and stays 2.
    unread = std::max(0, unread - std::exchange(mail->unread, 0));
}

void MailController::showMailWarning() {
    constexpr int nearlyFull = 300, full = 500;
    // Show the warning only once per run of the game, however often the player logs in.
    static bool s_isShown = false;
    const int total = data()->mailCount.totalMails;
    if (s_isShown || total < nearlyFull) return;
    // The text is chosen now: 300 to 499 mails give the warning, 500 or more say that the mailbox
    // is full. The flag is set only when the notice gets its turn, so if two are waiting, the
    // second shows nothing.
    popups()->showNotice([text = lang(total >= full ? texts::mailboxIsFull : texts::mailboxFillingUp)] {
        if (!std::exchange(s_isShown, true)) YesNoDialog::showYesDialog(text);
    });
}

}
