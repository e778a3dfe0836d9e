// Opens every entry of the view table twice and names the slowest. The first round reads the pictures; in the second no
// screen may take more than 20 ms of the main thread in one frame, and the memory held must not grow.
#include <benchmark/benchmark.h>

#include <fstream>

#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "bench/RunningGame.h"

using namespace game;

namespace {
constexpr int framesOpen = 12, framesClosed = 4, longestWay = 2000, named = 12;

double megabytesHeld() {
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return static_cast<double>(resident) * 4096 / (1 << 20);
}

/// The slowest frame from the tap on, in seconds.
double visit(RunningGame& game, const ViewTable::Entry& entry) {
    for (int frame = 0; frame < longestWay && !ViewTable::goToScene(entry.sceneId); ++frame) game.frame();
    const double start = RunningGame::workSeconds();
    const Ref<Node> view = ViewTable::open(entry.name);
    double slowest = RunningGame::workSeconds() - start;
    slowest += game.frame();
    for (int frame = 1; frame < framesOpen; ++frame) slowest = std::max(slowest, game.frame());
    PopupViewController::getInstance()->removeAllPopupView();
    if (view && !entry.isScene) view->removeFromParent();
    for (int frame = 0; frame < framesClosed; ++frame) game.frame();
    return slowest;
}

void everyScreen(benchmark::State& state) {
    RunningGame game;
    if (!game.prepare() || !game.launch()) return state.SkipWithError("the city did not open");
    std::vector<const ViewTable::Entry*> entries = ViewTable::all();
    std::stable_sort(entries.begin(), entries.end(), [](auto* a, auto* b) { return a->sceneId < b->sceneId; });
    std::multimap<double, std::string, std::greater<>> times;
    for (auto _ : state) {
        for (const char* held : {"first_round_mb", "second_round_mb"}) {
            times.clear();
            for (const ViewTable::Entry* entry : entries) times.emplace(visit(game, *entry) * 1000, entry->name);
            state.counters[held] = megabytesHeld();
        }
    }
    std::string slowest;
    for (auto each = times.begin(); each != times.end() && std::distance(times.begin(), each) < named; ++each)
        slowest += each->second + " " + std::to_string(std::lround(each->first)) + " ms, ";
    state.counters["screens"] = static_cast<double>(times.size());
    state.SetLabel(slowest);
}
BENCHMARK(everyScreen)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();
}

BENCHMARK_MAIN();
