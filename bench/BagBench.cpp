// Measures a bag of 2,000 items. Budget for the main thread: 20 ms to open it, 1 ms per frame while it scrolls.
#include <benchmark/benchmark.h>

#include "Classes/controller/store/ToolController.h"
#include "Classes/view/popup/store/StoreView.h"
#include "Classes/view/popup/store/bag/StoreBagView.h"
#include "bench/bareStage.h"

using namespace game;

namespace {

constexpr int bagSize = 2000, firstId = 900000;

/// Returns an empty scene. The first call fills the bag with copies of the game's items.
Scene* stage() {
    static Scene* const scene = [] {
        Scene* empty = bareStage();
        ToolController* items = ToolController::getInstance();
        const std::size_t kinds = items->allItemIds.size();
        for (int i = 0; i < bagSize; ++i) {
            ToolInfo& item = items->items[firstId + i] = toolInfo(items->allItemIds[i % kinds]);
            item.itemId = firstId + i;
            item.setItemCnt(i + 1);
            items->allItemIds.push_back(item.itemId);
        }
        return empty;
    }();
    return scene;
}

void opening(benchmark::State& bench) {
    Scene* scene = stage();
    for (auto _ : bench) {
        scene->addChild(StoreView::create());
        runFrame();
        scene->removeAllChildren();
    }
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

/// Measures frames while the bag scrolls at 2,400 points per second.
void scrollingFrame(benchmark::State& bench) {
    Scene* scene = stage();
    StoreBagView* bag = StoreBagView::create();
    scene->addChild(bag);
    TableView* table = bag->getTable();
    measureScrolling(bench, table, 50);
    bench.counters["items"] = static_cast<double>(bag->getItems().size());
    scene->removeAllChildren();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}
