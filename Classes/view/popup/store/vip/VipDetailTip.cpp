/*
 * Builds a popup that lists the bonuses a given VIP level has, one row each, under a title that
 * tells whether VIP is running. The rows are made once in init and stay fixed for the level passed
 * in. Only the title is tied to the player's data, through a callback that compares the VIP end
 * time with the current time.
 */
#include "Classes/view/popup/store/vip/VipDetailTip.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/ModelWatch.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/vip/VipBonus.h"

namespace game {

static const ViewEntry<VipDetailTip> s_entry(
    "VipDetailTip", [] { return VipDetailTip::create(7); }, true);

VipDetailTip* VipDetailTip::create(int level) { return initialised(new VipDetailTip, level); }

bool VipDetailTip::init(int level) {
    if (!initWithLayout("VipDetailTip")) return false;
    onTapBeside(m_touchNode);
    std::vector<Node*> rows;
    for (const VipBonus& bonus : VipBonus::all()) {
        const int value = VipBonus::valueAt(level, bonus.key);
        // Bonuses with the value 0 get no row, and a row whose layout fails to load is left out
        // instead of entering the list as null.
        if (Node* row = value > 0 ? VipDetailTipCell::create(bonus.key, value) : nullptr) rows.push_back(row);
    }
    RowList* list = RowList::create(m_listNode->getContentSize());
    list->setRows(rows, 0);
    m_listNode->addChild(list);
    ModelWatch::addTo(this, [this] { refreshTitle(); });
    return true;
}

void VipDetailTip::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_listNode, m_titleTTF);
    layout.selector("onCloseClick", this, &VipDetailTip::onCloseClick);
}

void VipDetailTip::refreshTitle() {
    // The comparison is strict, so VIP already counts as inactive in the second in which it ends.
    const bool isActive = data()->playerInfo.vipEndTime > now();
    m_titleTTF->setString(lang(texts::vipBonuses) + (isActive ? "" : " (" + lang(texts::vipNotActive) + ")"));
}

// The row for one bonus

VipDetailTipCell* VipDetailTipCell::create(const std::string& key, int value) { return initialised(new VipDetailTipCell, key, value); }

bool VipDetailTipCell::init(const std::string& key, int value) {
    Node* layout = Node::init() ? CCBLoadFile("VipDetailTipCell", this, this) : nullptr;
    if (!layout) return false;
    // A plain node has no size of its own, so the row takes over that of its layout.
    setContentSize(layout->getContentSize());
    m_typeTTF->setString(VipBonus::nameOf(key));
    // The value is shown without the unit for minutes here, unlike on the level cards.
    m_valueTTF->setString(VipBonus::textOf(key, value, false));
    return true;
}

void VipDetailTipCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_typeTTF, m_valueTTF); }

}
