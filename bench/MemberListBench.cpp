// Measures a list of 100 alliance members, with all groups open. Budget: 20 ms to open it, 1 ms per frame while it scrolls.
#include <benchmark/benchmark.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"
#include "bench/bareStage.h"
#include "engine/render/Renderer.h"

using namespace game;

namespace {

// Times the member list view with a made-up answer in place of the server's. Both benchmarks go
// through openList, which adds the view to the running scene before it posts the answer, and so
// needs the scene that setStage prepares. Scrolling opens the list once, outside the timing.
constexpr int memberCount = 100;

void setStage() {
    bareStage();
    UserDefaults::sharedUserDefault()->setStringForKey("alliance_member_btn_status", "1,1,1,1,1,1");
}

Dictionary* answer() {
    Array* list = Array::create();
    // Member 0 alone gets rank 5; the others cycle through 1 to 4. The powers do not follow the
    // order of the ids: member 13 gets 102947 % 100000 = 2947.
    for (int id = 0; id < memberCount; ++id)
        list->addObject(
            rowOf({{"uid", id}, {"name", "Lord " + std::to_string(id)}, {"rank", id ? 1 + id % 4 : 5}, {"power", id * 7919 % 100000}}));
    return rowOf({{"list", list}});
}

/// Opens the list and runs the first frame with rows.
AllianceInfoMembersView* openList() {
    AllianceInfoMembersView* list = AllianceInfoMembersView::create("1", true, AllianceInfoMembersView::Browse);
    Director::getInstance()->getRunningScene()->addChild(list);
    post("GET_ALLIANCE_MEMBERS", answer());
    runFrame();
    return list;
}

void opening(benchmark::State& bench) {
    setStage();
    // Removing the list is part of the measured time.
    for (auto _ : bench) openList()->removeFromParent();
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

void scrollingFrame(benchmark::State& bench) {
    setStage();
    AllianceInfoMembersView* list = openList();
    TableView* table = list->getTableView();
    measureScrolling(bench, table, 50);
    bench.counters["rows"] = list->numberOfCellsInTableView(table);
    bench.counters["quads"] = Director::getInstance()->getRenderer()->statistics().quads;
    list->removeFromParent();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}
