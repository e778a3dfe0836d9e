/*
 * Shows a row of pictures that sink, shrink and darken with their distance from the centre, and
 * keeps track of the current one. The cells sit in the container of a ScrollTableViewVek, whose
 * callback reports a new current entry. In ByTap mode the strip does not take touches; a tap is
 * posted as an event that comes back to getMsgFun. Both ways end in setCurrent, which informs the
 * owner. Before each drawing, visit passes every cell its distance.
 */
#include "Classes/Ext/GUI/ArcScrollViewVek.h"

#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/ScrollTableViewVek.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/popup/TipsView.h"

namespace game {

namespace {
constexpr float spacing = 205, radius = 600;
// Scale, brightness and name opacity of a cell that is one spacing or more from the centre.
constexpr float smallest = 0.8f, darkest = 0.3f, palestName = 0.6f;
constexpr float longestTap = 10;
constexpr float largestPicture = 180, largestLock = 72, nameWidth = 200;
}

// An entry

ArcScrollCellVek* ArcScrollCellVek::create(const ArcInfoVek& info) { return initialised(new ArcScrollCellVek, info); }

// Fails if the layout cannot be loaded. The nodes used below are those that bindLayout connects by
// name, so the names there must match the layout.
bool ArcScrollCellVek::init(const ArcInfoVek& info) {
    if (!Node::init() || !CCBLoadFile("ArcScrollCellNew", this, this)) return false;
    m_dataId = info.dataId;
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

void ArcScrollCellVek::bindLayout(LayoutBinder& layout) {
    layout.member("m_buttonNode", m_buttonNode).member("m_buttonTxt", m_buttonTxt).member("m_detailBtn", m_detailBtn);
    layout.selector("onDetailClick", this, &ArcScrollCellVek::onDetailClick);
}

// Only the picture reacts to a tap, not the name below it.
bool ArcScrollCellVek::holds(const Touch* touch) const { return isTouchInside(m_icon, touch); }

void ArcScrollCellVek::onDetailClick(Object*, ControlEvent) {
    PopupViewController::getInstance()->addPopupView(
        TipsView::create(lang(CCCommonUtils::getPropById(m_dataId, "destip")), TextAlign::Center));
}

// Places a cell on a circle of radius 600, at half the true depth. At distance 0 it has full size
// and brightness. At 205, far is 1 and sunk about 36, so the cell sits 18 lower, at scale 0.8 and
// brightness 76. The sign of distance makes no difference.
void ArcScrollCellVek::follow(float distance) {
    const float far = std::min(1.0f, std::abs(distance) / spacing);
    // The max keeps the square root valid for cells more than 600 away; they simply stay at the
    // full depth.
    const float sunk = radius - std::sqrt(std::max(0.0f, radius * radius - distance * distance));
    const int light = static_cast<int>(255 * (1 - far * (1 - darkest)));
    setPositionY(-sunk / 2);
    // Visible below a distance of 102.5, half the spacing, so two neighbours in a scrolling strip
    // never show the button together.
    m_detailBtn->setVisible(far < 0.5f);
    m_buttonNode->setScale(1 - far * (1 - smallest));
    m_icon->setColor(Color3(light, light, light));
    m_buttonTxt->setOpacity(static_cast<int>(255 * (1 - far * (1 - palestName))));
}

// The arc

ArcScrollViewVek* ArcScrollViewVek::create(const std::vector<ArcInfoVek>& entries, int mode, int chosen, Size size) {
    return initialised(new ArcScrollViewVek, entries, mode, chosen, size);
}

bool ArcScrollViewVek::init(const std::vector<ArcInfoVek>& entries, int mode, int chosen, Size size) {
    if (!Node::init()) return false;
    setContentSize(size);
    setAnchorPoint(0.5f, 0);
    m_mode = mode;
    m_strip = ScrollTableViewVek::create(size, spacing, static_cast<int>(entries.size()));
    m_strip->setTouchEnabled(mode != ByTap && entries.size() > 1);
    m_strip->setCallback([this] { setCurrent(m_strip->getCurrent()); });
    addChild(m_strip);
    for (const ArcInfoVek& info : entries) {
        ArcScrollCellVek* cell = ArcScrollCellVek::create(info);
        if (!cell) return false;
        // m_cells.size() is the index of this cell until the push_back below. With a width of 640
        // the cells lie at 320, 525 and 730.
        cell->setPositionX(size.width / 2 + spacing * m_cells.size());
        m_strip->getContainer()->addChild(cell);
        m_cells.push_back(cell);
    }
    m_strip->jumpTo(chosen);
    // Asks the strip instead of using chosen, so that m_current agrees with the place the strip
    // really went to.
    m_current = m_strip->getCurrent();
    return true;
}

void ArcScrollViewVek::onEnter() {
    Node::onEnter();
    if (m_mode != ByTap) return;
    // The false lets touches continue to other receivers, so this view does not block what lies
    // beneath it.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
    news()->addObserver(this, &ArcScrollViewVek::getMsgFun, "msg_arc_cell_click");
}

void ArcScrollViewVek::onExit() {
    news()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

// Only moves the strip; m_current changes when the strip's callback reaches setCurrent.
void ArcScrollViewVek::choose(int index) { m_strip->glideTo(index); }

void ArcScrollViewVek::moveOneCell(bool backwards) { m_strip->moveOneCell(backwards); }

void ArcScrollViewVek::setCurrent(int index) {
    // Set before the callback, so the owner already reads the new index there.
    m_current = index;
    if (m_callback) m_callback();
}

bool ArcScrollViewVek::ccTouchBegan(Touch*) { return isShown(); }

void ArcScrollViewVek::ccTouchEnded(Touch* touch) {
    // A finger that ends more than 10 away from its start was dragging, not tapping.
    if (touch->getLocation().distance(touch->getStartLocation()) > longestTap) return;
    const auto tapped = std::find_if(m_cells.begin(), m_cells.end(), [touch](const auto& cell) { return cell->holds(touch); });
    if (tapped != m_cells.end()) post("msg_arc_cell_click", Integer::create(static_cast<int>(tapped - m_cells.begin())));
}

void ArcScrollViewVek::getMsgFun(Object* index) {
    // A null or an object of another class fails the cast and is ignored.
    if (const auto* number = dynamic_cast<Integer*>(index)) setCurrent(number->intValue());
}

void ArcScrollViewVek::visit(Renderer& renderer) {
    // Shifts cell positions so that 0 is the centre. With width 640 and the container at -205, the
    // cell at 525 gets distance 0. In ByTap mode every cell gets 0 and looks central.
    const float shift = m_strip->getContainer()->getPositionX() - getContentSize().width / 2;
    for (ArcScrollCellVek* cell : m_cells) cell->follow(m_mode == ByTap ? 0 : cell->getPositionX() + shift);
    Node::visit(renderer);
}

}
