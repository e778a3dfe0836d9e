/*
 * Shows held items as a grid, with the view acting as the table's data source and BackpackCell as
 * the reusable slot. The view keeps only ids, and each cell looks up the picture and count for its
 * id.
 */
#pragma once

#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/GUI/TapCell.h"
#include "Classes/model/store/StoreType.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// Slot of the backpack. The item id −1 makes an empty slot.
class BackpackCell : public TapCell {
public:
    static BackpackCell* create(int itemId);
    void setData(int itemId);

private:
    bool isHit(const Touch* touch) const override;
    void tapped() override;

    int m_itemId = -1;
    CCSafeObject<Node> m_frame;
};

/// The player's items in a dense grid, by tab. The game opens `StoreView` instead.
class BackpackView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    // Only `tab` has an effect; `type` is ignored.
    static BackpackView* create(StoreType type, StoreResourceType tab);
    bool init(StoreResourceType tab);
    void onEnter() override;

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    unsigned numberOfGridsInCell(CCMultiColTableView* table) override;
    Size gridSizeForTable(CCMultiColTableView* table) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onClickTab(Object* sender, ControlEvent event);
    void refreashData(Object* = nullptr);

    int m_tab = STORE_WAR;
    // Ids of the current tab's items, followed by −1 for each empty slot that fills up the window.
    std::vector<int> m_itemIds;
    // Has its full size from the start, because bindLayout binds the buttons by index, in the
    // order of the tab table.
    std::vector<CCSafeObject<Button>> m_tabs{4};
    CCSafeObject<Node> m_infoList;
    CCSafeObject<CCMultiColTableView> m_table;
};

}
