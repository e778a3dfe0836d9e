/*
 * Runs the page around a report: it fills the title, the status line and the scrolling list, and
 * keeps them up to date while the mailbox changes. `init` fixes the size of the list before
 * `showReport` fills it. `showReport` can run again at any time, and notes in `m_shownEntries`
 * which entries it has drawn, so that `followEntries` can tell whether a group has changed.
 * Buttons and swipes both lead to `turnPage`, which opens the neighbour as a new page. Turning,
 * saving and deleting all require this page to be on top.
 */
#include "Classes/view/popup/mail/reports/content/MailContentView.h"

#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/mail/mailButtons.h"
#include "Classes/view/popup/mail/reports/content/MailPlainCells.h"
#include "Classes/view/popup/mail/reports/content/MailTitleCell.h"

namespace game {

namespace {
// The dispatcher asks delegates with lower numbers first.
constexpr int beforeAllButtons = -2;
constexpr Color3 greyedOut{100, 100, 100};

/// Returns the previous or next mail, or null if there is none. Skips mails whose type has its own page, because they would be empty on
/// this page.
MailInfo* neighbourOf(const MailInfo& mail, bool previous) {
    MailInfo* neighbour = mailbox()->ifHasOtherEmail(mail.uid, previous);
    // This range test relies on the order of the types in `MailInfo`: a type placed between
    // `System` and `ResourceHelp` counts as one for this page. For other types, the search goes on
    // from the skipped mail until it finds a match or runs out of mails.
    if (!neighbour || (neighbour->type >= MailInfo::System && neighbour->type <= MailInfo::ResourceHelp)) return neighbour;
    return neighbourOf(*neighbour, previous);
}
}

bool MailContentView::init(MailInfo* mail) {
    if (!mail || !initWithLayout("MailContentView")) return false;
    m_mailInfo = mail;
    holdSheets(this, {207, 503});
    stretchToWindow({m_buildBG, m_infoList}, {m_downNode});
    // This line is created just to learn whether the report has one; `showReport` creates the line
    // that is shown. The label node is below the title node, so the difference is negative and the
    // list shrinks to make room: heights of 600 and 650 give -50. Do this before `initScrollView`
    // and `showReport`, which read the size of the list.
    if (createStatusLine()) growBy(m_infoList, m_labelNode->getPositionY() - m_titleNode->getPositionY());
    initScrollView();
    showReport();
    showNeighbours();
    return true;
}

void MailContentView::whenFetched(MailInfo* mail, const std::function<void(MailInfo*)>& open) {
    // Mails that are complete, or that do not exist on the server, open at once, before this
    // function returns. Other mails open later, so callers must not rely on either order.
    if (mail->contentFetched || !mail->isOnServer()) return open(mail);
    const auto openIfFetched = [uid = mail->uid, open](Object*) {
        // Use the mailbox's current record of the mail: a page of the inbox that has arrived in the meantime may have replaced the old one.
        const Ref<MailInfo> current = mailbox()->find(uid);
        if (current && current->contentFetched) open(current);
    };
    mailbox()->readMailFromServer(mail->uid, "", Outcome().blocking().granted(popups()->whileHere(openIfFetched)));
}

void MailContentView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_buildBG, m_titleNode, m_labelNode, m_infoList, m_downNode, m_prevButton, m_prevArrSpr, m_nextButton,
                 m_nextArrSpr);
    layout.selector("onPrevMailClick", this, &MailContentView::onPrevMailClick);
    layout.selector("onNextMailClick", this, &MailContentView::onNextMailClick);
    layout.selector("onAddSaveClick", this, &MailContentView::onAddSaveClick);
    layout.selector("onDeleteClick", this, &MailContentView::onDeleteClick);
}

void MailContentView::initScrollView() {
    m_list = addScrollView(m_infoList);
    m_list->addChild(m_contentNode);
    // The cells are placed around x = 0, so this centres them in the list.
    m_contentNode->setPositionX(m_infoList->getContentSize().width / 2);
}

