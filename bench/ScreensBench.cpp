// Visits every entry of the view table in three rounds and reports the slowest. Budget: 20 ms of the main thread for any frame of a screen,
// even if its images must be loaded first, and 400 MB of memory, which must not grow in later rounds.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <fstream>

#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "bench/RunningGame.h"
#include "player/samples/ViewPrecondition.h"

using namespace game;

namespace {
constexpr int framesWaited = 2, framesOpen = 10, framesClosed = 4, longestWay = 2000, named = 5;
constexpr float frameTime = 1.0f / 48;

double megabytesHeld() {
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return static_cast<double>(resident) * 4096 / (1 << 20);
}

/// Returns the allocated memory in megabytes, without the free parts of the heap.
double megabytesInUse() {
    const auto heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd) / (1 << 20);
}

/// Opens a screen and returns the main thread's time for its slowest frame, in seconds.
double visit(RunningGame& game, const ViewTable::Entry& entry) {
    const auto isReady = [&entry] { return ViewTable::goToScene(entry.sceneId) && ViewPrecondition::reach(entry.name); };
    for (int frame = 0; frame < longestWay && !isReady(); ++frame) game.frame();
    const double start = RunningGame::workSeconds();
    const Ref<Node> view = ViewTable::open(entry.name);
    double slowest = RunningGame::workSeconds() - start;
    slowest += game.frameOf(frameTime);
    // Run these frames at the normal rate, to leave time for the server's reply.
    for (int frame = 0; frame < framesWaited; ++frame) slowest = std::max(slowest, game.frame());
    for (int frame = 0; frame < framesOpen; ++frame) slowest = std::max(slowest, game.frameOf(frameTime));
    game.draw();
    PopupViewController::getInstance()->removeAllPopupView();
    if (view && !entry.isScene) view->removeFromParent();
    for (int frame = 0; frame < framesClosed; ++frame) game.frameOf(frameTime);
    return slowest;
}

using Times = std::multimap<double, std::string, std::greater<>>;

std::string slowestOf(const Times& times) {
    std::string text;
    for (auto each = times.begin(); each != times.end() && std::distance(times.begin(), each) < named; ++each)
        text += " " + each->second + " " + std::to_string(std::lround(each->first)) + " ms;";
    return text;
}

void everyScreen(benchmark::State& state) {
    RunningGame game;
    if (!game.prepare() || !game.launch()) return state.SkipWithError("the city did not open");
    std::vector<const ViewTable::Entry*> entries = ViewTable::all();
    std::stable_sort(entries.begin(), entries.end(), [](auto* a, auto* b) { return a->sceneId < b->sceneId; });
    Times reading, ready;
    for (auto _ : state) {
        for (const std::string round : {"first", "second", "third"}) {
            reading.clear();
            ready.clear();
            double most = 0;
            for (const ViewTable::Entry* entry : entries) {
                // A scene change frees sprite sheets. So the first visit includes loading the images, and the second one does not.
                reading.emplace(visit(game, *entry) * 1000, entry->name);
                ready.emplace(visit(game, *entry) * 1000, entry->name);
                most = std::max(most, megabytesHeld());
            }
            state.counters[round + "_round_mb"] = megabytesHeld();
            state.counters[round + "_round_most_mb"] = most;
            state.counters[round + "_round_in_use_mb"] = megabytesInUse();
        }
    }
    state.counters["screens"] = static_cast<double>(ready.size());
    state.SetLabel("slowest:" + slowestOf(ready) + " with the reading of their pictures:" + slowestOf(reading));
}
BENCHMARK(everyScreen)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();
}
