#pragma once

#include <deque>
#include <map>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCMultiColTableView;

/// Data source of a `CCMultiColTableView`. The table does not keep it alive.
class CCMultiColTableViewDataSource {
public:
    virtual ~CCMultiColTableViewDataSource() = default;
    /// Returns the cell for this index; null leaves its place empty. Reuse a cell from `dequeueGrid`, and create one only if there is none.
    virtual TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) = 0;
    /// Returns the number of rows.
    virtual unsigned numberOfCellsInTableView(CCMultiColTableView* table) = 0;
    virtual unsigned numberOfGridsInCell(CCMultiColTableView* table) = 0;
    virtual Size gridSizeForTable(CCMultiColTableView* table) = 0;
};

/// Receives taps on grids.
class CCMultiColTableViewDelegate : public TableViewDelegate {
public:
    virtual void gridTouched(CCMultiColTableView* table, TableViewCell* grid) = 0;
};

/// Delegate that does nothing, for lists that need one.
class DefaultTableViewDelegate : public TableViewDelegate {};

enum class CCTableViewHorizontalFillOrder { DataOrder = 0, ReverseOrder = 1 };

/// Scrolling list with several small cells, called grids, side by side in each row. Grids that scroll out of view are reused.
class CCMultiColTableView : public TableView, public TableViewDataSource, public TableViewDelegate {
public:
    static CCMultiColTableView* create(CCMultiColTableViewDataSource* source, Size viewSize, Node* container = nullptr);

    /// Returns an unused grid to fill again; null if there is none. A grid that is still referenced elsewhere, such as by a running
    /// handler, does not count as unused.
    TableViewCell* dequeueGrid();

    virtual CCMultiColTableViewDataSource* getMultiTableViewDataSource() const { return m_source.get(); }
    virtual void setMultiTableViewDataSource(CCMultiColTableViewDataSource* source) { m_source = source; }
    virtual CCMultiColTableViewDelegate* getMultiColTableViewDelegate() const { return m_listener.get(); }
    virtual void setMultiColTableViewDelegate(CCMultiColTableViewDelegate* delegate) { m_listener = delegate; }
    virtual CCTableViewHorizontalFillOrder getHorizontalFillOrder() const { return m_order; }
    virtual void setHorizontalFillOrder(CCTableViewHorizontalFillOrder order) { m_order = order; }

    // Data source and delegate of the engine's table
    long numberOfCellsInTableView(TableView* table) override;
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void tableCellTouched(TableView* table, TableViewCell* row) override;
    void scrollViewDidScroll(ScrollView* view) override;

private:
    struct Grid {
        CCSafeObject<TableViewCell> cell;
        /// The cell's reference count when it was placed, which includes references that the frame's autorelease pool will release.
        /// `isFree` ignores these references until the pool is emptied. Any further reference means that the cell is in use, for example by
        /// a running handler.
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
    Weak<Object> m_pooled;  // exists until the frame's autorelease pool is emptied
};

}
