// Measures the main thread's time per frame, without the graphics driver: for 10,000 sprites of one sheet that move by actions, for panels,
// and for fires of 50 particles.
#include <benchmark/benchmark.h>

#include "engine/action/Actions.h"
#include "engine/effect/Particles.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/scene/NineSlice.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"

using namespace engine;

namespace {

// Times Director frames for scenes full of one kind of node. The three benchmarks differ in the
// function they pass to measure, which sets up a new scene, calls that function once per node with
// a shared texture and a number, and places the results on a grid. The renderer's counters are
// read before the final purge.
constexpr float frameTime = 1.0f / 48;

Texture* sheet() { return Texture::createWithImage(Image::createWithPixels(512, 512, std::vector<std::uint8_t>(512 * 512 * 4, 255))); }

SpriteFrame* frame(Texture* sheet, int number) {
    // The sheet has 16 × 16 cells of 32 pixels, and numbers from 256 on start again at the first:
    // 17 gives (32, 32), 256 gives (0, 0).
    return SpriteFrame::create(sheet, Rect(static_cast<float>(number % 16 * 32), static_cast<float>(number / 16 % 16 * 32), 32, 32));
}

// Rows of 100 nodes, 8 points apart: 250 gives (300, 16). The division comes before the
// multiplication, so it rounds down to a whole row.
Point place(int number) { return {static_cast<float>(number % 100 * 6), static_cast<float>(number / 100 * 8 % 800)}; }

/// Measures frames of a scene with nodes that `make` creates. The benchmark's argument is their number.
void measure(benchmark::State& state, const std::function<Node*(Texture*, int number)>& make) {
    Director* director = Director::getInstance();
    director->purge();
    director->getRenderer()->setSubmitting(false);
    director->runWithScene(Scene::create());
    const Ref<Texture> texture = sheet();
    for (int i = 0; i < state.range(0); ++i) {
        Node* node = make(texture, i);
        node->setPosition(place(i));
        director->getRunningScene()->addChild(node);
    }
    // One second of scene time passes untimed, so that the work of the first frames stays out of
    // the result.
    for (int i = 0; i < 48; ++i) director->mainLoop(frameTime);
    for (auto _ : state) director->mainLoop(frameTime);
    const Renderer::Statistics statistics = director->getRenderer()->statistics();
    state.counters["calls"] = statistics.drawCalls;
    state.counters["quads"] = statistics.quads;
    director->purge();
}

void movingSprites(benchmark::State& state) {
    measure(state, [](Texture* texture, int number) {
        auto* sprite = Sprite::createWithSpriteFrame(frame(texture, number));
        // The movement is tiny, 20 points in 1000 seconds, but the action runs in each frame, and
        // the repetition keeps it from ending.
        sprite->runAction(RepeatForever::create(MoveBy::create(1000, Point(20, 20))));
        return sprite;
    });
}
BENCHMARK(movingSprites)->Arg(10000)->Unit(benchmark::kMillisecond);

void panels(benchmark::State& state) {
    measure(state, [](Texture* texture, int number) {
        auto* panel = NineSlice::createWithSpriteFrame(frame(texture, number));
        panel->setContentSize(100, 50);
        return panel;
    });
}
BENCHMARK(panels)->Arg(1000)->Unit(benchmark::kMillisecond);

void fires(benchmark::State& state) {
    measure(state, [](Texture* texture, int) {
        // There is no dictionary with settings, so the texture and the number of particles are set
        // here.
        auto* fire = ParticleSystem::createWithDictionary(nullptr);
        fire->setTexture(texture);
        fire->setTotalParticles(50);
        return fire;
    });
}
BENCHMARK(fires)->Arg(100)->Unit(benchmark::kMillisecond);

}
