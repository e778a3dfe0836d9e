/*
 * Runs the exchange page: a table with one row per level, the number of owned items and a
 * countdown to the next offers. The rows live in the shared controller, and both the page and its
 * cells read them there. One observed message rebuilds the table; the other also updates the item
 * count and may keep the scroll position. When the countdown ends, `tick` empties the rows and
 * asks for new ones. A cell keeps just what a tap needs, and finds everything else by its level.
 */
#include "Classes/view/popup/events/AprilFoolActView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/AprilFoolActController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/use/BatchBuyItemView.h"

namespace game {

namespace {
const ViewEntry<AprilFoolActView> s_entry("AprilFoolActView", &AprilFoolActView::create);

AprilFoolActController* event() { return AprilFoolActController::shared(); }
int ownedItems() { return toolInfo(AprilFoolActController::itemId).getCNT(); }
}

AprilFoolActView* AprilFoolActView::create() { return initialised(new AprilFoolActView); }

bool AprilFoolActView::init() {
    if (!initWithLayout("AprilFoolActView.ccbi")) return false;
    // The function captures nothing, so it does not depend on the page still existing when it
    // runs.
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    stretchToWindow({m_infoList});
    m_table = addTable(m_infoList, this);
    askServer();
    return true;
}

// Sends a request only while the controller holds no rows. The spinner needs `m_infoList`, so the
// layout must be loaded first.
void AprilFoolActView::askServer() {
    if (event()->rows.empty()) event()->startExchangeData(Outcome().spinnerOver(m_infoList));
}

void AprilFoolActView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_numTTF, m_timeTTF);
    layout.selector("onAskClick", this, &AprilFoolActView::onAskClick).selector("onBuyClick", this, &AprilFoolActView::onBuyClick);
}

void AprilFoolActView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &AprilFoolActView::generateData, "APRILFOOL_GENERATEDATA");
    news()->addObserver(this, &AprilFoolActView::refreshData, "APRILFOOL_REFRESHDATA");
    schedule(&AprilFoolActView::tick, countdownInterval);
    setTitleName(lang(texts::aprilFoolsDay));
    m_numTTF->setString(CC_CMDITOA(ownedItems()));
    // With rows already held, `askServer` sends nothing, so the table is filled here without
    // waiting for a message.
    if (!event()->rows.empty()) generateData();
}

void AprilFoolActView::generateData(Object*) {
    // The count must be set before `reloadData`, because the table asks for it while it rebuilds.
    m_levels = static_cast<long>(event()->rows.size());
    m_table->reloadData();
    // Updates the countdown at once. An expired time is left to the scheduled `tick`, so that
    // filling the table does not lead straight to clearing it.
    if (event()->getRefreshTime() > now()) tick();
}

// The message must carry a `String`, since the cast is unchecked. The scroll position is read
// before the rebuild and restored unless the string is "1".
void AprilFoolActView::refreshData(Object* hasNewRows) {
    const Point offset = m_table->getContentOffset();
    generateData();
    if (static_cast<String*>(hasNewRows)->stringValue() != "1") m_table->setContentOffset(offset);
    m_numTTF->setString(CC_CMDITOA(ownedItems()));
}

// With a refresh time of 1000, the label shows 60 seconds at 940 and is empty from 1000 on. From
// then on, a closed event stops the ticking and keeps its rows, while an open one gets new rows,
// at most once per `m_interval`.
void AprilFoolActView::tick(float) {
    const int left = event()->rows.empty() ? 0 : event()->getRefreshTime() - now();
    m_timeTTF->setString(left < 1 ? "" : lang(texts::newOffersIn) + "  " + CC_SECTOA(left));
    if (left >= 1 || event()->rows.empty()) return;
    if (event()->getIsAprilFoolActOpen() != 1) return unschedule(&AprilFoolActView::tick);
    if (!m_interval.isOver()) return;
    m_interval.begin();
    // Emptying the rows first clears the table while the request runs. It also makes the next
    // ticks return early until new rows arrive.
    event()->rows.clear();
    generateData();
    event()->startExchangeData();
}

