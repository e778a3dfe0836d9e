#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class ShopEntryCell;

/// Base of the full-screen pages with one row for each of several shop entries.
class ShopEntryListView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    void onEnter() override;

    unsigned numberOfCellsInTableView(CCMultiColTableView*) override { return static_cast<unsigned>(m_entryIds.size()); }
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {610, 140}; }

protected:
    bool load(const std::string& layout, const std::string& titleId);
    void bindLayout(LayoutBinder& layout) override;
    /// Shows one row for each of these shop entries. `fromTop` scrolls a changed list to its top.
    void showEntries(std::vector<int> entryIds, bool fromTop = false);
    /// Returns the row of this shop entry; null if the row is not visible.
    ShopEntryCell* cellOf(int entryId) const;
    /// Sets the dialog that opens when the player goes back from this page. `origin` is "ResBuildUpgradeView", "ResBuildCreateView" or
    /// "ResTileOpenView", and `id` is the building, plot or land block of that dialog. Any other `origin` sets no dialog. The game passes
    /// no `origin`.
    void leadBackToCity(const std::string& origin, int id);

    std::vector<int> m_entryIds;
    CCSafeObject<Node> m_infoList;

private:
    std::string m_titleId;
    CCSafeObject<CCMultiColTableView> m_table;
};

}
