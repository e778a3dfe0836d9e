#pragma once

#include <string>

#include "engine/base/Object.h"

namespace engine {

/// The game's delegate: the engine tells it of launch, background and foreground.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* getInstance();

    /// Called once, when the drawing surface stands. False ends the start.
    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;
    virtual void applicationBecameActive() {}

    /// The language of the texts, such as "ja": the scripts of East Asia share characters, but not their forms.
    static std::string getCurrentLanguage();
    static void setCurrentLanguage(const std::string& code);
};

}
