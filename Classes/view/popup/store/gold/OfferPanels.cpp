/*
 * Implements panels for an event's offer, for the bonus on a first purchase and for the card with
 * daily rewards. The selling panels build on `OfferNode`: `initOffer` loads the layout, the labels
 * are filled, and purchases go through `buy`. `GoldFirstPayView` loads its layout itself, as it
 * has no offer. Rewards come as arrays of dictionaries, which the local `entriesOf` turns into
 * `PackEntry` values. `MonthCardNode` supplies the reward slots and the explanation to the two
 * card panels.
 */
#include "Classes/view/popup/store/gold/OfferPanels.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ButtonLightEffect.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/store/FirstPayInfo.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/store/gold/PackRows.h"

namespace game {

namespace {
constexpr float smallRow = 60;

// Reads rewards into list entries; a null array gives an empty list. For goods, `value` is a
// dictionary with `id` and `num`; for other rewards the type itself becomes the id. One field thus
// carries two kinds of number, which `showCard` tells apart by comparing with `REWARD_EQUIP`.
std::vector<PackEntry> entriesOf(const Array* rewards) {
    std::vector<PackEntry> entries;
    for (unsigned i = 0; rewards && i < rewards->count(); ++i) {
        const Dictionary* reward = CCCommonUtils::castDict(rewards->objectAtIndex(i));
        const Dictionary* goods = reward->intForKey("type") == REWARD_GOODS ? reward->dictForKey("value") : nullptr;
        // A reward that is not goods may hold its amount in `num` or `value`; `num` wins if both
        // exist. A `value` of 500 alone gives 500, and goods with `num` 3 give 3.
        const int count = goods ? goods->intForKey("num") : reward->intForKey(reward->has("num") ? "num" : "value");
        entries.push_back({goods ? goods->intForKey("id") : reward->intForKey("type"), count, PackRow::Goods});
    }
    return entries;
}
}

// The panel for an event's offer

GoldExchangeAtvView* GoldExchangeAtvView::create(GoldExchangeItem* offer, int) { return initialised(new GoldExchangeAtvView, offer); }

bool GoldExchangeAtvView::init(GoldExchangeItem* offer) {
    constexpr std::size_t shown = 3;
    constexpr float slack = 20;
    if (!initOffer(offer, "GoldRechargeCommActView")) return false;
    m_titleLabel->setString(lang(texts::popular));
    m_getLabel->setString(lang(texts::priceCaption, ""));
    m_moreLabel->setString(lang(texts::more));
    m_newPriceLabel->setString(priceText(offer));
    showGoldAndPercent();
    // The list itself takes no touches; a tap on one of the areas below opens the full contents.
    listEntries(m_listNode, game::entriesOf(*offer, shown, shown), RechargeCell::create, smallRow)->setTouchEnabled(false);
    for (Node* area : m_touchMoreNodes)
        TapArea::addTo(
            area, [this] { openContents(); }, slack, 1);
    startCountdown();
    return true;
}

void GoldExchangeAtvView::bindLayout(LayoutBinder& layout) {
    OfferNode::bindLayout(layout);
    BIND_MEMBERS(layout, m_soleOutSpr);
}

// Runs several times a second, so a change of `bought` or the end of the offer shows up here
// without another refresh. The panel stays open after the end: the time stops at 0 and the button
// is disabled.
void GoldExchangeAtvView::tick(float) {
    m_timeLabel->setString(CC_SECTOA(std::max(0, m_offer->end - now())));
    m_soleOutSpr->setVisible(m_offer->bought);
    m_costBtn->setEnabled(!m_offer->bought && !m_offer->hasEnded());
}

// The panels about the bonus for the first purchase

GoldExchangeFirstPayCell* GoldExchangeFirstPayCell::create(GoldExchangeItem* offer, int mode) {
    return initialised(new GoldExchangeFirstPayCell, offer, mode);
}

bool GoldExchangeFirstPayCell::init(GoldExchangeItem* offer, int mode) {
    constexpr int bonus = 1600;
    if (!initOffer(offer, "GoldExchangeFirstPayActView")) return false;
    if (mode == 1) closeOnTapBeside();
    PayFailureNotice::addTo(this);
    m_titleLabel->setString(lang(texts::royalWelcome));
    m_titleLabel1->setString(lang(texts::packGivesDoubleGold));
    m_buttonLabel->setString(lang(texts::buyNow));
    m_doubleLabel->setString(lang(texts::bonus));
    m_priceLabel3->setString(lang(texts::onlyForPrice, priceText(offer)));
    m_percentLabel->setString(CC_CMDITOA(bonus));
    m_getGoldNumText->setString(offer->gold_doller);
    // The light takes the button's position, so it must be a child of the same parent.
    if (Node* light = ButtonLightEffect::create(m_costBtn->getContentSize())) {
        light->setPosition(m_costBtn->getPosition());
        m_costBtn->getParent()->addChild(light);
    }
    startCountdown();
    return true;
}

void GoldExchangeFirstPayCell::bindLayout(LayoutBinder& layout) {
    OfferNode::bindLayout(layout);
    BIND_MEMBERS(layout, m_titleLabel1, m_priceLabel3, m_doubleLabel, m_buttonLabel);
}

GoldFirstPayView* GoldFirstPayView::create() { return initialised(new GoldFirstPayView); }

bool GoldFirstPayView::init() {
    useOfferPictures(this);
    const Node* layout = Node::init() ? CCBLoadFile("GoldFirstPayView", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    m_titleLabel->setString(lang(texts::yourFirstPurchase));
    m_moreLabel->setString(lang(texts::giftsComeWithPacks));
    listEntries(m_listNode, entriesOf(data()->firstPayInfo.rewards), GoldFirstPayRewardCell::create, smallRow)->setTouchEnabled(false);
    return true;
}

void GoldFirstPayView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_titleLabel, m_moreLabel, m_listNode); }

