// Measures a screen with 500 labels: creating them, drawing them for the first time and again, and changing a text. Also measures the
// heights of the lines of a long chat. Excludes the work of the graphics driver.
#include <benchmark/benchmark.h>

#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"

using namespace engine;

namespace {

constexpr int labels = 500;

// Never reset, so a benchmark does not repeat the texts of an earlier one.
int s_number = 0;

/// Returns a different text each time, so that no cache helps.
std::string nextText() { return "Player " + std::to_string(++s_number * 7919) + " attacks"; }

Scene* start() {
    Director* director = Director::getInstance();
    director->purge();
    director->getRenderer()->setSubmitting(false);
    director->setDrawingEnabled(true);
    Scene* scene = Scene::create();
    director->runWithScene(scene);
    // This frame runs before the caller's timed loop, so the work of starting the scene is not
    // measured.
    director->mainLoop(0.02f);
    return scene;
}

// Places the labels one point apart, from y = 0 to 499.
void fill(Scene* scene) {
    for (int i = 0; i < labels; ++i) {
        Label* label = Label::create(nextText(), "", 20);
        label->setPosition(320, static_cast<float>(i));
        scene->addChild(label);
    }
}

void makeLabels(benchmark::State& state) {
    Scene* scene = start();
    for (auto _ : state) {
        fill(scene);
        state.PauseTiming();
        // The labels go before this frame runs, so they are never drawn, and each iteration starts
        // with an empty scene.
        scene->removeAllChildren();
        Director::getInstance()->mainLoop(0.02f);
        state.ResumeTiming();
    }
}
BENCHMARK(makeLabels)->Unit(benchmark::kMillisecond);

void drawLabelsFirst(benchmark::State& state) {
    Scene* scene = start();
    for (auto _ : state) {
        state.PauseTiming();
        // Without this, the scene would grow by 500 labels per iteration. Each timed frame draws
        // labels that are new.
        scene->removeAllChildren();
        fill(scene);
        state.ResumeTiming();
        Director::getInstance()->mainLoop(0.02f);
    }
}
BENCHMARK(drawLabelsFirst)->Unit(benchmark::kMillisecond);

void drawLabelsAgain(benchmark::State& state) {
    // Filled once, outside the loop, so the frames draw the same labels with unchanged texts.
    fill(start());
    for (auto _ : state) Director::getInstance()->mainLoop(0.02f);
}
BENCHMARK(drawLabelsAgain)->Unit(benchmark::kMillisecond);

void countDown(benchmark::State& state) {
    Scene* scene = start();
    Label* label = Label::create("", "", 20);
    scene->addChild(label);
    for (auto _ : state) {
        // The number rises; what matters is that the text changes before each frame.
        label->setString(std::to_string(++s_number));
        Director::getInstance()->mainLoop(0.02f);
    }
}
BENCHMARK(countDown)->Unit(benchmark::kMicrosecond);

void measureRows(benchmark::State& state) {
    std::vector<std::string> rows(10000);
    for (std::string& row : rows) row = nextText() + " our city at 123:456, who can send help?";
    TextStyle style;
    style.dimensions = Size(410, 0);
    // This untimed pass measures each row once, so the timed loop measures only texts that were
    // measured before.
    for (const std::string& row : rows) measureText(row, style);
    for (auto _ : state) {
        for (const std::string& row : rows) benchmark::DoNotOptimize(measureText(row, style));
    }
}
BENCHMARK(measureRows)->Unit(benchmark::kMillisecond);

}
