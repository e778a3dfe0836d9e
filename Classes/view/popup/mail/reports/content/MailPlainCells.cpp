/*
 * Fills the small cells from which reports are put together. Each cell loads its layout first,
 * because the members bound in bindLayout can be used only after that, and then sets its texts and
 * pictures. Most cells are finished at this point. MailButtonCell goes on working: it reacts to
 * taps, asks for a notice's reward and listens for the news that the reward was taken.
 */
#include "Classes/view/popup/mail/reports/content/MailPlainCells.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "Classes/view/popup/mail/reports/content/MailFightDetailView.h"

namespace game {

bool MailLabelCell::init(const std::string& text, bool victory) {
    if (!load("MailLabelCell")) return false;
    (victory ? m_vicLabel : m_failLabel)->setString(text);
    // The layout holds both variants on top of each other, so each part is switched explicitly and
    // only one pair stays visible.
    m_vicLabel->setVisible(victory);
    m_vicBg->setVisible(victory);
    m_failLabel->setVisible(!victory);
    m_failBG->setVisible(!victory);
    return true;
}

void MailLabelCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_vicLabel, m_vicBg, m_failLabel, m_failBG); }

bool MailPicCell::init(const MailInfo* mail) {
    if (!load("MailPicCell")) return false;
    if (const std::string picture = MailContentView::getMailPicNameByMailInfo(mail); !picture.empty()) addPicture(m_picNode, picture);
    // The stamp follows the first fight, as the banner does. A fight that is merely Won gets the
    // winning picture but no stamp, and a report without a fight gets none either.
    const auto* fight = MailContentView::firstEntryOf<MailMonsterInfo>(mail);
    if (fight && fight->fightResult == MailMonsterInfo::Killed) setKill(false);
    if (fight && fight->fightResult == MailMonsterInfo::FirstBlood) setKill(true);
    return true;
}

void MailPicCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_killNode, m_killSpr, m_firstKillSpr); }

void MailPicCell::setKill(bool isFirst) {
    m_killNode->setVisible(true);
    m_firstKillSpr->setVisible(isFirst);
    m_killSpr->setVisible(!isFirst);
}

bool MailButtonCell::init(MailInfo* mail) {
    if (!load("MailButtonCell")) return false;
    // Kept for later, because the tap and the news about the reward arrive long after init.
    m_mail = mail;
    // Only battles and system notices give the button a title here. For another type the layout's
    // title stays, and a tap does nothing.
    if (mail->type == MailInfo::Battle) CCCommonUtils::setButtonTitle(m_button, lang(texts::battleDetails));
    if (mail->type == MailInfo::System) CCCommonUtils::setButtonTitle(m_button, lang(texts::claimReward));
    return true;
}

void MailButtonCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_button);
    layout.selector("onbuttonClick", this, &MailButtonCell::onbuttonClick);
}

void MailButtonCell::onEnter() {
    ReportCell::onEnter();
    // The cell listens only while it is on the stage. onExit must undo this, or the news could
    // reach a cell that no longer exists.
    news()->addObserver(this, &MailButtonCell::onRewardTaken, "mailGetRewardRefresh");
}

void MailButtonCell::onExit() {
    news()->removeAllObservers(this);
    ReportCell::onExit();
}

void MailButtonCell::onRewardTaken(Object* mailUid) {
    const auto* uid = dynamic_cast<String*>(mailUid);
    // The news goes out for any mail, so the uid is compared first. Here too, true means collected
    // and disables the button.
    if (uid && uid->text() == m_mail->uid) setButtonEnabled(true);
}

void MailButtonCell::onbuttonClick(Object*, ControlEvent) {
    if (m_mail->type == MailInfo::Battle) popups()->addPopupView(MailFightDetailView::create(m_mail));
    if (m_mail->type != MailInfo::System) return;
    // The tap alone does not mark the reward as collected. That happens in the granted callback,
    // so a refused request does not count as collected.
    mailbox()->getMailReward(text::toInt(m_mail->uid), Outcome(this).disabling(m_button).granted([this] { setButtonEnabled(true); }));
}

