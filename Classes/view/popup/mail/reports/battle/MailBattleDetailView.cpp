/*
 * Lists the troops of a battle in a table, army by army. generateData() turns the mail into
 * m_rows, in which each dictionary has a "type" that tells MailPlayerCell what to show. The table
 * then asks for the height of a row, which heightOf() works out from the data alone, and for a
 * cell, which setData() fills or refills. An army's lines are built by linesOf(), and heightOf()
 * has to count the same entries, or the frame won't fit its lines.
 */
#include "Classes/view/popup/mail/reports/battle/MailBattleDetailView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/mail/reports/BattleSide.h"

namespace game {

namespace {
constexpr float rowWidth = 610, lineHeight = 120, armyHeading = 80;
// Stands in a column that has no figure for that line, such as the losses of a turret.
constexpr const char* noFigure = "~";

/// Returns the lines of the statistics for one army, from bottom to top.
std::vector<Node*> linesOf(const Dictionary* army) {
    const auto figure = [](const Dictionary* entry, const char* key) { return CC_CMDITOA(entry->intForKey(key)); };
    std::vector<Node*> lines;
    for (const Dictionary* tower : entriesOf(army->arrayForKey("defTowerKill")))
        lines.push_back(DetailBattleCellCCB::create(lang(texts::turret) + " " + lang(texts::levelNumber, figure(tower, "level")), noFigure,
                                                    noFigure, figure(tower, "kill"), noFigure, "battle_tower.png", ""));
    for (const Dictionary* trap : entriesOf(army->arrayForKey("defFortLost"))) {
        const std::string id = trap->stringForKey("armId");
        lines.push_back(DetailBattleCellCCB::create(CCCommonUtils::getNameById(id), figure(trap, "num"), figure(trap, "dead"),
                                                    figure(trap, "kill"), noFigure, "ico" + id + ".png", ""));
    }
    auto troops = entriesOf(army->arrayForKey("armList"));
    // Sorts by the last two digits of the id, the highest first, and then reverses because the
    // lines are built from the bottom. The ids 203, 101 and 303 become 101, 303, 203, which reads
    // 203, 303, 101 from the top. Sorting stably and then reversing keeps troops with equal digits
    // in their original order for the reader.
    std::stable_sort(troops.begin(), troops.end(),
                     [](auto* a, auto* b) { return a->intForKey("armId") % 100 > b->intForKey("armId") % 100; });
    std::reverse(troops.begin(), troops.end());
    for (const Dictionary* troop : troops) {
        const std::string id = troop->stringForKey("armId");
        lines.push_back(DetailBattleCellCCB::create(CCCommonUtils::getNameById(id), figure(troop, "num"), figure(troop, "dead"),
                                                    figure(troop, "kill"), figure(troop, "hurt"), soldierHeadOf(id), levelBadgeOf(id)));
    }
    // The lord's line comes last and so stands at the top. It appears whenever the list exists,
    // which is also the condition that heightOf() counts.
    if (const Array* kills = army->arrayForKey("mainGenKill"))
        lines.push_back(
            DetailBattleCellCCB::create(lang(texts::lordInBattle), noFigure, noFigure, CC_CMDITOA(sumOf(kills)), noFigure, "", ""));
    return lines;
}
}

DetailBattleCellCCB* DetailBattleCellCCB::create(const std::string& name, const std::string& count, const std::string& lost,
                                                 const std::string& kills, const std::string& wounded, const std::string& headPicture,
                                                 const std::string& levelPicture) {
    constexpr float headSide = 90;
    DetailBattleCellCCB* line = initialised(new DetailBattleCellCCB);
    if (!line->load("DetailArmyCell")) return nullptr;
    // A level badge replaces the name, so the text is left blank for lines that have one.
    line->m_nameTxt->setString(levelPicture.empty() ? name : "");
    line->m_numTxt->setString(count);
    line->m_lostTxt->setString(lost);
    line->m_killTxt->setString(kills);
    line->m_hurtTxt->setString(wounded);
    if (!levelPicture.empty()) addPicture(line->m_levelSprNode, levelPicture);
    if (!headPicture.empty()) addPicture(line->m_picHead, headPicture, headSide);
    return line;
}

void DetailBattleCellCCB::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameTxt, m_numTxt, m_lostTxt, m_killTxt, m_hurtTxt, m_levelSprNode, m_picHead);
}

