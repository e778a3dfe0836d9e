/*
 * Fills a list row according to the mail's type and opens the matching view when it is tapped.
 * `refreshView` is the centre: the base class calls it for a new mail, and reading or unsaving a
 * mail calls it again. It first sets the sender's name and the mail's title, which the methods for
 * single types then replace with their own texts. Those methods also leave the battle's side and
 * figures in the row for the later steps. `showReadPopUp` updates the read state and counters,
 * redraws the row and then opens the view.
 */
#include "Classes/view/popup/mail/MailSystemCell.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/mail/reading/MailAnnouncePopUp.h"
#include "Classes/view/popup/mail/reading/MailReadPopUpView.h"
#include "Classes/view/popup/mail/reading/WorldBossMailView.h"
#include "Classes/view/popup/mail/reports/ExplorePopUpView.h"
#include "Classes/view/popup/mail/reports/MonsterAttackPopUpView.h"
#include "Classes/view/popup/mail/reports/OccupyMailPopUpView.h"
#include "Classes/view/popup/mail/reports/ResourceMailPopUpView.h"
#include "Classes/view/popup/mail/reports/battle/BattleReportMailPopUpView.h"
#include "Classes/view/popup/mail/reports/scout/DetectMailPopUpView.h"

namespace game {

namespace {
// `tapHeight` is how far a finger may stray up or down and still tap.
constexpr float openX = -174, tapHeight = 20;
constexpr float summaryWidth = 380, summaryHeight = 60;
constexpr int titleLength = 30;
constexpr Color3 rowColor = {60, 28, 0}, unreadTimeColor = {70, 58, 44};
using Battles = BattleReportMailPopUpView;

std::string textOf(const Dictionary* dictionary, const char* key) { return dictionary ? dictionary->stringForKey(key) : ""; }

// `user` must not be null. A target without a name but with `noDef` is shown as a numbered
// fortress, with number 1 if there is no `count`.
std::string scoutedTarget(const Dictionary* user) {
    std::string name = user->stringForKey("name");
    if (name.empty() && user->has("noDef")) name = lang(texts::numberedFortress, user->has("count") ? user->stringForKey("count") : "1");
    return nameWithAlliance(name, user->stringForKey("abbr"));
}

// Mails of these types show the picture stored in the mail; the others get one by their type.
bool showsSendersFace(int type) {
    static const std::set<int> types = {
        MailInfo::Letter,          MailInfo::AllianceLetter, MailInfo::AllianceConversation, 16, MailInfo::AllianceInvitation,
        MailInfo::GeneralTraining, MailInfo::SystemGrant,    MailInfo::Underground,          25, MailInfo::Moderator};
    return types.count(type);
}

// Stops at 0, so a counter that is already 0 does not become negative.
void lower(int& counter) { counter = std::max(0, counter - 1); }
}

MailSystemCell::MailSystemCell() : MailRow(openX, tapHeight) {}

MailSystemCell* MailSystemCell::create(MailInfo* mail, TableView* table) { return initialised(new MailSystemCell, mail, table); }

void MailSystemCell::bindLayout(LayoutBinder& layout) {
    // The base class binds the nodes that the row is built from; without this call they would stay
    // unset.
    MailRow::bindLayout(layout);
    layout.selector("onAddSaveClick", this, &MailSystemCell::onAddSaveClick);
    layout.selector("onRemoveSaveClick", this, &MailSystemCell::onRemoveSaveClick);
}

// Showing the mail in the row

void MailSystemCell::refreshView() {
    // This is the default, which stays for types that set no name of their own.
    m_nameText->setString(m_mailInfo->fromName);
    showAge();
    if (Sprite* badge = showAttachment("mail_reward.png")) badge->setScale(0.6f);
    refreshStatus();
    // Must precede the next two steps: it sets the text that `fitSummary` measures and, for
    // battles, `m_isAttacker`, on which the picture depends.
    addRewardIcon();
    fitSummary(summaryHeight);
    addPicFlag();

    if (m_mailInfo->isUnread()) {
        // Cut only now, because the steps above may have replaced the sender's name with a
        // report's heading. A name of 26 characters stays, one of 27 is cut to 23 and the dots.
        std::string name = m_nameText->getString();
        resizeString(name, nameLength);
        m_nameText->setString(name);
    }
    SpriteFrame* ground = CCLoadSprite::loadResource(m_mailInfo->isUnread() ? "tongyong_di.png" : "mail_yidu_di.png");
    m_mailBg->setSpriteFrame(ground);
    m_deleteBG->setSpriteFrame(ground);
    // The choice is read back from the mailbox, so a redrawn or reused row does not lose its check
    // mark.
    showEditMode(mailbox()->isInOpMails(m_mailInfo->uid, 0));
}

void MailSystemCell::refreshStatus() {
    MailInfo& mail = *m_mailInfo;
    // In this tab the status follows the number of unread messages: 3 unread give 0, none gives 1.
    // It must be set before `isUnread` is asked below.
    if (mail.tabType == MailInfo::ModeratorTab) mail.status = mail.unread <= 0;
    m_unreadNumBG->setVisible(mail.isUnread());
    m_unreadNumBG->setScale(0.5f);
    m_nameText->setColor(rowColor);
    m_timeText->setColor(mail.isUnread() ? unreadTimeColor : rowColor);
}

void MailSystemCell::addRewardIcon() {
    const MailInfo& mail = *m_mailInfo;
    resetSummary(24, summaryWidth, rowColor);
    // The title stands as the summary for types without a case below.
    setSummary(mail.title, titleLength);
    switch (mail.type) {
        case MailInfo::Battle: return showBattle();
        case MailInfo::Gathered: return showGathering();
        case MailInfo::Monsters: return showInLine({"EXP +", CC_CMDITOA(mail.firstMonsterExp)});
        case MailInfo::WorldBoss: return setSummary(lang(texts::playerLedGiantAttack, MailController::leaderOfBossFight(mail)));
        case MailInfo::Scouting: return showScouting();
        case MailInfo::Occupation: return showOccupation();
        case MailInfo::Exploration: return showExploration();
        case MailInfo::Scouted: m_nameText->setString(mail.title); return setSummary(mail.showContent, summaryLength);
    }
}

void MailSystemCell::showBattle() {
    MailInfo& mail = *m_mailInfo;
    // Comes first, since the result, the title and the picture depend on the side.
    m_isAttacker = isPlayerAttacker();
    // The comparison says whether the attacker won. If he did, an attacking player gets true !=
    // true, so he has not lost, and a defending player gets false != true, so he has.
    const bool hasLost = m_isAttacker != (mail.winner == textOf(mail.atkUser, "uid"));
    // The title is written into the mail itself, so it outlasts this row. The texts set further
    // down change only the labels.
    if (m_isAttacker)
        mail.title = lang(texts::attackerVersusDefender, lang(texts::you), textOf(mail.defUser, "name"));
    else
        mail.title = lang(texts::attackerVersusDefender, textOf(mail.atkUser, "name"),
                          lang(mail.battleType == Battles::ForCityOrThrone ? texts::myCity : texts::you));
    setSummary(mail.title);
    // The row may have shown another battle before, and the figures are calculated only if the
    // mail has `atkGen`.
    m_killNum = m_lossNum = 0;
    if (mail.atkGen) calculateKillandLoss();

    switch (mail.battleType) {
        case Battles::ForCity:
        // These battles keep the sender's name and the title set above.
        case Battles::ForScouts: return;
        case Battles::ForCityOrThrone: return showSiege(hasLost);
        case Battles::MonsterSiege:
            m_nameText->setString(lang(texts::monsterSiegeReport));
            return setSummary(lang(hasLost ? texts::defenceBroken : texts::defenceHeld), summaryLength);
        case Battles::ForFort:
            m_nameText->setString(lang(m_isAttacker ? (hasLost ? texts::attackOnFortressFailed : texts::fortressTaken)
                                                    : (hasLost ? texts::fortressLost : texts::fortressHeld)));
            return setSummary(lang(texts::killsAndLosses, CC_CMDITOA(m_killNum), CC_CMDITOA(m_lossNum)), summaryLength);
    }
    // Reached only by battle types without a case above.
    if (mail.msReport != 1) return;
    m_nameText->setString(lang(texts::monsterSiegeReport));
    setSummary(lang(texts::siegeHasEnded), summaryLength);
}

void MailSystemCell::showSiege(bool hasLost) {
    // Text ids of the battle's result. The indices are the target (city, throne), the player's side (defender, attacker) and the result
    // (won, lost).
    static const char* const outcomes[2][2][2] = {
        {{texts::defenceHeld, texts::defenceBroken}, {texts::cityStormed, texts::attackFailed}},
        {{texts::throneHeld, texts::throneLost}, {texts::throneTaken, texts::attackOnThroneFailed}}};
    // Without `atkGen` no figures were calculated, so a lost battle shows a sentence instead. A
    // battle that was won goes on and shows zeros.
    if (hasLost && !m_mailInfo->atkGen) return setSummary(lang(texts::noTroopsCameBack), summaryLength);
    // The conditions serve as indices 0 and 1. An attacker who lost at the throne reads
    // `[1][1][1]`, `attackOnThroneFailed`.
    m_nameText->setString(lang(outcomes[m_mailInfo->pointType == MailInfo::ThroneTarget][m_isAttacker][hasLost]));
    setSummary(lang(texts::killsLabel) + CC_CMDITOA(m_killNum) + " " + lang(texts::lossesLabel) + CC_CMDITOA(m_lossNum) + " ...",
               summaryLength);
}

void MailSystemCell::showGathering() {
    // Empties the label, because the picture takes its place on the line.
    setSummary("");
    // Only the first reward is shown.
    const Dictionary* load = m_mailInfo->reward ? m_mailInfo->reward->dictAt(0) : nullptr;
    if (!load) return;
    Sprite* picture = CCLoadSprite::createSprite(prizes()->getPicByType(rewardTypeOf(load), rewardValueOf(load)));
    // A sprite is placed by its centre, so half its width puts its left edge at the start of the
    // line: a picture 40 wide goes to 20.
    picture->setPositionX(picture->getContentSize().width / 2);
    m_rewardNode1->addChild(picture);
}

void MailSystemCell::showScouting() {
    const MailInfo& mail = *m_mailInfo;
    // Keeps the sender's name and shows the mail's own text, as there is no target to name.
    if (mail.pointType == MailInfo::ScoutTurnedAway) return setSummary(mail.showContent);
    const Dictionary* user = mail.detectReport ? mail.detectReport->dictForKey("user") : nullptr;
    m_nameText->setString(lang(mail.pointType == MailInfo::ThroneTarget ? texts::throneScouted : texts::scoutingSucceeded));
    // Without a user entry in the report, the name of the target is left empty.
    setSummary(lang(texts::youScoutedPlayer, user ? scoutedTarget(user) : ""), summaryLength);
}

void MailSystemCell::showOccupation() {
    const bool isThrone = m_mailInfo->pointType == MailInfo::ThroneTarget;
    const Point tile = WorldController::getPointByIndex(m_mailInfo->occupyPointId);
    m_nameText->setString(lang(isThrone ? texts::atTheThrone : texts::campPitched));
    setSummary(isThrone ? lang(texts::youOccupyThrone) : lang(texts::yourTroopsCampAt, "", CC_ITOA(tile.x), CC_ITOA(tile.y)),
               summaryLength);
}

void MailSystemCell::addPicFlag() {
    const int type = m_mailInfo->type;
    // An empty name, from either the mail or the report type, makes `showPicture` use its default
    // picture.
    showPicture(type == MailInfo::WorldBoss ? "mail_icon4_1" : showsSendersFace(type) ? m_mailInfo->pic : pictureOfReport(), true);
}

// Handlers of the buttons

void MailSystemCell::onAddSaveClick(Object*, ControlEvent) {
    if (m_mailInfo) refreshView();
}

void MailSystemCell::onRemoveSaveClick(Object*, ControlEvent) {
    if (!m_mailInfo) return;
    // The answer may come after the row has been given another mail. The captured `mail` makes
    // sure that the right one is changed, and the row is redrawn only if it has a mail by then.
    mailbox()->sendSaveMailRequest(false, m_mailInfo->uid, Outcome(this).granted([this, mail = m_mailInfo] {
        mail->save = 0;
        if (m_mailInfo) refreshView();
    }));
}

void MailSystemCell::onDeleteMailCommand() {
    // Keeps the mail alive during the call, even if the removal makes the row let go of it.
    const Ref<MailInfo> mail = m_mailInfo;
    mailbox()->removeMail(mail->uid, std::to_string(mail->type), static_cast<int>(getIdx()));
}

void MailSystemCell::showReadPopUp() {
    if (!m_mailInfo) return;
    // Remembered here because the status changes below, while the notification at the end still
    // depends on it.
    const bool wasUnread = m_mailInfo->isUnread();
    if (wasUnread) {
        mailbox()->notyfyReadMail(m_mailInfo->uid, m_mailInfo->type);
        lower(MailController::countersOf(*m_mailInfo).unread);
        // Update notices have a counter of their own besides that of their group.
        if (m_mailInfo->type == MailInfo::UpdateNotice) lower(data()->mailCount.updateNoticeUnread);
    }
    m_mailInfo->status = 1;
    refreshView();
    openView();
    // Posted last, because `MailSystemListPopUp` refreshes its list on it, which may give this row
    // another mail.
    if (wasUnread) post("mailsaveListChange");
}

void MailSystemCell::openView() const {
    const auto slideIn = [](PopupBaseView* view) { popups()->addPopupInViewWithAnim(view); };
    switch (m_mailInfo->type) {
        case MailInfo::Letter:
        case MailInfo::Moderator: return openConversationAnew();
        case MailInfo::Monsters: return slideIn(MonsterAttackPopUpView::create(m_mailInfo));
        case MailInfo::Occupation: return slideIn(OccupyMailPopUpView::create(m_mailInfo));
        case MailInfo::Gathered: return slideIn(ResourceMailPopUpView::create(m_mailInfo));
        case MailInfo::Battle: return slideIn(BattleReportMailPopUpView::create(m_mailInfo));
        case MailInfo::Exploration: return slideIn(ExplorePopUpView::create(m_mailInfo));
        case MailInfo::UpdateNotice: return slideIn(MailAnnouncePopUp::create(m_mailInfo));
        case MailInfo::WorldBoss: return slideIn(WorldBossMailView::create(m_mailInfo));
        case MailInfo::Scouting:
        case MailInfo::Scouted:
            // A scouting mail without a report leaves the switch and opens in the general view
            // below, as do the types without a case.
            if (!m_mailInfo->isScoutingWithoutReport()) return slideIn(DetectMailPopUpView::create(m_mailInfo));
    }
    slideIn(MailReadPopUpView::create(m_mailInfo));
}

}
