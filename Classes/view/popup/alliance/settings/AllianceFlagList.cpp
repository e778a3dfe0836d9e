/*
 * Draws a horizontal row of flags that can be dragged and comes to rest with one of them in the
 * middle. The table's own touch handling is off; the ccTouch methods move its content offset
 * instead, and the end of a touch leads to gotoPage(), which updates m_current, the dots and the
 * listener. Scrolling comes back through scrollViewDidScroll(), which resizes the visible flags by
 * their distance from the middle.
 */
#include "Classes/view/popup/alliance/settings/AllianceFlagList.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"

namespace game {

namespace {
constexpr int cellWidth = 230, cellHeight = 300, touchPriority = 1;
constexpr float largestScale = 0.8f, smallestScale = 0.6f;

// Returns the content offset that puts a flag one cell width from the list's left edge: 230 for
// position 0, 0 for position 1, -230 for position 2. Offsets fall as positions rise.
float offsetOf(int position) { return static_cast<float>((1 - position) * cellWidth); }
}

AllianceFlagList* AllianceFlagList::create(const Array* positions, int) {
    return initialised(new AllianceFlagList, static_cast<int>(positions->count()));
}

bool AllianceFlagList::init(int count) {
    if (count < 1 || !CCBLoadFile("AllianceFlagListView", this, this)) return false;
    m_count = count;
    m_table = TableView::create(this, m_listNode->getContentSize());
    m_table->setDirection(ScrollDirection::Horizontal);
    m_table->setTouchEnabled(false);
    m_table->setClippingToBounds(false);
    m_table->setTableDelegate(this);
    m_listNode->addChild(m_table);
    return true;
}

void AllianceFlagList::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_listNode, m_dragNode, m_pageNode); }

void AllianceFlagList::onEnter() {
    Node::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, false);
    gotoPage(m_current);
}

void AllianceFlagList::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

void AllianceFlagList::gotoPage(int position) {
    m_current = std::clamp(position, 0, m_count - 1);
    m_table->setContentOffset({offsetOf(m_current), 0}, true);
    if (m_count == 1) return;
    initPageNode();
    if (m_settled) m_settled();
}

void AllianceFlagList::initPageNode() {
    constexpr int dotGap = 55;
    // Centres the dots on the node: five begin at -110 and end at 110. An even number shifts by
    // half a gap, rounded down to 27, so four begin at -83.
    const int first = -(m_count / 2) * dotGap + (m_count % 2 ? 0 : dotGap / 2);
    m_pageNode->removeAllChildren();
    for (int i = 0; i < m_count; ++i) {
        Sprite* dot = CCLoadSprite::createSprite(i == m_current ? "pagepoint_2.png" : "pagepoint_1.png");
        dot->setPositionX(first + i * dotGap);
        m_pageNode->addChild(dot);
    }
}

void AllianceFlagList::refreshCellPicScale() {
    for (const auto& cell : m_table->getVisibleCells()) {
        const float distance = std::abs(m_table->getContentOffset().x - offsetOf(static_cast<int>(cell->getIdx())));
        // With one flag the divisor would be 0. Otherwise the scale drops from 0.8 with the
        // distance: among 15 flags a neighbour loses 230 / 3220 and gets about 0.73, while flags
        // three or more places away stay at 0.6.
        const float loss = m_count > 1 ? distance / ((m_count - 1) * cellWidth) : 0;
        static_cast<FlagCell*>(cell.get())->resetPicScale(std::max(smallestScale, largestScale - loss));
    }
}

Size AllianceFlagList::cellSizeForTable(TableView*) { return {cellWidth, cellHeight}; }

TableViewCell* AllianceFlagList::tableCellAtIndex(TableView* table, long index) {
    auto* cell = static_cast<FlagCell*>(table->dequeueCell());
    if (!cell) return FlagCell::create(static_cast<int>(index));
    cell->setData(static_cast<int>(index));
    return cell;
}

// Touch handlers

bool AllianceFlagList::ccTouchBegan(Touch* touch) {
    m_offsetAtDrag.reset();
    return isTouchInside(m_dragNode, touch);
}

void AllianceFlagList::ccTouchMoved(Touch* touch) {
    constexpr float leastDrag = 10;
    const float way = touch->getLocation().x - touch->getStartLocation().x;
    if (!isTouchInside(m_dragNode, touch) || std::abs(way) <= leastDrag) return;
    m_table->stopScrolling();
    // The offset is taken once per touch, because `way` is measured from the touch's start; adding
    // it to the current offset would count the same distance repeatedly.
    if (!m_offsetAtDrag) m_offsetAtDrag = m_table->getContentOffset().x;
    m_table->setContentOffset({std::clamp(*m_offsetAtDrag + way, offsetOf(m_count - 1), offsetOf(0)), 0});
}

void AllianceFlagList::ccTouchEnded(Touch* touch) {
    constexpr int leastSwipe = 21, lead = cellWidth / 2;
    const int leftwards = static_cast<int>(touch->getStartLocation().x - touch->getLocation().x);
    int offset = static_cast<int>(std::lround(m_table->getContentOffset().x));
    // A swipe of at least 21 gets half a cell of lead. From page 1 at offset 0, a drag of 120 to
    // the left gives -120 - 115 = -235; the integer division yields -1, so the list goes to page
    // 2.
    if (std::abs(leftwards) >= leastSwipe) offset += leftwards > 0 ? -lead : lead;
    gotoPage(1 - offset / cellWidth);
}

FlagCell* FlagCell::create(int position, int) { return initialised(new FlagCell, position); }

bool FlagCell::init(int position) {
    setData(position);
    return true;
}

void FlagCell::setData(int position, int) {
    m_flag = allianceWidgets::showPicture(this, CCCommonUtils::getPicByIndex(position + 1, true) + ".png");
    m_flag->setPosition(92, m_flag->getContentSize().height / 4);
    m_flag->setScale(smallestScale);
}

}
