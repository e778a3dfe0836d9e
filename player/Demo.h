#pragma once

#include "engine/run/Application.h"

/// Shows that the engine runs, until the game itself can start.
class Demo : public engine::Application {
public:
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
};
