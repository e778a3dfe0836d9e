// Measures the main thread's time per frame in a quiet and in a busy city, without the graphics driver. Also measures the longest frame
// while the city opens. Budget: 4 ms per frame.
#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <functional>
#include <thread>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "DseInit.pb.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "server/LocalServers.h"

using namespace game;

namespace {

constexpr float frameTime = 1.0f / 48;

/// Returns the processor time of the main thread, which does not depend on other load on the machine.
double milliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// Marks every second building as being upgraded, starts all queues, and gives the city 9,000 soldiers of each kind.
void putToWork() {
    GlobalData* data = GlobalData::shared();
    const int now = data->getWorldTime();
    bool isBusy = false;
    for (auto& [id, building] : data->buildingList) {
        if ((isBusy = !isBusy)) building.state = BUILD_STATE_UPGRADING;
        building.updateTime = now + 9000;
    }
    for (auto& [id, queue] : data->queueList) {
        queue.key = std::to_string(107000 * 100 + queue.type);
        queue.startTime = now;
        queue.updateTime = now + 9000;
    }
    for (auto& [id, kind] : data->armyList) kind.free = 9000;
}

/// Runs `work` and a frame, then sleeps for the length of a frame. Returns the main thread's work in milliseconds.
double frame(const std::function<void()>& work = [] {}) {
    const double start = milliseconds();
    work();
    Director::getInstance()->mainLoop(frameTime);
    const double worked = milliseconds() - start;
    std::this_thread::sleep_for(std::chrono::duration<double>(frameTime));
    return worked;
}

/// Logs the sample player in and opens the city; returns the longest frame until it is complete.
double openCity() {
    LocalController::shared();
    CCLoadSprite::loadCommonResource();
    Director* director = Director::getInstance();
    director->getRenderer()->setSubmitting(false);
    director->runWithScene(SceneContainer::create());
    // In the game, the loading screen has already loaded this music and font, so load them before anything is measured.
    SoundController::sharedSound()->playBGMusic("sfx_logo_loading");
    CCLabelZD::create()->setFntFile("Arial_Bold_Border.fnt");
    frame();

    DseInit state;
    server::samplePlayer(server::LocalServers::uid, server::LocalServers::openId).fillInit(state);
    const Ref<Dictionary> dictionary = InitDataParse::makeDictionary(state);
    for (int step = 0; step < 49; ++step) frame([&] { CCCommonUtils::initOperation(step, dictionary); });
    GlobalData::shared()->isInitFinish = true;

    double longest = frame([] { SceneController::getInstance()->doInitScene(SCENE_ID_CITY, false, true, true, -1); });
    for (int i = 0; i < 96; ++i) longest = std::max(longest, frame());
    return longest;
}

void city(benchmark::State& bench) {
    static const double opening = openCity();
    Director* director = Director::getInstance();
    if (bench.range(0)) putToWork();
    for (int i = 0; i < 96; ++i) director->mainLoop(frameTime);
    double slowest = 0;
    for (auto _ : bench) {
        const double start = milliseconds();
        director->mainLoop(frameTime);
        slowest = std::max(slowest, milliseconds() - start);
    }
    const Renderer::Statistics statistics = director->getRenderer()->statistics();
    bench.counters["calls"] = statistics.drawCalls;
    bench.counters["quads"] = statistics.quads;
    bench.counters["slowest_ms"] = slowest;
    bench.counters["longest_opening_frame_ms"] = opening;
}
BENCHMARK(city)->ArgName("at_work")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}
