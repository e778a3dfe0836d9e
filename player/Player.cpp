#include "player/Player.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <string_view>

#include "Classes/app/AppDelegate.h"
#include "Classes/app/ViewTable.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "engine/device/Log.h"
#include "engine/device/Window.h"
#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"
#include "engine/run/Application.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "engine/touch/Touch.h"
#include "player/DesktopShell.h"

using engine::Director;

namespace {
constexpr float stepForPictures = 1.0f / 48;
constexpr int tapPause = 24, tapLength = 3;
// A picture has settled when most of it stays the same for so many frames: flags and rain may go on, a camera may not.
// Longer than the main HUD takes to slide in, which moves too little of the picture to be noticed.
constexpr int stillEnough = 24, settledAtLatest = 480;
// For a picture the frames run as fast as they can, the servers do not.
constexpr Uint32 longestStart = 60000;

/// As large as the screen allows, in whole multiples of the wish where there is room for more.
void fitToScreen(int& width, int& height) {
    SDL_Rect screen;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || SDL_GetDisplayUsableBounds(0, &screen) != 0) return;
    double room = 0.92 * std::min(static_cast<double>(screen.w) / width, static_cast<double>(screen.h) / height);
    double scale = room < 1 ? room : std::floor(room);
    width = static_cast<int>(width * scale);
    height = static_cast<int>(height * scale);
}
}

Player::Player(const Options& options) : m_options(options) {}

Player::~Player() = default;

int Player::run() {
    if (!openWindow()) return 1;
    Director& director = *Director::getInstance();
    director.setFrameSize(static_cast<float>(m_window->getPixelsWide()), static_cast<float>(m_window->getPixelsHigh()));
    installDesktopShell();
    m_game = std::make_unique<game::AppDelegate>();
    if (!m_game->applicationDidFinishLaunching()) return 1;
    m_game->applicationBecameActive();

    bool saved = false;
    m_start = SDL_GetTicks();
    while (!director.isEnded() && !saved) {
        SDL_Event event;
        while (SDL_PollEvent(&event)) handle(event);
        if (m_inBackground) {
            SDL_WaitEventTimeout(nullptr, 200);
            continue;
        }
        frame(m_options.shot.empty() ? m_rhythm.wait() : stepForPictures);
        if (!m_options.shot.empty()) {
            m_failed = m_failed || (isSettled() && !(saved = savePicture()));
            if (m_failed) break;
        }
        m_window->swap();
    }
    director.purge();
    return m_failed ? 1 : 0;
}

bool Player::openWindow() {
    bool hidden = !m_options.shot.empty();
    if (hidden) SDL_setenv("SDL_AUDIODRIVER", "dummy", 0);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_APP_NAME, "Walled City");
    int width = m_options.width, height = m_options.height;
    if (!hidden && !m_options.sizeGiven) fitToScreen(width, height);
    m_window = engine::Window::open("Walled City", width, height, hidden);
    m_aspect = static_cast<double>(width) / height;
    const char* driver = SDL_GetCurrentVideoDriver();
    if (m_window && !hidden && driver && std::string_view(driver) == "offscreen" && !SDL_getenv("SDL_VIDEODRIVER")) {
        engine::log::error("No display to open a window on; --shot FILE.png needs none");
        return false;
    }
    return m_window != nullptr;
}

void Player::handle(const SDL_Event& event) {
    if (event.type == SDL_QUIT) Director::getInstance()->end();
    if (event.type != SDL_WINDOWEVENT) {
        m_input.handle(event);
        return;
    }
    bool minimised = event.window.event == SDL_WINDOWEVENT_MINIMIZED, back = event.window.event == SDL_WINDOWEVENT_RESTORED;
    if (minimised && !m_inBackground) m_game->applicationDidEnterBackground();
    if (back && m_inBackground) m_game->applicationWillEnterForeground();
    if (minimised || back) m_inBackground = minimised;
    if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
        // Screens are laid out once for the height of the window in points, so the shape stays as it was at the start.
        int width = event.window.data1, height = event.window.data2;
        int fitting = std::min(width, static_cast<int>(std::lround(height * m_aspect)));
        if (std::abs(width - fitting) > 1 || std::abs(height - fitting / m_aspect) > 1) {
            SDL_RestoreWindow(m_window->getHandle());
            SDL_SetWindowSize(m_window->getHandle(), fitting, static_cast<int>(std::lround(fitting / m_aspect)));
        }
        Director::getInstance()->setFrameSize(static_cast<float>(m_window->getPixelsWide()), static_cast<float>(m_window->getPixelsHigh()));
    }
}

void Player::frame(float seconds) {
    m_input.update();
    if (m_frame >= 0) {
        tap();
        ++m_frame;
    } else {
        openScreen();
    }
    Director::getInstance()->mainLoop(seconds);
}

bool Player::isInCity() const {
    const game::ImperialScene* city = game::ImperialScene::current();
    return city && city->isBuilt();
}

void Player::openScreen() {
    if (!m_options.atOnce && !isInCity()) {
        m_failed = !m_options.shot.empty() && SDL_GetTicks() - m_start > longestStart;
        if (m_failed) engine::log::error("The city did not open");
        return;
    }
    m_frame = 0;
    if (m_options.screen.empty()) return;
    m_failed = !game::ViewTable::open(m_options.screen);
    if (m_failed) engine::log::error("%s cannot open now", m_options.screen.c_str());
}

void Player::tap() {
    int due = 0;
    for (std::size_t i = 0; i < m_options.taps.size(); ++i) {
        const Options::Tap& tap = m_options.taps[i];
        due = tap.frame >= 0 ? tap.frame : due + tapPause;
        engine::TouchDispatcher& touches = *Director::getInstance()->getTouchDispatcher();
        std::pair<int, engine::Point> finger{static_cast<int>(i), Director::getInstance()->fromSurface(tap.x, tap.y)};
        if (m_frame == due) touches.touchesBegan({finger});
        if (m_frame == due + tapLength) touches.touchesEnded({finger});
    }
}

bool Player::isSettled() {
    if (m_frame < 0) return false;
    if (m_options.frames > 0) return m_frame >= m_options.frames;
    int due = 0;
    for (const Options::Tap& tap : m_options.taps) due = tap.frame >= 0 ? tap.frame : due + tapPause;
    if (!m_options.taps.empty() && m_frame <= due + tapLength) return false;
    m_stillFrames = isMoving() ? 0 : m_stillFrames + 1;
    return m_stillFrames >= stillEnough || m_frame >= due + settledAtLatest;
}

bool Player::isMoving() {
    int width = 0, height = 0;
    auto pixels = Director::getInstance()->getRenderer()->readPixels(width, height);
    std::size_t samples = 0, changed = 0;
    if (pixels.size() == m_picture.size()) {
        for (std::size_t i = 0; i < pixels.size(); i += 4 * 97, ++samples) changed += std::abs(pixels[i] - m_picture[i]) > 8;
    }
    m_picture = std::move(pixels);
    return changed * 10 >= samples;
}

bool Player::savePicture() {
    int width = 0, height = 0;
    auto pixels = Director::getInstance()->getRenderer()->readPixels(width, height);
    engine::Image* image = width > 0 ? engine::Image::createWithPixels(width, height, std::move(pixels)) : nullptr;
    if (image && image->saveToFile(m_options.shot)) return true;
    engine::log::error("cannot save %s", m_options.shot.c_str());
    return false;
}
