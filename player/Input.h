#pragma once

#include <SDL_events.h>

#include <vector>

#include "engine/base/Geometry.h"

/// Turns what a desktop has into what a phone has: the mouse into a finger, the wheel into two, Escape into the back key.
class Input {
public:
    Input();
    void handle(const SDL_Event& event);
    /// Once a frame: lifts the fingers of a pinch that has stopped, opens and closes the keyboard.
    void update();

private:
    void pinch(float steps, engine::Point centre);
    void endPinch();
    std::vector<std::pair<int, engine::Point>> pinchFingers() const;
    void type(const SDL_Event& event);

    bool m_mouseDown = false;
    engine::Point m_pinchCentre;
    float m_pinchReach = 0;  // 0: no pinch
    Uint32 m_pinchTime = 0;
};
