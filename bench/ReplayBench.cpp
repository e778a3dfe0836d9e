// The largest sample battle at the highest speed: under 2 ms a frame of the main thread.
#include <benchmark/benchmark.h>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/battle/BattleScene.h"
#include "engine/render/Renderer.h"

using namespace game;

namespace {

constexpr float frameTime = 1.0f / 48;
constexpr int largestSample = 7, framesOfBattle = 1000;

void replayFrame(benchmark::State& bench) {
    LocalController::shared();
    CCLoadSprite::loadCommonResource();
    CCLoadSprite::loadResourceBySceneId(SCENE_ID_BATTLE, nullptr);
    BattleManager::shared()->parseBattleReport(rowOf({{"report", BattleManager::sampleReport(largestSample)}}));
    data()->battleSpeed = 1.0f / 3;
    Scene* stage = Scene::create();
    BattleScene* battle = BattleScene::create();
    stage->addChild(battle);
    Director::getInstance()->getRenderer()->setSubmitting(false);
    Director::getInstance()->runWithScene(stage);
    int frame = 0;
    for (auto _ : bench) {
        if (++frame % framesOfBattle == 0) battle->replay();
        Director::getInstance()->mainLoop(frameTime);
    }
}
BENCHMARK(replayFrame)->Unit(benchmark::kMillisecond)->Iterations(3 * framesOfBattle);

}

BENCHMARK_MAIN();
