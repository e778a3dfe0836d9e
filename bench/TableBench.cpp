// Measures a list of 10,000 rows, without the graphics driver: a frame while it scrolls at 2,400 points per second, and a reload. Also
// measures loading the layout of a row 100 times.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "bench/frames.h"
#include "engine/control/TableView.h"
#include "engine/device/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"

namespace {
using namespace engine;

// Times a table whose rows are loaded from a layout that the fixture writes to a temporary folder.
// Rows supplies the cells: it reuses a free Row or loads a new one, then fills in the text for the
// index. A Row takes part in its own loading, where it collects its labels and names the button's
// handler. The order of the Label elements here matters, because Row finds them by position and
// not by name.
constexpr const char* rowLayout = R"(<layout size="640 100">
  <style name="small" fontSize="20" color="ffe8b0"/>
  <NineSlice frame="bench.png" insets="30 30 20 20" size="100%-20 96" position="50% 50%"/>
  <Sprite frame="bench.png" size="80 80" position="60 50%"/>
  <Label member="m_name" style="small" text="Name" position="220 70"/>
  <Label member="m_level" style="small" text="Level" position="220 30"/>
  <Sprite frame="bench.png" size="30 30" position="330 50%"/>
  <Label member="m_count" style="small" text="1" position="390 50%"/>
  <Button on="onUse" frame="bench.png" insets="20 20 20 20" size="140 60" position="540 50%" title="Use"/>
</layout>)";

class Row : public TableViewCell, public LayoutMemberAssigner, public LayoutSelectorResolver {
public:
    bool onAssignCCBMemberVariable(Object*, const char*, Node* node) override {
        // The member name is ignored, so the labels lie in the order in which the reader reports
        // them. The cast holds as long as just Label elements have a member attribute.
        labels.push_back(static_cast<Label*>(node));
        return true;
    }
    ControlHandler onResolveCCBCCControlSelector(Object*, const char*) override { return {this, static_cast<ControlMethod>(&Row::onUse)}; }
    void onUse(Object*, ControlEvent) {}
    // Needs a loaded layout, as labels is empty before that. Index 85 gives "Player 85", "Level 5"
    // and "1445".
    void show(long index) {
        labels[0]->setString("Player " + std::to_string(index));
        labels[1]->setString("Level " + std::to_string(index % 40));
        labels[2]->setString(std::to_string(index * 17));
    }
    std::vector<Label*> labels;
};

class Rows : public TableViewDataSource {
public:
    long numberOfCellsInTableView(TableView*) override { return 10000; }
    Size cellSizeForTable(TableView*) override { return {640, 100}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override {
        // Null when no row is free for reuse. The cast is valid because this source hands the
        // table no other kind of cell.
        auto* row = static_cast<Row*>(table->dequeueCell());
        if (!row) {
            row = new Row;
            row->autorelease();
            LayoutReader::load("BenchRow", row, row);
        }
        // Also needed for a reused row, which still shows the text of its former index.
        row->show(index);
        return row;
    }
};

class TableBench : public benchmark::Fixture {
public:
    void SetUp(const benchmark::State&) override {
        Files::shared()->createDirectory(folder + "ccbi");
        Files::shared()->write(folder + "ccbi/BenchRow.ccbi", rowLayout);
        Files::shared()->addSearchPath(folder);
        // A piece of the plain white texture serves as the picture, so the layout finds bench.png
        // without an image file.
        FrameCache::shared()->addFrame(SpriteFrame::create(TextureCache::shared()->whiteTexture(), Rect(0, 0, 2, 2)), "bench.png");
        Director::getInstance()->getRenderer()->setSubmitting(false);
        Director::getInstance()->runWithScene(Scene::create());
    }
    void TearDown(const benchmark::State&) override {
        Director::getInstance()->purge();
        Files::shared()->removeSearchPath(folder);
        Files::shared()->removeDirectory(folder);
    }

private:
    // The process id keeps parallel runs apart. The slash at the end lets names be appended
    // directly.
    const std::string folder = std::filesystem::temp_directory_path() / ("tableBench" + std::to_string(getpid()) + "/");
};

BENCHMARK_F(TableBench, scrollingFrame)(benchmark::State& state) {
    Rows rows;
    TableView* table = TableView::create(&rows, {640, 852});
    Director::getInstance()->getRunningScene()->addChild(table);
    // Runs the first frame of the new table before the timing starts.
    runFrame();
    measureScrolling(state, table, 50);
    state.counters["quads"] = Director::getInstance()->getRenderer()->statistics().quads;
}

BENCHMARK_F(TableBench, reload)(benchmark::State& state) {
    Rows rows;
    TableView* table = TableView::create(&rows, {640, 852});
    Director::getInstance()->getRunningScene()->addChild(table);
    for (auto _ : state) {
        table->reloadData();
        runFrame();
    }
}

BENCHMARK_F(TableBench, load100Rows)(benchmark::State& state) {
    for (auto _ : state) {
        for (int i = 0; i < 100; ++i) {
            // The reference from new passes to this variable, so the row needs no autorelease and
            // is let go at the end of each pass.
            auto row = adopt(new Row);
            LayoutReader::load("BenchRow", row, row);
        }
        // No frame runs in this loop, so the pool is emptied by hand; otherwise objects left in it
        // by the loads would pile up over the iterations.
        FramePool::shared().drain();
    }
}

}