// Sets the captions that are the same for every row. A recycled cell doesn't pass through here
// again, so whatever depends on the row belongs in setData().
bool MailPlayerCell::init(const Dictionary* row) {
    if (!CCBLoadFile("MailBattleResultView", this, this)) return false;
    m_tipTitleText->setString(lang(texts::troopsInBattle));
    m_numTxt->setString(lang(texts::troopsLeft));
    m_lostTxt->setString(lang(texts::losses));
    m_killTxt->setString(lang(texts::kills));
    m_hurtTxt->setString(lang(texts::wounded));
    m_endTxt->setString(lang(texts::protectionSavedTroops));
    setData(row);
    return true;
}

void MailPlayerCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_tipNode, m_tipTitleText, m_numTxt, m_lostTxt, m_killTxt, m_hurtTxt, m_cellTitleNode, m_titleText, m_endNode,
                 m_endTxt, m_cellNode, m_listNode, m_titleNode, m_playerNameTxt, m_kuangBG, m_bg, m_dftFlag, m_atkFlag);
}

// Plain rows have fixed heights. An army gets 120 for each line plus 80 for its heading: three
// kinds of troops, one trap and the lord make 5 * 120 + 80 = 680. An army without lines still gets
// room for one, which makes 200.
float MailPlayerCell::heightOf(const Dictionary* row) {
    switch (row->intForKey("type")) {
        case Columns: return 120;
        case AttackersTitle:
        case DefendersTitle: return 100;
        case ClosingNote: return 130;
    }
    // The lord's kills make up a single line however long their list is, so only the presence of
    // the key counts.
    std::size_t lines = row->has("mainGenKill");
    for (const char* list : {"armList", "defFortLost", "defTowerKill"}) lines += entriesOf(row->arrayForKey(list)).size();
    return lineHeight * std::max<std::size_t>(lines, 1) + armyHeading;
}

// The cell may have shown another kind of row before. Each part is therefore switched both on and
// off here, and the old lines are removed before new ones are added.
void MailPlayerCell::setData(const Dictionary* row) {
    constexpr Color3 attackersRed{169, 21, 0}, defendersBlue{0, 26, 89};
    const int kind = row->intForKey("type");
    m_tipNode->setVisible(kind == Columns);
    m_endNode->setVisible(kind == ClosingNote);
    m_cellTitleNode->setVisible(kind == AttackersTitle || kind == DefendersTitle);
    m_titleText->setString(lang(kind == AttackersTitle ? texts::attackers : texts::defendersOfBattle));
    m_titleText->setColor(kind == AttackersTitle ? attackersRed : defendersBlue);
    m_cellNode->setVisible(kind == AttackingArmy || kind == DefendingArmy);
    m_atkFlag->setVisible(kind == AttackingArmy);
    m_dftFlag->setVisible(kind == DefendingArmy);
    m_listNode->removeAllChildren();
    if (m_cellNode->isVisible()) showArmy(row);
}

// Stacks the lines upwards from 0 and fits both backgrounds to the height that the table has
// reserved for the row.
void MailPlayerCell::showArmy(const Dictionary* row) {
    constexpr float nameWidth = 520;
    showCut(m_playerNameTxt, row->stringForKey("palyerName"), nameWidth);
    float y = 0;
    for (Node* line : linesOf(row)) {
        line->setPositionY(y);
        m_listNode->addChild(line);
        y += lineHeight;
    }
    const float height = heightOf(row);
    setHeight(m_kuangBG, height);
    setHeight(m_bg, height);
    // This is the y coordinate of the topmost line: with five lines, 680 - 120 - 80 = 480, which
    // is 4 * 120.
    m_titleNode->setPositionY(height - lineHeight - armyHeading);
}

GeneralItemCell* GeneralItemCell::create(const GeneralInfo* general, int kills) {
    constexpr float fontSize = 22;
    GeneralItemCell* cell = initialised(new GeneralItemCell);
    // The id has to be stored before loading starts, because handleAsyRes() uses it to find the
    // picture. `general` must not be null.
    cell->m_generalId = general->generalId;
    addLabel(cell, CCCommonUtils::getNameById(general->generalId), fontSize, RED, {}, {0.5f, 0.5f});
    addLabel(cell, "kill:" + CC_CMDITOA(kills), fontSize, RED, {0, -220}, {0.5f, 0.5f});
    CCLoadSprite::doLoadResourceAsync(GENERAL_PATH, Callback::create(cell, &GeneralItemCell::handleAsyRes),
                                      generals()->getBustPlistIndex(general->generalId));
    return cell;
}

