/*
 * Builds each table row out of several grids by acting as the data source and delegate of the
 * engine's own table. When the table asks for a row, `tableCellAtIndex` reuses or creates one and
 * asks the source for its grids. The grids of a reused row move from `m_placed` to `m_free`, where
 * `dequeueGrid` finds them for the source. A tap on a row is passed on for the grids under the
 * touch.
 */
#include "Classes/Ext/GUI/CCMultiColTableView.h"

namespace game {

CCMultiColTableView* CCMultiColTableView::create(CCMultiColTableViewDataSource* source, Size viewSize, Node* container) {
    auto* table = new CCMultiColTableView;
    table->autorelease();
    if (!table->initWithViewSize(viewSize, container)) return nullptr;
    // Must be set before `reloadData`, because the table then asks for its rows, and the answers
    // come from this source.
    table->m_source = source;
    table->setDataSource(table);
    table->setTableDelegate(table);
    table->reloadData();
    return table;
}

// Functions that fill the table's rows with cells

long CCMultiColTableView::numberOfCellsInTableView(TableView*) {
    // Stays 0 if there is no source to ask, which leaves the list empty.
    long count = 0;
    m_source.tell([&](CCMultiColTableViewDataSource& source) { count = source.numberOfCellsInTableView(this); });
    return count;
}

Size CCMultiColTableView::cellSizeForTable(TableView*) {
    Size size;
    m_source.tell([&](CCMultiColTableViewDataSource& source) {
        size = source.gridSizeForTable(this);
        // Three grids of 100 by 80 make a row of 300 by 80, or a column of 100 by 240 if the table
        // scrolls horizontally.
        auto grids = static_cast<float>(source.numberOfGridsInCell(this));
        if (getDirection() == ScrollDirection::Horizontal)
            size.height *= grids;
        else
            size.width *= grids;
    });
    return size;
}

TableViewCell* CCMultiColTableView::tableCellAtIndex(TableView*, long index) {
    // A reused row is emptied before the source is asked, so `dequeueGrid` can already offer the
    // grids that it held.
    Ref<TableViewCell> row = dequeueCell();
    if (row)
        emptyRow(row);
    else
        row = TableViewCell::create();
    row->setContentSize(cellSizeForTable(this));
    m_source.tell([&](CCMultiColTableViewDataSource& source) {
        // Reverses the rows only: of five rows, row 0 shows the data of row 4, but its grids keep
        // their order.
        if (m_order != CCTableViewHorizontalFillOrder::DataOrder) index = source.numberOfCellsInTableView(this) - 1 - index;
        unsigned grids = source.numberOfGridsInCell(this);
        Size size = source.gridSizeForTable(this);
        for (unsigned place = 0; place < grids; ++place) {
            // With three grids in a row, place 1 of row 2 is number 7. The last row may ask for
            // numbers past the end of the data, which the source answers with null.
            unsigned number = grids * static_cast<unsigned>(index) + place;
            TableViewCell* grid = source.gridAtIndex(this, number);
            if (!grid) continue;
            grid->setIdx(number);
            placeGrid(row, grid, place, grids, size);
        }
    });
    return row;
}

void CCMultiColTableView::placeGrid(TableViewCell* row, TableViewCell* grid, unsigned place, unsigned grids, Size size) {
    // One marker serves all grids placed until the autorelease pool is emptied. It then turns
    // null, and the next grid creates a new one.
    if (!m_pooled) m_pooled = (new Object)->autorelease();
    Grid& placed = m_placed[grid];
    // Counted before `placed.cell` and the row add their own references, because `isFree` allows
    // for the former separately and the latter is gone by then.
    placed.holders = grid->retainCount();
    placed.pooled = m_pooled;
    placed.cell = grid;
    bool down = getVerticalFillOrder() == FillOrder::TopDown;
    grid->setAnchorPoint(0, 0);
    if (getDirection() == ScrollDirection::Horizontal)
        grid->setPosition(0, size.height * static_cast<float>(down ? grids - 1 - place : place));
    else
        grid->setPosition(size.width * static_cast<float>(place), 0);
    row->addChild(grid);
}

void CCMultiColTableView::emptyRow(TableViewCell* row) {
    for (Node* child : row->getChildren()) {
        auto placed = m_placed.find(dynamic_cast<TableViewCell*>(child));
        if (placed == m_placed.end()) continue;
        // The record's reference keeps the grid alive when the row drops its children below.
        m_free.push_back(std::move(placed->second));
        m_placed.erase(placed);
    }
    row->removeAllChildren();
}

TableViewCell* CCMultiColTableView::dequeueGrid() {
    auto found = std::find_if(m_free.begin(), m_free.end(), [](const Grid& grid) { return grid.isFree(); });
    if (found == m_free.end()) return nullptr;
    TableViewCell* grid = found->cell;
    // Erasing the entry drops the list's reference, which may be the last one, so the grid is
    // first handed to the autorelease pool.
    grid->retain();
    grid->autorelease();
    m_free.erase(found);
    return grid;
}

// Functions that pass scrolling and taps on to the delegate

void CCMultiColTableView::scrollViewDidScroll(ScrollView* view) {
    m_listener.tell([&](CCMultiColTableViewDelegate& delegate) { delegate.scrollViewDidScroll(view); });
}

void CCMultiColTableView::tableCellTouched(TableView*, TableViewCell* row) {
    // Use a copy of the row's children in this loop, because the delegate may close or reload the list.
    std::vector<Ref<Node>> grids(row->getChildren().begin(), row->getChildren().end());
    for (Node* child : grids) {
        auto* grid = dynamic_cast<TableViewCell*>(child);
        if (grid && isTouchInside(grid, getLastTouch()))
            m_listener.tell([&](CCMultiColTableViewDelegate& delegate) { delegate.gridTouched(this, grid); });
    }
}

}
