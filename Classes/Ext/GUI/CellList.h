#pragma once

#include <functional>

#include "Classes/engine.h"

namespace game {

/// List that fills an area of a layout with cells of one class. Cells that scroll out of view are reused. The view provides the number of
/// cells and a function that fills a cell.
class CellList : public Node, public TableViewDataSource {
public:
    using Count = std::function<std::size_t()>;
    using Fill = std::function<TableViewCell*(TableViewCell* recycled, long index)>;

    /// Adds a list to `area`. It shows no cells until it is reloaded. The functions that are passed must not hold a strong reference to the
    /// view, because the view owns the list.
    template <class Cell, class Show>
    static CellList* addTo(Node* area, Size cellSize, Count count, Show show) {
        return addFilledBy(area, cellSize, std::move(count), [show](TableViewCell* recycled, long index) {
            Cell* cell = recycled ? static_cast<Cell*>(recycled) : Cell::create();
            if (cell) show(cell, index);
            return cell;
        });
    }

    /// Sets the number of cells in each row.
    void setColumns(int columns);
    /// Sets a function that returns the height of each row.
    void setHeights(std::function<float(long)> heightOf);
    TableView* getTable() const;
    void reload();
    /// Fills all cells again. Keeps the scroll position, measured from the top.
    void reloadInPlace();

    long numberOfCellsInTableView(TableView*) override;
    Size tableCellSizeForIndex(TableView*, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    static CellList* addFilledBy(Node* area, Size cellSize, Count count, Fill fillCell);
    long cellCount() const;
    void fillColumn(Node* row, int column, long index);

    TableView* m_table = nullptr;
    Size m_cellSize;
    int m_columns = 1;
    bool m_isFilled = false;
    Count m_count;
    Fill m_fill;
    std::function<float(long)> m_heightOf;
};

}
