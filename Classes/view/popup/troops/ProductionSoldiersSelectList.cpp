/*
 * Shows one picture page per producible type in a horizontal table and lets the player move by
 * swipe or arrow. The table's own touch handling is off; the touch methods here scroll it and then
 * settle on a page. Arrows, swipes and the owner all end in gotoPage, which limits the page
 * number, scrolls, redraws the dots and tells the owner through the callback. The owner then reads
 * the page with getCurrentPage.
 */
#include "Classes/view/popup/troops/ProductionSoldiersSelectList.h"

#include <algorithm>
#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCClipNode.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr float pageWidth = 640, pageHeight = 530;
constexpr float dragDistance = 10, swipeDistance = 20;
constexpr int dotGap = 55;
constexpr float siegeY = 130, otherY = 35;
constexpr float trapScale = 1.5f, trapBelowMiddle = 100, soldierScale = 0.8f;
}

// The page for one type of soldier or trap

ProductionSoldierCell* ProductionSoldierCell::create(ArcInfo* info) { return initialised(new ProductionSoldierCell, info); }

bool ProductionSoldierCell::init(ArcInfo* info) {
    if (!TableViewCell::init() || !CCBLoadFile("ProductionSoldierCell", this, this)) return false;
    // The order matters: the size comes from the loaded layout, the clip node takes that size, and
    // setData needs both.
    setContentSize(m_bgNode->getContentSize());
    m_clipNode = CCClipNode::create(getContentSize());
    m_bgNode->addChild(m_clipNode);
    setData(info);
    return true;
}

void ProductionSoldierCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_bgNode); }

void ProductionSoldierCell::setData(ArcInfo* info) {
    // Cells are reused for other pages, so the previous picture has to go first. An unknown type
    // then leaves the page blank.
    m_clipNode->removeAllChildren();
    const ArmyInfo* kind = info->isTrap ? ArmyController::findTraps(info->kindId) : ArmyController::findSoldiers(info->kindId);
    if (!kind) return;
    const Point middle(getContentSize().width / 2, getContentSize().height / 2);
    // Done before the sprite is created, because its image may come from this sheet. A negative
    // number means there is no sheet.
    if (!info->isTrap && info->sheet >= 0) CCLoadSprite::doResourceByVekCommonIndex(info->sheet, true);
    Sprite* picture = CCLoadSprite::createSprite(kind->getBodyIcon());
    if (info->isTrap) {
        addTrapFire(m_clipNode, middle);
        picture->setScale(trapScale);
        picture->setPosition(middle.x, middle.y - trapBelowMiddle);
    } else {
        // The soldier grows by half of the extra window height. With 100 extra and a picture 500
        // high, growth is 100 / 2 / 500 = 0.1 and the scale 0.9; it stops at the picture's full
        // size.
        const float growth = std::max(0.0f, PopupBaseView::getExtendHeight()) / 2 / picture->getContentSize().height;
        picture->setScale(std::min(1.0f, soldierScale + growth));
        // Anchored at the middle of its lower edge, so the figure stands on the bottom of the page
        // at any scale.
        picture->setAnchorPoint(0.5f, 0);
        picture->setPosition(middle.x, 0);
    }
    m_clipNode->addChild(picture);
}

// The list of pages

ProductionSoldiersSelectList* ProductionSoldiersSelectList::create(Array* kinds, int, int, int buildingType) {
    return initialised(new ProductionSoldiersSelectList, kinds, buildingType);
}

bool ProductionSoldiersSelectList::init(Array* kinds, int buildingType) {
    // A null root covers a missing array, a failed Node::init and a failed layout alike.
    Node* root = kinds && Node::init() ? CCBLoadFile("ProductionSoldierListView", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_kinds = kinds;
    m_table = TableView::create(this, m_listNode->getContentSize());
    m_table->setDirection(ScrollDirection::Horizontal);
    m_table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    // ccTouchMoved scrolls the table itself; with both active they would compete for the same
    // drag.
    m_table->setTouchEnabled(false);
    m_listNode->addChild(m_table);
    // Types from the barracks to the archery range keep the position given by the layout.
    if (buildingType == FUN_BUILD_SIEGE_YARD)
        m_listNode->setPositionY(siegeY);
    else if (buildingType < FUN_BUILD_BARRACKS || buildingType > FUN_BUILD_ARCHERY_RANGE)
        m_listNode->setPositionY(otherY);
    return true;
}

void ProductionSoldiersSelectList::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_pageNode, m_listNode);
    layout.selector("leftPageClick", this, &ProductionSoldiersSelectList::leftPageClick);
    layout.selector("rightPageClick", this, &ProductionSoldiersSelectList::rightPageClick);
}

