/*
 * Shows the troops of everyone in a battle, in two columns that scroll together. The view builds
 * one column for each side, a column stacks one block per player, and a block stacks one row per
 * kind of troops. Heights are worked out from the inside outwards: a block must know its final
 * height before it is hung in its column, and the taller column sets the length of the list.
 */
#include "Classes/view/popup/mail/reports/content/MailFightDetailView.h"

#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/texts.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/mail/reports/BattleSide.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"

namespace game {

bool MailDetailSoldierCell::init(const Dictionary* row, Kind kind) {
    constexpr float iconSide = 86;
    if (!load("MailDetailSoldierCell")) return false;
    const std::string id = row->stringForKey("armId");
    // A tower has one fixed picture, while traps and soldiers are looked up by their id.
    addPicture(m_picNode, kind == Tower ? "item_066.png" : kind == Trap ? CCCommonUtils::getIcon(id) : soldierHeadOf(id), iconSide);
    m_leftLabel->setString(lang(texts::survivorsInBattle, CC_CMDITOA(row->intForKey("num"))));
    m_killLabel->setString(lang(texts::killsInBattle, CC_CMDITOA(row->intForKey("kill"))));
    m_hurtLabel->setString(lang(texts::woundedInBattle, CC_CMDITOA(row->intForKey("hurt"))));
    m_deadLabel->setString(lang(texts::deadInBattle, CC_CMDITOA(row->intForKey("dead"))));
    // Must come after the labels above are filled, since it replaces two of the texts and keeps
    // the kills.
    if (kind != Soldier) setDetailTrapCell(row);
    return true;
}

void MailDetailSoldierCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_underLine, m_leftLabel, m_killLabel, m_hurtLabel, m_deadLabel);
}

// Traps and towers have no wounded, so that line is hidden. The others close the gap: survivors
// and kills move down by 15, the dead up by 15. The shifts are relative, so a second call would
// move the lines again.
void MailDetailSoldierCell::setDetailTrapCell(const Dictionary* row) {
    constexpr float halfLine = 15;
    m_leftLabel->setString(lang(texts::trapsLeft, CC_CMDITOA(row->intForKey("num"))));
    m_deadLabel->setString(lang(texts::trapsDestroyed, CC_CMDITOA(row->intForKey("dead"))));
    m_hurtLabel->setVisible(false);
    raiseBy(m_leftLabel, -halfLine);
    raiseBy(m_killLabel, -halfLine);
    raiseBy(m_deadLabel, halfLine);
}

bool MailFightDetailCell::init(const MailInfo* mail, bool isAttacker, int index) {
    if (!load("MailFightDetailCell")) return false;
    const BattleSide side(*mail, isAttacker);
    // Index 0 is the leader, so helper 1 is entry 0 of helpReports. An empty dictionary replaces a
    // missing list, so the block then has a header but no rows.
    const Dictionary* fighter = index ? orEmpty(side.helpReports ? side.helpReports->dictAt(index - 1) : nullptr) : side.user;
    showHeader(fighter, side.nameOf(fighter), isAttacker);

    std::vector<MailDetailSoldierCell*> rows;
    // The leader's troops are stored with the side, a helper's in the helper's own report.
    for (const Dictionary* row : entriesOf(index ? fighter->arrayForKey("armyInfo") : side.troops))
        rows.push_back(MailDetailSoldierCell::create(row, MailDetailSoldierCell::Soldier));
    // Traps and towers belong to the city, so they appear only in the block of the defending
    // leader and not with the helpers.
    if (mail->battleType == MailContentView::cityBattle && !isAttacker && !index) {
        for (const Dictionary* row : entriesOf(mail->defFortLost))
            rows.push_back(MailDetailSoldierCell::create(row, MailDetailSoldierCell::Trap));
        if (const auto towers = entriesOf(mail->defTowerKill); !towers.empty())
            rows.push_back(MailDetailSoldierCell::create(towers[0], MailDetailSoldierCell::Tower));
    }
    // The line separates a row from the next one, and nothing follows the last row.
    if (!rows.empty()) rows.back()->setLineVisible(false);

    // The rows start below the header, whose height is that of the loaded layout. With a header of
    // 150 and three rows of 100, the block becomes 450 high.
    float height = getContentSize().height;
    for (Node* row : rows) hangRow(m_baseNode, row, height);
    setHeight(this, height);
    setHeight(m_bg, height);
    // Positions count upwards from the bottom edge, while the content hangs down from m_baseNode.
    // The node therefore has to move to the new top.
    m_baseNode->setPositionY(height);
    return true;
}

