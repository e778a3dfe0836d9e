/*
 * Measures how long the action manager takes to advance 10,000 running actions by one frame,
 * without drawing.
 */
#include <benchmark/benchmark.h>

#include "engine/action/Actions.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"

namespace {
using namespace engine;

/// 10,000 nodes, each moved by an action of its own every frame.
void movingNodes(benchmark::State& state) {
    Director* director = Director::getInstance();
    director->setDrawingEnabled(false);
    director->runWithScene(Scene::create());
    for (int i = 0; i < 10000; ++i) {
        Node* node = Node::create();
        director->getRunningScene()->addChild(node);
        // Neither kind of action ends during the measurement: one repeats forever, and the other
        // lasts a million seconds. The load therefore stays the same.
        if (i % 2) node->runAction(RepeatForever::create(MoveBy::create(1, {10, 0})));
        else node->runAction(MoveTo::create(1e6f, {1000, 0}));
    }
    // One whole frame runs before the timing starts; the loop below then times the actions alone.
    director->mainLoop(1.0f / 48);
    for (auto _ : state) director->getActionManager()->tick(1.0f / 48);
    director->purge();
}
BENCHMARK(movingNodes)->Unit(benchmark::kMicrosecond)->Repetitions(5)->ReportAggregatesOnly();

}

BENCHMARK_MAIN();
