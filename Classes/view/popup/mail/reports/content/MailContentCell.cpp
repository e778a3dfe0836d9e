/*
 * Builds the contents of a report as a stack of sections, from the top down. `init` chooses the
 * sections by the class of the group entry and by the mail's type, and the methods for each kind
 * of report hang titles, rows and grids of icons below one another. They share `m_height`, the
 * height used so far, which is also the distance of the next section below `m_baseNode`. Sections
 * must therefore be added in the order in which they appear. When they are all in place, `init`
 * sizes the block and its background to that height.
 */
#include "Classes/view/popup/mail/reports/content/MailContentCell.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/mail/reports/BattleSide.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "Classes/view/popup/mail/reports/content/MailItemIconCell.h"
#include "Classes/view/popup/mail/reports/content/MailPlainCells.h"
#include "Classes/view/popup/mail/reports/content/MailScoutCell.h"
#include "Classes/view/popup/mail/reports/content/MailSideCells.h"
#include "Classes/view/popup/mail/reports/content/MailTroopCells.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

namespace {
// `airyIconRow` leaves 15 more below a row of icons than `iconRow` does. `addRewards` takes either
// of them as its `rowRoom`.
constexpr float gap = 15, smallGap = 10, iconRow = 150, airyIconRow = 165;
constexpr int iconColumns = 4;
constexpr float iconWidth = 135;

/// How much the scouts have found out about troops or traps.
enum Depth { Nothing, RoughTotal, RoughKinds, Exact };

// Takes the figures from the side's total and the name, place and portrait from its user.
// `initLeaderInFightReport` checks that both sides have totals before it calls this.
Node* createLeader(const MailInfo& mail, bool isAttacker) {
    const BattleSide side(mail, isAttacker);
    const auto figure = [&side](const char* key) { return side.total->intForKey(key); };
    MailFightLeaderCell* cell = MailFightLeaderCell::create();
    // The loss of power is shown as a negative number: 500 becomes -500. A value below zero counts
    // as no loss, so -20 becomes 0.
    cell->setParam(-std::max(0, figure("powerlost")), figure("kill"), figure("hurt"), figure("leftcnt"), figure("trapcost"),
                   figure("dead"));
    cell->setName(side.nameOf(side.user), side.user->intForKey("pointId"), isAttacker, side.user->stringForKey("pic"),
                  lang(texts::levelNumber, CC_ITOA(side.user->intForKey("userLevel"))));
    return cell;
}

/// Returns the target's resources and city defence, or null if the scouts did not see them.
const Dictionary* storesOf(const Dictionary* report) {
    return report->boolForKey("showResAndDefValue") ? report->dictForKey("resource") : nullptr;
}
}

bool MailContentCell::init(MailInfo* mail, const MailEntryInfo* entry) {
    if (!load("MailContentBGCell")) return false;
    m_mail = mail;
    // The class of the entry decides which contents to add. Both casts give null for a null entry,
    // so a report without entries goes straight on to the switch.
    if (const auto* fight = dynamic_cast<const MailMonsterInfo*>(entry)) initMonsterReport(*fight);
    if (const auto* delivery = dynamic_cast<const MailResourceHelpInfo*>(entry)) initResHelpContent(*delivery);
    // Other types of mail add nothing here. Their contents, if any, come from the entry above.
    switch (mail->type) {
        case MailInfo::System: initSystemReport(); break;
        case MailInfo::Battle: initFightReport(); break;
        case MailInfo::Scouting: initDetectReport();
    }
    // The height is final only now. Sections hang below the base node at negative heights, so
    // raising the node by the full height puts them inside the block. In a block of height 400, a
    // section at -100 ends up at 300.
    setHeight(this, m_height);
    setHeight(m_BG9Spr, m_height);
    m_baseNode->setPositionY(m_height);
    m_bgNode->setPositionY(m_height / 2);
    return true;
}

void MailContentCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_baseNode, m_BG9Spr, m_bgNode); }

// Adding rows to the block

void MailContentCell::addRow(Node* row, float gapBelow) {
    hangRow(m_baseNode, row, m_height);
    m_height += gapBelow;
}

void MailContentCell::initTitle(const std::string& text, float gapBelow) { addRow(MailContentTitleCell::create(text), gapBelow); }

void MailContentCell::initTitle(const std::string& text, const std::string& value) { addRow(MailContentTitleCell::create(text, value)); }

// Accepts a null array, which adds no icons. `areLost` marks the icons as things that the player
// has lost.
void MailContentCell::addRewards(const Array* rewards, float rowRoom, bool areLost) {
    std::vector<Node*> icons;
    for (const Dictionary* reward : entriesOf(rewards)) {
        MailItemIconCell* icon = MailItemIconCell::create(reward);
        if (areLost) icon->setLoss();
        icons.push_back(icon);
    }
    // The grid is laid out with rows of `iconRow`, and the next line adds what `rowRoom` asks for
    // beyond that. Five rewards fill two rows of four columns, so a `rowRoom` of 165 adds 2 * 15 =
    // 30, and one of 150 adds nothing.
    hangGrid(m_baseNode, icons, {iconWidth, iconRow}, iconColumns, m_height);
    m_height += (rowRoom - iconRow) * gridRows(static_cast<int>(icons.size()), iconColumns);
}

