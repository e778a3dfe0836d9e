/*
 * Fills the title block according to the mail's type and handles its buttons. init loads the
 * layout, keeps the mail and lets the function for its type set picture and title; refresh comes
 * last, so that it can hide buttons which those functions have shown. While the block is in the
 * scene, it observes changes to the mail lists and runs refresh again on each. Entering the scene
 * also marks the mail as read, both through the mail controller and by a message to the lists.
 */
#include "Classes/view/popup/mail/reports/content/MailTitleCell.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/mail/notices.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/mail/mailButtons.h"
#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/mail/reports/BattleSide.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"

namespace game {

namespace {
constexpr float pictureSide = 96, titleWidth = 490;
}

bool MailTitleCell::init(MailInfo* mail) {
    holdMonsterPictures(this);
    if (!load("MailTitleCell")) return false;
    // Set this before initContent and refresh, which both read the mail.
    m_mail = mail;
    initContent();
    m_timeText->setString(CCCommonUtils::timeStampToDate(mail->createTime));
    refresh();
    return true;
}

void MailTitleCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleText, m_timeText, m_contentText, m_nameText, m_monsterHpText, m_headNode, m_pointNode, m_underlineSpr,
                 m_deleteBtn, m_shareBtn, m_unSaveBtn, m_addSaveBtn);
    layout.selector("onDeleteClick", this, &MailTitleCell::onDeleteClick);
    layout.selector("onAddSaveClick", this, &MailTitleCell::onAddSaveClick);
    layout.selector("onShareClick", this, &MailTitleCell::onShareClick);
}

void MailTitleCell::onEnter() {
    Node::onEnter();
    // Observers are added on each entry and removed in onExit, so a block outside the scene gets
    // no messages.
    for (const char* change : {"mailMonster_List_Change", "mailListDelete", "mailsaveListChange"})
        news()->addObserver(this, &MailTitleCell::refresh, change);
    news()->addObserver(this, &MailTitleCell::getRewarwdSuccess, "mailGetRewardRefresh");
    // This posts "mailListChange", which is not among the names observed above, so it does not run
    // refresh on this block.
    updateMailToRead();
}

void MailTitleCell::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

// Showing the title block

void MailTitleCell::show(const std::string& picture, const std::string& title) {
    // The sprite is added to whatever the node already holds, so pass a picture only once per
    // block.
    if (!picture.empty()) addPicture(m_headNode, picture, pictureSide);
    showCut(m_titleText, title, titleWidth);
}

void MailTitleCell::showTile(int tileIndex) {
    showTileLink(tileText(tileIndex), m_contentText, m_underlineSpr);
    setWidth(m_pointNode, drawnSize(m_contentText).width);
    linkToTile(m_pointNode, tileIndex);
}

void MailTitleCell::initContent() {
    // A type without a case keeps the texts and picture of the layout.
    switch (m_mail->type) {
        case MailInfo::System: return showNotice();
        case MailInfo::Monsters: return showMonster();
        case MailInfo::Occupation: return showOccupation();
        case MailInfo::Gathered: return show("mail_icon5.png", lang(texts::gatheringReport));
        case MailInfo::Battle: return showBattle();
        case MailInfo::Scouting: return showScouting();
        case MailInfo::Scouted: return show("mail_icon8.png", m_mail->showContent);
        case MailInfo::ResourceHelp: {
            // A mail without a delivery still gets its title, with an empty name in it.
            const auto* delivery = MailContentView::firstEntryOf<MailResourceHelpInfo>(m_mail);
            show("mail_icon5.png", lang(texts::playerSentYouResources, delivery ? delivery->fromName : ""));
        }
    }
}

void MailTitleCell::showNotice() {
    constexpr int herald = 4;
    const Dictionary* notice = orEmpty(m_mail->sysDict);
    show(CCCommonUtils::getPicByIndex(herald) + ".png", notices::titleOf(notice));
    m_nameText->setString(lang(notice->stringForKey("sendid")));
    m_nameText->setVisible(true);
}

void MailTitleCell::showMonster() {
    const auto* fight = MailContentView::firstEntryOf<MailMonsterInfo>(m_mail);
    if (!fight) return;
    showTile(fight->pointIndex);
    m_shareBtn->setVisible(true);
    // The tile and the share button are set before this return, so a report about a monster that
    // was gone has them too. It shows no remaining strength.
    if (fight->fightResult == MailMonsterInfo::Gone) return show("mail_icon18.png", lang(texts::monsterReport));
    const std::string& id = fight->monsterId;
    show(CCCommonUtils::getPropById(id, "monster") + ".png", monsterTitle(id));
    // Most of the picture is room for the monster's shadow.
    m_headNode->setScale(2);
    raiseBy(m_headNode, 14);
    m_monsterHpText->setString(lang(texts::monsterLives, CC_ITOA(fight->leftCount), CC_ITOA(fight->maxCount)));
    m_monsterHpText->setVisible(true);
}

void MailTitleCell::showOccupation() {
    // Without this entry there is no result to report, so neither title nor tile is set.
    if (!m_mail->occupyUser) return;
    show("mail_icon9.png", lang(m_mail->occupyUser->boolForKey("result") ? texts::campPitched : texts::noCampPitched));
    showTile(m_mail->occupyPointId);
}

