#pragma once

#include <memory>
#include <string>

struct SDL_Window;

/// A window with an OpenGL ES 2 context that is current on the opening thread. It can be hidden, for tests and screenshots.
class Window {
public:
    /// Returns null and logs an error if there is no suitable OpenGL context.
    static std::unique_ptr<Window> open(const std::string& title, int width, int height, bool hidden = false);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// Shows the drawn frame. Waits for the display's refresh, if it has one.
    void swap();
    /// Size of the drawing surface in pixels. On displays with high density it is larger than the window's size in SDL's units.
    int getPixelsWide() const;
    int getPixelsHigh() const;
    SDL_Window* getHandle() const { return m_window; }

private:
    Window(SDL_Window* window, void* context) : m_window(window), m_context(context) {}
    SDL_Window* m_window;
    void* m_context;
};
