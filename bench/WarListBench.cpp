// A list of 50 wars that all count down: it is to open within 20 ms of the main thread, and to take under 1 ms a frame.
#include <benchmark/benchmark.h>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"
#include "Classes/view/popup/alliance/war/warScreens.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"

using namespace game;

namespace {

constexpr float frameTime = 1.0f / 48;
constexpr int wars = 50;

/// An empty scene, and an alliance with so many rallies.
Scene* stage() {
    static Scene* const scene = [] {
        LocalController::shared();
        CCLoadSprite::loadCommonResource();
        ownAlliance().uid = "1";
        data()->playerInfo.setAllianceId("1");
        for (int i = 0; i < wars; ++i) AllianceManager::getInstance()->teams.emplace_back(warScreens::sample(true));
        Scene* empty = Scene::create();
        Director::getInstance()->getRenderer()->setSubmitting(false);
        Director::getInstance()->runWithScene(empty);
        Director::getInstance()->mainLoop(frameTime);
        return empty;
    }();
    return scene;
}

void opening(benchmark::State& bench) {
    Scene* scene = stage();
    for (auto _ : bench) {
        scene->addChild(AllianceWarPopupView::create());
        Director::getInstance()->mainLoop(frameTime);
        scene->removeAllChildren();
    }
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

/// At 1,200 points a second.
void scrollingFrame(benchmark::State& bench) {
    Scene* scene = stage();
    AllianceWarPopupView* page = AllianceWarPopupView::create();
    scene->addChild(page);
    TableView* table = page->getTable();
    float step = 25;
    for (auto _ : bench) {
        const Point offset = table->getContentOffset() + Point(0, step);
        if (offset.y > 0 || offset.y < table->minContainerOffset().y) step = -step;
        table->setContentOffset(offset);
        Director::getInstance()->mainLoop(frameTime);
    }
    bench.counters["wars"] = static_cast<double>(page->numberOfCellsInTableView(table));
    scene->removeAllChildren();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
