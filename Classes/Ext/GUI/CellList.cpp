/*
 * Feeds a TableView from a count function and a fill function, packing m_columns cells into each
 * row. The table asks this data source for the number of rows, their sizes and their contents.
 * Until the first reload, cellCount answers 0 without calling m_count.
 */
#include "Classes/Ext/GUI/CellList.h"

#include "Classes/Ext/GUI/lists.h"

namespace game {

void CellList::setColumns(int columns) { m_columns = columns; }

void CellList::setHeights(std::function<float(long)> heightOf) { m_heightOf = std::move(heightOf); }

TableView* CellList::getTable() const { return m_table; }

void CellList::reload() {
    m_isFilled = true;
    m_table->reloadData();
}

void CellList::reloadInPlace() {
    m_isFilled = true;
    game::reloadInPlace(m_table);
}

// Rounds up to include a partly filled last row: 7 cells in 3 columns give (7 + 2) / 3 = 3 rows.
long CellList::numberOfCellsInTableView(TableView*) { return (cellCount() + m_columns - 1) / m_columns; }

Size CellList::tableCellSizeForIndex(TableView*, long index) {
    return {m_cellSize.width * m_columns, m_heightOf && index < cellCount() ? m_heightOf(index) : m_cellSize.height};
}

TableViewCell* CellList::tableCellAtIndex(TableView* table, long index) {
    if (index * m_columns >= cellCount()) return nullptr;
    TableViewCell* row = table->dequeueCell();
    // With one column, the filled cell is itself the row, so the table recycles it directly.
    if (m_columns == 1) return m_fill(row, index);
    if (!row) row = TableViewCell::create();
    for (int column = 0; column < m_columns; ++column) fillColumn(row, column, index * m_columns + column);
    return row;
}

CellList* CellList::addFilledBy(Node* area, Size cellSize, Count count, Fill fillCell) {
    CellList* list = initialised(new CellList);
    list->m_cellSize = cellSize;
    list->m_count = std::move(count);
    list->m_fill = std::move(fillCell);
    list->m_table = TableView::create(list, area->getContentSize());
    list->m_table->setDirection(ScrollDirection::Vertical);
    list->m_table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    list->addChild(list->m_table);
    area->addChild(list);
    return list;
}

long CellList::cellCount() const { return m_isFilled ? static_cast<long>(m_count()) : 0; }

// Reused rows keep their cells as children tagged by column. With 7 cells in 3 columns, row 2
// shows cell 6 and hides leftovers at 7 and 8.
void CellList::fillColumn(Node* row, int column, long index) {
    auto* cell = static_cast<TableViewCell*>(row->getChildByTag(column));
    if (cell) cell->setVisible(index < cellCount());
    if (index >= cellCount()) return;
    cell = m_fill(cell, index);
    if (!cell || cell->getParent()) return;
    cell->setPositionX(m_cellSize.width * column);
    row->addChild(cell, 0, column);
}

}
