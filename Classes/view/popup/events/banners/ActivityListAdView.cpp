/*
 * Shows event banners in a horizontal table that turns by itself every ten seconds and can be
 * dragged by hand. The table's own touch handling is off, so the touch methods here move it and
 * then let it settle on a banner. Scroll offsets start at 0 for the first banner and become more
 * negative towards the last. A touch stops the timer, and its end starts it again.
 */
#include "Classes/view/popup/events/banners/ActivityListAdView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/banners/ActivityListAdCell.h"

namespace game {

namespace {
constexpr float turnSeconds = 10, slideSeconds = 0.5f, swipe = 20, dotStep = 30;
}

ActivityListAdView* ActivityListAdView::create() { return initialised(new ActivityListAdView); }

bool ActivityListAdView::init() {
    useEventPictures(this);
    if (!loadEventRow(this, "ActivityListAdView")) return false;
    m_actTxt->setString(lang(texts::eventsTitle));
    m_events = events()->eventList;
    m_table = addTable(m_listNode, this);
    m_table->setDirection(ScrollDirection::Horizontal);
    m_table->setTouchEnabled(false);
    initPageNode(0);
    return true;
}

void ActivityListAdView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_pageNode, m_listNode, m_actTxt); }

void ActivityListAdView::onEnter() {
    Node::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
    startTurning();
}

void ActivityListAdView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

// Centres the dots around 0: three stand at -30, 0 and 30, four at -45, -15, 15 and 45. Callers
// pass the offset the table is heading for, because the slide may still be running. An empty list
// still gets one dot.
void ActivityListAdView::initPageNode(float offset) {
    const int count = std::max(1, static_cast<int>(m_events.size())), shown = static_cast<int>(std::abs(offset) / bannerWidth);
    m_pageNode->removeAllChildren();
    for (int i = 0; i < count; ++i) {
        Sprite* dot = CCLoadSprite::createSprite(i == shown ? "Recharge_fanye2.png" : "Recharge_fanye.png");
        dot->setPositionX(dotStep * (i - (count - 1) / 2.0f));
        m_pageNode->addChild(dot);
    }
}

// Truncation rounds towards zero, so -1.3 widths becomes -1 width. The limit 0 is applied last and
// wins if the minimum offset is positive.
float ActivityListAdView::pageAt(float offset) const {
    return std::min(0.0f, std::max(std::trunc(offset / bannerWidth) * bannerWidth, m_table->minContainerOffset().x));
}

void ActivityListAdView::startTurning() {
    if (m_events.size() > 1) schedule(&ActivityListAdView::turnPage, turnSeconds);
}

void ActivityListAdView::turnPage(float) {
    const float offset = m_table->getContentOffset().x;
    // At the far end the table returns to the first banner.
    const float target = offset <= m_table->minContainerOffset().x ? 0 : pageAt(offset - bannerWidth);
    m_table->setContentOffsetInDuration(Point(target, 0), slideSeconds);
    initPageNode(target);
}

bool ActivityListAdView::ccTouchBegan(Touch* touch) {
    if (!isTouchOnShown(m_listNode, touch)) return false;
    unschedule(&ActivityListAdView::turnPage);
    m_dragStart.reset();
    return true;
}

void ActivityListAdView::ccTouchMoved(Touch* touch) {
    if (!isTouchInside(m_listNode, touch) || isTap(touch, eventTapTolerance)) return;
    // Set at the first move beyond the tap tolerance, so a plain tap leaves the table where it is.
    if (!m_dragStart) m_dragStart = m_table->getContentOffset().x;
    const float offset = *m_dragStart + touch->getLocation().x - touch->getStartLocation().x;
    m_table->setContentOffset(Point(std::min(0.0f, std::max(offset, m_table->minContainerOffset().x)), 0));
}

void ActivityListAdView::ccTouchEnded(Touch* touch) {
    const float way = touch->getStartLocation().x - touch->getLocation().x;
    // Since pageAt() rounds towards zero, the amount subtracted picks the banner. In widths: a
    // left swipe at -1.3 gives -2.3 and lands on -2, a right swipe at -0.7 lands on 0, and a
    // shorter move at -1.02 gives -1.52 and returns to -1.
    const float target = pageAt(m_table->getContentOffset().x - (way > swipe ? bannerWidth : way < -swipe ? 0 : bannerWidth / 2));
    m_table->setContentOffset(Point(target, 0), true);
    initPageNode(target);
    startTurning();
}

Size ActivityListAdView::cellSizeForTable(TableView*) { return {bannerWidth, bannerHeight}; }

TableViewCell* ActivityListAdView::tableCellAtIndex(TableView* table, long index) {
    auto* cell = static_cast<ActivityListAdNewCell*>(table->dequeueCell());
    if (!cell) return ActivityListAdNewCell::create(m_events[index]);
    cell->setData(m_events[index]);
    return cell;
}

}
