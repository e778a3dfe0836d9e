/*
 * Builds two kinds of report row: a soldier type with its picture, level badge and count, drawn
 * into a loaded layout, and a plain name with a number, drawn from labels alone. Both setData
 * methods remove what an earlier call added, so a cell can be filled again.
 */
#include "Classes/view/popup/mail/reports/DetectArmyCell.h"

#include "Classes/Ext/CCBLoadFile.h"

namespace game {

bool DetectArmyCell::init(const std::string& armyId, int count, bool about) {
    if (!CCBLoadFile("DetectMailNewView", this, this)) return false;
    // Needs the labels and nodes that loading the layout has bound.
    setData(armyId, count, about);
    return true;
}

void DetectArmyCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameText, m_nunText, m_headPicNode, m_levelNode); }

void DetectArmyCell::setData(const std::string& armyId, int count, bool about) {
    constexpr float headSide = 132, badgeSide = 90;
    // A negative count leaves the number blank, while 0 still goes through countText.
    m_nunText->setString(count < 0 ? "" : countText(count, about));
    m_nameText->setString(CCCommonUtils::getNameById(armyId));
    m_headPicNode->removeAllChildren();
    m_levelNode->removeAllChildren();
    addPicture(m_headPicNode, soldierHeadOf(armyId), headSide);
    addPicture(m_levelNode, levelBadgeOf(armyId), badgeSide);
}

OccupyLossPreviewCell* OccupyLossPreviewCell::create(const std::string& name, int count, bool about) {
    OccupyLossPreviewCell* cell = initialised(new OccupyLossPreviewCell);
    cell->setData(name, count, about);
    return cell;
}

void OccupyLossPreviewCell::setData(const std::string& name, int count, bool about) {
    constexpr float fontSize = 22;
    removeAllChildren();
    addLabel(this, name, fontSize, captionBrown, {20, 0});
    addLabel(this, countText(count, about), fontSize, figureRed, {435, 0});
}

}
