// From the launch to a city that answers: under 4 s by the clock, under 1 s of the main thread's work without the drawing
// that the graphics side does.
#include <benchmark/benchmark.h>
#include <time.h>

#include <cstdlib>
#include <filesystem>

#include "Classes/app/AppDelegate.h"
#include "Classes/app/Settings.h"
#include "Classes/controller/GameController.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "engine/device/Window.h"
#include "engine/render/Renderer.h"
#include "engine/run/Rhythm.h"
#include "server/LocalServers.h"

using namespace game;

namespace {

double workSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

/// A second start on the same device: the story is known, the account too. A process can start once only.
void startToCity(benchmark::State& state) {
    std::string folder = std::filesystem::temp_directory_path() / "start-bench-XXXXXX";
    if (!mkdtemp(folder.data())) return state.SkipWithError("no folder");
    setenv("XDG_DATA_HOME", folder.c_str(), 1);
    UserDefaults::sharedUserDefault()->setBoolForKey("played_open_view", true);

    server::LocalServers servers;
    std::unique_ptr<engine::Window> window(engine::Window::open("", 640, 852, true));
    if (!window || !servers.start()) return state.SkipWithError("no window or server");
    Settings::set("web", servers.web().address());
    Settings::set("token", servers.token());
    Director* director = Director::getInstance();
    director->setFrameSize(640, 852);
    director->getRenderer()->setSubmitting(false);

    AppDelegate game;
    double slowest = 0, work = 0;
    for (auto _ : state) {
        const double start = workSeconds();
        game.applicationDidFinishLaunching();
        work = workSeconds() - start;
        state.counters["launch_ms"] = work * 1000;
        engine::Rhythm rhythm;
        for (int frame = 0; frame < 48 * 20 && !(ImperialScene::current() && ImperialScene::current()->isBuilt()); ++frame) {
            const float seconds = rhythm.wait();
            const double before = workSeconds();
            director->mainLoop(seconds);
            const double spent = workSeconds() - before;
            slowest = std::max(slowest, spent);
            work += spent;
        }
    }
    ImperialScene* city = ImperialScene::current();
    int buildings = 0;
    for (const auto& [id, info] : GlobalData::shared()->buildingList) buildings += city && city->getBuildById(info.type);
    if (!buildings) state.SkipWithError("the city did not open");
    state.counters["buildings"] = buildings;
    state.counters["main_thread_ms"] = work * 1000;
    state.counters["slowest_frame_ms"] = slowest * 1000;
    state.SetLabel(GameController::getInstance()->getLoadingLogString());
    director->purge();
    std::filesystem::remove_all(folder);
}
BENCHMARK(startToCity)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}

BENCHMARK_MAIN();
