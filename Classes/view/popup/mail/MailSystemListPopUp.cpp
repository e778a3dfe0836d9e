/*
 * Lists the mails of one kind and loads further pages from the mailbox. `kindOf` assigns each mail
 * to one kind, `generateDataArr` picks those of the page's kind, and `countOfKind` gives the total
 * from the counters, which tells whether more can be loaded. Notifications about changed mails
 * rebuild the list.
 */
#include "Classes/view/popup/mail/MailSystemListPopUp.h"

#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/mail/MailSystemCell.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

namespace {
const ViewEntry<MailSystemListPopUp> s_entry("MailSystemListPopUp", [] {
    // Opened by its name, the page asks for the reports before it is created and always shows that
    // kind.
    mailbox()->reloadMailMore(ReloadMailList, 0, 0, ReportPage);
    return MailSystemListPopUp::create(MailSystemListPopUp::Reports);
});

constexpr float rowHeight = 159;

// The order of the tests decides. An announcement in the personal tab counts as an announcement,
// because the tab is looked at only after it.
MailSystemListPopUp::ListKind kindOf(const MailInfo& mail) {
    if (mail.tabType == MailInfo::ReportTab) return MailSystemListPopUp::Reports;
    if (mail.tabType == MailInfo::ModeratorTab) return MailSystemListPopUp::ModeratorMails;
    if (mail.type == MailInfo::Studio) return MailSystemListPopUp::StudioMails;
    if (mail.isAnnouncement()) return MailSystemListPopUp::Announcements;
    return mail.tabType == MailInfo::PersonalTab ? MailSystemListPopUp::PlayerMails : MailSystemListPopUp::SystemMails;
}
}

MailSystemListPopUp::MailSystemListPopUp(int listKind) : MailListView(rowHeight), m_listKind(listKind) {}

MailSystemListPopUp* MailSystemListPopUp::create(int listKind) { return initialised(new MailSystemListPopUp(listKind)); }

bool MailSystemListPopUp::init() {
    holdSheets(this, {mailSheet});
    if (!initWithLayout("MailView")) return false;
    stretchToWindow({m_listContainer}, {m_downNode});
    initList();
    refreshView();
    return true;
}

void MailSystemListPopUp::onEnter() {
    MailListView::onEnter();
    news()->addObserver(this, &MailSystemListPopUp::refreshView, "mailsaveListChange");
    // Also observe this notification: it is the only one that is posted when a requested page of mails has arrived.
    news()->addObserver(this, &MailSystemListPopUp::refreshView, "mailListChange");
    static const std::map<int, const char*> titles = {
        {Announcements, texts::announcementTitle}, {StudioMails, texts::mailFromStudio}, {Reports, texts::battleReport}};
    setTitleName(lang(titles.count(m_listKind) ? titles.at(m_listKind) : texts::mailTitle));
    // `init` has already filled the list for the first time; later entries must catch up with what
    // changed while the page was away.
    if (!m_firstEnter) refreshView();
}

MailRow* MailSystemListPopUp::createRow(MailInfo* mail) const { return MailSystemCell::create(mail, getTableView()); }

int MailSystemListPopUp::countOfKind() const {
    const MailCountObj& counters = data()->mailCount;
    switch (m_listKind) {
        case PlayerMails: return counters.personalCount;
        case SystemMails: return counters.systemCount;
        case Announcements: return counters.announceCount;
        case StudioMails: return counters.tab3Count;
        case Reports: return counters.reportCount;
        // Only `ModeratorMails` is left for this case.
        default: return counters.modCount;
    }
}

Array* MailSystemListPopUp::generateDataArr() {
    Array* keys = mailbox()->listUnreadFirst([this](const MailInfo& mail) { return kindOf(mail) == m_listKind; });
    // With 20 mails loaded and a counter of 35, there is more to load.
    setHasMore(static_cast<int>(keys->count()) < countOfKind());
    // Reports are ordered by time, while the other kinds keep unread mails first.
    return m_listKind == Reports ? mailbox()->getSortMailByTime(keys) : keys;
}

// Only the first three kinds show that there are no mails.
bool MailSystemListPopUp::tellsOfNoMail() const { return m_listKind <= Announcements && countOfKind() <= 0; }

void MailSystemListPopUp::requestNextPage(const Outcome& outcome) {
    constexpr int unusedMailId = 20;
    // The number of mails already listed tells the mailbox where the next page starts.
    mailbox()->reloadMailMore(ReloadMailList, static_cast<int>(m_dataList->count()), unusedMailId, NoticePage, outcome);
}

void MailSystemListPopUp::deleteMailcellByIndex(Object* index) {
    MailListView::deleteMailcellByIndex(index);
    // The base class must have removed the mail first; then an empty list closes the page.
    if (!m_dataList->count()) popups()->goBackPopupView();
}

void MailSystemListPopUp::onOKDeleteAllMail() {
    MailListView::onOKDeleteAllMail();
    // Deleting clears only loaded mails, so the next page is fetched a second later if there is
    // one.
    if (m_hasMore) scheduleOnce(&MailSystemListPopUp::loadMore, 1);
}

}