void ProductionSoldiersSelectList::onEnter() {
    Node::onEnter();
    // The false means that touches are not swallowed, so buttons under the finger still receive
    // them.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
}

void ProductionSoldiersSelectList::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

void ProductionSoldiersSelectList::gotoPage(int page) {
    // With no pages the upper limit is -1, and the outer maximum turns that into 0.
    m_currentPage = std::max(0, std::min(page, pageCount() - 1));
    m_table->setContentOffset(Point(-pageWidth * m_currentPage, 0), true);
    // A single page gets no dots and no callback, so the owner must show its type without waiting
    // for one.
    if (pageCount() < 2) return;
    showDots();
    if (m_callback) m_callback->execute();
}

void ProductionSoldiersSelectList::showDots() {
    m_pageNode->removeAllChildren();
    // Centres the dots around 0. Five pages start at 2 * -55 = -110 and end at 110; four start at
    // -110 + 27 = -83 and end at 82, because half of 55 is cut to 27.
    const int firstX = pageCount() / 2 * -dotGap + (pageCount() % 2 == 0 ? dotGap / 2 : 0);
    const auto addDot = [&](const char* picture, int page) {
        Sprite* dot = CCLoadSprite::createSprite(picture);
        dot->setPosition(static_cast<float>(firstX + dotGap * page), 0);
        m_pageNode->addChild(dot);
    };
    for (int page = 0; page < pageCount(); ++page) addDot("pagepoint_1.png", page);
    // Added last, so it covers the plain dot of the current page.
    addDot("pagepoint_2.png", m_currentPage);
}

void ProductionSoldiersSelectList::leftPageClick(Object*, ControlEvent) {
    if (m_currentPage > 0) gotoPage(m_currentPage - 1);
}

void ProductionSoldiersSelectList::rightPageClick(Object*, ControlEvent) {
    if (m_currentPage < pageCount() - 1) gotoPage(m_currentPage + 1);
}

long ProductionSoldiersSelectList::numberOfCellsInTableView(TableView*) { return pageCount(); }

Size ProductionSoldiersSelectList::cellSizeForTable(TableView*) { return {pageWidth, pageHeight}; }

TableViewCell* ProductionSoldiersSelectList::tableCellAtIndex(TableView* table, long index) {
    auto* info = m_kinds->at<ArcInfo>(index);
    if (!info) return nullptr;
    // Takes a cell that has scrolled out of view if there is one, and creates a new cell only
    // otherwise.
    auto* cell = dynamic_cast<ProductionSoldierCell*>(table->dequeueCell());
    if (!cell) return ProductionSoldierCell::create(info);
    cell->setData(info);
    return cell;
}

bool ProductionSoldiersSelectList::ccTouchBegan(Touch* touch) {
    // An empty origin marks the touch as a tap until it has moved far enough.
    m_dragOrigin.reset();
    return isTouchInside(m_listNode, touch);
}

void ProductionSoldiersSelectList::ccTouchMoved(Touch* touch) {
    const float way = touch->getLocation().x - touch->getStartLocation().x;
    // Up to 10 units of sideways movement still count as a tap. Movement outside the list is
    // ignored.
    if (!isTouchInside(m_listNode, touch) || (!m_dragOrigin && std::abs(way) <= dragDistance)) return;
    if (!m_dragOrigin) m_dragOrigin = m_table->getContentOffset().x;
    // The origin is fixed once per drag, so the offset follows the whole distance from the start
    // and stays between the last page and the first.
    m_table->setContentOffset(Point(std::min(0.0f, std::max(*m_dragOrigin + way, m_table->minContainerOffset().x)), 0));
}

void ProductionSoldiersSelectList::ccTouchEnded(Touch* touch) {
    // Only a drag changes the page. A tap may be on one of the buttons above the pages.
    if (!m_dragOrigin) return;
    const float leftwards = touch->getStartLocation().x - touch->getLocation().x;
    // The bias decides how the division rounds. From page 1 at offset -640, a drag of 100 to the
    // left gives (640 + 740) / 640, so page 2; one to the right gives 540 / 640, so page 0. A drag
    // of 15 is too short and rounds to the nearest page, 1.
    const float bias = leftwards > swipeDistance ? pageWidth : leftwards < -swipeDistance ? 0 : pageWidth / 2;
    gotoPage(static_cast<int>((bias - m_table->getContentOffset().x) / pageWidth));
}

}
