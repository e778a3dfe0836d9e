#include "Classes/view/hud/WindowShapeWatch.h"

#include <cmath>
#include <utility>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"

namespace game {

WindowShapeWatch* WindowShapeWatch::create() { return initialised(new WindowShapeWatch); }

void WindowShapeWatch::onEnter() {
    Node::onEnter();
    schedule(&WindowShapeWatch::check, 1);
}

void WindowShapeWatch::check(float) {
    // Ignore smaller changes: a resized desktop window cannot keep the picture's proportions exactly, since its size is in whole pixels.
    constexpr float leastChange = 0.01f;
    const float height = windowSize().height, change = std::abs(height - m_height);
    // React only if the height is the same as at the last check: the height changes constantly while a window is being resized, and may be
    // wrong for a moment while a phone wakes up.
    if (std::exchange(m_lastHeight, height) != height) return;
    const bool isPaying = data()->isPaying || payments()->getPayState() == PayController::Running;
    if (change > leastChange * m_height && !isPaying && !data()->isPickingPicture) GameController::getInstance()->logOut();
}

}
