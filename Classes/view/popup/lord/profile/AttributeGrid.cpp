/*
 * Shows a group of a lord's attributes as a title with a grid of icons and values. AttSiteCell
 * reads the group's ids, uses the first for the title and creates an AttributeCell for each of the
 * others. Tapping such a cell opens AttInfoView with the name and description of that attribute.
 */
#include "Classes/view/popup/lord/profile/AttributeGrid.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/lord/profile/RoleCell.h"

namespace game {

namespace {
constexpr int columns = 4;
constexpr Size cellRoom{130, 110};
constexpr float rowHeight = 120, titleHeight = 100, rim = 20, stillFinger = 10;
constexpr float titleIcon = 50, cellIcon = 60, largeIcon = 130;

const AttributeInfo& attribute(int id) { return generals()->attributes[id]; }
/// Returns the ids of a group's attributes. The first id is that of the group's title.
const std::vector<int>& idsOf(int area) { return generals()->areaLists[area]; }

void showIcon(Node* slot, int id, float side) {
    // Clearing the slot first lets the same slot be filled again when a cell is reused.
    slot->removeAllChildren();
    slot->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(CCCommonUtils::getIcon(std::to_string(id)), true), side));
}

const ViewEntry<AttInfoView> s_info(
    "AttInfoView", [] { return AttInfoView::create(idsOf(1).back()); }, true);
const ViewEntry<AttSiteCell> s_group("AttSiteCell", [] { return AttSiteCell::create(1, &data()->playerInfo); });
}

AttInfoView* AttInfoView::create(int attributeId) { return initialised(new AttInfoView, attributeId); }

bool AttInfoView::init(int attributeId) {
    if (!initWithLayout("AttInfoView")) return false;
    const AttributeInfo& shown = attribute(attributeId);
    m_nameLabel->setString(lang(shown.name));
    // A description of "0" stands for none and leaves the label empty.
    m_infoLabel->setString(shown.description == "0" ? "" : lang(shown.description));
    showIcon(m_picNode, attributeId, largeIcon);
    onTapBeside(m_touchNode);
    return true;
}

void AttInfoView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_touchNode, m_picNode, m_nameLabel, m_infoLabel); }

AttributeCell* AttributeCell::create(int attributeId, PlayerInfo* player) { return initialised(new AttributeCell, attributeId, player); }

bool AttributeCell::init(int attributeId, PlayerInfo* player) {
    // The layout is loaded only if Node::init succeeds, so a single null check covers both
    // failures.
    Node* layout = Node::init() ? CCBLoadFile("AttributeCell", this, this) : nullptr;
    if (!layout) return false;
    showIcon(m_iconNode, attributeId, cellIcon);
    // The player is read here once and not kept, so the value does not follow later changes. The
    // tap handler below captures just the id by value and stays valid after init returns.
    m_valueLabel->setString(RoleCell::valueText(attribute(attributeId), *player));
    TapArea::addTo(
        layout, [attributeId] { popups()->addPopupView(AttInfoView::create(attributeId)); }, stillFinger);
    return true;
}

void AttributeCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_iconNode, m_valueLabel); }

AttSiteCell* AttSiteCell::create(int area, PlayerInfo* player) { return initialised(new AttSiteCell, area, player); }

Size AttSiteCell::sizeOf(int area) {
    // The title's id does not take a place in the grid. Six ids leave five figures, (5 + 3) / 4 =
    // 2 rows and a height of 2 * 120 + 100 = 340.
    const int figures = static_cast<int>(idsOf(area).size()) - 1;
    return {640, rowHeight * static_cast<float>((figures + columns - 1) / columns) + titleHeight};
}

bool AttSiteCell::init(int area, PlayerInfo* player) {
    // The test for an empty group comes first, because setData takes the front of the list without
    // checking.
    if (idsOf(area).empty() || !TableViewCell::init() || !CCBLoadFile("AttSiteCell", this, this)) return false;
    setData(area, player);
    return true;
}

void AttSiteCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_mainNode, m_itemBg, m_touchNode, m_iconNode, m_nameLabel); }

void AttSiteCell::setData(int area, PlayerInfo* player) {
    const std::vector<int>& ids = idsOf(area);
    // The size must be set first, as the next two lines read it back. Moving m_mainNode to the
    // upper edge lets the content hang down from there, whatever the height.
    setContentSize(sizeOf(area));
    m_mainNode->setPositionY(getContentSize().height);
    m_itemBg->setContentSize(m_itemBg->getContentSize().width, getContentSize().height - rim);
    m_nameLabel->setString(lang(attribute(ids.front()).name));
    showIcon(m_iconNode, ids.front(), titleIcon);
    // setData may run again for another group, so the old cells have to go.
    m_touchNode->removeAllChildren();
    // The grid starts at the second id. The cast to int keeps the comparison signed.
    for (int place = 0; place + 1 < static_cast<int>(ids.size()); ++place) {
        Node* cell = AttributeCell::create(ids[place + 1], player);
        // Rows run downwards, hence the negative y. Place 5 is column 1 of row 1, at (130, -110).
        cell->setPosition(cellRoom.width * static_cast<float>(place % columns), -cellRoom.height * static_cast<float>(place / columns));
        m_touchNode->addChild(cell);
    }
}

}
