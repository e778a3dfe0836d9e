// Measures the world map on the main thread, without the graphics driver. Budget: 150 ms to open it; 2 ms per frame and 60 draw calls with
// 200 marches; 10 ms for any frame of a long drag. Memory must not grow.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>
#include <ctime>
#include <functional>
#include <thread>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "DseInit.pb.h"
#include "engine/render/Renderer.h"
#include "server/LocalServers.h"

using namespace game;

namespace {

constexpr float frameTime = 1.0f / 48;

WorldController* world() { return WorldController::getInstance(); }

double megabytes() { return static_cast<double>(mallinfo2().uordblks) / (1 << 20); }

/// Elapsed time and processor time of the main thread, in milliseconds. The processor time is the shorter one if the thread had to wait.
struct Cost {
    static Cost soFar() { return {read(CLOCK_MONOTONIC), read(CLOCK_THREAD_CPUTIME_ID)}; }
    static double read(clockid_t clock) {
        timespec time;
        clock_gettime(clock, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    }
    void raiseTo(Cost other) { *this = {std::max(passed, other.passed), std::max(worked, other.worked)}; }
    void report(benchmark::State& bench, const std::string& name) const {
        bench.counters[name + "_ms"] = passed;
        bench.counters[name + "_cpu_ms"] = worked;
    }

    double passed = 0, worked = 0;
};

Cost frame(const std::function<void()>& work = [] {}) {
    const Cost start = Cost::soFar();
    work();
    Director::getInstance()->mainLoop(frameTime);
    const Cost end = Cost::soFar();
    return {end.passed - start.passed, end.worked - start.worked};
}

bool logIn() {
    LocalController::shared();
    CCLoadSprite::loadCommonResource();
    Director::getInstance()->getRenderer()->setSubmitting(false);
    Director::getInstance()->runWithScene(SceneContainer::create());
    // In the game, the loading screen has already loaded this music, so load it before anything is measured.
    SoundController::sharedSound()->playBGMusic("sfx_logo_loading");
    DseInit state;
    server::samplePlayer(server::LocalServers::uid, server::LocalServers::openId).fillInit(state);
    const Ref<Dictionary> dictionary = InitDataParse::makeDictionary(state);
    for (int step = 0; step < 49; ++step) frame([&] { CCCommonUtils::initOperation(step, dictionary); });
    return data()->isInitFinish = true;
}

Cost changeTo(int scene) {
    [[maybe_unused]] static const bool isIn = logIn();
    // In the game, the scene's images are loaded while the clouds close, so this time is not measured.
    CCLoadSprite::prepareScene(scene);
    for (int i = 0; i < 16; ++i) frame([] { std::this_thread::sleep_for(std::chrono::duration<float>(frameTime)); });
    return frame([=] {
        SceneController::getInstance()->clearLastScene(scene);
        SceneController::getInstance()->doInitScene(scene, false, true, true, -1);
    });
}

/// Returns the server's reply for a crowded part of the map, with something in every block of four tiles.
Dictionary* answerAround(Point cell) {
    const Point centre = DynamicTiledMap::getNewViewPointByTilePoint(cell);
    const double later = world()->getTime() + 9000;
    Array* points = Array::create();
    for (const int index : WorldMapView::getCurrentTile(cell, 50, 13, 501)) {
        const int x = index % WorldController::mapWidth, y = index / WorldController::mapWidth;
        if (x % 2 == 0 || (x + y) % 4) continue;
        if (index % 3 == 0)
            points->addObject(
                rowOf({{"i", index - WorldController::mapWidth}, {"t", 1}, {"o", "Lord" + std::to_string(index)}, {"l", 1 + x % 30}}));
        else if (index % 3 == 1)
            points->addObject(rowOf({{"i", index}, {"t", 3}, {"t1", y % 4}, {"v", 100}, {"l", 3}, {"rt", later}}));
        else
            points->addObject(rowOf({{"i", index}, {"t", 5}, {"t1", "700001"}, {"mchp", 1}, {"rt", later}}));
    }
    return rowOf({{"timeStamp", WorldMapView::instance()->state().requestTime}, {"x", centre.x}, {"y", centre.y}, {"points", points}});
}

void fillView() {
    WorldMapView* view = WorldMapView::instance();
    view->callBackMapInfo(answerAround(view->getMap()->getRequestCentre()));
    while (!view->state().answeredTiles.empty() || view->state().isCreatingTiles) frame();
}

/// Adds marches that are half-way between two places in the window.
void addMarches(int count) {
    const auto somewhere = [](int seed) {
        return WorldController::getIndexByPoint(world()->cityPoint + Point(seed % 5 - 2, seed % 11 - 5));
    };
    Array* rows = Array::create();
    for (int i = 0; i < count; ++i) {
        Array* army = Array::create();
        for (const int arm : {i % 2, 2 + i % 2}) army->addObject(rowOf({{"armId", arm}, {"total", 5000}}));
        rows->addObject(rowOf({{"uuid", 1000 + i},
                               {"sp", somewhere(i * 7)},
                               {"dp", somewhere(i * 7 + 1 + i % 53)},
                               {"oType", 1 + i % 2},
                               {"tType", 1},
                               {"st", world()->getTime() - 900},
                               {"et", world()->getTime() + 900},
                               {"army", army}}));
    }
    world()->initMarchInfo(rows);
}

void changeScenes(benchmark::State& bench) {
    changeTo(SCENE_ID_CITY);
    changeTo(SCENE_ID_WORLD).report(bench, "first_opening");
    Cost slowest;
    double before = 0;
    for (auto _ : bench) {
        changeTo(SCENE_ID_CITY);
        for (int i = 0; i < 48; ++i) frame();
        slowest.raiseTo(changeTo(SCENE_ID_WORLD));
        fillView();
        if (before == 0) before = megabytes();
    }
    slowest.report(bench, "slowest_opening");
    bench.counters["grown_mb"] = megabytes() - before;
}
BENCHMARK(changeScenes)->Iterations(21)->Unit(benchmark::kMillisecond);

void marches(benchmark::State& bench) {
    changeTo(SCENE_ID_WORLD);
    fillView();
    addMarches(200);
    for (int i = 0; i < 48; ++i) frame();
    for (auto _ : bench) frame();
    bench.counters["calls"] = Director::getInstance()->getRenderer()->statistics().drawCalls;
    bench.counters["quads"] = Director::getInstance()->getRenderer()->statistics().quads;
    bench.counters["formations"] = WorldMapView::instance()->state().layers.formations->getChildrenCount();
    world()->marches.clear();
}
BENCHMARK(marches)->Iterations(200)->Unit(benchmark::kMillisecond);

/// Measures dragging the map; each iteration drags it by 300 rows. The first iteration fills the caches, so the growth of memory is
/// measured from the second one on.
void drag(benchmark::State& bench) {
    changeTo(SCENE_ID_WORLD);
    fillView();
    DynamicTiledMap* map = WorldMapView::instance()->getMap();
    const Point step(0, 36 * map->getScale());
    Cost slowest;
    double before = 0;
    for (auto _ : bench) {
        for (int i = 0; i < 600; ++i) {
            const Point asked = map->getRequestCentre();
            slowest.raiseTo(frame([&] { map->setPosition(map->getPosition() + step); }));
            if (asked == map->getRequestCentre()) continue;
            const Ref<Dictionary> answer = answerAround(map->getRequestCentre());
            slowest.raiseTo(frame([&] { WorldMapView::instance()->callBackMapInfo(answer); }));
        }
        if (before == 0) before = megabytes();
    }
    slowest.report(bench, "slowest");
    bench.counters["grown_mb"] = megabytes() - before;
}
BENCHMARK(drag)->Iterations(3)->Unit(benchmark::kMillisecond);

}
