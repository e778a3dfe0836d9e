#include "Classes/view/hud/WindowShapeWatch.h"

#include <cmath>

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
    const float change = std::abs(Director::getInstance()->getWinSize().height - m_height);
    const bool isPaying = data()->isPaying || payments()->getPayState() == PayController::Running;
    if (change > leastChange * m_height && !isPaying && !data()->isPickingPicture) GameController::getInstance()->logOut();
}

}
