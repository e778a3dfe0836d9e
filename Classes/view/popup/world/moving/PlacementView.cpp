/*
 * Keeps a preview frame inside the window and over its tiles on the map. A subclass calls
 * `initFrame`, places `m_moveNode`, creates both buttons with `addButton` and then calls
 * `refreshShowNode`, which shifts frame and map together and ends in the subclass's `reDraw`. Both
 * buttons must exist before `onEnter`, which uses them unchecked.
 */
#include "Classes/view/popup/world/moving/PlacementView.h"

#include <algorithm>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/rowsUnder.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/mapViews.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr float lowestY = 245, headroom = 140, controlsTop = 68, longestStep = 15, glideSeconds = 0.2f;
// Lower left corners of the quarters, indexed by part: bottom, left, top and right of the 512 by
// 288 frame.
constexpr Point quarterBases[] = {{128, 0}, {0, 72}, {128, 144}, {256, 72}};

float wayInto(float value, float lowest, float highest) {
    // The result is positive below the range, negative above it and zero inside. Fractions are cut
    // off, so a distance under one point counts as none: 200.4 with a lowest value of 245 gives
    // 44.
    return std::trunc(value < lowest ? lowest - value : std::min(0.0f, highest - value));
}
}

bool PlacementView::initFrame(Size size) {
    if (!getMapNode() || !PopupBaseView::init()) return false;
    m_kingdom = player().currentServerId;
    setModelLayerOpacity(0);
    setContentSize(windowSize());
    m_drawNode = Node::create();
    addChild(m_drawNode, 1);
    m_moveNode = Node::create();
    m_moveNode->setContentSize(size);
    m_moveNode->setScale(getMapNode()->getScale());
    addChild(m_moveNode, 2);
    // The frame shrinks with the map, but its buttons must stay large enough to tap.
    m_controls = Node::create();
    m_controls->setContentSize(size);
    m_controls->setAnchorPoint(0.5f, 0);
    m_controls->setPositionX(size.width / 2);
    // At map scale 0.5 the controls get scale 2 and so appear in full size; on an enlarged map
    // they grow with the frame.
    m_controls->setScale(std::max(1.0f, 1 / m_moveNode->getScale()));
    // Keeps the height of 68 fixed while the controls grow: at scale 2 they start at -68, and -68
    // + 2 * 68 is 68 again.
    m_controls->setPositionY(controlsTop * (1 - m_controls->getScale()));
    m_moveNode->addChild(m_controls, 1);
    return true;
}

void PlacementView::onEnter() {
    PopupBaseView::onEnter();
    listen(this, 1, true);
    // Check the tiles again when the map changes: another player may settle there first, and on a slow connection the tile data arrives
    // after the frame has opened.
    news()->addObserver(this, &PlacementView::onLandChanged, "worldMapRefresh");
    // Register the buttons again, so that they receive touches before this view, which consumes all of them.
    for (Button* button : {m_cancelBtn.get(), m_moveBtn.get()}) {
        // The buttons end with the same priority as this view, so the order of registration
        // decides who gets a touch first.
        button->setTouchPriority(0);
        button->setTouchPriority(1);
    }
}

void PlacementView::onExit() {
    unlisten(this);
    PopupBaseView::onExit();
}

// In another kingdom the same tile index is a different place, so the preview would be
// meaningless.
void PlacementView::onLandChanged(Object*) { player().currentServerId == m_kingdom ? reDraw() : closeSelf(); }

DynamicTiledMap* PlacementView::getMapNode() { return WorldMapView::instance() ? WorldMapView::instance()->getMap() : nullptr; }

void PlacementView::drawQuarters(int level, bool isKing, int skin) {
    // Go backwards, so that the bottom quarter is added last and overlaps those behind it.
    for (int part = 3; part >= 0; --part)
        for (const Dictionary* piece : rowsOf(WorldMapView::getCityPicArr(part, level, isKing, skin)))
            placeSprite(m_moveNode, piece->stringForKey("pic"),
                        quarterBases[part] + Point(piece->floatForKey("x"), piece->floatForKey("y")))
                ->setAnchorPoint(0, 0);
}

Button* PlacementView::addButton(const std::string& picture, Size size, Point position) {
    Button* button = Button::create(CCLoadSprite::createScale9Sprite(picture));
    button->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite("anniu_jiasu00.png"), ControlStateDisabled);
    button->setPreferredSize(size);
    button->setPosition(position);
    m_controls->addChild(button);
    return button;
}

Point PlacementView::getMovePoint() const {
    const Size window = getContentSize(), frame = m_moveNode->boundingBox().size;
    // The bounding box includes the scale. In a window 800 high, a frame 144 high may be at most
    // at 800 - 144 - 140 = 516, so from 600 it moves by -84.
    return {wayInto(m_moveNode->getPositionX(), m_sideMargin, window.width - frame.width - m_sideMargin),
            wayInto(m_moveNode->getPositionY(), lowestY, window.height - frame.height - headroom)};
}

void PlacementView::refreshShowNode(bool immediate) {
    const Point way = getMovePoint();
    DynamicTiledMap* map = getMapNode();
    if (!map) return;
    m_moveNode->setPosition(m_moveNode->getPosition() + way);
    if (way == Point()) return reDraw();
    if (immediate) {
        // The way (30, 40) is 50 long, so the map moves by 15 / 50 of it, (9, 12). The length is
        // not zero, because that case has returned above.
        map->setPosition(map->getPosition() + way * std::min(1.0f, longestStep / std::hypot(way.x, way.y)));
        return reDraw();
    }
    // Block the move until the glide ends and `reDraw` decides again. The action runs on the map
    // and can outlive this frame, hence the weak callback.
    m_moveBtn->setEnabled(false);
    map->runAction(Sequence::create(MoveBy::create(glideSeconds, way), Callback::createWeak(this, &PlacementView::reDraw)));
}

bool PlacementView::ccTouchBegan(Touch* touch) {
    m_touchInFrame = isTouchInside(m_moveNode, touch);
    // This is the position of the frame, not of the finger.
    m_touchBeginPos = m_moveNode->getPosition();
    return true;
}

void PlacementView::ccTouchEnded(Touch* touch) {
    // Closes only for a touch that both began and ended outside the frame. The move button needs
    // its own test because it can stick out of the frame.
    if (!std::exchange(m_touchInFrame, false) && !isTouchInside(m_moveNode, touch) && !isTouchInside(m_moveBtn, touch)) closeSelf();
}

}
