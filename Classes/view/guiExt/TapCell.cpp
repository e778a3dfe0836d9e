/*
 * Lets a table cell react to a tap, but not to a drag that began on it.
 */
#include "Classes/view/guiExt/TapCell.h"

namespace game {

namespace {
constexpr int priority = 2;
constexpr float steadyFinger = 30;
}

void TapCell::onEnter() {
    TableViewCell::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, priority, true);
}

void TapCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    TableViewCell::onExit();
}

bool TapCell::ccTouchBegan(Touch* touch) { return isHit(touch); }

void TapCell::ccTouchEnded(Touch* touch) {
    const Point way = touch->getLocation() - touch->getStartLocation();
    // Each axis is tested alone: a move by (30, 30) is still a tap, one by (31, 0) is not.
    if (std::abs(way.x) <= steadyFinger && std::abs(way.y) <= steadyFinger) tapped();
}

}