void GoldFirstPayView::onExit() {
    data()->isInOuterActivity = false;
    Node::onExit();
}

// The panels for a card with daily rewards

void MonthCardNode::bindLayout(LayoutBinder& layout) {
    OfferNode::bindLayout(layout);
    // The names are given in the same order in both loops, so slot i and label i belong to one
    // reward.
    for (const char* name : {"m_nodeItem1", "m_nodeItem2"}) layout.list(name, m_nodeItems);
    for (const char* name : {"m_lblItem1", "m_lblItem2"}) layout.list(name, m_lblItems);
    layout.selector("onTipClick", this, &MonthCardNode::onTipClick);
}

void MonthCardNode::showCard(float goodsSide, float otherSide) {
    m_moreLabel->setString(lang(texts::everyDay));
    const auto card = data()->monthCards.find(m_offer->id);
    // Without data for this card the panel keeps the caption set above, and its slots stay
    // unfilled.
    if (card == data()->monthCards.end()) return;
    m_percentLabel->setString(CC_ITOA(card->second->getCount()));
    const std::vector<PackEntry> rewards = entriesOf(card->second->getReward());
    // Stops at the shorter of the two: three rewards on two slots show the first two, and one
    // reward leaves the second slot unfilled.
    for (std::size_t i = 0; i < std::min(rewards.size(), m_nodeItems.size()); ++i) {
        m_nodeItems[i]->addChild(fitted("Items_icon_kuang.png", goodsSide));
        // Ids up to and including `REWARD_EQUIP` are reward types, whose picture is looked up by
        // type; larger ones are items.
        if (rewards[i].id > REWARD_EQUIP)
            CCCommonUtils::createGoodsIcon(rewards[i].id, m_nodeItems[i], Size(goodsSide, goodsSide));
        else
            m_nodeItems[i]->addChild(fitted(prizes()->getPicByType(rewards[i].id), otherSide));
        m_lblItems[i]->setString("x " + CC_CMDITOA(rewards[i].count));
    }
}

void MonthCardNode::onTipClick(Object*, ControlEvent) {
    const std::string middle = lang(texts::oneRewardEachDay);
    // An empty translation drops its line together with the line break, so the tip has no blank
    // line.
    popups()->addPopupView(TipsView::create(lang(texts::cardRewardsEveryDay) + (middle.empty() ? "" : "\n" + middle) + "\n" +
                                            lang(texts::doesNotRenewAutomatically)));
}