void MailTitleCell::showBattle() {
    constexpr int longestName = 22;
    const bool attacked = m_mail->ifAttack;
    // BattleSide takes true for the attacker. If the player attacked, the negation picks the
    // defender, and the other way round.
    const Dictionary* opponent = BattleSide(*m_mail, !attacked).user;
    // The alliance is joined to the name before the cut, so both share the 22 characters.
    const std::string name =
        shortened(nameWithAlliance(opponent->stringForKey("name"), opponent->stringForKey("allianceAbbrName")), longestName);
    showHeadOf(opponent, m_headNode, pictureSide);
    // The portrait is already in place, so the empty name keeps a second picture from being added.
    show("", MailContentView::battleTitle(m_mail, name));
    // The button is hidden in one case: the player attacked, did not win and wasOutnumbered holds.
    m_shareBtn->setVisible(!attacked || m_mail->ifWin || !MailContentView::wasOutnumbered(m_mail));
}

void MailTitleCell::showScouting() {
    enum Result { Seen = 1, TurnedAway = 3 };
    const int result = orEmpty(m_mail->detectReport)->intForKey("result");
    // Results 1 to 3 go on to name the player, and only 1 allows sharing. A result outside that
    // range, such as 0 or 4, gets the title for failed scouting.
    if (result < Seen || result > TurnedAway) return show("mail_icon8.png", lang(texts::scoutingFailed));
    const Dictionary* user = MailContentView::scoutedUserOf(m_mail);
    if (!user) return;
    const std::string name = MailContentView::getPlayerNameFromDetectDict(user), target = m_mail->scoutedTarget();
    // The order of these tests matters: a report on the throne keeps its own title even if it came
    // from the chat, while other reports from the chat show just the player's name.
    if (m_mail->pointType == MailInfo::ThroneTarget)
        show("mail_icon8.png", lang(texts::throneScouted));
    else if (m_mail->fromChat)
        show("mail_icon8.png", name);
    else
        show("mail_icon8.png", target.empty() ? lang(texts::youScoutedPlayer, name) : lang(texts::youScoutedPlayersPlace, name, target));
    m_shareBtn->setVisible(result == Seen);
}

void MailTitleCell::refresh(Object*) {
    // The save buttons are set first, because the next step may hide them again. This function
    // only hides the share button and leaves showing it to the functions for the mail types.
    mailButtons::showSaved(*m_mail, m_addSaveBtn, m_unSaveBtn);
    if (m_mail->battleParsed || m_mail->fromChat)
        for (Button* button : {m_addSaveBtn, m_unSaveBtn, m_deleteBtn, m_shareBtn}) button->setVisible(false);
    if (!data()->playerInfo.isInAlliance()) m_shareBtn->setVisible(false);
}

// Marking the mail as read

void MailTitleCell::updateMailToRead() {
    // Do not mark a shared mail as read: its id is from the sharer's mailbox, and may belong to another mail in the player's own.
    if (m_mail->fromChat) return;
    MailController* box = mailbox();
    const int type = m_mail->type;
    // A group counts as unread as long as its counter is above 0; a single mail has its own flag.
    const bool isUnread = m_mail->isGrouped() ? m_mail->unread > 0 : m_mail->isUnread();
    // Nothing is sent for a mail that is already read or is not found in the mailbox. The range
    // check relies on the order of the type values, so a new type has to lie between these two to
    // be marked.
    if (!isUnread || type < MailInfo::System || type > MailInfo::ResourceHelp || !box->find(m_mail->uid)) return;
    box->notyfyReadMail(m_mail->uid, m_mail->isGrouped() ? 0 : type);
    // Do not request the first page again: it would replace the mails that the player is turning through.
    box->setMailReadByUid(m_mail->uid);
    // Post this after the mail is marked, so that the lists read the new state.
    post("mailListChange");
}

void MailTitleCell::getRewarwdSuccess(Object* mailUid) {
    // The message reaches every open title block, so the uid decides whether this mail is meant.
    // The cast gives null for a missing object or one of another class, and the message is then
    // ignored.
    const auto* uid = dynamic_cast<String*>(mailUid);
    if (uid && uid->text() == m_mail->uid && m_mail->sysDict) m_mail->sysDict->setString("1", "rewardState");
}

// Handlers of the buttons

void MailTitleCell::onDeleteClick(Object*, ControlEvent) { post("mailcontentdelete"); }

void MailTitleCell::onAddSaveClick(Object*, ControlEvent) { mailButtons::toggleSaved(m_mail, m_addSaveBtn, m_unSaveBtn); }

void MailTitleCell::onShareClick(Object*, ControlEvent) {
    const auto kind = m_mail->type == MailInfo::Scouting ? request::LineKind::SharedScoutReport : request::LineKind::SharedReport;
    mailButtons::share(*m_mail, shareText(), kind);
}

// Tries a battle first, then a fight with a monster, then a scouted player. If none of them
// applies, the text is empty.
std::string MailTitleCell::shareText() const {
    if (m_mail->type == MailInfo::Battle) {
        const std::string opponent = BattleSide(*m_mail, !m_mail->ifAttack).user->stringForKey("name");
        // The texts below speak in the first person, so they suit only the player's own battle.
        if (!MailContentView::isOwnBattle(m_mail)) return MailContentView::battleTitle(m_mail, opponent);
        return lang(m_mail->ifAttack ? texts::iAttacked : texts::playerAttackedMe, opponent);
    }
    if (const auto* fight = MailContentView::firstEntryOf<MailMonsterInfo>(m_mail))
        return lang(texts::iAttacked, CCCommonUtils::getNameById(fight->monsterId));
    const Dictionary* user = MailContentView::scoutedUserOf(m_mail);
    return user ? lang(texts::iScoutedPlayer, nameWithAlliance(user->stringForKey("name"), user->stringForKey("abbr"))) : "";
}

}