void MailContentCell::addSides(Node* attacker, Node* defender) {
    const Size left = attacker->getContentSize();
    // Both cells get the width of the attacker's cell and the height of the taller one, so that
    // the next section clears both.
    hangGrid(m_baseNode, {attacker, defender}, {left.width, std::max(left.height, defender->getContentSize().height)}, 2, m_height);
    m_height += gap;
}

// Contents of battle reports

void MailContentCell::initFightReport() {
    // `ifWin` and `ifAttack` are from the player's point of view. The attackers won if the player
    // attacked and won (both true), or defended and lost (both false).
    const bool attackersWon = m_mail->ifWin == m_mail->ifAttack;
    if (attackersWon && !m_mail->isResourceShieldState && countOf(m_mail->reward)) {
        // The same list is spoils for an attacking player and a loss for a defending one, so the
        // title and the marks on the icons depend on the side.
        initTitle(lang(m_mail->ifAttack ? texts::spoils : texts::resources), gap);
        addRewards(m_mail->reward, airyIconRow, !m_mail->ifAttack);
    }
    initLeaderInFightReport();
    initTitle(lang(texts::battleBonuses), smallGap);
    addSides(MailArmyParamCell::create(m_mail, true), MailArmyParamCell::create(m_mail, false));
}

void MailContentCell::initLeaderInFightReport() {
    // The leaders' figures come from these totals. If either is missing, leave out this section;
    // the battle bonuses still follow.
    if (!m_mail->atkArmyTotal || !m_mail->defArmyTotal) return;
    // Helpers on either side are enough to change the title, because it stands above both columns.
    const bool hasHelpers = countOf(m_mail->atkHelpReport) || countOf(m_mail->defHelpReport);
    initTitle(lang(hasHelpers ? "client.lossesWithAllies" : texts::losses), gap);
    addSides(createLeader(*m_mail, true), createLeader(*m_mail, false));
}

// Contents of monster reports, notices and deliveries

void MailContentCell::initMonsterReport(const MailMonsterInfo& fight) {
    constexpr float aboveWords = 25, fontSize = 18, wordsWidth = 510;
    // A victory shows the spoils and then the losses. A defeat has no spoils, and explains under
    // the title of the losses that the monster was too strong.
    if (MailContentView::isWon(fight)) {
        MailContentTitleCell* title = MailContentTitleCell::create(lang(texts::spoils));
        if (fight.fightResult == MailMonsterInfo::FirstBlood) title->setFirstBlood();
        if (fight.fightResult == MailMonsterInfo::Killed) title->setKillReward();
        addRow(title, gap);
        addRewards(fight.rateReward, iconRow);
        m_height += gap;
        initTitle(lang(texts::losses), 0.0f);
    } else {
        initTitle(lang(texts::losses), aboveWords);
        const std::string words = lang(texts::monsterWasTooStrong, CCCommonUtils::getPropById(fight.monsterId, "level"),
                                       CCCommonUtils::getNameById(fight.monsterId));
        // The label is placed by its top left corner, half its width to the left of the centre. It
        // does not go through `addRow`, so its height has to be added to `m_height` by hand. Set
        // the width first, because the height depends on how the words wrap.
        CCLabelZD* label = addLabel(m_baseNode, words, fontSize, BLACK, {-wordsWidth / 2, -m_height}, {0, 1});
        label->setDimensions(wordsWidth, 0);
        m_height += drawnSize(label).height;
    }
    initLostCell(fight);
}

// The flag passed to the cell is true if all losses are wounded. With 0 dead and 30 wounded, the
// cell gets 30 and true; with 5 dead and 30 wounded, it gets 35 and false. A power loss of zero is
// shown as "~".
void MailContentCell::initLostCell(const MailMonsterInfo& fight) {
    const std::string power = fight.atkPowerLost ? "-" + CC_CMDITOA(fight.atkPowerLost) : "~";
    // The layout has no separate line for the wounded, so add them to the dead.
    addRow(MailLostCell::create(power, CC_CMDITOA(fight.survived), CC_CMDITOA(plus(fight.dead, fight.hurt)), fight.hurt && !fight.dead,
                                CC_CMDITOA(fight.total)));
}

void MailContentCell::initSystemReport() {
    initTitle(lang(texts::rewardsTitle), gap);
    // A notice may have no `sysDict`. The empty dictionary in its place gives no rewards, and the
    // title still appears.
    addRewards(orEmpty(m_mail->sysDict)->arrayForKey("rewardList"), iconRow);
    m_height += smallGap;
}

void MailContentCell::initResHelpContent(const MailResourceHelpInfo& delivery) {
    addRow(MailScoutCell::create(delivery));
    initTitle(lang(texts::resources), smallGap);
    addRewards(delivery.reward, airyIconRow);
}

// Contents of scouting reports

