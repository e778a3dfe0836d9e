/*
 * Runs the repay event page on data that the repay controller holds. init builds the table, the
 * strip and the timer; onEnter reloads the content and subscribes to the messages that drive later
 * updates. Tier 0 is only the starting point, so table row 0 shows tier 1. Touches reach the page
 * first, which hides the bubble and lets them pass on to the reward items; a touched item answers
 * with a message that brings the bubble back at its place. When the time runs out, the page closes
 * itself.
 */
#include "Classes/view/popup/events/repay/RepayView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/events/repay/RepayCell.h"
#include "Classes/view/popup/events/repay/RepayStrip.h"

namespace game {

RepayView* RepayView::create() { return initialised(new RepayView); }

bool RepayView::init() {
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    if (!initWithLayout("RepayView")) return false;
    setShowUItype(HudWithoutSides);
    m_lblPointTitle->setString(lang(texts::purchasePoints));
    m_lblRewardTitle->setString(lang(texts::rewardsHeading));
    m_table = addTable(m_nodeRewards, this);
    m_table->setTableDelegate(this);
    m_strip = RepayStrip::create(m_nodePoints->getContentSize());
    m_nodePoints->addChild(m_strip);
    schedule(&RepayView::tick, countdownInterval);
    tick(0);
    scrollToReachedTier();
    return true;
}

void RepayView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_lblTime, m_lblPointTitle, m_lblPointNum, m_lblDes, m_lblRewardTitle, m_desNode, m_nodePoints, m_nodeRewards);
    layout.selector("onTipClick", this, &RepayView::onTipClick);
}

void RepayView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::purchaseRewards));
    // Update the page: the player may have bought gold in the store while it covered this page.
    reloadInPlace(m_table);
    showPoints(true);
    // Update the HUD icon, so that it stops sparkling.
    post("repay.info.init");
    // Subscribing before the post above could run refresh at once, and its showPoints(false) would
    // stop the animation that has just begun.
    news()->addObserver(this, &RepayView::refresh, "repay.info.init");
    news()->addObserver(this, &RepayView::showBubble, "msg.repay.view.show.des");
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, true);
}

void RepayView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

void RepayView::showPoints(bool mayAnimate) {
    const int points = repay()->getNewPayPoint(), next = repay()->getLVIndexByPoint(points);
    // An index below 1 is not looked up; need is then 0 and the text says that every tier is
    // reached.
    const int need = next < 1 ? 0 : repay()->rewardTiers[next].point - points;
    m_lblDes->setString((need > 0 ? lang(texts::pointsToNextReward, CC_CMDITOA(need)) : lang(texts::everyTierReached)) + "\n" +
                        lang(texts::purchasesEarnPoints));
    m_lblPointNum->setString(CC_CMDITOA(points));
    // Centre the title and the number as one line.
    const auto widthOf = [](const CCLabelZD* label) { return label->getContentSize().width * label->getOriginScaleX(); };
    m_lblPointTitle->setPositionX((getContentSize().width + widthOf(m_lblPointTitle) - widthOf(m_lblPointNum)) / 2);
    m_lblPointNum->setPositionX(m_lblPointTitle->getPositionX() + 10);
    // Read the flag before the reset below, or the bar would not animate.
    m_strip->show(mayAnimate && repay()->getChangeLV());
    repay()->resetChangeLV();
}

void RepayView::scrollToReachedTier() {
    const int reached = repay()->getLVIndexByPoint(repay()->getNewPayPoint()) - 1;
    const float top = m_table->getContentOffset().y;
    float offset = top;
    for (int tier = 1; tier < reached; ++tier) offset += RepayCell::heightOf(tier);
    // The offset is negative at the top of a long list and 0 at its end. With top -900, reached 4
    // and rows of 150, three rows are skipped, which gives -450. The cap stops the list at its end
    // and leaves a short list at its top.
    m_table->setContentOffset(Point(0, std::min(offset, std::max(top, 0.0f))));
}

void RepayView::tick(float) {
    const int left = repay()->getSecondsLeft();
    m_lblTime->setString(CC_SECTOA(std::max(0, left)));
    // The call from init comes before the page is running, so it only sets the label.
    if (left >= 1 || !isRunning()) return;
    closeSelf();
    post("repay.info.init");
}

void RepayView::refresh(Object*) {
    m_table->reloadData();
    showPoints(false);
}

void RepayView::showBubble(Object* object) {
    constexpr int descriptionTag = 1, nameTag = 2;
    constexpr float halfWidth = 160;
    const auto* bubble = dynamic_cast<Array*>(object);
    m_desNode->setVisible(bubble && bubble->count() >= 4);
    if (!m_desNode->isVisible()) return;
    m_desNode->childByTag<CCLabelZD>(nameTag)->setString(bubble->stringAt(0));
    m_desNode->childByTag<CCLabelZD>(descriptionTag)->setString(bubble->stringAt(1));
    // Keeps the bubble within the page: at a width of 640, x = 50 becomes 160 and 600 becomes 480.
    const float x = std::clamp(static_cast<float>(bubble->intAt(2)), halfWidth, getContentSize().width - halfWidth);
    m_desNode->setPosition(m_desNode->getParent()->convertToNodeSpace(Point(x, static_cast<float>(bubble->intAt(3)))));
}

void RepayView::onTipClick(Object*, ControlEvent) { popups()->addPopupView(TipsView::create(lang(texts::howPurchaseRewardsWork))); }

bool RepayView::ccTouchBegan(Touch*) {
    m_desNode->setVisible(false);
    // Refusing the touch lets it go on to the reward items.
    return false;
}

// Tier 0 has no row; without the lower limit an empty tier list would give -1.
long RepayView::numberOfCellsInTableView(TableView*) { return std::max(0L, static_cast<long>(repay()->rewardTiers.size()) - 1); }

Size RepayView::tableCellSizeForIndex(TableView*, long index) { return Size(640, RepayCell::heightOf(static_cast<int>(index) + 1)); }

TableViewCell* RepayView::tableCellAtIndex(TableView* table, long index) {
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    const int tier = static_cast<int>(index) + 1;
    auto* cell = static_cast<RepayCell*>(table->dequeueCell());
    if (!cell) return RepayCell::create(tier, m_nodeRewards);
    cell->setData(tier);
    return cell;
}

void RepayView::scrollViewDidScroll(ScrollView* list) {
    const float farthest = list->minContainerOffset().y - 20;
    // The list can be pulled at most 20 beyond its top. If setting the offset calls this method
    // again, the comparison ends it.
    if (list->getContentOffset().y < farthest) list->setContentOffset(Point(0, farthest));
}

}
