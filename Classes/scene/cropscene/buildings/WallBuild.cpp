/*
 * Loads the wall's picture for its current stage, hands its pieces to two map layers, and tints,
 * animates and removes them. Since the pieces hang under those layers, tinting and removal go
 * through the piece lists instead of this node. While the node is on stage, messages drive the
 * tint, and a check each second switches the flames on or off.
 */
#include "Classes/scene/cropscene/buildings/WallBuild.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/view/popup/troops/CityDefenseView.h"

namespace game {

namespace {
constexpr Color3 grey{166, 166, 166}, white{255, 255, 255};

const FunBuildInfo& wall() { return buildings()->getFunbuildById(FUN_BUILD_WALL_ID); }
}

WallBuild* WallBuild::create() { return initialised(new WallBuild); }

bool WallBuild::init() {
    if (!CCBLoadFile("ImperialCities_2_wall_" + std::to_string(FunBuild::stageOf(wall())), this, this)) return false;
    // Matches the initial m_burning of false; onEnterFrame touches the flames only when that flag
    // changes.
    m_fTouchNode->setVisible(false);
    return true;
}

void WallBuild::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_fTouchNode);
    layout.list("m_backWall", m_backWalls).list("m_frontWall", m_frontWalls).list("m_touchNode", m_touchNodes);
}

void WallBuild::onEnter() {
    CCAniNode::onEnter();
    news()->addObserver(this, &WallBuild::doPlayShadow, "msg_play_shadow");
    news()->addObserver(this, &WallBuild::doStopShadow, "msg_stop_shadow");
    news()->addObserver(this, &WallBuild::setGary, "msg_set_gary");
    news()->addObserver(this, &WallBuild::setWhite, "msg_set_white");
    schedule(&WallBuild::onEnterFrame, 1);
}

void WallBuild::onExit() {
    news()->removeAllObservers(this);
    unschedule(&WallBuild::onEnterFrame);
    CCAniNode::onExit();
}

// The wall's pieces on the map

void WallBuild::setNamePos(int x, int y, Node* backLayer, Node* frontLayer) {
    for (const auto& piece : m_backWalls) backLayer->addChild(piece);
    for (const auto& piece : m_frontWalls) frontLayer->addChild(piece);
    // Shifts each piece from its place in the layout: with x = 100 and y = 200, a piece at (30,
    // 40) goes to (130, 240). A second call would shift it again.
    for (Node* piece : pieces()) piece->setPosition(piece->getPosition() + Point(static_cast<float>(x), static_cast<float>(y)));
}

void WallBuild::doBuildDelete() {
    for (Node* piece : pieces()) piece->removeFromParent();
    // Cleared only after the removal, because pieces() hands out plain pointers. Later tint calls
    // then find no pieces.
    m_backWalls.clear();
    m_frontWalls.clear();
}

std::vector<Node*> WallBuild::pieces() const {
    std::vector<Node*> all(m_backWalls.begin(), m_backWalls.end());
    all.insert(all.end(), m_frontWalls.begin(), m_frontWalls.end());
    return all;
}

void WallBuild::onEnterFrame(float) {
    // Acts only on a change, so the animation isn't restarted every second. At 900 of 1000 defence
    // with m_burning false, true differs from false and the fire starts; a second later both are
    // true.
    if ((presentWallDefence() < fullWallDefence()) == m_burning) return;
    m_burning = !m_burning;
    m_fTouchNode->setVisible(m_burning);
    getAnimationManager()->runAnimationsForSequenceNamed(m_burning ? "Fire" : "Default");
}

// Taps on the wall and on its flames

bool WallBuild::ccTouchBegan(Touch* touch) {
    // The wall's own areas come first: where they overlap the flames, the touch is taken without
    // opening the defence page.
    for (const auto& area : m_touchNodes)
        if (isTouchInside(area, touch)) return true;
    if (!m_burning || !isTouchInside(m_fTouchNode, touch)) return false;
    popups()->openPage(CityDefenseView::create(FUN_BUILD_WALL_ID));
    return true;
}

void WallBuild::ccTouchEnded(Touch*) {
    // Reads and clears the flag in one step, so further taps are ignored until onCanClick, about
    // 0.1 + 0.2 = 0.3 seconds later.
    if (!std::exchange(m_canClick, false)) return;
    setGary();
    scheduleOnce(&WallBuild::onClickThis, 0.1f);
}

void WallBuild::onClickThis(float) {
    setWhite();
    scheduleOnce(&WallBuild::onCanClick, 0.2f);
}

void WallBuild::onCanClick(float) { m_canClick = true; }

// Tint of the wall

void WallBuild::setGary(Object*) {
    for (Node* piece : pieces()) piece->setColor(grey);
}

void WallBuild::setWhite(Object*) {
    for (Node* piece : pieces()) piece->setColor(white);
}

void WallBuild::doPlayShadow(Object*) {
    // Ends a running tint first, or two endless tints would compete for the same piece.
    doStopShadow();
    const auto tint = [](Color3 color) { return TintTo::create(0.5f, color.r, color.g, color.b); };
    for (Node* piece : pieces()) piece->runAction(RepeatForever::create(Sequence::create(tint(grey), tint(white))));
}

void WallBuild::doStopShadow(Object*) {
    for (Node* piece : pieces()) piece->stopAllActions();
    // A stopped tint leaves its piece at some shade between grey and white.
    setWhite();
}

}
