// Measures opening a leaderboard of 100 rows, up to the first frame with rows. Budget: 20 ms.
#include <benchmark/benchmark.h>

#include "Classes/receive/kingdom/SimpleRankReceive.h"
#include "Classes/view/popup/kingdom/rankings/PlayerRankListView.h"
#include "DseSimpleRank.pb.h"
#include "bench/bareStage.h"
#include "engine/render/Renderer.h"

using namespace game;

namespace {
// Builds one reply with 100 ranked players and, in each iteration, creates the list view, adds it
// to the scene, hands over the reply and runs a frame. The reply is built once before the loop, so
// its construction is not timed, but removing the view is. The quad counter is read after the last
// iteration.
constexpr int rows = 100, playersByPower = 2;

DseSimpleRank sampleBoard() {
    DseSimpleRank board;
    board.set_type(playersByPower);
    board.set_selfrank(rows / 2);
    for (int place = 1; place <= rows; ++place) {
        ExRankData& row = *board.add_rank();
        row.mutable_user()->set_userid(std::to_string(place));
        row.mutable_user()->set_nickname("Lord " + std::to_string(place));
        row.mutable_aln()->set_name("Iron Oath");
        row.mutable_aln()->set_abbrname("IRO");
        // Integer division makes the scores fall with the place: 9000000, 4500000, 3000000 and so
        // on down to 90000.
        row.set_score(9000000 / place);
    }
    return board;
}

void opening(benchmark::State& bench) {
    Scene* scene = bareStage();
    const DseSimpleRank board = sampleBoard();
    for (auto _ : bench) {
        PlayerRankListView* view = PlayerRankListView::create(PlayerRankListView::Power);
        scene->addChild(view);
        SimpleRankReceive::handleResponse(board);
        runFrame();
        view->removeFromParent();
    }
    bench.counters["quads"] = Director::getInstance()->getRenderer()->statistics().quads;
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);
}
