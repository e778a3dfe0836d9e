#pragma once

#include <memory>

#include "engine/base/Object.h"
#include "engine/run/Rhythm.h"
#include "player/Input.h"
#include "player/Options.h"

namespace engine {
class Application;
class Node;
}
class Window;

/// Runs the game on the desktop: in a window at normal speed, or without a display to take screenshots.
class Player {
public:
    explicit Player(const Options& options);
    ~Player();
    /// Runs until the game ends or all screenshots are taken. Returns the exit code of the process.
    int run();

private:
    bool openWindow();
    void handle(const SDL_Event& event);
    /// Shows the picture as large as the window permits, with black margins. Its proportions must stay as they are, because screens are
    /// laid out only once.
    void fitPicture();
    void frame(float seconds);
    /// Runs one frame without a display, for screenshots. Returns false when the run is over.
    bool frameForPicture();
    /// Closes the present screen and prepares for the next one to capture; false if there is none.
    bool turnToNextScreen();
    /// Prints the class of the topmost popup when it has opened, or when the one above it has closed.
    void nameView();
    bool isInCity() const;
    /// Opens the requested screen if the game is ready for it. Called each frame until then.
    void openScreen();
    void tap();
    /// Whether the screen can be captured now.
    bool isSettled();
    /// Whether at least a tenth of the picture has changed since the last check.
    bool isMoving();
    bool savePicture();

    Options m_options;
    std::unique_ptr<Window> m_window;
    std::unique_ptr<engine::Application> m_game;
    Input m_input;
    engine::Rhythm m_rhythm;
    std::size_t m_screen = 0;
    engine::Weak<engine::Node> m_view;
    const void* m_named = nullptr;
    unsigned m_start = 0;  // Time at which the wait for the present screen began, in milliseconds.
    bool m_inBackground = false, m_failed = false, m_hasCity = false, m_isSkipped = false;
    int m_frame = -1;  // Frames counted so far, see `Options::frames`; −1 until the count begins.
    int m_stillLooks = 0;
    std::vector<std::uint8_t> m_picture;
};
