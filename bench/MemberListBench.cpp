// A list of 100 members, all groups open. The budgets: 20 ms to open it, 1 ms for a frame while it scrolls.
#include <benchmark/benchmark.h>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"
#include "engine/render/Renderer.h"

using namespace game;

namespace {

constexpr float frameTime = 1.0f / 48;
constexpr int memberCount = 100;

void setStage() {
    Director* director = Director::getInstance();
    if (director->getRunningScene()) return;
    LocalController::shared();
    CCLoadSprite::loadCommonResource();
    director->getRenderer()->setSubmitting(false);
    UserDefaults::sharedUserDefault()->setStringForKey("alliance_member_btn_status", "1,1,1,1,1,1");
    director->runWithScene(Scene::create());
    director->mainLoop(frameTime);
}

Dictionary* answer() {
    Array* list = Array::create();
    for (int id = 0; id < memberCount; ++id)
        list->addObject(
            rowOf({{"uid", id}, {"name", "Lord " + std::to_string(id)}, {"rank", id ? 1 + id % 4 : 5}, {"power", id * 7919 % 100000}}));
    return rowOf({{"list", list}});
}

/// Up to the first frame with rows.
AllianceInfoMembersView* openList() {
    AllianceInfoMembersView* list = AllianceInfoMembersView::create("1", true, AllianceInfoMembersView::Browse);
    Director::getInstance()->getRunningScene()->addChild(list);
    post("GET_ALLIANCE_MEMBERS", answer());
    Director::getInstance()->mainLoop(frameTime);
    return list;
}

void opening(benchmark::State& bench) {
    setStage();
    for (auto _ : bench) openList()->removeFromParent();
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

void scrollingFrame(benchmark::State& bench) {
    setStage();
    AllianceInfoMembersView* list = openList();
    TableView* table = list->getTableView();
    float step = 50;
    for (auto _ : bench) {
        const Point offset = table->getContentOffset() + Point(0, step);
        if (offset.y > 0 || offset.y < table->minContainerOffset().y) step = -step;
        table->setContentOffset(offset);
        Director::getInstance()->mainLoop(frameTime);
    }
    bench.counters["rows"] = list->numberOfCellsInTableView(table);
    bench.counters["quads"] = Director::getInstance()->getRenderer()->statistics().quads;
    list->removeFromParent();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
