/*
 * Declares the page of favourites and its row. The page is the data source of its own table, and
 * reports sizes and cells from m_rows. Each row handles its own taps and buttons.
 */
#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/world/WorldRecords.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// A row of the list of favourites. A tap moves the map to that tile.
class FavoriteListCell : public TableViewCell, public LayoutOwner {
public:
    static FavoriteListCell* create(const FavoriteTile& favorite) { return initialised(new FavoriteListCell, favorite); }
    bool init(const FavoriteTile& favorite);
    void onGotoFavoriteTile();

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    // Derived from the point of the favourite on each call, so no second value has to be kept in
    // step with it.
    int index() const;
    void onEditClick(Object* sender, ControlEvent event);
    void onDeleteClick(Object* sender, ControlEvent event);

    // A copy, so the row stays usable when the page rebuilds m_rows or the store loses the entry.
    FavoriteTile m_favorite;
    CCSafeObject<Node> m_touchNode, m_icon, m_newMark;
    CCSafeObject<CCLabelZD> m_position;
    CCSafeObject<Label> m_name;
};

/// The player's favourite tiles: all, or those of one type.
class FavoriteList : public LayoutPopup, public TableViewDataSource {
public:
    static FavoriteList* create() { return initialised(new FavoriteList); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    // Static, so that a row can call it without knowing its page. It removes all popups, not just
    // this one.
    static void closeThis();

    long numberOfCellsInTableView(TableView*) override { return m_rows.size(); }
    Size cellSizeForTable(TableView*) override { return {640, 130}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void generateData();
    void updateList(Object* = nullptr);
    void onClickButtonTab(Object* sender, ControlEvent event);

    int m_tab = 0;  // 0 for all favourites, or a FavoriteType
    // Copies of the favourites on the current tab, in display order. A table index is an index
    // into this vector, so reload the table after each change.
    std::vector<FavoriteTile> m_rows;
    CCSafeObject<Node> m_subNode;
    CCSafeObject<CCLabelZD> m_noFavoTxt;
    std::vector<CCSafeObject<Button>> m_tabs;
    CCSafeObject<TableView> m_table;
};

}
