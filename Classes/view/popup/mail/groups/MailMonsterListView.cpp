/*
 * Shows fights against monsters as rows, each holding one report chosen by the result of the
 * fight. `MailMonsterCell::show` picks the report class, whose `create` loads a layout through
 * `initFight` and then fills in the troops, the rewards or both. The page calculates row heights
 * separately in `heightOf`, before a report exists. Both sides use `extraHeight` for the reward
 * grid, and both must group the fight results in the same way, or rows would overlap or leave
 * gaps.
 */
#include "Classes/view/popup/mail/groups/MailMonsterListView.h"

#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/texts.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/popup/mail/reading/mailParts.h"

namespace game {

namespace {
constexpr int columns = 4;
constexpr Size rewardCell{140, 160};

// The layouts have room for one line of rewards, so just the further lines count. With 4 columns,
// 4 rewards give 3 / 4 = 0 lines and no extra height, 5 give one line and 160, and 9 give two
// lines and 320.
float extraHeight(const MailMonsterInfo& fight) {
    const int furtherRows = (countOf(fight.rateReward) - 1) / columns;
    return rewardCell.height * furtherRows;
}
}

// Fills the heading that all reports share. Returns false for a null fight or a layout that
// doesn't load, and the `create` methods then return null before they use a label.
bool MailMonsterFightCell::initFight(const MailMonsterInfo* fight, const std::string& layoutName, const std::string& titleId) {
    constexpr float headSide = 96;
    if (!fight || !load(layoutName)) return false;
    // Name and level are kept as members because the `create` methods put them into their tip
    // texts after this call.
    m_monsterName = CCCommonUtils::getNameById(fight->monsterId);
    m_monsterLevel = CCCommonUtils::getPropById(fight->monsterId, "level");
    m_titleText->setString(lang(titleId));
    m_timeText->setString(CCCommonUtils::timeStampToDate(fight->createTime));
    m_nameText->setString(monsterTitle(fight->monsterId));
    showTileLink(tileText(fight->pointIndex), m_posTxt, m_underlineSpr);
    setWidth(m_posBG, drawnSize(m_posTxt).width);
    linkToTile(m_posBG, fight->pointIndex);
    addPicture(m_headNode, CCCommonUtils::getPropById(fight->monsterId, "monster") + ".png", headSide);
    return true;
}

void MailMonsterFightCell::bindLayout(LayoutBinder& layout) {
    // One list serves three different layouts. Each report fills in just its own share of these
    // members, so check which layout is loaded before using another one.
    BIND_MEMBERS(layout, m_headNode, m_underlineSpr, m_posBG, m_titleText, m_posTxt, m_timeText, m_nameText, m_firstkillTipText, m_tipText,
                 m_missText, m_powerTitleText, m_powerText, m_woundedTitleText, m_woundedText, m_killTitleText, m_killText, m_numTitleText,
                 m_numText, m_armInfoNode, m_rewardTitleText, m_rewardNode, m_rewardBG, m_totalNode, m_nodeMiss, m_nodeFail);
}

// Go by the captions, not by the member names: the wounded pair shows the total troops, the kill
// pair the survivors, and the num pair the wounded.
void MailMonsterFightCell::showArmy(const MailMonsterInfo& fight) {
    // The number has its own label, so the caption's parameter stays empty.
    m_woundedTitleText->setString(lang(texts::totalTroops, ""));
    m_woundedText->setString(CC_CMDITOA(fight.total));
    m_powerTitleText->setString(lang(texts::power));
    m_powerText->setString("-" + CC_CMDITOA(fight.atkPowerLost));
    m_killTitleText->setString(lang(texts::survivors));
    m_killText->setString(CC_CMDITOA(fight.survived));
    m_numTitleText->setString(lang(texts::wounded));
    m_numText->setString(CC_CMDITOA(fight.hurt));
}

// Draws the rewards in a grid and makes room for its further lines. `below` is the node that has
// to move down when the grid grows.
void MailMonsterFightCell::showRewards(const MailMonsterInfo& fight, Node* below) {
    constexpr float iconSide = 96, fontSize = 21;
    constexpr Size nameRoom{rewardCell.width - 6, 34};
    constexpr Point centred{0.5f, 0.5f};
    m_rewardTitleText->setString(lang(texts::spoils));
    const std::vector<Reward> rewards = rewardsOf(fight.rateReward);
    const int count = static_cast<int>(rewards.size());
    for (int i = 0; i < count; ++i) {
        // Half a cell, 70, is added across, because the two labels are centred on this point.
        const Point place = gridPlace(count, i, rewardCell, columns) + Point(rewardCell.width / 2, 0);
        addRewardPicture(m_rewardNode, rewards[i], iconSide, place - Point(0, 9));
        CCLabelZD* name = addLabel(m_rewardNode, "", fontSize, {133, 83, 4}, place - Point(0, 72), centred);
        name->setDimensions(nameRoom.width, 0);
        // Set after the wrapping width, so that the name is fitted into 134 by 34 and stays clear
        // of the amount below it.
        name->setFittingString(nameOfReward(rewards[i]), fontSize, nameRoom);
        addLabel(m_rewardNode, "+" + CC_CMDITOA(rewards[i].amount), fontSize, {0, 134, 0}, place - Point(0, 97.6f), centred);
    }
    // The background grows, the content rises and the node below sinks, all by the same amount.
    // With 5 rewards that is 160, which `heightOf` also adds to the row.
    growBy(m_rewardBG, extraHeight(fight));
    raiseBy(m_totalNode, extraHeight(fight));
    raiseBy(below, -extraHeight(fight));
}

MailMonsterFirstKillCell* MailMonsterFirstKillCell::create(MailMonsterInfo* fight, MailMonsterCellInfo*, int) {
    MailMonsterFirstKillCell* cell = initialised(new MailMonsterFirstKillCell);
    if (!cell->initFight(fight, "MailMonster1Cell", texts::monsterSlain)) return nullptr;
    // Names the level of the slain monster and the next one: for level "7" the parameters are "7"
    // and "8". The level is text, so it is converted before 1 is added.
    cell->m_firstkillTipText->setString(lang(texts::firstKill, cell->m_monsterLevel, CC_ITOA(text::toInt(cell->m_monsterLevel) + 1)));
    cell->showRewards(*fight, cell->m_firstkillTipText);
    return cell;
}

// A lost fight and a monster that was gone share one layout. Both texts are filled in, and
// `missed` decides which of the two nodes is visible.
MailMonsterFailCell* MailMonsterFailCell::create(MailMonsterInfo* fight, MailMonsterCellInfo*, int, bool missed) {
    MailMonsterFailCell* cell = initialised(new MailMonsterFailCell);
    if (!cell->initFight(fight, "MailMonsterCell", missed ? texts::monsterWasGone : texts::defeat)) return nullptr;
    cell->m_nodeMiss->setVisible(missed);
    cell->m_nodeFail->setVisible(!missed);
    cell->m_missText->setString(lang(texts::namedMonsterWasGone, monsterTitle(fight->monsterId)));
    cell->m_tipText->setString(lang(texts::monsterWasTooStrong, cell->m_monsterLevel, cell->m_monsterName));
    cell->showArmy(*fight);
    return cell;
}

MailMonsterVictoryCell* MailMonsterVictoryCell::create(MailMonsterInfo* fight, MailMonsterCellInfo*, int) {
    MailMonsterVictoryCell* cell = initialised(new MailMonsterVictoryCell);
    if (!cell->initFight(fight, "MailMonster2Cell", texts::victory)) return nullptr;
    cell->showArmy(*fight);
    // The troop figures are in this report too, so `m_armInfoNode` is what moves down when the
    // rewards need more lines.
    cell->showRewards(*fight, cell->m_armInfoNode);
    return cell;
}

MailMonsterCell* MailMonsterCell::create(MailMonsterInfo* fight, MailMonsterCellInfo* group, int index) {
    MailMonsterCell* row = initialised(new MailMonsterCell);
    return row->initRow(fight, group, index) ? row : nullptr;
}

void MailMonsterCell::show(MailEntryInfo& entry) {
    auto* fight = static_cast<MailMonsterInfo*>(&entry);
    Node* report = nullptr;
    switch (fight->fightResult) {
        case MailMonsterInfo::Killed: report = MailMonsterFirstKillCell::create(fight, nullptr, 0); break;
        case MailMonsterInfo::Lost: report = MailMonsterFailCell::create(fight, nullptr, 0, false); break;
        case MailMonsterInfo::Gone: report = MailMonsterFailCell::create(fight, nullptr, 0, true); break;
        // Takes every result not named above. `heightOf` likewise treats such results as won.
        default: report = MailMonsterVictoryCell::create(fight, nullptr, 0);
    }
    // The report is null if its layout didn't load. The row then stays blank but keeps its height.
    if (report) m_container->addChild(report);
}

bool MailMonsterListView::init(MailMonsterCellInfo* group) {
    // Comes before `initList`, which already loads the table and so can create rows that show
    // monster pictures.
    holdMonsterPictures(this);
    return initList(group, texts::monsterReport, "Mail_monster.png");
}

// Examples: a lost fight takes 355 + 30 = 385 whatever its rewards, a won one with 4 rewards 450 +
// 30 = 480, and a `Killed` one with 5 rewards 540 + 160 + 30 = 730.
float MailMonsterListView::heightOf(const MailEntryInfo& entry) const {
    constexpr float killed = 540, failed = 355, won = 450, gap = 30;
    const auto& fight = static_cast<const MailMonsterInfo&>(entry);
    if (fight.fightResult == MailMonsterInfo::Lost || fight.fightResult == MailMonsterInfo::Gone) return failed + gap;
    return (fight.fightResult == MailMonsterInfo::Killed ? killed : won) + extraHeight(fight) + gap;
}

// The entry is null for the row with the hint to pull. The cast keeps it null, and `setData` then
// skips `show`.
MailGroupRow* MailMonsterListView::createRow(MailEntryInfo* entry, int index) const {
    return MailMonsterCell::create(static_cast<MailMonsterInfo*>(entry), static_cast<MailMonsterCellInfo*>(m_groupMail.get()), index);
}

}