void MailFightDetailCell::showHeader(const Dictionary* fighter, const std::string& name, bool isAttacker) {
    constexpr Color3 attackerRed{220, 42, 42}, defenderBlue{76, 213, 237};
    constexpr float headSide = 95, twoLines = 50;
    constexpr int beforeModalLayer = -2;
    for (Node* node : {m_bgRed, m_iconAttSpr}) node->setVisible(isAttacker);
    for (Node* node : {m_bgBlue, m_iconDefSpr}) node->setVisible(!isAttacker);
    m_nameLabel->setColor(isAttacker ? attackerRed : defenderBlue);
    showCut(m_nameLabel, name, getContentSize().width, twoLines);
    m_nameLabel1->setString(lang(texts::levelNumber, CC_ITOA(fighter->intForKey("userLevel"))));
    showHeadOf(fighter, m_picNode, headSide);
    // Without a tile the header gets neither coordinates nor a link to the map.
    if (!fighter->has("pointId")) return;
    showTileLink(plainTileText(fighter->intForKey("pointId")), m_pointLabel, m_underlineSpr);
    linkToTile(m_touchNode, fighter->intForKey("pointId"), beforeModalLayer);
}

void MailFightDetailCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_baseNode, m_bg, m_bgRed, m_bgBlue, m_iconAttSpr, m_iconDefSpr, m_picNode, m_nameLabel, m_nameLabel1,
                 m_pointLabel, m_underlineSpr, m_touchNode);
}

namespace {
/// Adds the players of one side as a column, and returns its height.
float addColumn(Node* columns, const MailInfo* mail, bool isAttacker) {
    constexpr float topMargin = 15, gap = 10;
    float height = topMargin;
    // The comparison includes the number of helpers because index 0 is the leader: two helpers
    // give three blocks, and a side without helpers still gets one.
    for (int index = 0; index <= countOf(BattleSide(*mail, isAttacker).helpers); ++index) {
        Node* block = MailFightDetailCell::create(mail, isAttacker, index);
        hangRow(columns, block, height);
        // The column's x of 0 is the middle of the dialog. Attackers touch it with their right
        // edge and defenders with their left, so the two sides meet there without overlapping.
        block->setAnchorPoint(isAttacker ? 1 : 0, 1);
        height += gap;
    }
    return height;
}
}

bool MailFightDetailView::init(const MailInfo* mail) {
    if (!initWithLayout("MailFightDetailView")) return false;
    holdSheets(this, {205, 207});
    m_titleText->setString(lang(texts::battleDetails));
    onTapBeside(m_touchNode);

    const Size room = m_infoList->getContentSize();
    Node* columns = Node::create();
    columns->setPositionX(room.width / 2);
    // The height of the room is the lower limit, so that short lists still start at the top.
    // Columns of 400 and 650 in a room of 800 give 800; with a column of 900 the list is 900 long
    // and scrolls.
    const float height = std::max({addColumn(columns, mail, true), addColumn(columns, mail, false), room.height});
    ScrollView* list = addScrollView(m_infoList);
    list->addChild(columns);
    showFromTop(list, columns, height);
    return true;
}

void MailFightDetailView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_touchNode, m_titleText);
    layout.selector("onClickCloseBtn", this, &MailFightDetailView::onCloseClick);
}

}
