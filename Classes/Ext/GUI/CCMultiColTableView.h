#pragma once

#include <deque>
#include <map>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCMultiColTableView;

/// Says what a grid holds. Not kept alive by the table.
class CCMultiColTableViewDataSource {
public:
    virtual ~CCMultiColTableViewDataSource() = default;
    /// Null leaves the place empty. Takes a grid from `dequeueGrid` first and makes one only when there is none.
    virtual TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) = 0;
    /// Rows.
    virtual unsigned numberOfCellsInTableView(CCMultiColTableView* table) = 0;
    virtual unsigned numberOfGridsInCell(CCMultiColTableView* table) = 0;
    virtual Size gridSizeForTable(CCMultiColTableView* table) = 0;
};

/// Hears of taps on grids.
class CCMultiColTableViewDelegate : public TableViewDelegate {
public:
    virtual void gridTouched(CCMultiColTableView* table, TableViewCell* grid) = 0;
};

/// For lists that must be a table's delegate and want none of its calls.
class DefaultTableViewDelegate : public TableViewDelegate {};

enum class CCTableViewHorizontalFillOrder { DataOrder = 0, ReverseOrder = 1 };

/// A list with several small cells, called grids, side by side in each row. Grids that leave the view are used again.
class CCMultiColTableView : public TableView, public TableViewDataSource, public TableViewDelegate {
public:
    static CCMultiColTableView* create(CCMultiColTableViewDataSource* source, Size viewSize, Node* container = nullptr);

    /// A free grid to refill; null when there is none. One that somebody still holds, such as a running handler, is not free.
    TableViewCell* dequeueGrid();

    virtual CCMultiColTableViewDataSource* getMultiTableViewDataSource() const { return m_source.get(); }
    virtual void setMultiTableViewDataSource(CCMultiColTableViewDataSource* source) { m_source = source; }
    virtual CCMultiColTableViewDelegate* getMultiColTableViewDelegate() const { return m_listener.get(); }
    virtual void setMultiColTableViewDelegate(CCMultiColTableViewDelegate* delegate) { m_listener = delegate; }
    virtual CCTableViewHorizontalFillOrder getHorizontalFillOrder() const { return m_order; }
    virtual void setHorizontalFillOrder(CCTableViewHorizontalFillOrder order) { m_order = order; }

    // What the engine's table asks and tells
    long numberOfCellsInTableView(TableView* table) override;
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void tableCellTouched(TableView* table, TableViewCell* row) override;
    void scrollViewDidScroll(ScrollView* view) override;

private:
    struct Grid {
        CCSafeObject<TableViewCell> cell;
        /// Who held it when it came. Until the frame's pool is emptied this is no sign of a running handler.
        int holders = 0;
        Weak<Object> pooled;
        bool isFree() const { return cell->retainCount() <= 1 + (pooled ? holders : 0); }
    };
    void emptyRow(TableViewCell* row);
    void placeGrid(TableViewCell* row, TableViewCell* grid, unsigned place, unsigned grids, Size size);

    Listener<CCMultiColTableViewDataSource> m_source;
    Listener<CCMultiColTableViewDelegate> m_listener;
    CCTableViewHorizontalFillOrder m_order = CCTableViewHorizontalFillOrder::DataOrder;
    std::map<const TableViewCell*, Grid> m_placed;
    std::deque<Grid> m_free;
    Weak<Object> m_pooled;  // lives until the frame's pool is emptied
};

}
