#pragma once

#include "engine/run/Application.h"

namespace game {

/// The application: starts the game on the engine, pauses it in the background and resumes it.
class AppDelegate : public engine::Application {
public:
    ~AppDelegate() override;
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
};

}
