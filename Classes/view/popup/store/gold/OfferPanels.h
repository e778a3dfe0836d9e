#pragma once

// Further panels for one offer each.

#include "Classes/view/popup/store/gold/OfferNode.h"

namespace game {

/// A small panel with the last few things of an event's offer.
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

/// Advertises the bonus of the first purchase.
class GoldExchangeFirstPayCell : public OfferNode {
public:
    /// In mode 1 a tap beside it closes its popup.
    static GoldExchangeFirstPayCell* create(GoldExchangeItem* offer, int mode);
    bool init(GoldExchangeItem* offer, int mode);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void tick(float) override { countDownToEnd(); }
    CCSafeObject<CCLabelZD> m_titleLabel1, m_priceLabel3, m_doubleLabel, m_buttonLabel;
};

/// What the panels of a card with daily rewards share: its days, its first two rewards and the explanation.
class MonthCardNode : public OfferNode {
protected:
    void bindLayout(LayoutBinder& layout) override;
    void showCard(float goodsSide, float otherSide);

private:
    void onTipClick(Object* sender, ControlEvent event);
    std::vector<CCSafeObject<Node>> m_nodeItems;
    std::vector<CCSafeObject<CCLabelZD>> m_lblItems;
};

/// The card as a page of the carousel, or alone in a popup.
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

/// The card as one large button.
class MonthCardBuyView : public MonthCardNode {
public:
    /// It takes only touches inside `touchArea`, where one is given.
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

/// Lists the rewards of the first purchase.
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
