#pragma once

#include <time.h>

#include <cstdlib>
#include <filesystem>

#include "Classes/app/AppDelegate.h"
#include "Classes/app/Settings.h"
#include "Classes/engine.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "engine/render/Renderer.h"
#include "engine/run/Rhythm.h"
#include "player/Window.h"
#include "server/LocalServers.h"

/// The whole game with local servers, for benchmarks. It skips the opening story, and its frames call OpenGL only in `draw`. A process can
/// contain only one instance.
class RunningGame {
public:
    ~RunningGame() {
        engine::Director::getInstance()->purge();
        std::filesystem::remove_all(m_folder);
    }

    /// Returns the processor time of the calling thread, in seconds.
    static double workSeconds() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
    }

    /// Creates the game's folder and a window, and starts the servers. Returns false if one of them fails.
    bool prepare() {
        if (!mkdtemp(m_folder.data())) return false;
        setenv("XDG_DATA_HOME", m_folder.c_str(), 1);
        engine::UserDefaults::sharedUserDefault()->setBoolForKey("played_open_view", true);
        m_window = Window::open("", 640, 852, true);
        if (!m_window || !m_servers.start()) return false;
        m_servers.serveNamedCommands();
        game::Settings::set("web", m_servers.web().address());
        game::Settings::set("token", m_servers.token());
        engine::Director::getInstance()->setFrameSize(640, 852);
        engine::Director::getInstance()->getRenderer()->setSubmitting(false);
        engine::Director::getInstance()->getRenderer()->setPatient(true);
        return true;
    }

    /// Starts the game and runs frames until the city is ready. Returns false if that takes more than 960 frames.
    bool launch() {
        m_game = std::make_unique<game::AppDelegate>();
        m_game->applicationDidFinishLaunching();
        const auto isOpen = [] { return game::ImperialScene::current() && game::ImperialScene::current()->isBuilt(); };
        for (int count = 0; count < 48 * 20 && !isOpen(); ++count) frame();
        return isOpen();
    }

    /// Waits until the next frame is due, and runs it. Returns the main thread's processor time for it, in seconds.
    double frame() { return frameOf(m_rhythm.wait()); }

    /// Runs a frame that lasts `seconds` for the game, without waiting. Returns the main thread's processor time for it, in seconds.
    double frameOf(float seconds) {
        const double before = workSeconds();
        engine::Director::getInstance()->mainLoop(seconds);
        return workSeconds() - before;
    }

    /// Runs one frame with OpenGL, so that images are uploaded as in the real game.
    void draw() {
        engine::Renderer* renderer = engine::Director::getInstance()->getRenderer();
        renderer->setSubmitting(true);
        frameOf(0);
        m_window->swap();
        renderer->setSubmitting(false);
    }

private:
    std::string m_folder = std::filesystem::temp_directory_path() / "game-bench-XXXXXX";
    server::LocalServers m_servers;
    std::unique_ptr<Window> m_window;
    std::unique_ptr<game::AppDelegate> m_game;
    engine::Rhythm m_rhythm;
};
