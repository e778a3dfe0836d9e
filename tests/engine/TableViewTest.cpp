/*
 * Checks which rows a TableView asks for, where it puts them and how it reuses their cells. The
 * table pulls rows from Source, which takes a cell from dequeueCell() or makes a new one, then
 * fills it and logs the request. Tests compare that log and the text from shown() with what should
 * be in view. Cell and Source also run functions given by a test, so that reloads can happen while
 * a row enters or handles a click.
 */
#include "engine/control/TableView.h"

#include "engine/control/Button.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

class Source;

/// Row that counts how often it enters and exits, and can run a function when it enters or is clicked.
class Cell : public TableViewCell {
public:
    void onEnter() override {
        TableViewCell::onEnter();
        ++enters;
        // Runs after the base class has entered, so a function that reloads the table meets a row
        // already on the stage.
        if (entered) entered();
    }
    void onExit() override {
        ++exits;
        TableViewCell::onExit();
    }
    void onClick(Object*, ControlEvent) {
        if (clicked) clicked();
    }
    long data = -1;
    int enters = 0, exits = 0;
    std::function<void()> entered, clicked;
};

/// Data source with rows of 50 points, except for those in `sizes`. Records its calls.
class Source : public Node, public TableViewDataSource, public TableViewDelegate {
public:
    long numberOfCellsInTableView(TableView*) override { return count; }
    Size tableCellSizeForIndex(TableView*, long index) override {
        auto found = sizes.find(index);
        float size = found == sizes.end() ? 50 : found->second;
        // The same number for both sides serves vertical and horizontal tables alike.
        return {size, size};
    }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override {
        asked += std::to_string(index) + " ";
        // The table has to accept a null row and leave its space empty.
        if (index >= count || missing == index) return nullptr;
        auto* cell = static_cast<Cell*>(table->dequeueCell());
        if (!cell) {
            cell = new Cell;
            cell->autorelease();
            ++made;
        }
        cell->data = index;
        // Runs for reused cells as well, which may still carry children and state from their last
        // row.
        if (prepare) prepare(*cell);
        return cell;
    }
    void tableCellTouched(TableView*, TableViewCell* cell) override { log += "touched " + std::to_string(cell->getIdx()) + " "; }
    void tableCellHighlight(TableView*, TableViewCell*) override { log += "on "; }
    void tableCellUnhighlight(TableView*, TableViewCell*) override { log += "off "; }
    void tableCellWillRecycle(TableView*, TableViewCell*) override { ++recycled; }

    long count = 100, missing = -1;
    std::map<long, float> sizes;
    std::function<void(Cell&)> prepare;
    std::string asked, log;
    int made = 0, recycled = 0;
};

/// Tests with a table of 200 × 200 points at the lower left of the window, filled from the top.
class TableViewTest : public Stage {
protected:
    TableViewTest() : source(adopt(new Source)), table(TableView::create(source, {200, 200})) {
        scene()->addChild(source);
        scene()->addChild(table);
        table->setVerticalFillOrder(TableView::FillOrder::TopDown);
        table->setTableDelegate(source);
        // Drops the requests made during setup, so that tests see just their own.
        source->asked.clear();
        frames();
    }
    /// Returns the rows in view with their positions, as "row@position".
    std::string shown() const {
        std::string rows;
        for (auto& cell : table->getVisibleCells())
            rows += std::to_string(static_cast<Cell*>(cell.get())->data) + "@" +
                    std::to_string(std::lround(cell->getPosition().x + cell->getPosition().y + table->getContentOffset().x +
                                               table->getContentOffset().y)) +
                    " ";
        return rows;
    }
    Cell* cell(long index) const { return static_cast<Cell*>(table->cellAtIndex(index)); }

    Ref<Source> source;
    Ref<TableView> table;
};