void MailContentView::showReport() {
    // Clear the old contents and their height first, because `followEntries` calls this again on a
    // page that is already filled.
    for (Node* node : std::initializer_list<Node*>{m_titleNode, m_labelNode, m_contentNode}) node->removeAllChildren();
    m_totalHeight = 0;
    m_shownEntries = entriesNow();
    m_titleNode->addChild(MailTitleCell::create(m_mailInfo));
    if (Node* status = createStatusLine()) {
        status->setAnchorPoint(0.5f, 0);
        m_labelNode->addChild(status);
    }
    initBody();
    const float room = m_infoList->getContentSize().height;
    // The content is at least as high as the list, so that a short report starts at the top:
    // contents of 300 in a list of 800 count as 800. Such a report has nothing to scroll, so the
    // list ignores touches.
    showFromTop(m_list, m_contentNode, std::max(m_totalHeight, room));
    m_list->setTouchEnabled(m_totalHeight > room);
}

// The time is needed as well as the number: if one entry arrives and another is dropped, the
// number stays the same. A first entry exists only if the mail is a group, which makes the cast
// valid. Other mails give zeros, so `followEntries` never redraws them.
std::pair<int, int> MailContentView::entriesNow() const {
    const auto* newest = firstEntryOf<MailEntryInfo>(m_mailInfo);
    return newest ? std::pair(countOf(static_cast<MailGroupInfo*>(m_mailInfo.get())->entries()), newest->createTime) : std::pair(0, 0);
}

void MailContentView::followEntries() {
    if (entriesNow() == m_shownEntries) return;
    // Read the position before `showReport`, which scrolls to the top. The offset is 0 at the end
    // and lowest at the top. In a list of 800 with contents of 2000, the top is -1200. At -300, a
    // new entry of 400 moves the top to -1600, but -300 still shows the same place. A reader at
    // the top stays there and sees the new entry.
    const float fromEnd = m_list->getContentOffset().y;
    const bool isScrolled = fromEnd > m_list->minContainerOffset().y;
    showReport();
    setTitleName(getMailTitleByMailInfo(m_mailInfo));
    // New entries are added at the top. Keep the distance from the end, so that the entry being read does not move.
    if (isScrolled) m_list->setContentOffset(Point(0, fromEnd));
    post(targetsMoved);
}

Node* MailContentView::createStatusLine() const {
    const MailInfo* mail = m_mailInfo;
    // Without a report there is no status line. `success` is worked out before that check, which
    // works because `getDetectResultFromDetectDict` returns false for null.
    const auto byResult = [](const Dictionary* report, const char* succeeded, const char* failed) -> Node* {
        const bool success = getDetectResultFromDetectDict(report);
        return report ? MailLabelCell::create(lang(success ? succeeded : failed), success) : nullptr;
    };
    switch (mail->type) {
        case MailInfo::Monsters: {
            const auto* fight = firstEntryOf<MailMonsterInfo>(mail);
            // An empty group gets an empty label instead of null, because null would mean that the
            // page needs no room for the line.
            return MailLabelCell::create(fight ? lang(isWon(*fight) ? texts::huntWon : texts::huntLost) : "", fight && isWon(*fight));
        }
        case MailInfo::Occupation: return byResult(mail->occupyUser, texts::campPitched, texts::couldNotCamp);
        case MailInfo::Battle: return MailLabelCell::create(lang(outcomeOf(mail)), mail->ifWin);
        // Unlike the other two uses of `byResult`, this one replaces a missing report by an empty
        // one, so the line says that the scouting failed.
        case MailInfo::Scouting: return byResult(orEmpty(mail->detectReport), texts::scoutingSucceeded, texts::scoutingFailed);
        case MailInfo::Scouted: return byResult(scoutedUserOf(mail), texts::youHaveBeenScouted, texts::scoutsTurnedAwayTitle);
        case MailInfo::ResourceHelp: return MailLabelCell::create(lang(texts::delivery), true);
        default: return nullptr;
    }
}

void MailContentView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &MailContentView::deleteMail, "mailcontentdelete");
    news()->addObserver(this, &MailContentView::onMailsChanged, "mailListChange");
    // The last argument lets touches pass on to the list and the buttons, so that swiping does not
    // block them.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, beforeAllButtons, false);
    showTitle(getMailTitleByMailInfo(m_mailInfo), HudReport);
    // A page receives no notifications while it is covered, so update it now.
    onMailsChanged(nullptr);
}

