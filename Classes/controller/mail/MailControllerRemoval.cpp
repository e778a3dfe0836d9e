/*
 * Keeps the player's choice of mails and removes mails from the client, together with their share
 * of the counters. The choice consists of mail uids, whole tabs and senders' uids, and is cleared
 * when a batch deletion or reward ends. Most single deletions go through `drop`, which removes the
 * mail at once and restores it if the server refuses. Batch deletions wait for the server's answer
 * and keep saved mails and those with a reward, telling the player why.
 */
#include "Classes/controller/mail/MailController.h"

#include <boost/algorithm/cxx11/any_of.hpp>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/net/request/mail.h"

// Choosing and deleting mails.

namespace game {

namespace {
using boost::algorithm::any_of_equal;

template <class T>
void addOnce(std::vector<T>& list, const T& value) {
    if (!any_of_equal(list, value)) list.push_back(value);
}

template <class T>
void takeOut(std::vector<T>& list, const T& value) {
    // `value` must not refer to an element of `list`, because `std::remove` overwrites elements
    // while it still compares with `value`.
    list.erase(std::remove(list.begin(), list.end(), value), list.end());
}

// Never goes below 0: 2 lowered by 5 gives 0. A negative `by` raises the counter, which `countOut`
// uses to restore mails: 2 lowered by −1 gives 3.
void lower(int& counter, int by = 1) { counter = std::max(0, counter - by); }

bool canBeChosenWhole(int tab) { return tab >= MailInfo::AnnounceTab; }

MailController::Removal fateOf(const MailInfo& mail) {
    // Checked first, so a saved mail that also has a reward counts as `KeptSaved`.
    if (mail.save == 1) return MailController::KeptSaved;
    return mail.hasReward() ? MailController::KeptForReward : MailController::Removed;
}

void tellWhatStays(MailController::Removal worst) {
    if (worst != MailController::Removed)
        flyHintById(worst == MailController::KeptForReward ? texts::unclaimedMailWasKept : texts::mailIsSaved);
}

/// The tabs' numbers in the reply to `MailBatchDelCommand`, which the game never sends: one lower than in `MailInfo::Tab`.
enum BatchGroup { AnnounceGroup = 1, StudioGroup, ReportGroup, ModeratorGroup };

void setCounter(int group, bool isUnread, int value) {
    MailCountObj& counters = data()->mailCount;
    switch (group) {
        case AnnounceGroup: (isUnread ? counters.announceUnread : counters.announceCount) = value; break;
        case StudioGroup: (isUnread ? counters.tab3Unread : counters.tab3Count) = value; break;
        case ReportGroup: (isUnread ? counters.reportUnread : counters.reportCount) = value; break;
        case ModeratorGroup: (isUnread ? counters.modUnread : counters.modCount) = value; break;
    }
}

/// Subtracts a deleted mail from the counters or, if `way` is −1, adds a restored one.
void countOut(const MailInfo& mail, int unread, int way = 1) {
    // `Counters` holds references, so lowering them through this local object changes the shared
    // counters.
    const MailController::Counters counters = MailController::countersOf(mail);
    lower(counters.all, way);
    lower(counters.unread, unread * way);
    if (mail.type == MailInfo::UpdateNotice) lower(data()->mailCount.updateNoticeUnread, way);
    // The reply to a deletion has no unread counts, so update the tab's count here.
    if (mail.isUnread() && mail.type != MailInfo::ChatRoom)
        lower(data()->unreadMail[MailController::getPageTypeByMailType(mail.type)], way);
}

template <class Record>
bool removeFirstWithId(Array* records, const std::string& uid) {
    // Stops at the first match, so the shifted indexes do no harm. The result lets callers skip
    // their counters if the record is already gone.
    for (unsigned i = 0; i < records->count(); ++i) {
        if (records->at<Record>(i)->uid != uid) continue;
        records->removeObjectAtIndex(i);
        return true;
    }
    return false;
}
}

// Choosing mails to delete

void MailController::addToOpMails(const std::string& uid, int tab) {
    if (!uid.empty())
        addOnce(opMailUids, uid);
    else if (canBeChosenWhole(tab))
        addOnce(opMailTypes, tab);
}

void MailController::removeFromOpMails(const std::string& uid, int tab) {
    if (uid.empty())
        takeOut(opMailTypes, tab);
    else
        takeOut(opMailUids, uid);
}

bool MailController::isInOpMails(const std::string& uid, int tab) const {
    // A mail in a tab chosen as a whole counts as chosen even if its own uid is not in the list.
    return any_of_equal(opMailTypes, tab) || any_of_equal(opMailUids, uid);
}

void MailController::addFromUidsToOpMail(const std::string& fromUid) {
    if (!fromUid.empty()) addOnce(opFromUids, fromUid);
}

void MailController::removeFromUidFromOpMails(const std::string& fromUid) { takeOut(opFromUids, fromUid); }

void MailController::clearOpMails() {
    opMailUids.clear();
    opFromUids.clear();
    opMailTypes.clear();
}

bool MailController::canOpReward() {
    // Loops over a copy because `takeOut` changes the list. A uid whose mail is not on the client
    // stays chosen, since its reward is unknown here.
    for (const std::string& uid : std::vector(opMailUids))
        if (const MailInfo* mail = find(uid); mail && !mail->hasReward()) takeOut(opMailUids, uid);
    return canOp();
}

// Deleting single mails

void MailController::drop(const std::string& key, int unread, Outcome* deletion) {
    // The mail must exist, because it is dereferenced without a check. The `Ref` keeps it alive
    // after the erasure, so that the failure handler can put it back.
    const Ref<MailInfo> mail = find(key);
    countOut(*mail, unread);
    mails.erase(mails.find(key));
    // A page requested before the deletion may still contain this mail, so remember its uid while
    // pages are pending. `askForPage` clears the set when the last one ends.
    if (m_pagesOut) m_goneSince.insert(key);
    // Callers that already have the server's answer pass no `Outcome`: their deletion is final.
    if (!deletion) return;
    deletion->failed([this, mail, key, unread] {
        m_goneSince.erase(key);
        // If a page has brought the mail back meanwhile, don't restore it a second time.
        if (!mails.emplace(key, mail).second) return;
        countOut(*mail, unread, -1);
        post("mailListChange");
    });
}

void MailController::removeMail(const std::string& uids, const std::string&, int rowIndex) {
    std::vector<std::string> onServer;
    Outcome deletion(this);
    const std::size_t before = mails.size();
    for (const std::string& uid : CCCommonUtils::splitString(uids, ",")) {
        const MailInfo* mail = find(uid);
        if (!mail) continue;
        if (mail->type == MailInfo::ChatRoom) ChatServiceLumo::deleteChatRoom(uid);
        if (mail->isOnServer()) onServer.push_back(uid);
        // Each call adds its own failure handler to the shared `deletion`, so a refused request
        // restores all these mails. The request must therefore come after the loop.
        drop(uid, mail->isUnread(), &deletion);
    }
    if (mails.size() == before) return;
    request::deleteMails(onServer, deletion);
    post("mailListDelete", Integer::create(rowIndex));
}

void MailController::removeMail(const std::string& uids) {
    for (const std::string& uid : CCCommonUtils::splitString(uids, ",")) {
        if (MailInfo* mail = find(uid); mail && mail->save == 1)
            mail->save = 0;
        else
            mails.erase(uid);
    }
    postAll({"mailListChange", "mailsaveListChange"});
}

void MailController::removeResourceMail(const std::string& uid, int rowIndex) {
    const Ref<MailInfo> mail = find(uid);
    // A group is deleted on the server and counts with all its unread entries. Other mails are
    // erased on the client alone, without touching the counters.
    if (mail && mail->isGrouped()) {
        Outcome deletion(this);
        drop(uid, mail->unread, &deletion);
        removeMailFromServer(uid, 0, deletion);
    } else {
        mails.erase(uid);
    }
    post("mailListDelete", Integer::create(rowIndex));
}

void MailController::removeOneMailResource(const std::string& groupUid, const std::string& entryUid, const std::string&) {
    const Ref<MailGroupInfo> group = dynamic_cast<MailGroupInfo*>(find(groupUid));
    if (!group) return;
    removeMailFromServer(entryUid, 0, Outcome().granted([group, entryUid] {
        if (!removeFirstWithId<MailEntryInfo>(group->entries(), entryUid)) return;
        lower(group->totalNum);
        // `systemCount` counts a group once, however many entries it has. Removing 3 entries
        // lowers `totalNum` from 3 to 0, but `systemCount` by 1, with the last entry.
        if (!group->entries()->count()) lower(data()->mailCount.systemCount);
        post("mailListDelete");
    }));
}

void MailController::removeMailDialog(const std::string& mailUid, const std::string& messageUid, const std::string&) {
    const Ref<MailInfo> mail = find(mailUid);
    if (!mail || !mail->dialogs) return;
    removeMailFromServer(messageUid, 0, Outcome().granted([mail, messageUid] {
        if (!removeFirstWithId<MailDialogInfo>(mail->dialogs, messageUid)) return;
        lower(mail->totalNum);
        if (!mail->dialogs->count()) lower(data()->mailCount.personalCount);
        post("mailListDelete");
    }));
}

void MailController::removeDialogMail(const std::string& /*fromUid*/, const std::string& mailUid, int rowIndex) {
    const Ref<MailInfo> mail = find(mailUid);
    if (!mail) return;
    if (mail->tabType == MailInfo::PersonalTab && ChatServiceLumo::enableNativeMail) ChatServiceLumo::deleteUserMail(mail->fromUid);
    Outcome deletion(this);
    // Passes the number of unread messages, whereas `removeMail` passes 0 or 1 for the whole mail.
    drop(mailUid, mail->unread, &deletion);
    if (mail->isOnServer()) removeMailFromServer(mailUid, 0, deletion);
    post("mailListDelete", Integer::create(rowIndex));
}

void MailController::dropMissing(const std::vector<std::string>& asked, const Array* told) {
    // Null means that the reply had no list, so it says nothing about which mails are missing.
    // With 1, 2, 3 asked for and 1, 3 in the list, just 2 may be dropped.
    if (!told) return;
    std::set<std::string> held;
    for (long i = 0; told->objectAtIndex(i); ++i) held.insert(told->stringAt(i));
    for (const std::string& uid : asked) {
        MailInfo* mail = find(uid);
        // The reply lacks mails that were deleted, but may also lack mails without contents. So remove a mail only if the server has sent
        // its contents before.
        if (!mail || !mail->contentFetched || held.count(uid)) continue;
        // The unread counts received at log-in already exclude this mail, so do not subtract it again.
        mail->status = 1;
        drop(uid, 0);
        takeOut(opMailUids, uid);
    }
    post("mailListChange");
}

// Deleting several mails at once

MailController::Removal MailController::updateMailCount(const std::string& uid) {
    const MailInfo* mail = find(uid);
    const Removal fate = mail ? fateOf(*mail) : Removed;
    if (mail && fate == Removed) drop(uid, mail->isUnread());
    return fate;
}

MailController::Removal MailController::updateMailCountByType(int tab) {
    Removal worst = Removed;
    if (!canBeChosenWhole(tab)) return worst;
    // Loops over a copy because erasing would invalidate the iterator. The counters are left alone
    // here: `endRemoveAllOpMails` sets them from the server's numbers right afterwards.
    for (const auto& [key, mail] : std::map(mails)) {
        if (mail->tabType != tab) continue;
        worst = std::max(worst, fateOf(*mail));
        if (fateOf(*mail) == Removed) mails.erase(key);
    }
    return worst;
}

void MailController::endRemoveAllOpMails(const Dictionary* leftOver) {
    Removal worst = Removed;
    for (const std::string& uid : opMailUids) worst = std::max(worst, updateMailCount(uid));
    // The last digit of a key is the group; a key of one character gives the unread count, a
    // longer one the total. For example, key `3` with value 2 clears tab 4, the reports, of what
    // may go, sets `reportUnread` to 2 and reports `KeptForReward`.
    for (const std::string& key : leftOver ? leftOver->keys() : std::vector<std::string>()) {
        if (key.empty()) continue;
        const int group = text::toInt(key.substr(key.size() - 1));
        const int kept = leftOver->get<String>(key) ? leftOver->intForKey(key) : 0;
        updateMailCountByType(group + 1);
        if (kept > 0) worst = KeptForReward;
        setCounter(group, key.size() == 1, kept);
    }
    tellWhatStays(worst);
    // Must run before `clearOpMails`, which empties `opMailTypes`.
    for (const int tab : opMailTypes)
        if (!getCountByType(tab)) reloadMailMore(ReloadMailList, 0, 0, ConversationPage);
    clearOpMails();
    postAll({"mailListChange", "mailsaveListChange"});
}

/// Removes only the mails in `deleted`: the player may have chosen others while the request was pending.
void MailController::endBatchDelete(const std::vector<std::string>& deleted) {
    opMailUids = deleted;
    endRemoveAllOpMails(nullptr);
}

void MailController::deleteAllMailByType(int group, Outcome outcome) {
    Removal worst = Removed;
    std::vector<std::string> leaving;
    for (const auto& [uid, mail] : mails) {
        if (!isListedIn(group, *mail)) continue;
        worst = std::max(worst, fateOf(*mail));
        if (fateOf(*mail) == Removed) leaving.push_back(uid);
    }
    outcome.granted([this, worst, leaving] {
        // Looks each mail up again, because it may have gone since the request. Mails that arrived
        // meanwhile are not in `leaving` and stay.
        for (const std::string& uid : leaving)
            if (const MailInfo* mail = find(uid)) drop(uid, mail->isUnread());
        tellWhatStays(worst);
        // Read this before posting: `askForPage` raises `m_pagesOut`, so a different number
        // afterwards shows that a listener has requested a page.
        const int pagesOut = m_pagesOut;
        postAll({"mailreloadmore", "mailListChange"});
        // Request a page of mails, because the reply contains the number of unread mails. The client cannot count them itself: it may not
        // have fetched all of them. An open inbox has already requested a page.
        if (m_pagesOut == pagesOut) askForNews(*m_askedTab);
    });
    request::deleteAllMails(static_cast<request::MailGroup>(group), outcome);
}

void MailController::endRewardAllOpMails() {
    // A mail chosen by uid is marked without a further check, because `canOpReward` has already
    // taken out those without a reward. In a tab chosen as a whole, the reward is checked here.
    for (const auto& [uid, mail] : mails)
        if (any_of_equal(opMailUids, uid) || (any_of_equal(opMailTypes, mail->tabType) && mail->hasReward())) mail->rewardStatus = 1;
    clearOpMails();
    postAll({"mailListChange", "mailsaveListChange"});
}

}
