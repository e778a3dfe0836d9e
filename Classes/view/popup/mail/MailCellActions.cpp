/*
 * Carries out what the player does with an inbox row. Opening updates the read state first and
 * then chooses a page in two stages: the mail's tab selects a function, and that function selects
 * the page by type, with openByType as the shared fallback. Deleting picks the mailbox call that
 * fits the kind of mail. Mails and their counts belong to the mailbox and the global data, so the
 * row changes them there and announces the change with an event.
 */
#include "Classes/view/popup/mail/MailCell.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/view/popup/mail/MailPopUpView.h"
#include "Classes/view/popup/mail/reading/MailAnnouncePopUp.h"
#include "Classes/view/popup/mail/reading/MailGiftReadPopUpView.h"
#include "Classes/view/popup/mail/reading/MailReadPopUpView.h"
#include "Classes/view/popup/mail/reading/WorldBossMailView.h"
#include "Classes/view/popup/mail/reports/ExplorePopUpView.h"
#include "Classes/view/popup/mail/reports/MonsterAttackPopUpView.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "Classes/view/popup/mail/reports/scout/DetectMailPopUpView.h"
#include "Classes/view/popup/mail/writing/MailDialogView.h"

// This file contains the actions of a row of the inbox, such as opening and deleting the mail.

namespace game {

namespace {
void slideIn(PopupBaseView* view) { popups()->addPopupInViewWithAnim(view); }

void openPlain(MailInfo* mail) { slideIn(MailReadPopUpView::create(mail)); }

void openReport(MailInfo* mail) {
    // The page is created inside the callback and from the mail that the callback receives, so it
    // does not depend on the contents being there when the row is tapped.
    MailContentView::whenFetched(mail, [](MailInfo* fetched) { slideIn(MailContentView::create(fetched)); });
}

/// Opens the mail on the page for its type, regardless of its tab.
void openByType(MailInfo* mail) {
    switch (mail->type) {
        case MailInfo::Occupation:
        case MailInfo::Gathered:
        case MailInfo::Battle: return openReport(mail);
        case MailInfo::Exploration: return slideIn(ExplorePopUpView::create(mail));
        case MailInfo::UpdateNotice: return slideIn(MailAnnouncePopUp::create(mail));
        default: openPlain(mail);
    }
}

// Handles the types whose page differs on the system tab and leaves the rest to openByType. For
// example, Monsters opens as a report here, but in MonsterAttackPopUpView from the other tabs.
void openOfSystemTab(MailInfo* mail) {
    switch (mail->type) {
        case MailInfo::System:
        case MailInfo::Monsters:
        case MailInfo::ResourceHelp: return openReport(mail);
        case MailInfo::Scouting:
        case MailInfo::Scouted: return mail->isScoutingWithoutReport() ? openPlain(mail) : slideIn(DetectMailPopUpView::create(mail));
        case MailInfo::Gift: return slideIn(MailGiftReadPopUpView::create(mail));
        case MailInfo::WorldBoss: return slideIn(WorldBossRewardMailView::create(mail));
        default: openByType(mail);
    }
}

void openOfOtherTab(MailInfo* mail) {
    switch (mail->type) {
        case MailInfo::Scouting:
        // Without a report there is nothing to lay out, so such a mail opens as plain text. With
        // one, it opens as a report here, while the system tab uses DetectMailPopUpView.
        case MailInfo::Scouted: return mail->isScoutingWithoutReport() ? openPlain(mail) : openReport(mail);
        case MailInfo::Monsters: return slideIn(MonsterAttackPopUpView::create(mail));
        case MailInfo::WorldBoss: return slideIn(WorldBossMailView::create(mail));
        default: openByType(mail);
    }
}

void openConversation(MailInfo* mail) {
    // The messages of a chat room are requested by its room id before the dialog is created. Other
    // conversations skip this request.
    if (mail->type == MailInfo::ChatRoom) mailbox()->getChatRoomMsgRecord(false, mail->chatRoomId);
    popups()->openPage(MailDialogView::create(mail));
}
}

bool MailCell::ccTouchBegan(Touch* touch) {
    // Rows react only while the inbox is the current popup. If another popup is current, the cast
    // gives null and the base class does not see the touch.
    return dynamic_cast<MailPopUpView*>(popups()->getCurrentPopupView()) && MailRow::ccTouchBegan(touch);
}

void MailCell::showReadPopUp() {
    if (!m_mailInfo) return;
    // Use the mailbox's current record of the mail: a new page of the inbox may have replaced the one that this row still has.
    MailInfo* current = mailbox()->find(m_mailInfo->key());
    // If the mailbox no longer has the mail, the row's own record is used. The Ref keeps the
    // chosen one alive through the calls below, even if they replace records.
    const Ref<MailInfo> mail = current ? current : m_mailInfo.get();
    if (MailController::getPageTypeByMailType(mail->type) != ConversationPage) mailbox()->copyMailListByPageType(mail->type);
    // Has to be read before the lines below change the unread count and the status, because the
    // notice to the server, the counter and the final event all depend on the state before
    // opening.
    const bool wasUnread = mail->isUnread();
    if (wasUnread) mailbox()->notyfyReadMail(mail->uid, mail->type);
    int& updateNotices = data()->mailCount.updateNoticeUnread;
    if (wasUnread && mail->type == MailInfo::UpdateNotice && updateNotices > 0) --updateNotices;
    // Opening a grouped mail makes the server mark all its entries as read, so reset their count here, too.
    if (mail->isGrouped() || mail->type == MailInfo::AllianceInvitation) mail->unread = 0;
    if (mail->tabType != MailInfo::PersonalTab) mail->status = 1;
    refreshView();

    // Tested before the tabs, so an invitation opens as a plain page whichever tab it belongs to.
    if (mail->type == MailInfo::AllianceInvitation)
        openPlain(mail);
    else if (mail->tabType == MailInfo::PersonalTab)
        openConversation(mail);
    else if (mail->tabType == MailInfo::SystemTab)
        openOfSystemTab(mail);
    else if (mail->isPrivateLetter())
        openConversationAnew();
    else
        openOfOtherTab(mail);
    // Carries no page of mails, so the inbox updates its badges and rows without treating this as
    // the arrival of a page.
    if (wasUnread) post("mailListChange");
}

void MailCell::onDeleteMailCommand() {
    // This reference keeps the mail alive until the end of the method, even if the removal makes
    // the row drop it.
    const Ref<MailInfo> mail = m_mailInfo;
    const int row = static_cast<int>(getIdx());
    // The order matters: a grouped mail is removed as a group before its type is considered.
    if (mail->isGrouped())
        mailbox()->removeResourceMail(mail->uid, row);
    else if (mail->type == MailInfo::ChatRoom)
        mailbox()->removeChatRoomDialog(mail->chatRoomId, row);
    else
        mailbox()->removeMail(mail->uid, std::to_string(mail->type), row);
}

/// Selects the mail for deletion, or deselects it. For a conversation, does the same with the sender's id.
void MailCell::deleteMailByOp() {
    MailRow::deleteMailByOp();
    if (m_mailInfo->tabType != MailInfo::PersonalTab) return;
    // Read after the base method has switched the mark, so a visible mark means that the mail has
    // just been chosen.
    if (m_sprSel->isVisible())
        mailbox()->addFromUidsToOpMail(m_mailInfo->fromUid);
    else
        mailbox()->removeFromUidFromOpMails(m_mailInfo->fromUid);
}

}
