#include "Classes/Ext/GUI/ArcScrollViewVek.h"

#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"

namespace game {

namespace {
constexpr float spacing = 205, radius = 600;
constexpr float smallest = 0.8f, darkest = 0.3f, palestName = 0.6f;
constexpr float swipe = 10, glide = 0.3f;
constexpr float largestPicture = 180, largestLock = 72, nameWidth = 200;

float swipeOf(const Touch* touch) { return touch->getLocation().x - touch->getStartLocation().x; }
}

// An entry

ArcScrollCellVek* ArcScrollCellVek::create(const ArcInfoVek& info) { return initialised(new ArcScrollCellVek, info); }

bool ArcScrollCellVek::init(const ArcInfoVek& info) {
    if (!Node::init() || !CCBLoadFile("ArcScrollCellNew", this, this)) return false;
    m_icon = CCLoadSprite::createSprite(info.picture);
    m_icon->setAnchorPoint(0.5f, 0);
    CCCommonUtils::setSpriteMaxSize(m_icon, largestPicture, true);
    m_buttonNode->addChild(m_icon);
    if (info.isLocked) {
        CCCommonUtils::setSpriteGray(m_icon, true);
        Sprite* lock = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite("build_lock.png"), largestLock);
        lock->setPosition(0, 60);
        m_buttonNode->addChild(lock);
    }
    m_buttonTxt->setFittingString(info.name, 22, Size(nameWidth, 0));
    return true;
}

void ArcScrollCellVek::bindLayout(LayoutBinder& layout) { layout.member("m_buttonNode", m_buttonNode).member("m_buttonTxt", m_buttonTxt); }

void ArcScrollCellVek::follow(float distance) {
    const float far = std::min(1.0f, std::abs(distance) / spacing);
    const float sunk = radius - std::sqrt(std::max(0.0f, radius * radius - distance * distance));
    const int light = static_cast<int>(255 * (1 - far * (1 - darkest)));
    setPositionY(-sunk / 2);
    m_buttonNode->setScale(1 - far * (1 - smallest));
    m_icon->setColor(Color3(light, light, light));
    m_buttonTxt->setOpacity(static_cast<int>(255 * (1 - far * (1 - palestName))));
}

// The arc

ArcScrollViewVek* ArcScrollViewVek::create(const std::vector<ArcInfoVek>& entries, int chosen, Size size) {
    return initialised(new ArcScrollViewVek, entries, chosen, size);
}

bool ArcScrollViewVek::init(const std::vector<ArcInfoVek>& entries, int chosen, Size size) {
    if (!Node::init()) return false;
    setContentSize(size);
    setAnchorPoint(0.5f, 0);
    m_strip = Node::create();
    addChild(m_strip);
    for (const ArcInfoVek& info : entries) {
        ArcScrollCellVek* cell = ArcScrollCellVek::create(info);
        if (!cell) return false;
        cell->setPositionX(size.width / 2 + spacing * m_cells.size());
        m_strip->addChild(cell);
        m_cells.push_back(cell);
    }
    m_current = within(chosen);
    m_strip->setPositionX(placeFor(m_current));
    return true;
}

void ArcScrollViewVek::onEnter() {
    Node::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, true);
}

void ArcScrollViewVek::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

float ArcScrollViewVek::placeFor(int index) { return -spacing * index; }

int ArcScrollViewVek::within(int index) const { return std::clamp(index, 0, std::max(0, static_cast<int>(m_cells.size()) - 1)); }

void ArcScrollViewVek::choose(int index) {
    const int before = std::exchange(m_current, within(index));
    m_strip->stopAllActions();
    m_strip->runAction(EaseBackOut::create(MoveTo::create(glide, Point(placeFor(m_current), 0))));
    if (before != m_current && m_callback) m_callback();
}

bool ArcScrollViewVek::ccTouchBegan(Touch* touch) {
    if (!isShown() || !isTouchInside(this, touch)) return false;
    m_strip->stopAllActions();
    m_grip = m_strip->getPositionX();
    return true;
}

// No farther than to the next entry, nor past the ends.
void ArcScrollViewVek::ccTouchMoved(Touch* touch) {
    if (std::abs(swipeOf(touch)) <= swipe) return;
    m_strip->setPositionX(std::clamp(m_grip + swipeOf(touch), placeFor(within(m_current + 1)), placeFor(within(m_current - 1))));
}

void ArcScrollViewVek::ccTouchEnded(Touch* touch) {
    if (std::abs(swipeOf(touch)) > swipe) return choose(m_current + (swipeOf(touch) < 0 ? 1 : -1));
    const float fromMiddle = convertToNodeSpace(touch->getLocation()).x - getContentSize().width / 2;
    choose(m_current + static_cast<int>(std::lround(fromMiddle / spacing)));
}

void ArcScrollViewVek::ccTouchCancelled(Touch*) { choose(m_current); }

void ArcScrollViewVek::visit(Renderer& renderer) {
    for (ArcScrollCellVek* cell : m_cells) cell->follow(cell->getPositionX() + m_strip->getPositionX() - getContentSize().width / 2);
    Node::visit(renderer);
}

}