MonthCardAdvertisingCell* MonthCardAdvertisingCell::create(GoldExchangeItem* offer, bool rowForm) {
    return initialised(new MonthCardAdvertisingCell, offer, rowForm);
}

bool MonthCardAdvertisingCell::init(GoldExchangeItem* offer, bool rowForm) {
    if (!initOffer(offer, rowForm ? "MonthCardAdvertisingCell" : "MonthCardSaleActView")) return false;
    // `onClickCostBtn` needs this: a row is not a popup of its own, so a purchase from it must not
    // close one.
    m_isRow = rowForm;
    const float side = rowForm ? 52 : 65;
    showCard(side, side);
    fitButtonTitle(m_costBtn, lang(texts::onlyForPrice, priceText(offer)));
    if (rowForm) return true;
    m_titleLabel->setString(lang(texts::monthlyCard));
    closeOnTapBeside();
    return true;
}

void MonthCardAdvertisingCell::bindLayout(LayoutBinder& layout) {
    MonthCardNode::bindLayout(layout);
    // The title has the name `m_lblTitle` in the layout; it is bound to the shared `m_titleLabel`,
    // which `init` fills in the popup form.
    layout.member("m_lblTitle", m_titleLabel);
}

void MonthCardAdvertisingCell::onClickCostBtn(Object* sender, ControlEvent event) {
    // Close this popup first. The purchase may open a dialog, and `closePopup` would then close that dialog instead.
    if (!m_isRow) closePopup();
    OfferNode::onClickCostBtn(sender, event);
}

MonthCardBuyView* MonthCardBuyView::create(GoldExchangeItem* offer, bool, Node* touchArea) {
    return initialised(new MonthCardBuyView, offer, touchArea);
}

bool MonthCardBuyView::init(GoldExchangeItem* offer, Node* touchArea) {
    if (!initOffer(offer, "MonthCardBuyCell")) return false;
    m_touchArea = touchArea;
    PayFailureNotice::addTo(this);
    m_desText1->setString(lang(texts::monthlyCard));
    m_desLabel->setString("D");
    showCard(45, 40);
    return true;
}

void MonthCardBuyView::bindLayout(LayoutBinder& layout) {
    MonthCardNode::bindLayout(layout);
    BIND_MEMBERS(layout, m_desText1, m_desLabel);
}

void MonthCardBuyView::onEnter() {
    OfferNode::onEnter();
    // The whole panel is a button. The explanation button on it must receive touches first, so it has a lower priority number.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 4, false);
    news()->addObserver(this, &MonthCardBuyView::onPayReturn, "pay_return");
}

void MonthCardBuyView::onExit() {
    news()->removeAllObservers(this);
    OfferNode::onExit();
}

bool MonthCardBuyView::ccTouchBegan(Touch* touch) {
    // Both areas must contain the touch. `m_touchArea` is optional and narrows where taps count;
    // null means no further limit.
    if (!isTouchInside(m_touchNode, touch) || (m_touchArea && !isTouchInside(m_touchArea, touch))) return false;
    setScale(0.96f);
    return true;
}

void MonthCardBuyView::ccTouchEnded(Touch* touch) {
    constexpr float slack = 50;
    setScale(1);
    // A vertical move of more than 50 does not count as a tap: from 300 to 360 buys nothing, from
    // 300 to 340 buys. The scale is restored first, so the panel does not stay shrunk in either
    // case.
    if (std::abs(touch->getLocation().y - touch->getStartLocation().y) > slack) return;
    playTapSound();
    buy("ActivityMonthCard");
}

void MonthCardBuyView::onPayReturn(Object* itemId) {
    const auto* id = dynamic_cast<String*>(itemId);
    // Payments for other items are ignored, as is an object that is not a `String`.
    // `GoldExchangeView` rebuilds its list on this message.
    if (id && id->text() == m_offer->id) post("exchange.info", itemId);
}

}
