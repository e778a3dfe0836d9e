/*
 * Fills the store's cells for a limited offer, the player's running monthly card and a pack of
 * gold. All three load their layout through initOffer and leave the purchase to OfferNode. The
 * first two start a countdown whose tick, once the time is up, stops the timers and posts a
 * refresh for the store's list. The gold pack has no countdown here; it handles its own touches
 * and refills itself after a payment.
 */
#include "Classes/view/popup/store/gold/GoldExchangeCells.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/store/ToolInfo.h"

namespace game {

namespace {
constexpr float cellTap = 10;
}

// The cell for a limited-time offer

GoldExchangeHallweenCell* GoldExchangeHallweenCell::create(GoldExchangeItem* offer) {
    return initialised(new GoldExchangeHallweenCell, offer);
}

bool GoldExchangeHallweenCell::init(GoldExchangeItem* offer) {
    if (!initOffer(offer, "GoldAdvertisingWintersCell")) return false;
    // A card shows its item directly, so only other offers open their contents on a tap.
    if (offer->isMonthCard())
        takeCardLook();
    else
        for (Node* area : m_touchMoreNodes)
            TapArea::addTo(
                area, [this] { openContents(); }, cellTap, 2, false);
    refreshData();
    return true;
}

void GoldExchangeHallweenCell::bindLayout(LayoutBinder& layout) {
    OfferNode::bindLayout(layout);
    BIND_MEMBERS(layout, m_saleText, m_priceLabel, m_monthDayLabel, m_monthCardGive, m_contentBg, m_monthItemNameLabel, m_itemPicNode,
                 m_priceCutNode);
    // Bound by an explicit name because the layout spells it with a capital T, unlike the member.
    layout.member("m_TitleLabel", m_titleLabel);
    for (const char* name : {"m_exchangeGoldBGNode", "m_leftTopNode", "m_detailBg", "m_moreLabel", "m_countDownNode"})
        layout.list(name, m_offerLook);
    for (const char* name : {"m_monthCardBgNode", "m_monthCardNode"}) layout.list(name, m_cardLook);
}

// Swaps the two groups of nodes that bindLayout collected. Nothing switches them back, so a cell
// keeps this look for its lifetime.
void GoldExchangeHallweenCell::takeCardLook() {
    for (Node* node : m_offerLook) node->setVisible(false);
    for (Node* node : m_cardLook) node->setVisible(true);
    widenCostBtn();
    m_monthDayLabel->setString(lang(texts::dailyForThirtyDays));
    m_monthCardGive->setString(lang(texts::cardGivesRightAway));
}

void GoldExchangeHallweenCell::refreshData() {
    showGoldAndPercent();
    m_moreLabel->setString(m_offer->item.empty() ? "" : lang(texts::whatElseIsInside));
    if (m_offer->isMonthCard() && !m_offer->item.empty()) showCardItem();
    // Exactly one of the two price nodes is visible. Cards are excluded before the price cut is
    // looked up.
    const bool isCut = !m_offer->isMonthCard() && payments()->ifHasPriceCut(m_offer);
    m_priceCutNode->setVisible(isCut);
    m_priceNode->setVisible(!isCut);
    // This is the price that strikeThrough crosses out below. The current price goes into both
    // other labels, whichever node is visible.
    m_getLabel->setString(priceText(m_offer, true));
    m_newPriceLabel->setString(priceText(m_offer));
    m_priceLabel->setString(priceText(m_offer));
    strikeThrough(m_cellHongGang, m_getLabel);
    showLimit(m_saleText, m_offer->limitType);
    m_titleLabel->setString(m_offer->name);
    if (m_btnGivePackage) m_btnGivePackage->setVisible(m_offer->extraFlag);
    // If there is no picture for this offer, the background from the layout remains.
    if (SpriteFrame* picture = CCLoadSprite::getSF(m_offer->popup_image + "_01.png")) m_contentBg->setSpriteFrame(picture);
    startCountdown();
}

// Reads the offer's item text as a single item id, so the caller first checks that it is not
// empty.
void GoldExchangeHallweenCell::showCardItem() {
    const int itemId = text::toInt(m_offer->item);
    Sprite* icon = CCLoadSprite::createSprite(CCCommonUtils::getIcon(std::to_string(itemId)), true, CCLoadSpriteType_GOODS);
    m_itemPicNode->removeAllChildren();
    m_itemPicNode->addChild(CCCommonUtils::setSpriteMaxSize(icon, 105, true));
    m_monthItemNameLabel->setString(toolInfo(itemId).getName());
}

void GoldExchangeHallweenCell::tick(float) {
    const int left = m_offer->end - now();
    m_timeLabel->setString(CC_SECTOA(std::max(0, left)));
    // Once the time is up, the timers stop so that the refresh is not posted again on later ticks.
    // A cell that is not on stage, such as one still being built, posts nothing.
    if (left > 0) return;
    m_countDownNode->setVisible(false);
    unscheduleAllSelectors();
    if (isRunning() && m_offer->hasEnded()) post("GoldExchangeView_refresh");
}

// The cell for the running monthly card

GoldExchangeMonthCardCell* GoldExchangeMonthCardCell::create(GoldExchangeItem* offer) {
    return initialised(new GoldExchangeMonthCardCell, offer);
}

bool GoldExchangeMonthCardCell::init(GoldExchangeItem* offer) {
    if (!initOffer(offer, "GoldAdvertisingMonthCardCell")) return false;
    m_leftLabel->setString(lang(texts::remaining));
    m_monthItemNameLabel->setString(lang(texts::cardGivesDailyGold, offer->gold_doller));
    CCCommonUtils::setButtonTitle(m_costBtn, priceText(offer));
    // The areas start the purchase directly, as this cell has no contents to open.
    for (Node* area : m_touchMoreNodes)
        TapArea::addTo(
            area, [this] { buy("GoldExchangeView"); }, cellTap, 2, false);
    startCountdown();
    return true;
}

void GoldExchangeMonthCardCell::bindLayout(LayoutBinder& layout) {
    OfferNode::bindLayout(layout);
    BIND_MEMBERS(layout, m_leftLabel, m_monthItemNameLabel);
}

void GoldExchangeMonthCardCell::tick(float) {
    // Counts to the end of the player's own card, not to the end of the offer as the limited-time
    // cell does.
    const int left = m_offer->monthcardend - now();
    m_timeLabel->setString(CC_SECTOA(std::max(0, left)));
    if (left > 0) return;
    unscheduleAllSelectors();
    // The player's card has expired. Rebuild the store's list, which then offers a new card in place of this cell.
    if (isRunning()) post("GoldExchangeView_refresh");
}

// The cell for a pack of gold

GoldExchangeItemView* GoldExchangeItemView::create(GoldExchangeItem* pack) { return initialised(new GoldExchangeItemView, pack); }

bool GoldExchangeItemView::init(GoldExchangeItem* pack) {
    if (!initOffer(pack, "GoldExchangeItemViewNew")) return false;
    refreshData();
    return true;
}

void GoldExchangeItemView::bindLayout(LayoutBinder& layout) {
    OfferNode::bindLayout(layout);
    BIND_MEMBERS(layout, m_goldAddNum3, m_goldAddNum2, m_saleText2, m_desText2);
    layout.members("m_cellNode", m_cellNodes)
        .members("m_iconNode", m_iconNodes)
        .members("m_goldNum", m_goldNums)
        .members("m_dollerNum", m_dollarNums);
}

void GoldExchangeItemView::onEnter() {
    OfferNode::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 2, false);
    news()->addObserver(this, &GoldExchangeItemView::refreshData, "pay_return");
}

