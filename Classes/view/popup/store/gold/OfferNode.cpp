/*
 * Holds what the cells and panels of the gold store have in common: loading a layout for one
 * offer, counting down, buying and closing. A subclass calls `initOffer` first, which keeps the
 * offer and binds the members, then fills its labels and may call `startCountdown`, which runs the
 * subclass's `tick`. The helpers at the end load shared pictures and format prices, and
 * `PayFailureNotice` reports failed payments while the view it was added to is on stage.
 */
#include "Classes/view/popup/store/gold/OfferNode.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/store/gold/GoldExchangeMoreListView.h"

namespace game {

namespace {
TouchDispatcher* touches() { return Director::getInstance()->getTouchDispatcher(); }
}

// Fails for a null offer, so subclasses can use `offer` without a check once this has returned
// true.
bool OfferNode::initOffer(GoldExchangeItem* offer, const char* layout) {
    if (!offer || !Node::init()) return false;
    m_offer = offer;
    useOfferPictures(this);
    const Node* root = CCBLoadFile(layout, this, this);
    if (root) setContentSize(root->getContentSize());
    return root != nullptr;
}

void OfferNode::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_costBtn, m_btnGivePackage, m_cellHongGang, m_getGoldNumText, m_percentLabel, m_timeLabel, m_moreLabel,
                 m_getLabel, m_titleLabel, m_oldPriceLabel, m_newPriceLabel, m_priceNode, m_worthLabel, m_touchNode, m_countDownNode,
                 m_listNode);
    for (const char* name : {"m_touchMoreNode", "m_touchMoreNode1", "m_touchMoreNode2"}) layout.list(name, m_touchMoreNodes);
    layout.selector("onClickCostBtn", this, &OfferNode::onClickCostBtn);
    layout.selector("onClickGivePackageBtn", this, &OfferNode::onClickGivePackageBtn);
    for (const char* name : {"onCloseClick", "onCloseBtnClick"}) layout.selector(name, this, &OfferNode::closePopup);
}

void OfferNode::onEnter() {
    Node::onEnter();
    // The `false` leaves touches unswallowed, so other delegates can still receive a tap that
    // closes the popup.
    if (m_closesBeside) touches()->addTargetedDelegate(this, 1, false);
}

void OfferNode::onExit() {
    // Also removes the registration that `MonthCardBuyView` makes in its own `onEnter`.
    touches()->removeDelegate(this);
    // Keep `isInOuterActivity` set while the player is in the platform's store. The list may be rebuilt meanwhile, which removes this row.
    if (!data()->isInBackground) data()->isInOuterActivity = false;
    Node::onExit();
}

// Claims touches that start outside; `ccTouchEnded` checks again, so a finger that slides onto the
// panel closes nothing.
bool OfferNode::ccTouchBegan(Touch* touch) { return !isTouchInside(m_touchNode, touch); }

void OfferNode::ccTouchEnded(Touch* touch) {
    if (!isTouchInside(m_touchNode, touch)) closePopup();
}

void OfferNode::startCountdown() {
    schedule(&OfferNode::tick, countdownInterval);
    // Fills the label at once instead of after the first interval. The node is not on stage yet
    // when this is called from `init`, so a `tick` that closes popups has to test `isRunning`.
    tick(0);
}

void OfferNode::countDownToEnd() {
    m_timeLabel->setString(CC_SECTOA(m_offer->shownSecondsLeft()));
    if (isRunning() && m_offer->end <= now()) popups()->removeAllPopupView();
}

void OfferNode::onClickCostBtn(Object*, ControlEvent) { buy("GoldExchangeView"); }

void OfferNode::onClickGivePackageBtn(Object*, ControlEvent) {
    constexpr int backToGoldStore = 2;
    LuaController::toSelectUser(m_offer->id, true, backToGoldStore);
}

void OfferNode::buy(const char* source) { payments()->callPayment(GoldExchangeItem::findForSale(m_offer->id), source); }

void OfferNode::closePopup(Object*, ControlEvent) { popups()->removeLastPopupView(); }

void OfferNode::openContents() {
    if (m_offer->item.empty()) return;
    popups()->addPopupView(GoldExchangeMoreListView::create(text::toInt(m_offer->id)));
    post("goldexchange.advertising.stop.scroll");
}

void OfferNode::widenCostBtn() { m_costBtn->setPreferredSize(Size(300, m_costBtn->getContentSize().height)); }

void OfferNode::showGoldAndPercent() {
    m_getGoldNumText->setString(m_offer->gold_doller);
    m_percentLabel->setString(m_offer->percent + "%");
    m_worthLabel->setString(lang("client.worth"));
}

Rect OfferNode::getCostBtnRect() const {
    // The button may lie deeper in the layout, so its position goes from its parent's space
    // through world space to this node's.
    const Point place = convertToNodeSpace(m_costBtn->getParent()->convertToWorldSpace(m_costBtn->getPosition()));
    return Rect(place.x, place.y, m_costBtn->getContentSize().width, m_costBtn->getContentSize().height);
}

void PayFailureNotice::onEnter() {
    Node::onEnter();
    news()->addObserver(this, &PayFailureNotice::onPayFailed, "pay_failed");
}

void PayFailureNotice::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

void PayFailureNotice::onPayFailed(Object*) { scheduleOnce(&PayFailureNotice::showError, 0.3f); }

void PayFailureNotice::showError(float) { payments()->showErrorDialog(); }

void useOfferPictures(Node* view) {
    static constexpr int sheets[] = {514, 517};
    for (const int sheet : sheets) CCLoadSprite::doResourceByVekCommonIndex(sheet, true);
    // `sheets` is static, so the function can still read it, without a capture, when the view is
    // cleaned up later.
    view->setCleanFunction([] {
        for (const int sheet : sheets) CCLoadSprite::doResourceByVekCommonIndex(sheet, false);
        CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS);
    });
}

std::string priceText(const GoldExchangeItem* offer, bool listPrice) { return payments()->getPriceText(offer, listPrice); }

void strikeThrough(Sprite* bar, const CCLabelZD* price) {
    // A label 120 wide at scale 0.5 over a bar 30 wide gives 120 * 0.5 / 30 = 2. The label must
    // have its text by now.
    bar->setScaleX(price->getContentSize().width * price->getOriginScaleX() / bar->getContentSize().width);
}

void showLimit(CCLabelZD* label, int limitType) {
    // 1 means once, 2 once a day, and other values, such as 0, no limit.
    label->setString(lang(limitType == 1 ? texts::onceOnly : limitType == 2 ? texts::onceADay : texts::noPurchaseLimit));
    label->setColor(limitType == 1 ? WHITE : Color3{255, 244, 153});
}

}