void MailContentView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

// The page must also have finished its opening animation, so a quick second tap or swipe has no
// effect while pages change.
bool MailContentView::isOnTop() const { return popups()->getCurrentPopupView() == this && isAniComplete(); }

// Turning to the previous or next mail

void MailContentView::onMailsChanged(Object*) {
    followEntries();
    // Return before `showNeighbours`, which would enable the buttons that `setIfCanTurnPage` has
    // turned off for good.
    if (!m_canTurnPage) return;
    mailbox()->addNewsToBrowseList(m_mailInfo->type);
    showNeighbours();
}

void MailContentView::showNeighbours() {
    m_prevButton->setEnabled(neighbourOf(*m_mailInfo, true));
    m_nextButton->setEnabled(neighbourOf(*m_mailInfo, false));
    m_prevArrSpr->setColor(m_prevButton->isEnabled() ? WHITE : greyedOut);
    m_nextArrSpr->setColor(m_nextButton->isEnabled() ? WHITE : greyedOut);
}

void MailContentView::setIfCanTurnPage(bool canTurn) {
    if (canTurn) return;
    // Disabling the buttons is not enough, because a swipe calls `turnPage` directly. That method
    // checks this flag.
    m_canTurnPage = false;
    m_prevButton->setEnabled(false);
    m_nextButton->setEnabled(false);
    for (Node* node : std::initializer_list<Node*>{m_prevButton, m_nextButton, m_prevArrSpr, m_nextArrSpr}) node->setVisible(false);
}

void MailContentView::turnPage(bool previous) {
    // Look up the neighbour again instead of trusting the state of the buttons, because a swipe
    // does not go through them. At either end of the mails there is no neighbour, and nothing
    // happens.
    MailInfo* neighbour = m_canTurnPage && isOnTop() ? neighbourOf(*m_mailInfo, previous) : nullptr;
    if (neighbour) whenFetched(neighbour, [=](MailInfo* mail) { popups()->addPopupInViewWithDirection(create(mail), !previous); });
}

// A touch refused here does not reach `ccTouchEnded`, so swipes count only if they start inside
// the list.
bool MailContentView::ccTouchBegan(Touch* touch) { return isOnTop() && isTouchInside(m_infoList, touch); }

void MailContentView::ccTouchEnded(Touch* touch) {
    const float way = touch->getLocation().x - touch->getStartLocation().x;
    // A swipe must cover more than half the window. In a window 640 wide, 330 to the right opens
    // the previous mail, 330 to the left the next one, and 300 does nothing.
    if (std::abs(way) > windowSize().width / 2) turnPage(way > 0);
}

// Saving and deleting the mail

void MailContentView::onAddSaveClick(Object*, ControlEvent) {
    if (isOnTop()) mailButtons::toggleSaved(m_mailInfo);
}

// The state of the reward is kept in two places, in the mail itself and in the notice's
// dictionary. Either one is enough.
bool MailContentView::isRewardTaken() const {
    return m_mailInfo->rewardStatus || orEmpty(m_mailInfo->sysDict)->intForKey("rewardState") == 1;
}

void MailContentView::onDeleteClick(Object*, ControlEvent) { deleteMail(nullptr); }

// Serves both the button and the notification "mailcontentdelete". The notification can arrive
// while another page covers this one, so the check for the top page matters here too.
void MailContentView::deleteMail(Object*) {
    if (!isOnTop() || !mailButtons::mayDelete(*m_mailInfo)) return;
    // Rewards can also be listed in the notice's dictionary. A mail with an unclaimed reward is
    // kept, and the player gets a hint to claim it first. Otherwise the deletion waits for the
    // player's answer in the dialog.
    const bool bringsReward = m_mailInfo->hasReward() || countOf(orEmpty(m_mailInfo->sysDict)->arrayForKey("rewardList"));
    if (bringsReward && !isRewardTaken())
        flyHintById(texts::claimRewardFirst);
    else
        YesNoDialog::show(lang(texts::askToDeleteMail), Callback::create(this, &MailContentView::confirmDeleteMail));
}

void MailContentView::confirmDeleteMail() { mailButtons::deleteAndGoBack(m_mailInfo); }

}
