/*
 * Shows one gathering trip: a link to the tile, the time and what was brought home. addLoads fills
 * the lower part and returns the height it needs, and init then fits the cell and its background
 * to that height. The lower part is a grid of icons, or a single sentence if nothing was gathered.
 */
#include "Classes/view/popup/mail/reports/content/MailResCell.h"

#include "Classes/Ext/texts.h"
#include "Classes/model/mail/MailGroups.h"
#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/mail/reports/content/MailItemIconCell.h"

namespace game {

bool MailResCell::init(const MailResourceInfo* trip) {
    // Without a trip there is no cell, and the layout is not even loaded.
    if (!trip || !load("MailResCell")) return false;
    showTileLink(tileText(trip->pointId), m_pointLabel, m_underlineSpr);
    // The touch area is made as wide as the drawn coordinates, so the text has to be set first.
    setWidth(m_touchNode, drawnSize(m_pointLabel).width);
    linkToTile(m_touchNode, trip->pointId);
    m_timeLabel->setString(CCCommonUtils::timeStampToDate(trip->createTime));
    const float height = addLoads(*trip);
    setHeight(this, height);
    setHeight(m_bg9Spr, height);
    // The content hangs down from m_baseNode, so the node moves up to the new top edge.
    m_baseNode->setPositionY(height);
    return true;
}

void MailResCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_baseNode, m_bg9Spr, m_underlineSpr, m_touchNode, m_nameLabel, m_pointLabel, m_timeLabel, m_aliOccupyLabel);
}

float MailResCell::addLoads(const MailResourceInfo& trip) {
    constexpr float heading = 70, withNote = 100, withLine = 110, lineWidth = 540, rim = 8;
    constexpr Size cell{135, 150};
    constexpr int columns = 4;
    // A missing list means that the target was protected, which is not the same as an empty list.
    if (!trip.reward) {
        addLabel(m_baseNode, lang(texts::targetIsProtected), 24, nameBrown, {-lineWidth / 2, -70})->setMaxScaleXByWidth(lineWidth);
        return withNote;
    }
    const std::vector<Dictionary*> loads = entriesOf(trip.reward);
    if (!loads.empty()) m_nameLabel->setString(mineTitle(trip.level, rewardTypeOf(loads[0])));
    // A single load with a value of 0 stands for a trip that was driven off. Its "name" is the
    // player who did it, not the name of a resource.
    if (loads.size() == 1 && rewardValueOf(loads[0]) == 0) {
        showCut(m_aliOccupyLabel, lang(texts::playerDroveOffGatherers, loads[0]->stringForKey("name")), lineWidth);
        return withLine;
    }
    std::vector<Node*> cells;
    // Gathered loads come first and extra drops follow in the same grid. Five icons in all fill
    // two rows of 150, so the cell is 70 + 300 + 8 = 378 high.
    for (const Array* list : {trip.reward.get(), trip.drop.get()})
        for (const Dictionary* entry : entriesOf(list)) cells.push_back(MailItemIconCell::create(entry));
    float height = heading;
    hangGrid(m_baseNode, cells, cell, columns, height);
    return height + rim;
}

}
