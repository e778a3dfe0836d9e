#pragma once

#include <SDL_events.h>

#include <vector>

#include "engine/base/Geometry.h"

/// Converts desktop input to that of a phone: the mouse to a touch, the wheel to a pinch with two fingers, and Escape to the back
/// key. In lists, the wheel scrolls.
class Input {
public:
    Input();
    void handle(const SDL_Event& event);
    /// Call once a frame. Ends a pinch after a pause, and turns text input on or off.
    void update();

private:
    /// Zooms the city or the world map. If a page or a dialog covers it, scrolls the list below the mouse instead.
    void turnWheel(float steps, engine::Point place);
    void pinch(float steps, engine::Point centre);
    void endPinch();
    std::vector<std::pair<int, engine::Point>> pinchFingers() const;
    void type(const SDL_Event& event);

    bool m_mouseDown = false;
    engine::Point m_pinchCentre;
    float m_pinchReach = 0;  // Distance from the centre to each finger, in points; 0 without a pinch.
    Uint32 m_pinchTime = 0;
};
