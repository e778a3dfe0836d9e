#pragma once

#include <deque>
#include <map>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCMultiColTableView;

/// Provides the cells of a `CCMultiColTableView`. The table does not keep this object alive.
class CCMultiColTableViewDataSource {
public:
    virtual ~CCMultiColTableViewDataSource() = default;
    /// Returns the cell with this index, or null to leave its place empty. Reuse a cell from `dequeueGrid`; create one only if that returns
    /// null.
    virtual TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) = 0;
    /// Returns the number of rows.
    virtual unsigned numberOfCellsInTableView(CCMultiColTableView* table) = 0;
    virtual unsigned numberOfGridsInCell(CCMultiColTableView* table) = 0;
    virtual Size gridSizeForTable(CCMultiColTableView* table) = 0;
};

/// Receives taps on the cells of a `CCMultiColTableView`.
class CCMultiColTableViewDelegate : public TableViewDelegate {
public:
    virtual void gridTouched(CCMultiColTableView* table, TableViewCell* grid) = 0;
};

/// Table delegate that ignores all events.
class DefaultTableViewDelegate : public TableViewDelegate {};

enum class CCTableViewHorizontalFillOrder { DataOrder = 0, ReverseOrder = 1 };

/// Scrolling list with several small cells, called grids, side by side in each row. Grids that scroll out of view are reused.
class CCMultiColTableView : public TableView, public TableViewDataSource, public TableViewDelegate {
public:
    static CCMultiColTableView* create(CCMultiColTableViewDataSource* source, Size viewSize, Node* container = nullptr);

    /// Returns a cell that has scrolled out of view, to be filled again. Returns null if there is none. A cell that is still referenced
    /// elsewhere, such as by a running handler, is not returned.
    TableViewCell* dequeueGrid();

    virtual CCMultiColTableViewDataSource* getMultiTableViewDataSource() const { return m_source.get(); }
    virtual void setMultiTableViewDataSource(CCMultiColTableViewDataSource* source) { m_source = source; }
    virtual CCMultiColTableViewDelegate* getMultiColTableViewDelegate() const { return m_listener.get(); }
    virtual void setMultiColTableViewDelegate(CCMultiColTableViewDelegate* delegate) { m_listener = delegate; }
    virtual CCTableViewHorizontalFillOrder getHorizontalFillOrder() const { return m_order; }
    virtual void setHorizontalFillOrder(CCTableViewHorizontalFillOrder order) { m_order = order; }

    // Functions that the engine's table calls to get its rows and to report events
    long numberOfCellsInTableView(TableView* table) override;
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void tableCellTouched(TableView* table, TableViewCell* row) override;
    void scrollViewDidScroll(ScrollView* view) override;

private:
    struct Grid {
        CCSafeObject<TableViewCell> cell;
        /// The cell's reference count when it was placed in a row. The frame's autorelease pool holds these references and releases them at
        /// the end of the frame. Until then, `isFree` ignores them. Any further reference means that the cell is in use, for example by a
        /// running handler.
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
    Weak<Object> m_pooled;  // an autoreleased object; null once the frame's autorelease pool has been emptied
};

}
