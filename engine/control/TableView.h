#pragma once

#include <memory>
#include <vector>

#include "engine/control/ScrollView.h"

namespace engine {

class TableView;

/// Row of a table. A row that scrolls out of view is removed, and can be filled again for another index.
class TableViewCell : public Node {
public:
    static TableViewCell* create();
    long getIdx() const { return m_index; }
    void setIdx(long index) { m_index = index; }
    void reset() { m_index = -1; }

private:
    long m_index = -1;
};

/// Supplies the rows of a table. The table does not keep its data source alive.
class TableViewDataSource {
public:
    virtual ~TableViewDataSource();
    virtual long numberOfCellsInTableView(TableView* table) = 0;
    /// Returns the size of a row. Sizes can differ from row to row, can change with a reload, and can be 0.
    virtual Size tableCellSizeForIndex(TableView* table, long /*index*/) { return cellSizeForTable(table); }
    virtual Size cellSizeForTable(TableView* /*table*/) { return {}; }
    /// Returns the row to show at this index when it comes into view. May return null.
    virtual TableViewCell* tableCellAtIndex(TableView* table, long index) = 0;
};

/// Receives the events of rows: taps, changes of the highlight, and the recycling of a row.
class TableViewDelegate : public ScrollViewDelegate {
public:
    virtual void tableCellTouched(TableView*, TableViewCell*) {}
    virtual void tableCellHighlight(TableView*, TableViewCell*) {}
    virtual void tableCellUnhighlight(TableView*, TableViewCell*) {}
    virtual void tableCellWillRecycle(TableView*, TableViewCell*) {}
};

/// List that creates only the rows in view.
///
/// A table reads the number and sizes of its rows in `create`, on reload, and when direction or fill order changes. A reload scrolls to the
/// top: to keep the position, set the offset again. Rows may reload the table or empty its source, which must then return null.
class TableView : public ScrollView {
public:
    enum class FillOrder { TopDown, BottomUp };

    static TableView* create(TableViewDataSource* source, Size viewSize, Node* container = nullptr);
    TableView();
    ~TableView() override;
    void setDataSource(TableViewDataSource* source) { m_source = source; }
    TableViewDataSource* getDataSource() const { return m_source.get(); }
    /// Sets the delegate for the events of rows. This object also becomes the delegate of the scroll view.
    void setTableDelegate(TableViewDelegate* delegate);
    void setVerticalFillOrder(FillOrder order);
    FillOrder getVerticalFillOrder() const { return m_fillOrder; }
    void setDirection(ScrollDirection direction) override;

    void reloadData();
    /// Returns a recycled row to fill again; null if there is none. Prefers the row that last showed the index being requested. A row that
    /// is still referenced elsewhere, for example by a running handler, is not reused.
    TableViewCell* dequeueCell();
    /// Returns the row with this index, or null if it is not shown.
    TableViewCell* cellAtIndex(long index) const;
    void updateCellAtIndex(long index);
    /// Returns the rows in view, sorted by index.
    std::vector<Ref<TableViewCell>> getVisibleCells() const;
    /// Returns the touch that ended last, for use in `tableCellTouched`.
    Touch* getLastTouch() const { return m_lastTouch; }

    void visit(Renderer& renderer) override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

protected:
    void offsetChanged() override;

private:
    struct Rows;
    bool takeRows();
    void fill();
    void fillRow(long index);
    void recycle(std::size_t shown);
    /// Converts a position in the container to a distance from the start of the first row.
    float alongRows(Point place) const;
    TableViewCell* cellUnder(const Touch* touch) const;
    void setPressed(TableViewCell* cell);

    std::unique_ptr<Rows> m_rows;
    Listener<TableViewDataSource> m_source;
    Listener<TableViewDelegate> m_tableDelegate;
    FillOrder m_fillOrder = FillOrder::BottomUp;
    Ref<Touch> m_lastTouch;
};

}