void MailContentCell::initDetectReport() {
    const Dictionary* report = m_mail->detectReport;
    const bool isCity = m_mail->pointType == MailInfo::CityTarget;
    addRow(MailScoutCell::create(m_mail));
    // Without a report, the block consists of the row about the scouting itself.
    if (!report) return;
    if (isCity) {
        initDetectResource(report);
        initDetectCityDef(report);
        m_height += gap;
    }
    initDetectDefArmy(report);
    m_height += gap;
    // Reinforcements are reported for cities and for the throne. Traps and shells, further down,
    // are for cities alone.
    if (isCity || m_mail->pointType == MailInfo::ThroneTarget) initDetectHelpArmy(report);
    if (!isCity) return;
    initDetectTraps(report);
    if (!report->boolForKey("showCannonball")) return;
    addRow(MailContentTitleCell::create(lang(texts::shells), report->stringForKey("canonball")), gap);
}

void MailContentCell::initDetectResource(const Dictionary* report) {
    constexpr int lastLevelWithoutIron = 11;
    constexpr float namelessRow = 130;
    const Dictionary *stores = storesOf(report), *user = orEmpty(report->dictForKey("user"));
    // The level of the city is required because it decides whether iron is listed.
    if (!stores || !user->has("citylv")) return;
    initTitle(lang(texts::resources), gap);
    std::vector<Node*> icons;
    for (const auto& [type, key] : {std::pair{REWARD_WOOD, "wood"}, {REWARD_FOOD, "food"}, {REWARD_IRON, "iron"}}) {
        // At city level 11 the list has wood and food; from level 12 it has iron too.
        if (type == REWARD_IRON && user->intForKey("citylv") <= lastLevelWithoutIron) continue;
        // The icon cell reads rewards, so wrap the amount in a row with the same keys. The icons
        // have no names here, which is why these rows are lower than those in `addRewards`.
        MailItemIconCell* icon = MailItemIconCell::create(rowOf({{"type", int{type}}, {"value", stores->stringForKey(key)}}));
        icon->hideName();
        icons.push_back(icon);
    }
    hangGrid(m_baseNode, icons, {iconWidth, namelessRow}, iconColumns, m_height);
}

void MailContentCell::initDetectCityDef(const Dictionary* report) {
    const Dictionary* stores = storesOf(report);
    // The title shows the current and the greatest defence, such as 800/1000.
    if (stores && stores->has("cityDefValue"))
        initTitle(lang(texts::wallDefence),
                  CC_CMDITOA(stores->intForKey("cityDefValue")) + "/" + CC_CMDITOA(stores->intForKey("cityDefMax")));
}

// Each depth adds to the one before. Depth 0 shows nothing, 1 a rough total, 2 also rough numbers
// for each kind of soldier, and 3 the same with exact numbers.
void MailContentCell::initDetectDefArmy(const Dictionary* report) {
    const Size soldierRoom(280, 165);
    const Dictionary* defence = report->dictForKey("defence");
    const int depth = report->intForKey("armyDetLv");
    if (!defence || depth <= Nothing) return;
    initTitle(lang(texts::defenders), countText(defence->intForKey("total"), depth != Exact));
    if (depth == RoughTotal) return;
    std::vector<Node*> cells;
    for (const Dictionary* kind : entriesOf(defence->arrayForKey("arms")))
        cells.push_back(MailSoldierCell::create(kind->stringForKey("id"), kind->intForKey("num"), depth != Exact));
    hangGrid(m_baseNode, cells, soldierRoom, 2, m_height);
}

void MailContentCell::initDetectHelpArmy(const Dictionary* report) {
    const Array* helpers = report->arrayForKey("reinforce");
    const int depth = report->intForKey("helpDetLv");
    if (!helpers || depth <= Nothing) return;
    initTitle(lang(texts::reportedReinforcements), countText(report->intForKey("reinforcetotal"), depth != Exact));
    // Without `showHelperHead`, the loop gets null and adds no rows, so the title with the total
    // stands alone.
    for (const Dictionary* helper : entriesOf(report->boolForKey("showHelperHead") ? helpers : nullptr)) {
        m_height += gap;
        // With a rough total, the helper's row gets no army, so it names the helper without
        // revealing the troops.
        addRow(MailUsrArmyCell::create(helper, depth == RoughTotal ? nullptr : helper->arrayForKey("army"), depth != Exact));
    }
    m_height += gap;
}

void MailContentCell::initDetectTraps(const Dictionary* report) {
    const Dictionary* fort = report->dictForKey("fort");
    const int depth = report->intForKey("trapDetLv");
    if (!fort || depth <= Nothing) return;
    initTitle(lang(texts::reportedTraps), countText(fort->intForKey("total"), depth != Exact));
    m_height += gap;
    const Array* traps = fort->arrayForKey("fortsarray");
    // A rough total must not reveal the kinds of traps, and an empty list needs no row. In both
    // cases the title remains.
    if (depth != RoughTotal && countOf(traps)) addRow(MailTrapCell::create(traps, depth != Exact), gap);
}

}
