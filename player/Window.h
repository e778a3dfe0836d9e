#pragma once

#include <memory>
#include <string>

struct SDL_Window;

/// A surface with an OpenGL ES 2 context that is current on the opening thread: a window, or hidden for tests and pictures.
class Window {
public:
    /// Null, with one error line, where there is no screen or no such context.
    static std::unique_ptr<Window> open(const std::string& title, int width, int height, bool hidden = false);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// Shows what was drawn; waits for the screen where it has a rhythm.
    void swap();
    /// The surface in pixels, which may be more than the window's own units.
    int getPixelsWide() const;
    int getPixelsHigh() const;
    SDL_Window* getHandle() const { return m_window; }

private:
    Window(SDL_Window* window, void* context) : m_window(window), m_context(context) {}
    SDL_Window* m_window;
    void* m_context;
};
