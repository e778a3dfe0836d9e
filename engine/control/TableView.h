#pragma once

#include <memory>
#include <vector>

#include "engine/control/ScrollView.h"

namespace engine {

class TableView;

/// A row. Recycled rows leave the stage and are refilled before they return.
class TableViewCell : public Node {
public:
    static TableViewCell* create();
    long getIdx() const { return m_index; }
    void setIdx(long index) { m_index = index; }
    void reset() { m_index = -1; }

private:
    long m_index = -1;
};

/// Says what a table holds. Not kept alive by the table.
class TableViewDataSource {
public:
    virtual ~TableViewDataSource();
    virtual long numberOfCellsInTableView(TableView* table) = 0;
    /// Sizes may differ, change between reloads, and be 0.
    virtual Size tableCellSizeForIndex(TableView* table, long /*index*/) { return cellSizeForTable(table); }
    virtual Size cellSizeForTable(TableView* /*table*/) { return {}; }
    /// Asked for only when the row is in view; may be null.
    virtual TableViewCell* tableCellAtIndex(TableView* table, long index) = 0;
};

/// Hears of taps and of rows that come and go.
class TableViewDelegate : public ScrollViewDelegate {
public:
    virtual void tableCellTouched(TableView*, TableViewCell*) {}
    virtual void tableCellHighlight(TableView*, TableViewCell*) {}
    virtual void tableCellUnhighlight(TableView*, TableViewCell*) {}
    virtual void tableCellWillRecycle(TableView*, TableViewCell*) {}
};

/// A list that builds only the rows in view.
///
/// Takes its rows in `create`, on reload, and when direction or fill order changes. A reload shows the top, whatever
/// the fill order; who wants to stay sets the offset again. Rows may reload the table or empty its source at any time.
class TableView : public ScrollView {
public:
    enum class FillOrder { TopDown, BottomUp };

    static TableView* create(TableViewDataSource* source, Size viewSize, Node* container = nullptr);
    TableView();
    ~TableView() override;
    void setDataSource(TableViewDataSource* source) { m_source = source; }
    TableViewDataSource* getDataSource() const { return m_source.get(); }
    /// Becomes the scroll view's delegate too.
    void setTableDelegate(TableViewDelegate* delegate);
    void setVerticalFillOrder(FillOrder order);
    FillOrder getVerticalFillOrder() const { return m_fillOrder; }
    void setDirection(ScrollDirection direction) override;

    void reloadData();
    /// A free row to refill, if possible the one that showed the same index; null when there is none. A row that somebody
    /// still holds, such as a running handler, is not free.
    TableViewCell* dequeueCell();
    /// Null when out of view.
    TableViewCell* cellAtIndex(long index) const;
    void updateCellAtIndex(long index);
    /// The rows in view, in their order.
    std::vector<Ref<TableViewCell>> getVisibleCells() const;
    /// The touch that ended last, for `tableCellTouched`.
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
    /// A place in the container, counted along the rows from the first.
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
