/*
 * Keeps the shop entry ids of a page and shows them in a table with one row for each id. load must
 * run first, because it creates the table on m_infoList with this object as its data source.
 * showEntries then replaces m_entryIds and reloads the table, which asks this object for the
 * number of rows and the subclass, through gridAtIndex, for the rows themselves.
 */
#include "Classes/view/popup/store/use/ShopEntryListView.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/city/BuildListView.h"
#include "Classes/view/popup/city/BuildUpgradeView.h"
#include "Classes/view/popup/city/TileOpenView.h"
#include "Classes/view/popup/store/use/ShopEntryCell.h"

namespace game {

bool ShopEntryListView::load(const std::string& layout, const std::string& titleId) {
    if (!initWithLayout(layout)) return false;
    setShowUItype(HudPage);
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    m_titleId = titleId;
    m_table = addGrid(m_infoList, this);
    return true;
}

void ShopEntryListView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoList); }

void ShopEntryListView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(m_titleId));
}

/// Keeps the rows if the list already contains these entries. Each row updates its own count, and must stay while its purchase waits for
/// the server's reply.
void ShopEntryListView::showEntries(std::vector<int> entryIds, bool fromTop) {
    if (entryIds == m_entryIds) return;
    fromTop = fromTop || m_entryIds.empty();
    // The new ids must be stored before the reload, since the table reads its number of rows from
    // m_entryIds.
    m_entryIds = std::move(entryIds);
    if (fromTop)
        m_table->reloadData();
    else
        reloadInPlace(m_table);
}

// The shop rows are children of the table's own rows, so the search goes one level down and skips
// children of other types.
ShopEntryCell* ShopEntryListView::cellOf(int entryId) const {
    for (TableViewCell* row : m_table->getVisibleCells())
        for (Node* child : row->getChildren())
            if (auto* cell = dynamic_cast<ShopEntryCell*>(child); cell && cell->getEntryId() == entryId) return cell;
    return nullptr;
}

// The callbacks keep only a copy of id. buildings()->listArgument is read when the player goes
// back, not when this page opens.
void ShopEntryListView::leadBackToCity(const std::string& origin, int id) {
    if (origin == "ResBuildUpgradeView")
        setWayBack([id] { popups()->addPopupView(BuildUpgradeView::create(id)); });
    else if (origin == "ResBuildCreateView")
        setWayBack([id] { popups()->addPopupView(BuildListView::create(id, buildings()->listArgument)); });
    else if (origin == "ResTileOpenView")
        setWayBack([id] { popups()->addPopupView(TileOpenView::create(id)); });
}

}
