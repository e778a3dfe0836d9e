/*
 * Fills two mail pages for the world boss: the report of an attack, and a mail with a picture and
 * text. For the report, init loads the layout, detaches its blocks and sets the fixed texts;
 * addSections then appends the blocks from top to bottom, filled from the mail's worldBossReport.
 * The order of the append calls is therefore the order on the page. The page can be laid out again
 * after the reward is collected, so the methods for the sections must cope with nodes that are
 * already filled.
 */
#include "Classes/view/popup/mail/reading/WorldBossMailView.h"

#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

namespace {
// A whole of zero or less gives 0, which avoids a division by zero. The clamp keeps the result
// usable as a bar's scale: 1200 of 1000 gives 1, not 1.2.
double fractionOf(double part, double whole) { return whole > 0 ? std::clamp(part / whole, 0.0, 1.0) : 0; }
std::string percentText(double share) { return CC_ITOA_1(share * 100) + "%"; }
}

WorldBossMailPlayerCellView* WorldBossMailPlayerCellView::create(const Dictionary* attacker, double bossLife) {
    WorldBossMailPlayerCellView* cell = initialised(new WorldBossMailPlayerCellView);
    // The layout must be loaded first, because setData writes to the labels that bindLayout
    // connects. The attacker must not be null.
    if (!cell->load("WorldBossMailPlayerCellView")) return nullptr;
    cell->setData(attacker, bossLife);
    return cell;
}

void WorldBossMailPlayerCellView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_nameTxt, m_killTxt, m_killCountTxt, m_deadTxt, m_deadCountTxt, m_woundTxt, m_woundCountTxt);
}

void WorldBossMailPlayerCellView::setData(const Dictionary* attacker, double bossLife) {
    constexpr float headSide = 80, nameWidth = 190;
    const Dictionary* deeds = orEmpty(attacker->dictForKey("att"));
    showHeadOf(attacker, m_picNode, headSide);
    showCut(m_nameTxt, attacker->stringForKey("name"), nameWidth);
    m_killTxt->setString(lang(texts::kills) + ":");
    m_deadTxt->setString(lang(texts::losses) + ":");
    m_woundTxt->setString(lang(texts::wounded) + ":");
    // Damage appears as a share of the boss's full life, so 50,000 of 2,000,000 is 2.5%, whereas
    // the dead and wounded are plain counts.
    m_killCountTxt->setString(percentText(fractionOf(deeds->doubleForKey("kill"), bossLife)));
    m_deadCountTxt->setString(CC_CMDITOA(deeds->intForKey("dead")));
    m_woundCountTxt->setString(CC_CMDITOA(deeds->intForKey("hurt")));
}

bool WorldBossMailView::init(MailInfo* mail) {
    if (!initPage(mail, "WorldBossMailView")) return false;
    // Detaching leaves addSections free to append just the blocks that this mail needs. The
    // CCSafeObject members keep the detached nodes alive.
    for (Node* block : std::initializer_list<Node*>{m_firstNode, m_upNode, m_hintText, m_rewardNode}) block->removeFromParent();
    m_upTitle->setString(lang(texts::fightAgainstGiant));
    m_rewardTxt->setString(lang(texts::yourReward));
    CCCommonUtils::setButtonTitle(m_getRewardBtn, lang(texts::claimReward));
    showOrFetch();
    return true;
}

void WorldBossMailView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_mailTitle, m_firstNode, m_bossNode, m_bar, m_monsterNameText, m_monsterLifeText, m_attackText, m_hintText,
                 m_upNode, m_upTitle, m_upNodeText, m_rewardNode, m_rewardTxt, m_getRewardBtn);
    layout.members("m_rwdNode", m_rwdNodes).members("m_rwdPicNode", m_rwdPicNodes);
    layout.members("m_rwdCover", m_rwdCovers).members("m_rwdNum", m_rwdNums);
    layout.selector("onGetRewardBtnPressed", this, &WorldBossMailView::onGetRewardBtnPressed);
}

