#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ShopEntryCell;

/// A full-screen page with a row for each of some entries of the shop.
class ShopEntryListView : public PopupBaseView, public LayoutOwner, public CCMultiColTableViewDataSource {
public:
    void onEnter() override;
    void onExit() override;

    unsigned numberOfCellsInTableView(CCMultiColTableView*) override { return static_cast<unsigned>(m_entryIds.size()); }
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {610, 140}; }

protected:
    bool load(const std::string& layout, const std::string& titleId);
    void bindLayout(LayoutBinder& layout) override;
    /// The list stays where it was scrolled to, unless asked to show its top.
    void showEntries(std::vector<int> entryIds, bool fromTop = false);
    /// Null unless its row is in view.
    ShopEntryCell* cellOf(int entryId) const;
    /// Another form of `PopupViewController::visit`: the city's dialog to which this page leads back, by its tag.
    void leadBackToCity(const std::string& origin, int id);

    std::vector<int> m_entryIds;
    CCSafeObject<Node> m_infoList;

private:
    std::string m_titleId;
    CCSafeObject<CCMultiColTableView> m_table;
};

}
