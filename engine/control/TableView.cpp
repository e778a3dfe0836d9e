#include "engine/control/TableView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/device/Log.h"

namespace engine {

TableViewDataSource::~TableViewDataSource() = default;

TableViewCell* TableViewCell::create() { return initialised(new TableViewCell); }

struct TableView::Rows {
    /// Row that is in view or recycled. Its cell may be null.
    struct Row {
        long index;
        Ref<TableViewCell> cell;
        /// Number of other references to the cell when the data source returned it, usually the one of the frame's pool. They end when the
        /// pool is emptied, so until then `isFree` ignores this many. A further reference means that the cell is still in use, for example
        /// by a running handler.
        int holders = 0;
        Weak<Object> pooled;

        bool isFree() const { return cell->retainCount() <= 1 + (pooled ? holders : 0); }
    };
    /// Distance from the start of the first row to the end of each row. Begins with 0, so there is one entry more than rows.
    std::vector<float> ends{0};
    /// Rows in view, sorted by index.
    std::vector<Row> shown;
    std::vector<Row> free;
    /// Index of the row that is being requested from the source, or −1.
    long asked = -1;
    Ref<TableViewCell> pressed;
    /// Number of reloads so far. If it changes during a call, that call has replaced the rows.
    unsigned reloads = 0;
    /// Helper object that only the frame's pool keeps alive. Once this pointer is null, the pool has been emptied.
    Weak<Object> pooled;
    int nested = 0;
    bool endless = false;