void GoldExchangeItemView::onExit() {
    news()->removeAllObservers(this);
    OfferNode::onExit();
}

void GoldExchangeItemView::refreshData(Object*) {
    // The layout holds two variants of the cell, numbered 1 and 2. Type "2" uses the second, any
    // other type the first. The loop hides the unused one and clears both icons, since a refresh
    // after a payment runs through here again.
    const int half = m_offer->type == "2" ? 2 : 1;
    for (const int each : {1, 2}) {
        m_cellNodes[each]->setVisible(each == half);
        m_iconNodes[each]->removeAllChildren();
    }
    // The picture number is one less than the offer's: a popup_image of "3" gives
    // "chargeGoldIco_40028999.png".
    m_iconNodes[half]->addChild(
        CCLoadSprite::createSprite(text::format("chargeGoldIco_400%d8999.png", text::toInt(m_offer->popup_image) - 1)));
    m_goldNums[half]->setString(m_offer->gold_doller);
    m_dollarNums[half]->setString(priceText(m_offer));
    for (CCLabelZD* bonus : {m_goldAddNum3.get(), m_goldAddNum2.get()}) bonus->setString("+" + m_offer->name_doller);
    // Hidden if the bonus is below 1, so that no "+0" appears.
    m_goldAddNum3->setVisible(text::toInt(m_offer->name_doller) >= 1);
    m_saleText2->setString(lang(texts::popular));
    showLimit(m_desText2, m_offer->limitType);
}

bool GoldExchangeItemView::ccTouchBegan(Touch* touch) {
    // Touches outside the cell are declined here, so the cell gets no end call for them.
    if (!isTouchOnShown(m_touchNode, touch)) return false;
    setScale(0.98f);
    return true;
}

void GoldExchangeItemView::ccTouchEnded(Touch* touch) {
    // The size is restored before the checks, so a drag also releases the pressed look. A purchase
    // needs a touch that counts as a tap and ends inside the cell, which keeps scrolling from
    // buying anything.
    setScale(1);
    if (isTap(touch) && isTouchInside(m_touchNode, touch)) buy("GoldExchangeItemView");
}

}
