#include "player/Input.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "engine/control/ScrollView.h"
#include "engine/control/TextInput.h"
#include "engine/run/Director.h"
#include "engine/run/Keypad.h"
#include "engine/touch/Touch.h"

using engine::Director;
using engine::Point;
using engine::ScrollView;
using engine::TextInput;

namespace {
constexpr int firstPinchFinger = 1000;
// In points, from the mouse to each finger. The game takes fingers that begin at one place as 1 point apart.
constexpr float pinchStart = 0.5f, pinchMost = 1.5f, pinchLeast = 0.1f;
constexpr Uint32 pinchPause = 200;

engine::TouchDispatcher& touches() { return *Director::getInstance()->getTouchDispatcher(); }

/// Converts a position in SDL's window units to points.
Point toPoints(Uint32 windowId, float x, float y) {
    SDL_Window* window = SDL_GetWindowFromID(windowId);
    int width = 1, pixels = 1;
    SDL_GetWindowSize(window, &width, nullptr);
    SDL_GL_GetDrawableSize(window, &pixels, nullptr);
    float scale = static_cast<float>(pixels) / static_cast<float>(width);
    return Director::getInstance()->fromSurface(x * scale, y * scale);
}

Point toPoints(const SDL_TouchFingerEvent& finger) {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(SDL_GL_GetCurrentWindow(), &width, &height);
    return Director::getInstance()->fromSurface(finger.x * static_cast<float>(width), finger.y * static_cast<float>(height));
}

/// Begins a touch, except on the black margin, where the game may have invisible buttons.
void beginTouch(int finger, Point place) {
    if (engine::Rect({}, Director::getInstance()->getWinSize()).containsPoint(place)) touches().touchesBegan({{finger, place}});
}

/// Returns the list at this place that can scroll up or down, or null. In nested lists, the inner one has precedence.
ScrollView* findList(engine::Node* node, Point place) {
    if (!node->isVisible() || node->clipsAway(place)) return nullptr;
    const std::vector<engine::Node*>& children = node->getChildren();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (ScrollView* list = findList(*child, place)) return list;
    auto* list = dynamic_cast<ScrollView*>(node);
    if (!list || !list->isTouchEnabled() || !list->getViewRect().containsPoint(place)) return nullptr;
    return list->getDirection() != engine::ScrollDirection::Horizontal && list->minContainerOffset().y < 0 ? list : nullptr;
}

/// Sends what is being typed. Returns false if the text field has no send button.
bool sendTyped() {
    const auto* keyboard = dynamic_cast<engine::Node*>(TextInput::shared()->getAttached());
    const auto* field = keyboard ? dynamic_cast<game::InputFieldMultiLine*>(keyboard->getParent()) : nullptr;
    return field && field->pressSendButton();
}
}

Input::Input() { TextInput::shared()->setOnScreen(false); }

void Input::handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button != SDL_BUTTON_LEFT || event.button.which == SDL_TOUCH_MOUSEID) break;
            // A click right after the wheel must not count as a third finger of the pinch.
            if (m_pinchReach > 0) endPinch();
            m_mouseDown = true;
            beginTouch(0, toPoints(event.button.windowID, event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if (m_mouseDown) touches().touchesMoved({{0, toPoints(event.motion.windowID, event.motion.x, event.motion.y)}});
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT || !m_mouseDown) break;
            m_mouseDown = false;
            touches().touchesEnded({{0, toPoints(event.button.windowID, event.button.x, event.button.y)}});
            break;
        case SDL_MOUSEWHEEL:
            if (!m_mouseDown) turnWheel(event.wheel.preciseY, toPoints(event.wheel.windowID, event.wheel.mouseX, event.wheel.mouseY));
            break;
        case SDL_FINGERDOWN: beginTouch(static_cast<int>(event.tfinger.fingerId) + 1, toPoints(event.tfinger)); break;
        case SDL_FINGERMOTION: touches().touchesMoved({{static_cast<int>(event.tfinger.fingerId) + 1, toPoints(event.tfinger)}}); break;
        case SDL_FINGERUP: touches().touchesEnded({{static_cast<int>(event.tfinger.fingerId) + 1, toPoints(event.tfinger)}}); break;
        case SDL_TEXTINPUT:
        case SDL_KEYDOWN: type(event); break;
        default: break;
    }
}

void Input::update() {
    if (m_pinchReach > 0 && SDL_GetTicks() - m_pinchTime > pinchPause) endPinch();
    bool wanted = TextInput::shared()->getAttached() != nullptr;
    if (wanted && !SDL_IsTextInputActive()) SDL_StartTextInput();
    if (!wanted && SDL_IsTextInputActive()) SDL_StopTextInput();
}

void Input::turnWheel(float steps, Point place) {
    constexpr float pointsPerStep = 80;
    game::PopupBaseView* view = game::popups()->getCurrentPopupView();
    if (!view) return pinch(steps, place);
    // Do not simulate a drag: it could move a slider or open a text field. The rows that the tutorial highlights must stay in their places.
    ScrollView* list = game::guide()->isInTutorial() ? nullptr : findList(view, place);
    if (!list) return;
    const Point offset = list->getContentOffset();
    list->setContentOffset({offset.x, std::clamp(offset.y - steps * pointsPerStep, list->minContainerOffset().y, 0.0f)});
}

void Input::pinch(float steps, Point centre) {
    bool far = centre.distance(m_pinchCentre) > 20;
    float reach = m_pinchReach * std::pow(1.1f, steps);
    // The pinch has reached its limits or moved elsewhere: end it and start a new one, as a hand would.
    if (m_pinchReach > 0 && (far || reach > pinchMost || reach < pinchLeast)) endPinch();
    if (m_pinchReach == 0) {
        m_pinchCentre = centre;
        m_pinchReach = pinchStart;
        // Both fingers begin at one place, so that no button below receives only one of them: the other one would tap the map.
        touches().touchesBegan({{firstPinchFinger, centre}, {firstPinchFinger + 1, centre}});
    }
    m_pinchReach *= std::pow(1.1f, steps);
    m_pinchTime = SDL_GetTicks();
    touches().touchesMoved(pinchFingers());
}

/// Cancels the touches instead of ending them, so that no button below counts as pressed.
void Input::endPinch() {
    touches().touchesCancelled(pinchFingers());
    m_pinchReach = 0;
}

std::vector<std::pair<int, Point>> Input::pinchFingers() const {
    return {{firstPinchFinger, m_pinchCentre - Point(m_pinchReach, 0)}, {firstPinchFinger + 1, m_pinchCentre + Point(m_pinchReach, 0)}};
}

void Input::type(const SDL_Event& event) {
    TextInput& input = *TextInput::shared();
    if (event.type == SDL_TEXTINPUT) {
        input.insertText(event.text.text);
        return;
    }
    switch (event.key.keysym.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            if (!event.key.repeat) Director::getInstance()->getKeypadDispatcher()->dispatchBack();
            break;
        case SDLK_MENU:
            if (!event.key.repeat) Director::getInstance()->getKeypadDispatcher()->dispatchMenu();
            break;
        case SDLK_BACKSPACE: input.deleteBackward(); break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            if ((event.key.keysym.mod & KMOD_SHIFT) || !sendTyped()) input.insertText("\n");
            break;
        case SDLK_v:
            if (event.key.keysym.mod & KMOD_CTRL) {
                char* text = SDL_GetClipboardText();
                if (text && *text) input.insertText(text);
                SDL_free(text);
            }
            break;
        default: break;
    }
}
