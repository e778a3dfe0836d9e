/*
 * Shows a lord's values on three tabs that share one list. A click on a tab goes through select(),
 * which stores the tab, marks its button and refreshes the content; initPlayerStats() then picks
 * the attributes by the stored tab. The page opens on the tab that m_tab holds initially.
 */
#include "Classes/view/popup/lord/profile/RoleKingdomInfoView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/lord/profile/RoleCell.h"

namespace game {

namespace {
const ViewEntry<RoleKingdomInfoView> s_entry("RoleKingdomInfoView", [] { return RoleKingdomInfoView::create(&data()->playerInfo); });

// Indexed by Tab, so the order must match the enum: Figures is 0 and reads "lord", City is 2 and
// reads "citybuff".
constexpr const char* placesByTab[] = {"lord", "armbuff", "citybuff"};
constexpr float rowHeight = 54;
}

RoleKingdomInfoView* RoleKingdomInfoView::create(PlayerInfo* player, int) { return initialised(new RoleKingdomInfoView, player); }

bool RoleKingdomInfoView::init(PlayerInfo* shown) {
    if (!initWithLayout("RoleKingdomInfoView", shown)) return false;
    CCCommonUtils::setButtonTitle(m_FightBtn, lang(texts::showLord));
    CCCommonUtils::setButtonTitle(m_resourceBtn, lang(texts::showArmy));
    CCCommonUtils::setButtonTitle(m_cityBtn, lang(texts::showCity));
    selectTab({m_FightBtn, m_resourceBtn, m_cityBtn}, m_tab);
    m_userIdLabel->setString(isOwn() ? "UID:" + CCCommonUtils::Uid4CltShow(data()->gameUid) : "");
    return true;
}

void RoleKingdomInfoView::bindLayout(LayoutBinder& layout) {
    ProfilePage::bindLayout(layout);
    BIND_MEMBERS(layout, m_FightBtn, m_resourceBtn, m_cityBtn, m_userIdLabel);
    layout.selector("onFightClick", this, &RoleKingdomInfoView::onFightClick);
    layout.selector("onResClick", this, &RoleKingdomInfoView::onResClick);
    layout.selector("onCityClick", this, &RoleKingdomInfoView::onCityClick);
}

void RoleKingdomInfoView::select(Tab tab) {
    // Must come before the refresh, because initPlayerStats() learns the tab from m_tab.
    m_tab = tab;
    selectTab({m_FightBtn, m_resourceBtn, m_cityBtn}, tab);
    RefreshContent();
}

std::vector<Node*> RoleKingdomInfoView::initPlayerStats() {
    GeneralManager* manager = generals();
    std::vector<Node*> rows;
    for (const int id : manager->placeAttributes[placesByTab[m_tab]]) {
        RoleCell* row = manager->attributes[id].type == 0 ? nullptr : RoleCell::create(id, &player());
        if (!row) continue;
        // The row is not in the list yet, so the size is its index: rows 0 and 2 are faint, row 1
        // is not. Attributes of type 0 are skipped above and do not disturb the stripes.
        row->setFaint(rows.size() % 2 == 0);
        row->setContentSize(row->getContentSize().width, rowHeight);
        rows.push_back(row);
    }
    return rows;
}

}
