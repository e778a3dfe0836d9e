#pragma once

#include <string>

#include "engine/base/Object.h"

namespace engine {

/// Base class of the game's application object, with its handlers for launch, background and foreground.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* getInstance();

    /// Called once, when the drawing surface exists. Returns false if the game cannot start.
    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;
    virtual void applicationBecameActive() {}

    /// Returns the language of the texts, such as "ja". Text rendering needs it, because East Asian languages draw the same characters
    /// differently.
    static std::string getCurrentLanguage();
    static void setCurrentLanguage(const std::string& code);
};

}
