// Measures applying the player's state at log-in. Budget for the slowest frame: 20 ms of the main thread.
#include <benchmark/benchmark.h>

#include <chrono>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/receive/account/InitDataParse.h"
#include "DseInit.pb.h"
#include "server/LocalServers.h"

using namespace game;

namespace {

/// Returns the state of the sample player, but with `times` copies of each building, and one march for each copy after the first.
DseInit player(int times) {
    const DseInit sample = [] {
        DseInit state;
        server::samplePlayer(server::LocalServers::uid, server::LocalServers::openId).fillInit(state);
        return state;
    }();
    DseInit state = sample;
    for (int i = 1; i < times; ++i)
        for (ExBuilding building : sample.building()) {
            building.set_pos(building.pos() + 200 * i);
            *state.add_building() = building;
            ExWorldMarch& march = *state.add_march();
            march.set_id(state.march_size());
            for (const ExArmy& army : sample.army()) {
                ExMarchArmy& taken = *march.add_army();
                taken.set_armyid(army.id());
                taken.set_count(10);
            }
        }
    return state;
}

double milliseconds(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void applyState(benchmark::State& bench) {
    LocalController::shared();
    const DseInit state = player(static_cast<int>(bench.range(0)));
    double slowest = 0;
    int slowestStep = -1;
    for (auto _ : bench) {
        Ref<Dictionary> dictionary;
        // The game creates the dictionary and runs the first step in the same frame, so add the time for both.
        double frame = milliseconds([&] { dictionary = InitDataParse::makeDictionary(state); });
        for (int step = 0; step < 49; ++step) {
            frame += milliseconds([&] { CCCommonUtils::initOperation(step, dictionary); });
            if (frame > slowest) {
                slowest = frame;
                slowestStep = step;
            }
            frame = 0;
        }
        FramePool::shared().drain();
    }
    bench.counters["slowest_frame_ms"] = slowest;
    bench.counters["slowest_step"] = slowestStep;
}
BENCHMARK(applyState)->Arg(1)->Arg(10)->Unit(benchmark::kMillisecond);

}
