/*
 * Fills the mail list with one tab at a time. Choosing a tab clears the mailbox and requests the
 * first page for that tab. When a page arrives, "mailListChange" leads to refreshView, which
 * ignores pages of other tabs, works out whether more mails follow, and updates badges and rows.
 * The number of the tab links everything: it indexes buttons, badges, titles and unread counts,
 * and goes to the server as the group of mails. Unread counts come from the global data and not
 * from the listed rows.
 */
#include "Classes/view/popup/mail/MailPopUpView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/mail/MailCell.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

namespace {
// Registers the page under its name when the program starts, so it can be created without naming
// its class.
const ViewEntry<MailPopUpView> s_entry("MailPopUpView", [] { return MailPopUpView::create(); });

constexpr float rowHeight = 136;
// Indexed by the number of the tab, so the order has to match the pages from ConversationPage to
// SavedPage.
constexpr const char* tabTitles[] = {texts::letters, texts::reports, texts::notices, texts::savedMail};
}

MailPopUpView::MailPopUpView(int tab) : MailListView(rowHeight), m_currentTab(tab) {}

MailPopUpView* MailPopUpView::create(int tab) { return initialised(new MailPopUpView(tab)); }

bool MailPopUpView::init() {
    mailbox()->initTranslateMails();
    holdSheets(this, {mailSheet});
    if (!initWithLayout("MailNewView")) return false;
    setShowUItype(HudPage);
    stretchToWindow({m_listContainer}, {m_downNode, m_bottomNode});
    initList();

    for (int tab = ConversationPage; tab <= SavedPage; ++tab) CCCommonUtils::setButtonTitle(m_tabs[tab], lang(tabTitles[tab]));
    CCCommonUtils::setButtonTitle(m_readAllBtn, lang(texts::readAllMail));
    CCCommonUtils::setButtonTitle(m_deleteAllBtn, lang(texts::deleteAllMail));
    CCCommonUtils::setButtonTitle(m_editBtn, lang(texts::edit));
    // Has to come after the layout and initList, because it uses the bound buttons and the pull.
    // It also replaces the tab given to the constructor.
    onTabClickByType(ReportPage);
    mailbox()->getAllianceMember();
    return true;
}

void MailPopUpView::bindLayout(LayoutBinder& layout) {
    MailListView::bindLayout(layout);
    BIND_MEMBERS(layout, m_bottomNode, m_editBtn, m_readAllBtn, m_deleteAllBtn);
    layout.member("m_shoujianButton", m_tabs[ConversationPage]).member("m_reportButton", m_tabs[ReportPage]);
    layout.member("m_noticeButton", m_tabs[NoticePage]).member("m_collectButton", m_tabs[SavedPage]);
    layout.member("m_userUnreadNode", m_badges[ConversationPage].node).member("m_userUnreadTF", m_badges[ConversationPage].count);
    layout.member("m_reportUnreadNode", m_badges[ReportPage].node).member("m_reportUnreadTF", m_badges[ReportPage].count);
    layout.member("m_sysUnreadNode", m_badges[NoticePage].node).member("m_sysUnReadTF", m_badges[NoticePage].count);
    layout.selector("OnTabClick", this, &MailPopUpView::OnTabClick);
    layout.selector("onReadAllClick", this, &MailPopUpView::onReadAllClick);
    layout.selector("onDeleteAllClick", this, &MailPopUpView::onDeleteAllClick);
    layout.selector("onEditClick", this, &MailPopUpView::onEditClick);
}

void MailPopUpView::onEnter() {
    MailListView::onEnter();
    news()->addObserver(this, &MailPopUpView::refreshView, "mailListChange");
    showTitle(lang(texts::mailTitle), HudPage);
    mailbox()->lastUnsavedUid.clear();
    setUnreadEffect();
    // On the first entry, init has already requested the first page. On a return from another
    // page, the mails may have changed, so the rows are updated.
    if (!m_firstEnter) refreshList();
    mailbox()->showMailWarning();
}

// Switching between tabs

void MailPopUpView::OnTabClick(Object* sender, ControlEvent) {
    // The layout stores the number of the tab as the tag of its button. A sender that is not a
    // node is ignored.
    if (const auto* tab = dynamic_cast<Node*>(sender)) onTabClickByType(tab->getTag());
}

void MailPopUpView::onTabClickByType(int tab) {
    // Set before the request and the drawing below, since both read the current tab from here.
    m_currentTab = tab;
    showTabs();
    // Saved mails cannot be deleted, so their tab has no button to delete all mails.
    m_deleteAllBtn->setVisible(tab != SavedPage);
    // With the mailbox cleared, sendReloadMoreMail also empties the list and starts from the first
    // page, so no rows of the previous tab remain.
    mailbox()->clearMails();
    // Assumes that there are mails until the first page shows otherwise. Ending the pause as well
    // lets the new tab send an automatic request without waiting for one made on the old tab.
    setHasMore(true);
    endPause();
    sendReloadMoreMail();
}