void WorldBossMailView::addSections() {
    const Dictionary* report = orEmpty(m_mail->worldBossReport);
    const Point tile = WorldController::getPointByIndex(report->intForKey("xy"));
    // Without "xy" the computed tile means nothing, so the mail's own title is shown.
    m_mailTitle->setString(report->has("xy") ? lang(texts::battleAt, CC_ITOA(tile.x), CC_ITOA(tile.y)) : m_mail->title);
    if (const Dictionary* boss = report->dictForKey("def")) showBoss(boss);
    appendBlock(m_firstNode, 0);
    showOwnPart(report);
    if (!m_mail->worldBossReport) {
        m_hintText->setString(m_mail->showContent);
        appendText(m_hintText);
    }
    refreshRewardView();
}

void WorldBossMailView::showBoss(const Dictionary* boss) {
    const std::string name = CCCommonUtils::getNameById(boss->stringForKey("id"));
    const double life = fractionOf(boss->doubleForKey("mchp"), boss->doubleForKey("mmhp"));
    m_bossNode->setVisible(true);
    m_monsterNameText->setString(name);
    m_monsterLifeText->setString(percentText(life));
    m_bar->setScaleX(static_cast<float>(life));
    m_attackText->setString(lang(texts::attackerVersusDefender, lang(texts::you), name));
}

void WorldBossMailView::showOwnPart(const Dictionary* report) {
    constexpr float lineWidth = 560;
    const Dictionary* own = nullptr;
    for (const Dictionary* attacker : entriesOf(report->arrayForKey("attList")))
        if (attacker->stringForKey("uid") == data()->playerInfo.uid) own = attacker;
    // If the player is not among the attackers, the text is emptied but its block is still
    // appended, and no cell follows.
    showCut(m_upNodeText, own ? lang(texts::playerLedAttack, MailController::leaderOfBossFight(*m_mail)) : "", lineWidth);
    appendBlock(m_upNode);
    if (!own) return;
    appendBlock(WorldBossMailPlayerCellView::create(own, orEmpty(report->dictForKey("def"))->doubleForKey("mmhp")), 0);
}

void WorldBossMailView::refreshRewardView() {
    constexpr Size iconSize{95, 95};
    const std::vector<Reward> rewards = rewardsIn(m_mail->rewardId);
    // Returning here leaves the reward block off the page, because it is appended at the end of
    // this method.
    if (rewards.empty()) return;
    // Slots count from 1 but rewards from 0, so slot 1 shows rewards[0], and element 0 of the node
    // lists is not touched. With two rewards, slots 1 and 2 are shown and the later ones hidden.
    for (std::size_t slot = 1; slot < m_rwdNodes.size(); ++slot) {
        m_rwdNodes[slot]->setVisible(slot <= rewards.size());
        if (slot > rewards.size()) continue;
        // Clears the icon of an earlier layout, which would otherwise stay under the new one.
        m_rwdPicNodes[slot]->removeAllChildren();
        addRewardPicture(m_rwdPicNodes[slot], rewards[slot - 1], iconSize.width, {});
        m_rwdNums[slot]->setString(CC_CMDITOA(rewards[slot - 1].amount));
        m_rwdCovers[slot]->setVisible(!m_mail->hasReward());
    }
    m_getRewardBtn->setEnabled(m_mail->hasReward());
    appendBlock(m_rewardNode);
}

void WorldBossMailView::onGetRewardBtnPressed(Object*, ControlEvent) { askForReward(Outcome(this).disabling(m_getRewardBtn)); }

bool WorldBossRewardMailView::init(MailInfo* mail) {
    constexpr float titleWidth = 400;
    if (!initPage(mail, "WorldBossRewardMailView")) return false;
    showCut(m_titleText, mail->title, titleWidth);
    // Detached so that addBody can append it above the text.
    m_battlePicNode->removeFromParent();
    showOrFetch();
    return true;
}

void WorldBossRewardMailView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_titleText, m_battlePicNode);
}

void WorldBossRewardMailView::addBody() {
    appendBlock(m_battlePicNode, 0);
    appendText(createText(textWidth));
}

}
