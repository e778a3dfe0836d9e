/*
 * Registers the cell for touches while it is on stage, asks `isHit` whether to claim a touch, and
 * calls `tapped` if that touch ends close to its start.
 */
#include "Classes/Ext/GUI/TapCell.h"

#include "Classes/Ext/GUI/TapArea.h"

namespace game {

namespace {
constexpr int priority = 2;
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
    if (isTap(touch)) tapped();
}

}
