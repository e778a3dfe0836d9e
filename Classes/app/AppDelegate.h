#pragma once

#include "engine/run/Application.h"

namespace game {

/// Starts the game on the engine, and follows it to the background and back.
class AppDelegate : public engine::Application {
public:
    ~AppDelegate() override;
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
};

}
