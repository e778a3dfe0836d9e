#include "Classes/Ext/GUI/CCMultiColTableView.h"

#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

/// Data source with cells of 100 × 50 points, three in a row.
class Items : public Node, public CCMultiColTableViewDataSource, public CCMultiColTableViewDelegate {
public:
    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override {
        if (index >= count) return nullptr;
        TableViewCell* grid = table->dequeueGrid();
        if (grid) return grid;
        ++made;
        grid = TableViewCell::create();
        grid->setContentSize(100, 50);
        return grid;
    }
    unsigned numberOfCellsInTableView(CCMultiColTableView*) override { return (count + 2) / 3; }
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 3; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {100, 50}; }
    void gridTouched(CCMultiColTableView* table, TableViewCell* grid) override {
        touched += std::to_string(grid->getIdx()) + " ";
        if (closes) table->removeFromParent();
    }
    unsigned count = 7;
    int made = 0;
    bool closes = false;
    std::string touched;
};

class MultiColumn : public Stage {
protected:
    MultiColumn() {
        items = adopt(new Items);
        table = CCMultiColTableView::create(items, Size(300, 200));
        table->setVerticalFillOrder(TableView::FillOrder::TopDown);
        table->setMultiColTableViewDelegate(items);
        scene()->addChild(table);
        table->reloadData();
        frames();
    }
    Ref<Items> items;
    Ref<CCMultiColTableView> table;
};

TEST_F(MultiColumn, TapsReachTheCellAtTheirPlace) {
    // The table has 7 cells in 3 rows, so the last row has one cell: the tap beside it hits nothing.
    for (Point place : {Point(50, 175), Point(250, 125), Point(50, 75), Point(150, 75), Point(150, 25)}) tap(place);
    EXPECT_EQ(items->touched, "0 5 6 ");
    table->setHorizontalFillOrder(CCTableViewHorizontalFillOrder::ReverseOrder);
    table->reloadData();
    items->touched.clear();
    tap(Point(50, 175));
    EXPECT_EQ(items->touched, "6 ");
    items->closes = true;
    tap(Point(50, 75));
    EXPECT_EQ(items->touched, "6 0 ");
    EXPECT_EQ(table->getParent(), nullptr);
}

TEST_F(MultiColumn, CellsAreReusedWhileScrolling) {
    const int first = items->made;
    EXPECT_EQ(first, 7);
    items->count = 3000;
    table->reloadData();
    for (int i = 0; i < 200; ++i) {
        table->setContentOffset(table->getContentOffset() + Point(0, 37));
        frames();
    }
    // Only four or five rows are visible at once, so the table must reuse its cells instead of making new ones.
    EXPECT_LT(items->made, 30);
    items->count = 0;
    table->reloadData();
    EXPECT_EQ(table->getVisibleCells().size(), 0u);
}

}
}
