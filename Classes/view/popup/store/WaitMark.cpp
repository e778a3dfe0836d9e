/*
 * Keeps the wheel in one member and removes the old one before showing another, so repeated calls
 * leave only one.
 */
#include "Classes/view/popup/store/WaitMark.h"

#include "Classes/controller/GameController.h"
#include "Classes/view/popup/WaitInterface.h"

namespace game {

void WaitMark::showOver(Node* node) {
    constexpr int shade = 64;
    remove();
    m_wheel = GameController::getInstance()->showWaitInterface(node, shade);
}

void WaitMark::remove() {
    if (m_wheel) m_wheel->remove();
    m_wheel = nullptr;
}

}
