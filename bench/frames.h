#pragma once

// Functions for benchmarks that run frames without waiting between them. For the game, each frame lasts 1/48 s.

#include <benchmark/benchmark.h>

#include "engine/control/TableView.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"

inline void runFrame() { engine::Director::getInstance()->mainLoop(1.0f / 48); }

/// Measures frames in which the table scrolls by `step` points. The direction is reversed at each end of the table.
inline void measureScrolling(benchmark::State& bench, engine::TableView* table, float step) {
    for (auto _ : bench) {
        const engine::Point offset = table->getContentOffset() + engine::Point(0, step);
        if (offset.y > 0 || offset.y < table->minContainerOffset().y) step = -step;
        table->setContentOffset(offset);
        runFrame();
    }
}