void MailPopUpView::showTabs() {
    constexpr float width = 151, height = 50, badgeY = 310, lift = 10;
    for (int tab = ConversationPage; tab <= SavedPage; ++tab) {
        // The chosen tab is 60 high with its badge at 320, the others are 50 high with theirs at
        // 310. The chosen one is also disabled, so tapping it again does not reload the list.
        const float raised = tab == m_currentTab ? lift : 0;
        m_tabs[tab]->setEnabled(tab != m_currentTab);
        m_tabs[tab]->setPreferredSize(Size(width, height + raised));
        // There are only three badges, so the saved tab has to be left out here.
        if (tab != SavedPage) m_badges[tab].node->setPositionY(badgeY + raised);
    }
}

void MailPopUpView::setUnreadEffect() {
    for (int tab = ConversationPage; tab < SavedPage; ++tab) {
        const int unread = data()->unreadMail[tab];
        m_badges[tab].node->setVisible(unread > 0);
        m_badges[tab].count->setString(badgeText(unread));
    }
}

// List of the tab's mails

std::string MailPopUpView::noMailText() const {
    // Points to the first other tab with unread mails. On an empty reports tab with no unread
    // letters but 3 unread notices, the text names the notices.
    for (int tab = ConversationPage; tab < SavedPage; ++tab)
        if (tab != m_currentTab && data()->unreadMail[tab] > 0) return lang("client.newMailUnder", lang(tabTitles[tab]));
    return MailListView::noMailText();
}

MailRow* MailPopUpView::createRow(MailInfo* mail) const { return MailCell::create(mail, getTableView()); }

Array* MailPopUpView::generateDataArr() {
    return mailbox()->listUnreadFirst([this](const MailInfo& mail) { return MailController::isListedIn(m_currentTab, mail); });
}

void MailPopUpView::requestNextPage(const Outcome& outcome) {
    mailbox()->reloadMailMore(ReloadMailList, mailbox()->getNextPage(), 0, m_currentTab, outcome);
}

void MailPopUpView::refreshView(Object* object) {
    if (const auto* page = dynamic_cast<Dictionary*>(object)) {
        // The player may have changed tabs before the reply came. Such a page must not affect what
        // this tab knows about further pages.
        if (page->intForKey("group") != m_currentTab) return;
        takePages();
    }
    setUnreadEffect();
    refreshList();
}

void MailPopUpView::takePages() {
    const MailPages& pages = mailbox()->getPages();
    // The turn is taken only if the page leaves doubt, so a clear answer does not start the pause.
    // If the turn is refused, nothing is requested and pulling stays possible as far as hasMore
    // allows.
    const bool asks = pages.isInDoubt() && takeTurnToAsk();
    // Set before loading() is called, because that passes m_hasMore on again. While the check
    // runs, the row for more mails is hidden.
    setHasMore(pages.hasMore() && !asks);
    // A failed check leaves the question open, so the row comes back and the player can pull to
    // try again.
    if (asks) requestNextPage(loading().failed([this] { setHasMore(true); }));
}

void MailPopUpView::deleteMailcellByIndex(Object* index) {
    MailListView::deleteMailcellByIndex(index);
    setUnreadEffect();
}

void MailPopUpView::showLoading() {
    MailListView::showLoading();
    // loading() calls this when a request starts and when it ends, so the buttons come back once
    // no request is open. Until then, a second tap cannot send the same request again.
    for (Button* button : {m_readAllBtn, m_deleteAllBtn}) button->setEnabled(!isLoading());
}

// Handlers of the buttons

void MailPopUpView::onEditClick(Object*, ControlEvent) { post("mail_edit_msg", Integer::create(1)); }

/// Hides the page's lower bar in edit mode: the HUD then shows the button that ends the mode.
void MailPopUpView::setEditing(bool isOn) {
    MailListView::setEditing(isOn);
    m_bottomNode->setVisible(!isOn);
}

void MailPopUpView::onReadAllClick(Object*, ControlEvent) {
    // Also check the server's count of unread mails, because some may be on pages that have not been fetched.
    bool hasUnread = m_currentTab != SavedPage && data()->unreadMail[m_currentTab] > 0;
    // Combines the server's count with the fetched mails. On the saved tab, which has no count,
    // only the listed mails decide.
    for (unsigned i = 0; i < m_dataList->count(); ++i)
        if (const MailInfo* mail = mailbox()->find(m_dataList->stringAt(i))) hasUnread |= mail->isUnread();
    if (hasUnread) mailbox()->notifyReadAllMailByType(m_currentTab, loading());
}

void MailPopUpView::onDeleteAllClick(Object*, ControlEvent) {
    YesNoDialog::show(lang(texts::askToDeleteMail), Callback::create(this, &MailPopUpView::confirmDeleteAllMail));
}

/// Requests the deletion. The rows stay until the server has confirmed it.
void MailPopUpView::confirmDeleteAllMail() {
    // With no mails in the mailbox there is nothing to delete, so no request is sent.
    if (!mailbox()->mails.empty()) mailbox()->deleteAllMailByType(m_currentTab, loading());
}

}
