// Measures the replay of the largest sample battle at the highest speed. Budget: 2 ms of the main thread per frame.
#include <benchmark/benchmark.h>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/battle/BattleScene.h"
#include "bench/bareStage.h"

using namespace game;

namespace {

constexpr int largestSample = 7, framesOfBattle = 1000;

void replayFrame(benchmark::State& bench) {
    Scene* stage = bareStage();
    CCLoadSprite::loadResourceBySceneId(SCENE_ID_REPLAY, nullptr);
    BattleManager::shared()->parseBattleReport(rowOf({{"report", BattleManager::sampleReport(largestSample)}}));
    data()->battleSpeed = 1.0f / 3;
    BattleScene* battle = BattleScene::create();
    stage->addChild(battle);
    int frame = 0;
    for (auto _ : bench) {
        if (++frame % framesOfBattle == 0) battle->replay();
        runFrame();
    }
}
BENCHMARK(replayFrame)->Unit(benchmark::kMillisecond)->Iterations(3 * framesOfBattle);

}
