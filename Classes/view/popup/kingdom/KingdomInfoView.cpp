/*
 * Builds a scrolling list of attribute rows for a player when the page is created. The areas
 * listed under "kingdom" give attribute ids, and makeRow turns each attribute into either a
 * heading or a figure. The finished rows go to a RowList in one step, in the order of the areas
 * and of the ids within them.
 */
#include "Classes/view/popup/kingdom/KingdomInfoView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/lord/AttributeInfo.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/lord/profile/RoleCell.h"

namespace game {

namespace {
const ViewEntry<KingdomInfoView> s_entry("KingdomInfoView", [] { return KingdomInfoView::create(&data()->playerInfo); });

const Size rowSize(640, 50);

void addHeading(Node* row, const std::string& name) {
    Sprite* line = CCLoadSprite::createSprite("line.png");
    line->setPosition(rowSize.width / 2, 4);
    row->addChild(line);
    CCLabelZD* label = CCLabelZD::create(name, 22);
    label->setColor({227, 199, 166});
    label->setPosition(rowSize.width / 2, 24);
    row->addChild(label);
}
}

KingdomInfoView* KingdomInfoView::create(PlayerInfo* player) { return initialised(new KingdomInfoView, player); }

bool KingdomInfoView::init(PlayerInfo* player) {
    if (!player || !initWithLayout("KingdomInfoView")) return false;
    m_player = player;
    // Must come before initPlayerStats, which takes the size of the list from m_infoList. m_player
    // must be set by then too, because makeRow hands it to RoleCell.
    stretchToWindow({m_infoList});
    initPlayerStats();
    return true;
}

void KingdomInfoView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::detailsTitle));
}

void KingdomInfoView::initPlayerStats() {
    std::vector<int> areas;
    generals()->getGeneralAreaListByWhere("kingdom", areas);
    std::vector<Node*> rows;
    for (const int area : areas)
        for (const int id : generals()->areaLists[area]) rows.push_back(makeRow(generals()->attributes[id]));
    RowList* list = RowList::create(m_infoList->getContentSize());
    m_infoList->addChild(list);
    list->setRows(rows, 0);
}

Node* KingdomInfoView::makeRow(const AttributeInfo& attribute) const {
    Node* row = Node::create();
    row->setContentSize(rowSize);
    // Type 0 marks a heading, which shows just the attribute's name; other types get a figure for
    // the player.
    if (attribute.type == 0) {
        addHeading(row, lang(attribute.name));
        return row;
    }
    // Without a figure the row is still returned, as an empty strip 50 high. A figure 500 wide
    // gets x = (640 - 500) / 2 = 70, which leaves equal margins.
    if (Node* figure = RoleCell::create(attribute.id, m_player)) {
        figure->setPositionX((rowSize.width - figure->getContentSize().width) / 2);
        row->addChild(figure);
    }
    return row;
}

void KingdomInfoView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoList); }

}
