/*
 * Lists the items that start one kind of effect and shows a countdown while such an effect runs.
 * The rows are built once during setup; after that a timer drives the page. Each tick reads
 * StatusTime, updates label, bar and layout, and rebuilds the rows when the end time has changed.
 * The timer stops itself when nothing runs, and followTime starts it again. The rows take buying
 * and using from ShopEntryCell and add the question about a running effect.
 */
#include "Classes/view/popup/store/effects/UseItemStatusView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/effects/ItemStatusView.h"
#include "Classes/view/popup/store/effects/StatusTime.h"
#include "Classes/view/popup/store/use/ShopEntryCell.h"

namespace game {

namespace {
// The list is timeHeight taller while no remaining time is shown, and the description then sits 25
// higher, at 251 instead of 226.
constexpr float rowHeight = 135, timeHeight = 60;
constexpr float descriptionY = 251, descriptionYWithTime = 226;

const ViewEntry<UseItemStatusView> s_entry("UseItemStatusView", [] {
    return UseItemStatusView::create(2, lang(texts::attackBoost), lang(texts::whatAttackBoostDoes));
});
}

UseItemStatusView* UseItemStatusView::create(int kindKey, const std::string& title, const std::string& description) {
    return initialised(new UseItemStatusView, kindKey, title, description);
}

bool UseItemStatusView::init(int kindKey, const std::string& title, const std::string& description) {
    if (!initWithLayout("UseItemStatusView")) return false;
    setShowUItype(HudPage);
    m_kindKey = kindKey;
    m_title = title;
    m_descriptionText->setString(description + " ");
    // Must be read before makeRoomForTime runs, which resizes m_infoList. All later heights are
    // derived from this one.
    m_listHeight = m_infoList->getContentSize().height;
    m_list = addScrollView(m_infoList);
    refeashData();
    return true;
}

void UseItemStatusView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_bar, m_timeNode, m_viewBg2, m_timeLabel, m_descriptionText);
}

void UseItemStatusView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(m_title);
    followTime();
    news()->addObserver(this, &UseItemStatusView::resetTime, "msg.item.status.time.change");
}

// Rebuilds all rows. An item gets a row if it has a price or the player owns at least one, so an
// item that is neither for sale nor in stock is left out.
void UseItemStatusView::refeashData() {
    const Array* kinds = ItemStatusView::getTypeArray(m_kindKey);
    std::vector<Node*> rows;
    for (unsigned i = 0; i < kinds->count(); ++i) {
        const ShopItemLiteInfo& entry = shopEntry(kinds->dictAt(i)->intForKey("id"));
        const bool isOffered = entry.price > 0 || toolInfo(entry.shopItemID).getCNT() > 0;
        if (isOffered) rows.push_back(UseItemStatusCell::create(entry.id, "", 0));
    }
    stackRows(m_list, rows, rowHeight);
}

// Starts the timer before the first update, so that updateTime can cancel it at once if no effect
// runs.
void UseItemStatusView::followTime() {
    schedule(&UseItemStatusView::updateTime, countdownInterval);
    updateTime(0);
}

void UseItemStatusView::updateTime(float) {
    const StatusTime time = StatusTime::of(m_kindKey);
    m_timeLabel->setString(lang(texts::timeLeft, CC_SECTOA(time.remaining)));
    m_bar->setScaleX(time.share);
    makeRoomForTime(time.isRunning());
    // Without a running effect there is nothing to count, so the timer ends here. Otherwise the
    // new end time is stored and compared with the previous one: a difference means that an effect
    // was started or extended, and the rows are rebuilt. m_endTime starts at 0, so the first tick
    // with a running effect rebuilds them too.
    if (!time.isRunning())
        unschedule(&UseItemStatusView::updateTime);
    else if (std::exchange(m_endTime, time.endTime) != time.endTime)
        refeashData();
}

// The message carries the kind key as an Integer. Messages for other kinds, or with no such
// object, are ignored.
void UseItemStatusView::resetTime(Object* kindKey) {
    const auto* key = dynamic_cast<Integer*>(kindKey);
    if (key && key->intValue() == m_kindKey) followTime();
}