TEST_F(TableViewTest, ReloadsShowTheTopInEveryFillOrder) {
    EXPECT_EQ(shown(), "0@150 1@100 2@50 3@0 ");
    // 100 rows of 50 points make 5,000. Row 0 lies at 4,950 in the content, and 4950 + 200 - 5000
    // = 150.
    EXPECT_EQ(table->getContentOffset(), Point(0, 200 - 5000));
    table->setVerticalFillOrder(TableView::FillOrder::BottomUp);
    EXPECT_EQ(shown(), "96@0 97@50 98@100 99@150 ");
    table->setDirection(ScrollDirection::Horizontal);
    EXPECT_EQ(shown(), "0@0 1@50 2@100 3@150 ");
    // Row 2 begins at 100 - 130 = -30 and is still partly in view, as is row 6 at 170.
    table->setContentOffset({-130, 0});
    EXPECT_EQ(shown(), "2@-30 3@20 4@70 5@120 6@170 ");
    table->reloadData();
    EXPECT_EQ(table->getContentOffset(), Point());

    source->count = 2;
    table->setDirection(ScrollDirection::Vertical);
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    EXPECT_EQ(shown(), "0@150 1@100 ") << "short lists rest at the top";
    // Two rows are 100 points high, which leaves an offset of 200 - 100.
    EXPECT_EQ(table->getContentOffset().y, 100);
    source->count = 0;
    table->reloadData();
    EXPECT_EQ(shown(), "");
}

TEST_F(TableViewTest, OnlyRowsInViewAreRequested) {
    // Row 1 has no height and is not requested. Row 2 is requested but missing, and its 60 points
    // stay free: row 3 lies at 200 - 100 - 60 - 50 = -10.
    source->sizes = {{0, 100}, {1, 0}, {2, 60}};
    source->missing = 2;
    table->reloadData();
    EXPECT_EQ(source->asked, "0 2 3 ");
    EXPECT_EQ(shown(), "0@100 3@-10 ");
    EXPECT_EQ(cell(2), nullptr);
    EXPECT_EQ(cell(50), nullptr);
    source->asked.clear();
    // The first step brings row 4 into view at -40. The second brings no new row, and the missing
    // row 2 is not asked for again.
    table->setContentOffset(table->getContentOffset() + Point(0, 20));
    table->setContentOffset(table->getContentOffset() + Point(0, 20));
    EXPECT_EQ(source->asked, "4 ");
}

TEST_F(TableViewTest, RecycledRowsLeaveTheStageAndReturnRefilled) {
    // A different order for each row makes cells change their place among the children whenever
    // they are reused.
    source->prepare = [](Cell& cell) { cell.setZOrder(static_cast<int>(-cell.data)); };
    Ref<Cell> first(cell(0));
    int exits = first->exits;
    for (int i = 0; i < 40; ++i) {
        table->setContentOffset(table->getContentOffset() + Point(0, 25));
        frames();
        // After four steps the content has moved 100 points, so row 0 is out of view and its cell
        // must have left the stage.
        if (i != 3) continue;
        EXPECT_TRUE(first->exits == exits + 1 && !first->getParent());
        first = nullptr;
    }
    // 40 steps of 25 points are 1,000 points, or 20 rows.
    EXPECT_EQ(shown(), "20@150 21@100 22@50 23@0 ");
    EXPECT_LE(source->made, 6);
    EXPECT_GE(source->recycled, 20);
    EXPECT_EQ(cell(20)->getIdx(), 20);
    EXPECT_EQ(cell(20)->getZOrder(), -20);
    EXPECT_EQ(cell(20)->enters, cell(20)->exits + 1);
    EXPECT_EQ(table->getContainer()->getChildrenCount(), 4u);
}

TEST_F(TableViewTest, ReloadedRowsGetTheirOwnCellsBack) {
    std::vector<Ref<TableViewCell>> before = table->getVisibleCells();
    // Plain addresses, so that the test holds no references to the cells while the table reloads.
    std::vector<TableViewCell*> addresses(before.begin(), before.end());
    before.clear();
    table->reloadData();
    table->reloadData();
    EXPECT_EQ(source->made, 4) << "also after several reloads in one frame";
    for (long i = 0; i < 4; ++i) EXPECT_EQ(cell(i), addresses[static_cast<std::size_t>(i)]) << i;
}

/// Table with a button in each row.
class TableWithButtonsTest : public TableViewTest {
protected:
    TableWithButtonsTest() {
        source->prepare = [](Cell& cell) {
            // A reused cell already has its button; another would be stacked on top of it.
            if (cell.getChildrenCount()) return;
            Button* button = Button::create();
            button->setPreferredSize({60, 40});
            button->setPosition(100, 25);
            button->addTarget(&cell, &Cell::onClick, ControlEventTouchUpInside);
            cell.addChild(button);
        };
        // The rows made by the base fixture came before the function above was set, so they are
        // filled again to get buttons.
        table->reloadData();
        frames();
    }
};

