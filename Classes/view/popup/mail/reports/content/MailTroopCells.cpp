/*
 * Builds the cells for soldiers, reinforcing players and traps. A player's cell holds a grid of
 * soldier cells, and a trap cell holds a list of lines; both work out their height from the number
 * of entries. Their content hangs from a base node, which is moved to the upper edge once that
 * height is known.
 */
#include "Classes/view/popup/mail/reports/content/MailTroopCells.h"

#include "Classes/Ext/texts.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/holdSheets.h"

namespace game {

bool MailSoldierCell::init(const std::string& armyId, int count, bool about) {
    constexpr float headSide = 113, nameSize = 20, nameWidth = 140;
    holdSheets(this, {205, 207});
    if (!load("MailSoldierCell")) return false;
    m_countLabel->setString(count < 0 ? "" : countText(count, about));
    m_nameLabel->setFittingString(CCCommonUtils::getNameById(armyId), nameSize, {nameWidth, 0});
    addPicture(m_picNode, soldierHeadOf(armyId), headSide);
    return true;
}

void MailSoldierCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_bg9Spr, m_nameLabel, m_countLabel); }

bool MailUsrArmyCell::init(const Dictionary* player, const Array* soldiers, bool about) {
    constexpr float headSide = 122, nameWidth = 380, headerHeight = 180, rim = 5;
    if (!load("MailUsrArmyCell")) return false;
    showHeadOf(player, m_picNode, headSide);
    showCut(m_nameLabel, nameWithAlliance(player->stringForKey("name"), player->stringForKey("abbr")), nameWidth);
    m_countLabel->setString(lang(texts::levelNumber, CC_ITOA(player->intForKey("lv"))));
    // Only a null list counts as unknown soldiers. An empty list still gets the background for
    // soldiers and the header height of 180.
    m_usrBGHaveSoldier->setVisible(soldiers);
    m_usrBGNoSoldier->setVisible(!soldiers);
    // Five types of soldiers fill three rows, so the height is 180 + 3 * 130 = 570.
    const float height = soldiers ? headerHeight + addSoldiers(soldiers, about) : m_usrBGNoSoldier->getContentSize().height + rim;
    setHeight(m_bg, height);
    setHeight(this, height);
    // Positions count from the lower edge. With the base node at the upper edge, the negative
    // offsets in addSoldiers lead down into the cell.
    m_baseNode->setPositionY(height);
    return true;
}

float MailUsrArmyCell::addSoldiers(const Array* soldiers, bool about) {
    constexpr float leftColumn = -267.5f, rightColumn = 5, top = -130, rowStep = 130;
    int index = 0;
    for (const Dictionary* kind : entriesOf(soldiers)) {
        MailSoldierCell* cell = MailSoldierCell::create(kind->stringForKey("armyId"), kind->intForKey("count"), about);
        // Take the row before `index` goes up below. Index 3 gives row 1 and the right column,
        // with the cell's upper edge at -130 - 130 = -260.
        const int row = index / 2;
        cell->setBgVisible(false);
        cell->setAnchorPoint(0, 1);
        cell->setPosition(index++ % 2 ? rightColumn : leftColumn, top - rowStep * row);
        m_baseNode->addChild(cell);
    }
    // `index` is now the number of cells, and an odd last cell takes a full row.
    return rowStep * gridRows(index, 2);
}

void MailUsrArmyCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_nameLabel, m_countLabel, m_baseNode, m_bg, m_usrBGHaveSoldier, m_usrBGNoSoldier);
}

bool MailTrapCell::init(const Array* traps, bool about) {
    constexpr float lineHeight = 40, rim = 7;
    if (!load("MailTrapCell")) return false;
    // The distance of the next line from the first and, after the loop, the height of the list.
    // Three traps lie at 0, 40 and 80 and make the cell 120 + 7 = 127 high.
    float way = 0;
    for (const Dictionary* trap : entriesOf(traps)) {
        // The layout's two labels serve as models for style and place. Names start at the model's
        // position, while numbers end there because of the anchor 1.
        addLabelBelow(m_trapNameLabel1, way, CCCommonUtils::getNameById(trap->stringForKey("id")), 0);
        addLabelBelow(m_trapNumLabel1, way, countText(trap->intForKey("num"), about), 1);
        way += lineHeight;
    }
    setHeight(this, way + rim);
    setHeight(m_bg9Spr, way + rim);
    m_baseNode->setPositionY(way + rim);
    return true;
}

void MailTrapCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_baseNode, m_bg9Spr, m_trapNameLabel1, m_trapNumLabel1); }

}
