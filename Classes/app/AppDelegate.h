#pragma once

#include "engine/run/Application.h"

namespace game {

/// The application: starts the game, pauses it while it is in the background, and resumes it afterwards.
class AppDelegate : public engine::Application {
public:
    ~AppDelegate() override;
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
};

}
