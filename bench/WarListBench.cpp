// Measures a list of 50 wars that all count down. Budget for the main thread: 20 ms to open it, 1 ms per frame.
#include <benchmark/benchmark.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"
#include "bench/bareStage.h"
#include "player/samples/sampleWar.h"

using namespace game;

namespace {

constexpr int wars = 50;

/// Returns an empty scene. The first call adds the wars to the alliance.
Scene* stage() {
    static Scene* const scene = [] {
        Scene* empty = bareStage();
        ownAlliance().uid = "1";
        data()->playerInfo.setAllianceId("1");
        for (int i = 0; i < wars; ++i) AllianceManager::getInstance()->teams.emplace_back(sampleWar(true));
        return empty;
    }();
    return scene;
}

void opening(benchmark::State& bench) {
    Scene* scene = stage();
    for (auto _ : bench) {
        scene->addChild(AllianceWarPopupView::create());
        runFrame();
        scene->removeAllChildren();
    }
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

/// Measures frames while the list scrolls at 1,200 points per second.
void scrollingFrame(benchmark::State& bench) {
    Scene* scene = stage();
    AllianceWarPopupView* page = AllianceWarPopupView::create();
    scene->addChild(page);
    TableView* table = page->getTable();
    measureScrolling(bench, table, 25);
    bench.counters["wars"] = static_cast<double>(page->numberOfCellsInTableView(table));
    scene->removeAllChildren();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}
