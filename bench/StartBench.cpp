// Measures the time from the launch until the city is ready. Budget: 3 s, and 0.3 s of work for the main thread.
#include <benchmark/benchmark.h>

#include "Classes/controller/GameController.h"
#include "bench/RunningGame.h"

namespace {

void startToCity(benchmark::State& state) {
    RunningGame game;
    if (!game.prepare()) return state.SkipWithError("no window or server");
    for (auto _ : state) {
        const double start = RunningGame::workSeconds();
        if (!game.launch()) state.SkipWithError("the city did not open");
        state.counters["main_thread_ms"] = (RunningGame::workSeconds() - start) * 1000;
    }
    state.SetLabel(game::GameController::getInstance()->getLoadingLogString());
}
BENCHMARK(startToCity)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}