void UseItemStatusView::makeRoomForTime(bool isShown) {
    const Size size(m_infoList->getContentSize().width, m_listHeight + (isShown ? 0 : timeHeight));
    m_timeNode->setVisible(isShown);
    m_descriptionText->setPositionY(isShown ? descriptionYWithTime : descriptionY);
    m_viewBg2->setPositionY(m_infoList->getPositionY() + size.height + 30);
    // This runs on each tick. Without the early return, showTop would throw the player's scroll
    // position back to the top every time.
    if (size.height == m_list->getViewSize().height) return;
    m_infoList->setContentSize(size);
    m_list->setViewSize(size);
    m_list->showTop();
}

// The row for one item

UseItemStatusCell* UseItemStatusCell::create(int shopEntryId, const std::string& text, int queueKey) {
    return initialised(new UseItemStatusCell, shopEntryId, text, queueKey);
}

bool UseItemStatusCell::init(int shopEntryId, const std::string& text, int queueKey) {
    if (!load("UseItemStatusCell", 116)) return false;
    setData(shopEntryId, text, queueKey);
    return true;
}

void UseItemStatusCell::setData(int shopEntryId, const std::string&, int queueKey) {
    m_queueKey = queueKey;
    // The cell may have shown a free entry before. Its timer has to stop, or it would overwrite
    // the texts of the new item.
    unschedule(&UseItemStatusCell::showFreeEntry);
    showEntry(shopEntryId);
    // An item id of 0 marks the entry without an item. Only that entry gets the texts, lock
    // picture and timer below.
    if (item().itemId) return;
    m_nameLabel->setString(lang(texts::freeSpeedUpTitle));
    m_des2Label->setString(lang(texts::lastMinutesAreFree));
    CCCommonUtils::setButtonTitle(m_useBtn, lang(texts::free));
    CCCommonUtils::setButtonSprite(m_useBtn, "btn_green4.png");
    m_picNode->addChild(CCLoadSprite::createSprite("iron_lock.png"));
    schedule(&UseItemStatusCell::showFreeEntry, countdownInterval);
}

void UseItemStatusCell::showCount() {
    if (item().itemId)
        ShopEntryCell::showCount();
    else
        showFreeEntry();
}

void UseItemStatusCell::showFreeEntry(float) {
    const QueueInfo* queue = QueueController::find(m_queueKey);
    // Seconds until the rest of the job is short enough to be free. With 400 seconds left and a
    // free time of 300 the button stays disabled for another 100. If the queue is not found, its
    // time left counts as 0.
    const int untilFree = (queue ? queue->updateTime - now() : 0) - data()->buildingFreeTime;
    offerUse(true);
    m_useBtn->setEnabled(untilFree <= 0);
    m_numLabel->setString("");
    m_desLabel->setString(untilFree > 0 ? lang(texts::freeIn, CC_SECTOA(untilFree)) : "");
    m_lockNode->removeAllChildren();
    if (untilFree <= 0) return;
    Sprite* lock = CCLoadSprite::createSprite("iron_lock.png");
    lock->setScale(0.5f);
    m_lockNode->addChild(lock);
}

void UseItemStatusCell::onClickUseBtn(Object* sender, ControlEvent event) {
    // Clears the answer from an earlier purchase, since onUseTool passes the flag on to sendUse.
    m_isConfirmed = false;
    ShopEntryCell::onClickUseBtn(sender, event);
}

void UseItemStatusCell::onClickBuyBtn(Object*, ControlEvent) {
    if (m_isWaiting || ToolController::warnIfShieldRefused(item()) || !canPay()) return;
    // For a status item, checkUseStateTool may ask its own question and continue in onYes. If it
    // returns false, or the item has another type, the ordinary purchase question is asked
    // instead, so the player does not get both.
    m_isConfirmed =
        item().type == ITEM_STATUS && items()->checkUseStateTool(item().itemId, Callback::create(this, &UseItemStatusCell::onYes));
    if (!m_isConfirmed) askToBuy(texts::askToBuyThisItem);
}

void UseItemStatusCell::onYes() { buyAndUse("UseItemStatusView", m_buyBtn); }

void UseItemStatusCell::onUseTool() { sendUse(m_useBtn, m_isConfirmed); }

}