MailLostCell* MailLostCell::create(const std::string& power, const std::string& survivors, const std::string& fallen, bool allLive,
                                   const std::string& total) {
    MailLostCell* cell = initialised(new MailLostCell);
    // The layout is loaded here and not in an init of its own, so a failure has to be reported by
    // returning null.
    if (!cell->load("MailLostCell")) return nullptr;
    const bool hasInfirmary = buildings()->getMaxLvBuildByType(FUN_BUILD_HOSPITAL) > 0;
    cell->m_fightLabel->setString(lang(texts::power));
    cell->m_fightNumLabel->setString(power);
    // The empty argument leaves the number out of the heading, because the total has its own
    // label.
    cell->m_soldierLabel->setString(lang(texts::totalTroops, ""));
    cell->m_soldierNumLabel->setString(total);
    // If nobody died, the label speaks of the infirmary instead of losses. Which text it is
    // depends on whether the player has an infirmary of at least level 1.
    cell->m_hurtLabel->setString(lang(!allLive ? texts::losses : hasInfirmary ? "client.inInfirmary" : "client.needInfirmary"));
    cell->m_hurtNumLabel->setString(fallen);
    cell->m_lastLabel->setString(lang(texts::survivors));
    cell->m_lastNumLabel->setString(survivors);
    return cell;
}

void MailLostCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_fightLabel, m_fightNumLabel, m_soldierLabel, m_soldierNumLabel, m_hurtLabel, m_hurtNumLabel, m_lastLabel,
                 m_lastNumLabel);
}

MailContentTitleCell* MailContentTitleCell::create(const std::string& text, const std::string& value) {
    MailContentTitleCell* cell = create(text);
    // The one-argument overload may return null if the layout fails to load, so the value is set
    // only on a real cell.
    if (cell) cell->setValue(value);
    return cell;
}

bool MailContentTitleCell::init(const std::string& text) {
    if (!load("MailContentTitleCell")) return false;
    m_titleLabel->setString(text);
    return true;
}

void MailContentTitleCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleLabel, m_bonusLabel, m_valueLabel, m_killNode, m_goldBg);
}

void MailContentTitleCell::setValue(const std::string& value) {
    m_valueLabel->setString(value);
    m_valueLabel->setVisible(true);
}

// The golden look shared by both kinds of kill heading. The title changes colour too, to suit the
// golden background.
void MailContentTitleCell::gild() {
    constexpr Color3 onGold{254, 232, 198};
    m_goldBg->setVisible(true);
    m_titleLabel->setColor(onGold);
}

void MailContentTitleCell::setKillReward() {
    gild();
    m_bonusLabel->setString(lang(texts::rewardForKill));
    m_bonusLabel->setVisible(true);
}

void MailContentTitleCell::setFirstBlood() {
    gild();
    m_killNode->setVisible(true);
    // The title is centred on its parent's origin. Anchor and position must change together, or
    // the text would sit beside that point.
    m_titleLabel->setAnchorPoint(0.5f, 0.5f);
    m_titleLabel->setPosition(0, 0);
}

bool ThroneKingCell::init(const Dictionary* king) {
    constexpr float headSide = 110, flagSide = 64, nameWidth = 320;
    holdSheets(this, {520, 521});
    if (!load("ThroneKingCell")) return false;
    // Both names are cut to a width of 320, so that a long one does not run out of the cell.
    showCut(m_nameText, king->stringForKey("kingName"), nameWidth);
    showCut(m_AlianNameText, king->stringForKey("allianceName"), nameWidth);
    PlayerHead::showIn(m_picNode, headSide, king->stringForKey("kingIcon"));
    // The stored name has no extension: "flag_3" becomes "flag_3.png". A king without an alliance
    // flag gets no picture there.
    if (const std::string flag = king->stringForKey("allianceIcon"); !flag.empty()) addPicture(m_alianPicNode, flag + ".png", flagSide);
    return true;
}

void ThroneKingCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_nameText, m_alianPicNode, m_AlianNameText); }

}
