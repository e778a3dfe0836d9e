// 10,000 sprites of one sheet, each moved by an action in every frame: what the main thread does, without the driver.
#include <benchmark/benchmark.h>

#include "engine/action/Actions.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"

using namespace engine;

namespace {

constexpr float frameTime = 1.0f / 48;

void fill(Scene* scene, int count) {
    Texture* sheet = Texture::createWithImage(Image::createWithPixels(512, 512, std::vector<std::uint8_t>(512 * 512 * 4, 255)));
    for (int i = 0; i < count; ++i) {
        SpriteFrame* frame = SpriteFrame::create(sheet, Rect(static_cast<float>(i % 16 * 32), static_cast<float>(i / 16 % 16 * 32), 32, 32));
        auto* sprite = Sprite::createWithSpriteFrame(frame);
        sprite->setPosition(static_cast<float>(i % 100 * 6), static_cast<float>(i / 100 * 8));
        sprite->runAction(RepeatForever::create(MoveBy::create(1000, Point(20, 20))));
        scene->addChild(sprite);
    }
}

void movingSprites(benchmark::State& state) {
    Director* director = Director::getInstance();
    director->purge();
    director->getRenderer()->setSubmitting(false);
    director->runWithScene(Scene::create());
    fill(director->getRunningScene(), static_cast<int>(state.range(0)));
    director->mainLoop(frameTime);
    for (auto _ : state) director->mainLoop(frameTime);
    const Renderer::Statistics statistics = director->getRenderer()->statistics();
    state.counters["calls"] = statistics.drawCalls;
    state.counters["quads"] = statistics.quads;
    director->purge();
}
BENCHMARK(movingSprites)->Arg(10000)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