TEST_F(TableWithButtonsTest, RowsWithARunningHandlerAreNotReused) {
    Cell* pressed = cell(1);
    // Reloads and scrolls to the other end while the button of this row is still handling its
    // click. The cell is taken off the stage but must not be handed out for another row yet.
    pressed->clicked = [&, pressed] {
        source->count = 50;
        table->reloadData();
        table->setContentOffset({0, 0});
        EXPECT_EQ(pressed->data, 1) << "the row must keep its data until the handler returns";
        EXPECT_FALSE(pressed->getParent());
    };
    tap({100, 125});
    EXPECT_EQ(shown(), "46@150 47@100 48@50 49@0 ");
    EXPECT_EQ(source->log, "") << "a tap on a button is not a tap on its row";
}

TEST_F(TableWithButtonsTest, PressesSurviveAReload) {
    int clicks = 0;
    cell(1)->clicked = [&] { ++clicks; };
    touchDown({100, 125});
    frames();
    // Row 1 must get the same cell back, or the button that holds the press would be gone when the
    // finger lifts.
    table->reloadData();
    frames();
    touchUp({100, 125});
    EXPECT_EQ(clicks, 1);
}

TEST_F(TableViewTest, RowsMayReloadOrEmptyTheTableAsTheyEnter) {
    source->prepare = [&](Cell& cell) {
        cell.entered = [&, index = cell.data] {
            // Without this check, other counts would be reset to 1 as well. With it, the nested
            // reload happens once, in the middle of the outer one.
            if (index != 2 || source->count != 100) return;
            source->count = 1;
            table->reloadData();
        };
    };
    table->reloadData();
    EXPECT_EQ(shown(), "0@150 ");
    EXPECT_EQ(table->getContainer()->getChildrenCount(), 1u);

    source->count = 100;
    source->prepare = [&](Cell& cell) {
        cell.entered = [&, index = cell.data] {
            // Empties the source without a reload. Rows 0 and 1 are already in place, and Source
            // returns null for those after them.
            if (index == 1) source->count = 0;
        };
    };
    table->reloadData();
    EXPECT_EQ(shown(), "0@150 1@100 ") << "the source is empty, but the table was not reloaded";

    source->count = 100;
    // Every row that enters starts another reload, so the table must break off and report an
    // error.
    source->prepare = [&](Cell& cell) { cell.entered = [&] { table->reloadData(); }; };
    expectError("without end");
    table->reloadData();
}

TEST_F(TableViewTest, OwnersMayEmptyTheContainerThemselves) {
    // Removes the cells behind the table's back; it must neither list them as visible nor fail at
    // the next reload.
    table->getContainer()->removeAllChildren();
    EXPECT_EQ(shown(), "");
    frames(2);
    table->reloadData();
    EXPECT_EQ(shown(), "0@150 1@100 2@50 3@0 ");
}

TEST_F(TableViewTest, TapsAreReportedButNotDrags) {
    tap({100, 120});
    // The highlight ends before the touch is reported. A drag also highlights its row for a moment
    // but reports no touch.
    EXPECT_EQ(source->log, "on off touched 1 ");
    EXPECT_EQ(table->getLastTouch()->getLocation(), Point(100, 120));
    source->log.clear();
    drag({100, 120}, {100, 160});
    EXPECT_EQ(source->log, "on off ");
}

TEST_F(TableViewTest, UpdatingARowKeepsThePosition) {
    // Row 16 lies at 4950 - 16 × 50 = 4,150 in the content, which is 150 in view.
    table->setContentOffset({0, -4000});
    EXPECT_EQ(shown(), "16@150 17@100 18@50 19@0 ");
    source->asked.clear();
    table->updateCellAtIndex(17);
    // Row 50 is out of view, so updating it requests nothing.
    table->updateCellAtIndex(50);
    EXPECT_EQ(source->asked, "17 ");
}

TEST_F(TableViewTest, TablesSurviveTheEndOfTheirSource) {
    Weak<Source> alive(source.get());
    // Together with the line below, this gives up the scene's and the test's references. The table
    // must not keep its source alive, and afterwards acts as if it had no rows.
    source->removeFromParent();
    source = nullptr;
    frames();
    ASSERT_FALSE(alive.get());
    table->setContentOffset({0, 0});
    table->reloadData();
    EXPECT_EQ(shown(), "");
    table = nullptr;
    EXPECT_EQ(leftBehind(), "");
}

}
}
