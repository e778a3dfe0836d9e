#pragma once

// The cells of the gold store.

#include "Classes/view/popup/store/gold/OfferNode.h"

namespace game {

/// Cell for a limited-time offer, or for the monthly card while the player has none.
class GoldExchangeHallweenCell : public OfferNode {
public:
    static GoldExchangeHallweenCell* create(GoldExchangeItem* offer);
    bool init(GoldExchangeItem* offer);
    void refreshData();

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void tick(float) override;
    void takeCardLook();
    void showCardItem();

    CCSafeObject<CCLabelZD> m_saleText, m_priceLabel, m_monthDayLabel, m_monthCardGive, m_monthItemNameLabel;
    CCSafeObject<Sprite> m_contentBg;
    CCSafeObject<Node> m_itemPicNode, m_priceCutNode;
    std::vector<CCSafeObject<Node>> m_offerLook, m_cardLook;
};

/// Cell for the player's running monthly card, which can be bought again.
class GoldExchangeMonthCardCell : public OfferNode {
public:
    static GoldExchangeMonthCardCell* create(GoldExchangeItem* offer);
    bool init(GoldExchangeItem* offer);
    void refreshData() { tick(0); }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void tick(float) override;
    CCSafeObject<CCLabelZD> m_leftLabel, m_monthItemNameLabel;
};

/// Cell for a pack of gold. A tap buys the pack.
class GoldExchangeItemView : public OfferNode {
public:
    static GoldExchangeItemView* create(GoldExchangeItem* pack);
    bool init(GoldExchangeItem* pack);
    void onEnter() override;
    void onExit() override;
    void refreshData(Object* = nullptr);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override { setScale(1); }

    // The layout contains a plain and a highlighted variant of the cell. Their nodes have the indices 1 (plain) and 2 (highlighted).
    std::vector<CCSafeObject<Node>> m_cellNodes, m_iconNodes;
    std::vector<CCSafeObject<CCLabelZD>> m_goldNums, m_dollarNums;
    CCSafeObject<CCLabelZD> m_goldAddNum3, m_goldAddNum2, m_saleText2, m_desText2;
};

}
