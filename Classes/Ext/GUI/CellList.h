#pragma once

#include <functional>

#include "Classes/engine.h"

namespace game {

/// A list of recycled cells of one class that fills an area of a layout. The view only says how many there are and fills them.
class CellList : public Node, public TableViewDataSource {
public:
    using Count = std::function<std::size_t()>;
    using Fill = std::function<TableViewCell*(TableViewCell* recycled, long index)>;

    /// Empty until the first reload. It lives in the area, so the functions must not keep their view alive.
    template <class Cell, class Show>
    static CellList* addTo(Node* area, Size cellSize, Count count, Show show) {
        return addFilledBy(area, cellSize, std::move(count), [show](TableViewCell* recycled, long index) {
            Cell* cell = recycled ? static_cast<Cell*>(recycled) : Cell::create();
            if (cell) show(cell, index);
            return cell;
        });
    }

    /// Cells side by side in each row.
    void setColumns(int columns);
    /// For rows of different heights.
    void setHeights(std::function<float(long)> heightOf);
    TableView* getTable() const;
    void reload();
    /// The list keeps its distance from the top.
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