TableViewCell* AprilFoolActView::tableCellAtIndex(TableView* table, long index) {
    if (index >= m_levels) return nullptr;
    // Table indexes start at 0 and levels at 1, so index 0 shows level 1.
    const int level = static_cast<int>(index) + 1;
    auto* cell = static_cast<AprilFoolActCell*>(table->dequeueCell());
    if (!cell) return AprilFoolActCell::create(level);
    cell->setData(level);
    return cell;
}

void AprilFoolActView::onAskClick(Object*, ControlEvent) { popups()->addPopupView(TipsView::create(lang(texts::tradeJestersBells))); }

void AprilFoolActView::onBuyClick(Object*, ControlEvent) {
    popups()->openPage(BatchBuyItemView::create(AprilFoolActController::itemId, 0));
}

// The row for one level

AprilFoolActCell* AprilFoolActCell::create(int level) { return initialised(new AprilFoolActCell, level); }

bool AprilFoolActCell::init(int level) {
    Node* root = CCBLoadFile("AprilFoolActCell", this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    setData(level);
    return true;
}

void AprilFoolActCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picHead, m_titleTxt, m_btnNode, m_numTTF);
    m_bubble.bind(layout);
    BIND_MEMBERS(layout, m_btnReward);
    layout.selector("onRewardBtnClick", this, &AprilFoolActCell::onRewardBtnClick);
}

void AprilFoolActCell::onEnter() {
    TableViewCell::onEnter();
    // The last argument leaves the touch available to other delegates, so a drag that begins on a
    // picture can still scroll the table.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
}

void AprilFoolActCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    TableViewCell::onExit();
}

// Also runs on reused cells, so it must overwrite everything the previous level left behind,
// including an open bubble and the old icon. A level that the controller lacks gets a price of 0
// and a disabled button.
void AprilFoolActCell::setData(int level) {
    const auto row = event()->rows.find(level);
    const bool known = row != event()->rows.end();
    const Reward reward = known && row->second.reward ? Reward::of(row->second.reward) : Reward{};
    m_isItem = reward.type == REWARD_GOODS;
    m_price = known ? row->second.needNum : 0;
    m_titleTxt->setString(m_isItem ? toolInfo(reward.id).getName() : "");
    if (m_isItem) m_bubble.describe(toolInfo(reward.id));
    m_bubble.setVisible(false);
    m_picHead->removeAllChildren();
    if (reward.amount > 0) {
        const float side = m_picHead->getContentSize().width;
        Node* icon = createRewardIcon(reward, side);
        icon->setPosition(side / 2, side / 2);
        m_picHead->addChild(icon);
    }
    m_numTTF->setString(CC_CMDITOA(m_price));
    // With a current level of 3, rows 1 to 3 are done, row 4 can be exchanged, and row 5 has to
    // wait.
    showButton(level <= event()->getLevel(), known && level == event()->getLevel() + 1);
}

// A finished level keeps the button as a disabled label that says so, and hides `m_btnNode`.
void AprilFoolActCell::showButton(bool done, bool enabled) {
    m_btnNode->setVisible(!done);
    m_btnReward->setEnabled(enabled);
    fitButtonTitle(m_btnReward, done ? lang(texts::bellsExchanged) : "");
}

// Returning false gives up the touch, so the handlers that hide the bubble again run just for
// touches that opened it.
bool AprilFoolActCell::ccTouchBegan(Touch* touch) {
    if (!isTouchOnShown(m_picHead, touch) || !m_isItem) return false;
    m_bubble.setVisible(true);
    return true;
}

void AprilFoolActCell::onRewardBtnClick(Object*, ControlEvent) {
    // The owned amount is read at the tap, as it may have changed since the row was drawn. Owning
    // exactly the price is enough.
    if (ownedItems() < m_price) return YesNoDialog::show(lang(texts::notEnoughItems))->hideNoButton();
    event()->exchangeReward(Outcome().disabling(m_btnReward).blocking(m_btnReward));
}

}
