#include "player/Player.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <string_view>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/AppDelegate.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "engine/base/classOf.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/device/UserDefaults.h"
#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"
#include "engine/run/Application.h"
#include "engine/run/Director.h"
#include "engine/run/Errands.h"
#include "engine/scene/Scene.h"
#include "engine/touch/Touch.h"
#include "player/DesktopShell.h"
#include "player/TestStore.h"
#include "player/Window.h"
#include "player/samples/ViewPrecondition.h"

using engine::Director;

namespace {
constexpr float stepForPictures = 1.0f / 48;
constexpr int tapPause = 24, tapLength = 3;
// A screen counts as settled when most of it looks the same in several successive checks: flags and rain may go on, a camera
// movement may not. Together, these checks take longer than the main HUD's slide-in, which changes too few pixels to be noticed.
constexpr int framesBetweenLooks = 12, stillEnough = 2, settledAtLatest = 480;
// In milliseconds. `longestStart` limits the wait for a screen to open. `pauseForServers` precedes each frame that is not drawn,
// because the servers need real time to answer.
constexpr Uint32 longestStart = 60000, pauseForServers = 2;

/// Scales the window to fit the display: up by a whole factor, or down as far as needed.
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
    fitPicture();
    installDesktopShell();
    installTestStore();
    m_game = std::make_unique<game::AppDelegate>();
    if (!m_game->applicationDidFinishLaunching()) return 1;
    m_game->applicationBecameActive();

    director.getRenderer()->setPatient(!m_options.shot.empty());
    m_start = SDL_GetTicks();
    while (!director.isEnded()) {
        SDL_Event event;
        while (SDL_PollEvent(&event)) handle(event);
        if (m_inBackground) {
            SDL_WaitEventTimeout(nullptr, 200);
            continue;
        }
        if (!m_options.shot.empty()) {
            if (frameForPicture()) continue;
            break;
        }
        frame(m_rhythm.wait());
        m_window->swap();
    }
    director.purge();
    // Write the settings to disk only now: pages store drafts of unsent texts there when they close.
    engine::UserDefaults::sharedUserDefault()->flush();
    return m_failed ? 1 : 0;
}

bool Player::openWindow() {
    bool hidden = !m_options.shot.empty();
    if (hidden) SDL_setenv("SDL_AUDIODRIVER", "dummy", 0);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_APP_NAME, "Walled City");
    // Desktops group windows by this name. By default, it is the name of the executable.
    SDL_setenv("SDL_VIDEO_X11_WMCLASS", "walled-city", 0);
    if (!hidden && !m_options.sizeGiven) fitToScreen(m_options.width, m_options.height);
    m_window = Window::open("Walled City", m_options.width, m_options.height, hidden);
    if (m_window && !hidden) {
        SDL_SetWindowMinimumSize(m_window->getHandle(), 240, 320);
        SDL_Surface* icon = IMG_Load(engine::Files::shared()->fullPathForFilename("Loading/Icon.png").c_str());
        SDL_SetWindowIcon(m_window->getHandle(), icon);
        SDL_FreeSurface(icon);
    }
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
    // Save unsent texts when the player turns to another window: a log-off or a closed terminal then ends the game without a warning.
    if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
        game::post("draft.keep");
        engine::UserDefaults::sharedUserDefault()->flush();
    }
    if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) fitPicture();
}

void Player::fitPicture() {
    const engine::Size window(static_cast<float>(m_window->getPixelsWide()), static_cast<float>(m_window->getPixelsHigh()));
    const engine::Size start(static_cast<float>(m_options.width), static_cast<float>(m_options.height));
    const float scale = std::min(window.width / start.width, window.height / start.height);
    // Texts are sharp only on whole pixels. Never round the height up: the city would show above the main screen's upper edge.
    const float width = std::round(start.width * scale), height = std::min(window.height, std::floor(width * start.height / start.width));
    Director::getInstance()->setFrameSize(width, height,
                                          {std::floor((window.width - width) / 2), std::floor((window.height - height) / 2)});
}