    long count() const { return static_cast<long>(ends.size()) - 1; }
    /// Returns the index of the row at this distance from the start of the first row. Beyond the ends, returns the nearest row.
    long at(float place) const {
        auto end = std::upper_bound(ends.begin() + 1, ends.end(), place);
        return std::min<long>(end - ends.begin() - 1, count() - 1);
    }
    std::vector<Row>::iterator find(long index) {
        return std::lower_bound(shown.begin(), shown.end(), index, [](const Row& row, long wanted) { return row.index < wanted; });
    }
};

// Creation

TableView* TableView::create(TableViewDataSource* source, Size viewSize, Node* container) {
    auto* table = new TableView;
    table->autorelease();
    if (!table->initWithViewSize(viewSize, container)) return nullptr;
    table->setDataSource(source);
    table->reloadData();
    return table;
}

TableView::TableView() : m_rows(std::make_unique<Rows>()) { ScrollView::setDirection(ScrollDirection::Vertical); }
TableView::~TableView() = default;

void TableView::setTableDelegate(TableViewDelegate* delegate) {
    m_tableDelegate = delegate;
    setDelegate(delegate);
}

void TableView::setVerticalFillOrder(FillOrder order) {
    if (m_fillOrder == order) return;
    m_fillOrder = order;
    reloadData();
}

void TableView::setDirection(ScrollDirection direction) {
    if (getDirection() == direction) return;
    ScrollView::setDirection(direction);
    reloadData();
}

// Rows

void TableView::reloadData() {
    constexpr int mostNested = 20;
    if (!getContainer()) return;
    if (m_rows->nested == mostNested) {
        if (!std::exchange(m_rows->endless, true)) log::error("the rows of a table reload it without end");
        return;
    }
    Ref<TableView> self(this);
    if (m_rows->nested++ == 0) m_rows->endless = false;
    if (takeRows()) setContentOffset({0, getDirection() == ScrollDirection::Horizontal ? 0 : minContainerOffset().y});
    --m_rows->nested;
}

/// Recycles the old rows and reads the sizes of the new ones. Returns false if the table was reloaded meanwhile.
bool TableView::takeRows() {
    unsigned reload = ++m_rows->reloads;
    setPressed(nullptr);
    while (!m_rows->shown.empty()) recycle(m_rows->shown.size() - 1);
    if (m_rows->reloads != reload) return false;

    bool horizontal = getDirection() == ScrollDirection::Horizontal;
    std::vector<float> ends{0};
    m_source.tell([&](TableViewDataSource& source) {
        long count = source.numberOfCellsInTableView(this);
        ends.reserve(static_cast<std::size_t>(std::max(0L, count)) + 1);
        for (long i = 0; i < count && m_source.get(); ++i) {
            Size size = source.tableCellSizeForIndex(this, i);
            float extent = horizontal ? size.width : size.height;
            ends.push_back(ends.back() + (extent > 0 ? extent : 0));
        }
    });
    if (m_rows->reloads != reload) return false;
    m_rows->ends = std::move(ends);
    float whole = m_rows->ends.back();
    setContentSize(horizontal ? Size(whole, getViewSize().height) : Size(getViewSize().width, whole));
    return true;
}

float TableView::alongRows(Point place) const {
    if (getDirection() == ScrollDirection::Horizontal) return place.x;
    return m_fillOrder == FillOrder::BottomUp ? place.y : m_rows->ends.back() - place.y;
}

/// Adds and removes rows until the list contains exactly those in view. Adding or removing a row may scroll, reload or empty the table, so
/// each step starts from the current state.
void TableView::fill() {
    for (;;) {
        Rows& rows = *m_rows;
        float scale = std::max(0.001f, getZoomScale());
        Point lower = -getContentOffset() / scale;
        float a = alongRows(lower), b = alongRows(lower + Point(getViewSize().width, getViewSize().height) / scale);
        float from = std::max(0.0f, std::min(a, b)), to = std::min(rows.ends.back(), std::max(a, b));
        long first = 0, last = -1;
        if (from < to) {
            first = rows.at(from);
            last = rows.at(to);
            if (rows.ends[static_cast<std::size_t>(last)] >= to) --last;
        }

        if (!rows.shown.empty() && rows.shown.front().index < first) {
            recycle(0);
        } else if (!rows.shown.empty() && rows.shown.back().index > last) {
            recycle(rows.shown.size() - 1);
        } else {
            long missing = first;
            for (const Rows::Row& row : rows.shown) missing += row.index == missing;
            if (missing > last) return;
            fillRow(missing);
        }
    }
}

void TableView::fillRow(long index) {
    Rows& rows = *m_rows;
    unsigned reload = rows.reloads;
    auto end = static_cast<std::size_t>(index) + 1;
    float start = rows.ends[end - 1], extent = rows.ends[end] - start;
    if (!rows.pooled) rows.pooled = (new Object)->autorelease();
    rows.shown.insert(rows.find(index), {index, nullptr, 0, rows.pooled});
    if (extent <= 0) return;

    Ref<TableViewCell> cell;
    rows.asked = index;
    m_source.tell([&](TableViewDataSource& source) { cell = source.tableCellAtIndex(this, index); });
    rows.asked = -1;
    auto row = rows.find(index);
    if (!cell || rows.reloads != reload || row == rows.shown.end() || row->index != index) return;
    row->holders = cell->retainCount() - 1;
    row->cell = cell;
    cell->setIdx(index);
    cell->setAnchorPoint(Point(0, 0));
    if (getDirection() == ScrollDirection::Horizontal)
        cell->setPosition(Point(start, 0));
    else
        cell->setPosition(Point(0, m_fillOrder == FillOrder::BottomUp ? start : rows.ends.back() - start - extent));
    getContainer()->addChild(cell);
}

void TableView::recycle(std::size_t shown) {
    Rows::Row row = std::move(m_rows->shown[shown]);
    m_rows->shown.erase(m_rows->shown.begin() + static_cast<std::ptrdiff_t>(shown));
    if (!row.cell) return;
    if (row.cell->getParent() == getContainer()) {
        m_tableDelegate.tell([&](TableViewDelegate& delegate) { delegate.tableCellWillRecycle(this, row.cell); });
        getContainer()->removeChild(row.cell);
    }
    constexpr std::size_t mostFree = 64;
    if (m_rows->free.size() == mostFree) m_rows->free.erase(m_rows->free.begin());
    if (!row.cell->getParent()) m_rows->free.push_back(std::move(row));
}

TableViewCell* TableView::dequeueCell() {
    std::vector<Rows::Row>& free = m_rows->free;
    auto found = free.end();
    for (auto row = free.begin(); row != free.end(); ++row) {
        if (!row->isFree()) continue;
        if (found == free.end() || row->index == m_rows->asked) found = row;
    }
    if (found == free.end()) return nullptr;
    TableViewCell* cell = found->cell;
    cell->retain();
    cell->autorelease();
    free.erase(found);
    return cell;
}

TableViewCell* TableView::cellAtIndex(long index) const {
    auto row = m_rows->find(index);
    bool isShown = row != m_rows->shown.end() && row->index == index && row->cell && row->cell->getParent() == getContainer();
    return isShown ? row->cell.get() : nullptr;
}

void TableView::updateCellAtIndex(long index) {
    auto row = m_rows->find(index);
    if (row == m_rows->shown.end() || row->index != index) return;
    Ref<TableView> self(this);
    recycle(static_cast<std::size_t>(row - m_rows->shown.begin()));
    fill();
}

std::vector<Ref<TableViewCell>> TableView::getVisibleCells() const {
    std::vector<Ref<TableViewCell>> cells;
    for (const Rows::Row& row : m_rows->shown)
        if (row.cell && row.cell->getParent() == getContainer()) cells.push_back(row.cell);
    return cells;
}

void TableView::offsetChanged() {
    fill();
    ScrollView::offsetChanged();
}

/// Updates the rows in view before drawing, because an action may have moved the container.
void TableView::visit(Renderer& renderer) {
    fill();
    ScrollView::visit(renderer);
}

// Taps on rows

TableViewCell* TableView::cellUnder(const Touch* touch) const {
    return m_rows->count() > 0 ? cellAtIndex(m_rows->at(alongRows(getContainer()->convertTouchToNodeSpace(touch)))) : nullptr;
}

void TableView::setPressed(TableViewCell* cell) {
    Ref<TableViewCell> before = m_rows->pressed;
    if (before == cell) return;
    m_rows->pressed = cell;
    m_tableDelegate.tell([&](TableViewDelegate& delegate) {
        if (before) delegate.tableCellUnhighlight(this, before);
        if (cell) delegate.tableCellHighlight(this, cell);
    });
}

bool TableView::ccTouchBegan(Touch* touch) {
    if (!ScrollView::ccTouchBegan(touch)) return false;
    if (!isTouchMoved()) setPressed(cellUnder(touch));
    return true;
}

void TableView::ccTouchMoved(Touch* touch) {
    ScrollView::ccTouchMoved(touch);
    if (isTouchMoved()) setPressed(nullptr);
}

void TableView::ccTouchEnded(Touch* touch) {
    Ref<TableViewCell> cell = m_rows->pressed;
    m_lastTouch = touch;
    ScrollView::ccTouchEnded(touch);
    setPressed(nullptr);
    if (!cell || isTouchMoved() || cellUnder(touch) != cell) return;
    m_tableDelegate.tell([&](TableViewDelegate& delegate) { delegate.tableCellTouched(this, cell); });
}

void TableView::ccTouchCancelled(Touch* touch) {
    ScrollView::ccTouchCancelled(touch);
    setPressed(nullptr);
}

}