void GeneralItemCell::handleAsyRes() {
    constexpr float bustSide = 200;
    Sprite* bust = addPicture(this, CCCommonUtils::getGeneralBustPicById(m_generalId), bustSide);
    // The bust hangs down from the cell's origin, and the negative z order keeps it behind the
    // labels.
    bust->setAnchorPoint(0.5f, 1);
    bust->setZOrder(-1);
}

bool MailBattleDetailView::init(const MailInfo* mail) {
    if (!initWithLayout("MailBattleDetailView")) return false;
    holdSheets(this, {205, 207});
    m_upTitle->setString(lang(texts::battleDetails));
    m_btnClose->setVisible(false);
    onTapBeside(m_infoContainer);
    // The rows must be ready before the table is added, since the table's callbacks read them.
    generateData(*mail);

    TableView* list = addTable(m_infoContainer, this);
    list->setPositionX(-6);
    return true;
}

void MailBattleDetailView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoContainer, m_upTitle);
    // The layout has a different name for this button than the class, so it is bound by an
    // explicit name.
    layout.member("m_closeBtn", m_btnClose);
    layout.selector("btnClose", this, &MailBattleDetailView::onCloseClick);
}

Dictionary* MailBattleDetailView::addArmy(int kind, const Dictionary* player, Array* troops, Array* generalKills) {
    Dictionary* row = rowOf({{"type", kind}, {"palyerName", player->stringForKey("name")}, {"armList", troops}});
    // The general's kills are added only for players with this flag. For others the key is absent,
    // and neither the line nor its height is counted.
    if (data()->playerInfo.gmFlag == 1) row->setObject(generalKills, "mainGenKill");
    m_rows->addObject(row);
    return row;
}

// Fills m_rows in the order of display: the column captions, the attackers, the defenders and, if
// protection was active, the closing note. Within a side, the title and the leader's army come
// before the allies. If both sides have troops and only the attacker has one ally, this makes six
// rows without the note.
void MailBattleDetailView::generateData(const MailInfo& mail) {
    const auto addPlain = [this](int kind) { m_rows->addObject(rowOf({{"type", kind}})); };
    addPlain(MailPlayerCell::Columns);
    for (const bool isAttacker : {true, false}) {
        const BattleSide side(mail, isAttacker);
        const int kind = isAttacker ? MailPlayerCell::AttackingArmy : MailPlayerCell::DefendingArmy;
        if (side.troops) {
            addPlain(isAttacker ? MailPlayerCell::AttackersTitle : MailPlayerCell::DefendersTitle);
            Dictionary* army = addArmy(kind, side.user, side.troops, side.generalKills);
            // Turrets and traps go to the defending leader's row, not to the allies' rows. The row
            // is already in m_rows, but it is the same object, so the additions reach the table.
            if (!isAttacker) fill(army, {{"defTowerKill", mail.defTowerKill.get()}, {"defFortLost", mail.defFortLost.get()}});
        }
        for (const Dictionary* ally : entriesOf(side.helpReports))
            addArmy(kind, ally, ally->arrayForKey("armyInfo"), ally->arrayForKey("genKill"));
    }
    if (mail.defProtectActivate) addPlain(MailPlayerCell::ClosingNote);
}

Size MailBattleDetailView::tableCellSizeForIndex(TableView*, long index) {
    const Dictionary* row = m_rows->dictAt(index);
    // A missing row takes no height, in step with tableCellAtIndex(), which returns no cell for
    // it.
    return {rowWidth, row ? MailPlayerCell::heightOf(row) : 0};
}

TableViewCell* MailBattleDetailView::tableCellAtIndex(TableView* table, long index) {
    const Dictionary* row = m_rows->dictAt(index);
    if (!row) return nullptr;
    // The cast holds because this method gives the table no other type of cell. A new cell is made
    // only if there is none to reuse.
    auto* cell = static_cast<MailPlayerCell*>(table->dequeueCell());
    if (!cell) return MailPlayerCell::create(row);
    cell->setData(row);
    return cell;
}

}