bool Player::frameForPicture() {
    // Drawing takes most of a frame's time, so only frames that are checked or saved are drawn.
    const int next = m_frame + 1;
    const bool isLookedAt = m_frame >= 0 && (m_options.frames > 0 ? next >= m_options.frames : next % framesBetweenLooks == 0);
    Director::getInstance()->setDrawingEnabled(isLookedAt);
    if (!isLookedAt) SDL_Delay(pauseForServers);
    frame(stepForPictures);
    if (std::exchange(m_isSkipped, false)) return m_hasCity && turnToNextScreen();
    if (!isLookedAt || !isSettled()) return true;
    if (!savePicture()) m_failed = true;
    return turnToNextScreen();
}

bool Player::turnToNextScreen() {
    if (++m_screen >= m_options.screens.size()) return false;
    game::PopupViewController::getInstance()->removeAllPopupView();
    if (m_view) m_view->removeFromParent();
    m_start = SDL_GetTicks();
    m_frame = -1;
    m_stillLooks = 0;
    m_picture.clear();
    return true;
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
    if (m_options.namesViews) nameView();
}

void Player::nameView() {
    const engine::Node* top = game::PopupViewController::getInstance()->getCurrentPopupView();
    if (top && top != m_named) engine::log::info("%s", engine::classOf(*top).c_str());
    m_named = top;
}

bool Player::isInCity() const {
    const game::ImperialScene* city = game::ImperialScene::current();
    return city && city->isBuilt();
}

void Player::openScreen() {
    const auto* entry = m_options.screens.empty() ? nullptr : game::ViewTable::find(m_options.screens[m_screen]);
    // Wait for the city: a screen needs the player's state, and changing the scene earlier would interrupt the log-in.
    m_hasCity = m_hasCity || (m_options.atOnce && !entry) || isInCity();
    if (!m_hasCity || (entry && !(game::ViewTable::goToScene(entry->sceneId) && game::ViewPrecondition::reach(entry->name)))) {
        if (m_options.shot.empty() || SDL_GetTicks() - m_start < longestStart) return;
        engine::log::error("The scene did not open");
        m_failed = m_isSkipped = true;
        return;
    }
    m_frame = 0;
    if (!entry) return;
    engine::Node* view = game::ViewTable::open(entry->name);
    m_view = entry->isScene ? nullptr : view;
    if (view) return;
    engine::log::error("%s cannot open now", entry->name.c_str());
    m_failed = m_isSkipped = true;
}

void Player::tap() {
    int due = 0;
    for (std::size_t i = 0; i < m_options.taps.size(); ++i) {
        const Options::Tap& tap = m_options.taps[i];
        const int before = due;
        due = tap.frame >= 0 ? tap.frame : due + tapPause;
        // A screenshot run is faster than real time, so the clock cannot tell whether two taps are a double tap. The number
        // of frames between them decides instead.
        if (m_frame == due && !m_options.shot.empty()) {
            constexpr double unlimited = 1e6;
            const bool isDouble = static_cast<float>(due - before) * stepForPictures < game::DoubleTapGuard::usualSeconds;
            game::DoubleTapGuard::seconds = isDouble ? unlimited : 0;
        }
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
    // Also wait for images that are still being loaded: a missing portrait changes too few pixels to count as movement.
    m_stillLooks = isMoving() || !engine::errands::areOver() ? 0 : m_stillLooks + 1;
    return m_stillLooks >= stillEnough || m_frame >= due + settledAtLatest;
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
    std::filesystem::path file = m_options.shot;
    std::error_code ignored;
    if (m_options.screens.size() > 1) std::filesystem::create_directories(file, ignored);
    if (std::filesystem::is_directory(file)) file /= (m_options.screens.empty() ? "city" : m_options.screens[m_screen]) + ".png";
    if (image && image->saveToFile(file)) return true;
    engine::log::error("cannot save %s", file.c_str());
    return false;
}
