#pragma once

#include "Classes/view/popup/store/gold/OfferNode.h"

namespace game {

/// Default carousel page, for offers that have no page of their own.
class GoldExchangeAdvertisingCommCell : public OfferNode {
public:
    static GoldExchangeAdvertisingCommCell* create(GoldExchangeItem* offer);
    bool init(GoldExchangeItem* offer);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void tick(float) override { countDownToEnd(); }
    CCSafeObject<Node> m_showMoreNode, m_showMoneyNode;
};

/// Table cell that holds the carousel page for one offer.
class GoldExchangeAdvertisingCell : public TableViewCell {
public:
    static GoldExchangeAdvertisingCell* create(GoldExchangeItem* offer);
    void setData(GoldExchangeItem* offer);
};

/// Carousel of the offers and cards on sale. The game lists these in `GoldExchangeView` instead.
class GoldExchangeAdvertisingView : public Node, public LayoutOwner, public TouchDelegate, public TableViewDataSource {
public:
    static GoldExchangeAdvertisingView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void refreshData(Object* = nullptr);
    void turnTo(int page, float seconds);
    void showCurrent();
    void startTurning(Object* = nullptr);
    void stopTurning(Object* = nullptr);
    void turnOn(float);
    void leaveCopy(float);
    void onClickCostBtn(Object* sender, ControlEvent event);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_pages.size()); }
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

    int pageCount() const { return static_cast<int>(m_pages.size()); }
    bool isEndless() const { return pageCount() > 1; }

    /// The offers in the order of their pages. If there are two or more, a copy of the last one is added at the beginning and a copy of the
    /// first one at the end, so that the carousel can turn endlessly.
    std::vector<Ref<GoldExchangeItem>> m_pages;
    int m_page = 1;
    float m_dragStart = 0;
    CCSafeObject<TableView> m_table;
    CCSafeObject<CCLabelZD> m_getLabel, m_newPriceLabel, m_titleLabel;
    CCSafeObject<Node> m_scrollContainer, m_bgNode, m_pageNode, m_costBtn;
};

}
