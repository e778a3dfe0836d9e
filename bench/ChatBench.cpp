// Measures the open chat window with 500 lines, while ten more arrive each second. Budget: 1 ms per frame, 5 ms for the slowest.

#include <benchmark/benchmark.h>

#include <chrono>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/view/popup/chat/ChatView.h"
#include "bench/bareStage.h"

using namespace game;

namespace {

constexpr float frameTime = 1.0f / 50;
// At 50 frames per second, a line every 5 frames makes ten lines per second.
constexpr int heldLines = 500, framesBetweenLines = 5;

void receiveLine(int number) {
    std::string words = "Line " + std::to_string(number);
    for (int i = 0; i < number % 7; ++i) words += " and a few more words";
    ChatController::getInstance()->receiveChat(
        rowOf({{"senderUid", number % 20}, {"name", "Lord " + std::to_string(number % 20)}, {"msg", words}, {"time", number * 60}}));
}

void busyChannel(benchmark::State& bench) {
    bareStage<SceneContainer>();
    Director* director = Director::getInstance();
    int lines = 0, frames = 0;
    while (lines < heldLines) receiveLine(lines++);
    PopupViewController::getInstance()->addPopupInView(ChatView::create(ChatInfo::Country));
    director->mainLoop(frameTime);

    double slowest = 0;
    for (auto _ : bench) {
        const auto start = std::chrono::steady_clock::now();
        // Receiving a line is part of the measured frame, so its cost shows up in `slowest`. The
        // numbers continue after the first 500 lines, so no line is sent twice.
        if (++frames % framesBetweenLines == 0) receiveLine(lines++);
        director->mainLoop(frameTime);
        slowest = std::max(slowest, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    bench.counters["slowest_ms"] = slowest;
}
// The fixed count makes runs comparable, because the chat grows while it is measured: 500 frames
// bring 500 / 5 = 100 more lines.
BENCHMARK(busyChannel)->Iterations(500)->Unit(benchmark::kMillisecond);

}
