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
    // The proportions of a resized desktop window are kept to the pixel only.
    constexpr float leastChange = 0.01f;
    const float height = Director::getInstance()->getWinSize().height, change = std::abs(height - m_height);
    // A window that is being resized has many shapes, and a phone may have a passing one while it wakes up.
    if (std::exchange(m_lastHeight, height) != height) return;
    const bool isPaying = data()->isPaying || payments()->getPayState() == PayController::Running;
    if (change > leastChange * m_height && !isPaying && !data()->isPickingPicture) GameController::getInstance()->logOut();
}

}
