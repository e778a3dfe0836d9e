#include "player/Window.h"

#include <GLES2/gl2.h>
#include <SDL2/SDL.h>
#include <malloc.h>

#include <cstring>

#include "engine/device/Log.h"

namespace log = engine::log;

namespace {
/// Makes the allocator keep blocks from 256 KB on apart from its heap. Otherwise, the memory of deleted images would not return to the
/// system.
void keepLargeBlocksApart() {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
#endif
}
}

std::unique_ptr<Window> Window::open(const std::string& title, int width, int height, bool hidden) {
    keepLargeBlocksApart();
    if (hidden) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        log::error("Cannot open the display: %s", SDL_GetError());
        return nullptr;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    const Uint32 flags = SDL_WINDOW_OPENGL | (hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    SDL_Window* window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) {
        log::error("Cannot create an OpenGL ES 2 context: %s", SDL_GetError());
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    SDL_GL_SetSwapInterval(hidden ? 0 : 1);
    return std::unique_ptr<Window>(new Window(window, context));
}

Window::~Window() {
    SDL_GL_DeleteContext(m_context);
    SDL_DestroyWindow(m_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::swap() {
    SDL_GL_SwapWindow(m_window);
    // Without a display, `SDL_GL_SwapWindow` does not wait for the drawing, and unfinished frames would fill the memory.
    if (std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0) glFinish();
}

int Window::getPixelsWide() const {
    int width = 0;
    SDL_GL_GetDrawableSize(m_window, &width, nullptr);
    return width;
}

int Window::getPixelsHigh() const {
    int height = 0;
    SDL_GL_GetDrawableSize(m_window, nullptr, &height);
    return height;
}
