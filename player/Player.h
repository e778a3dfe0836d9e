#pragma once

#include <memory>

#include "engine/base/Object.h"
#include "engine/run/Rhythm.h"
#include "player/Input.h"
#include "player/Options.h"
#include "player/WindowShape.h"

namespace engine {
class Application;
class Node;
}
class Window;

/// Runs the game on the desktop: in a window at the director's pace, or without a display for a picture.
class Player {
public:
    explicit Player(const Options& options);
    ~Player();
    /// The process's exit code.
    int run();

private:
    bool openWindow();
    void handle(const SDL_Event& event);
    void keepShape(int width, int height);
    void frame(float seconds);
    /// Without a display. False when the last picture has been taken.
    bool frameForPicture();
    /// False when there is none.
    bool turnToNextScreen();
    /// Of a popup that has come to lie on top.
    void nameView();
    bool isInCity() const;
    /// Once the city is there.
    void openScreen();
    void tap();
    /// Whether the picture is ready to be saved.
    bool isSettled();
    /// Whether more than a tenth of the picture differs from the last frame's.
    bool isMoving();
    bool savePicture();

    Options m_options;
    std::unique_ptr<Window> m_window;
    std::unique_ptr<engine::Application> m_game;
    Input m_input;
    engine::Rhythm m_rhythm;
    WindowShape m_shape;
    std::size_t m_screen = 0;
    engine::Weak<engine::Node> m_view;
    const void* m_named = nullptr;
    unsigned m_start = 0;  // milliseconds
    bool m_inBackground = false, m_failed = false, m_hasCity = false, m_isSkipped = false;
    int m_frame = -1;  // counted from the moment that the city is there
    int m_stillLooks = 0;
    std::vector<std::uint8_t> m_picture;
};
