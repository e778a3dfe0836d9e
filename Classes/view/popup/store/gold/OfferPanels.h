#pragma once

// Panels for an event's offer, for the first purchase, and for cards with daily rewards. No page that players can reach shows them.

#include "Classes/view/popup/store/gold/OfferNode.h"

namespace game {

/// Small panel with the last few items of an event's offer.
class GoldExchangeAtvView : public OfferNode {
public:
    static GoldExchangeAtvView* create(GoldExchangeItem* offer, int);
    bool init(GoldExchangeItem* offer);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void tick(float) override;
    CCSafeObject<Node> m_soleOutSpr;
};

/// Panel that advertises the bonus for the first purchase.
class GoldExchangeFirstPayCell : public OfferNode {
public:
    /// With `mode` 1, a tap outside the panel closes its popup. Otherwise, it has no effect.
    static GoldExchangeFirstPayCell* create(GoldExchangeItem* offer, int mode);
    bool init(GoldExchangeItem* offer, int mode);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void tick(float) override { countDownToEnd(); }
    CCSafeObject<CCLabelZD> m_titleLabel1, m_priceLabel3, m_doubleLabel, m_buttonLabel;
};

/// Base of the panels for a card with daily rewards: the number of days, the first two rewards and the explanation.
class MonthCardNode : public OfferNode {
protected:
    void bindLayout(LayoutBinder& layout) override;
    void showCard(float goodsSide, float otherSide);

private:
    void onTipClick(Object* sender, ControlEvent event);
    std::vector<CCSafeObject<Node>> m_nodeItems;
    std::vector<CCSafeObject<CCLabelZD>> m_lblItems;
};

/// Panel for a card with daily rewards, as a page of the carousel or alone in a popup.
class MonthCardAdvertisingCell : public MonthCardNode {
public:
    static MonthCardAdvertisingCell* create(GoldExchangeItem* offer, bool rowForm);
    bool init(GoldExchangeItem* offer, bool rowForm);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void onClickCostBtn(Object* sender, ControlEvent event) override;
    bool m_isRow = true;
};

/// Panel for a card with daily rewards, as one large button.
class MonthCardBuyView : public MonthCardNode {
public:
    /// Creates the panel. If `touchArea` is not null, the panel ignores touches outside that node.
    static MonthCardBuyView* create(GoldExchangeItem* offer, bool, Node* touchArea);
    bool init(GoldExchangeItem* offer, Node* touchArea);
    void onEnter() override;
    void onExit() override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override { setScale(1); }
    void onPayReturn(Object* itemId);

    Weak<Node> m_touchArea;
    CCSafeObject<CCLabelZD> m_desText1, m_desLabel;
};

/// List of the rewards for the first purchase.
class GoldFirstPayView : public Node, public LayoutOwner {
public:
    static GoldFirstPayView* create();
    bool init() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<CCLabelZD> m_titleLabel, m_moreLabel;
    CCSafeObject<Node> m_listNode;
};

}
