/*
 * Declares a table page for item offers with two tabs, together with the class for its rows. The
 * page holds the item ids in one flat list of integers. A row is set up from its row number, the
 * shown tab and a list of ids, so it needs no pointer back to the page. Taps on items end in
 * static functions that get only an item id.
 */
#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;

/// The alliance's shop. Unused in the game.
class AllianceShopView : public AllianceListPage {
public:
    enum Tab { StockTab, ExchangeTab };

    static AllianceShopView* create(int tab, int kind);
    bool init() override;
    void onEnter() override;
    void askServer() override;

    long numberOfCellsInTableView(TableView* table) override;
    // The size ignores the table and the tab, so switching tabs never changes the height of a row.
    Size cellSizeForTable(TableView*) override { return {620, 290}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    // The default argument lets a method with a callback's signature also be called directly.
    void refreshPoint(Object* = nullptr);
    void updateInfo(Object* = nullptr);
    void onTabClick(Object* sender, ControlEvent event);
    void onTipBtnClick(Object* sender, ControlEvent event);

    // The initial tab has to agree with `m_isExchange` in the row, which starts as true.
    Tab m_shownTab = ExchangeTab;
    std::vector<int> m_itemList;

    // Nodes from the layout
    std::vector<CCSafeObject<Button>> m_tab;
    CCSafeObject<CCLabelZD> m_noMSG, m_pointLabel, m_pointNumLabel;
    CCSafeObject<Node> m_allianceContributionSpr, m_alliancePointSpr;
};

/// Row of `AllianceShopView` with up to three items.
class AllianceShopCell : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    static AllianceShopCell* create(long row, AllianceShopView::Tab tab, const std::vector<int>& items);
    bool init(long row, AllianceShopView::Tab tab, const std::vector<int>& items);
    void setData(long row, AllianceShopView::Tab tab, const std::vector<int>& items);
    void onEnter() override;
    void onExit() override;
    // Pressing an item enlarges its name.
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    // Lifting the finger and losing the touch have the same result, so a name can't stay enlarged
    // after a cancelled touch.
    void ccTouchEnded(Touch*) override { releaseNames(); }
    void ccTouchCancelled(Touch*) override { releaseNames(); }

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void releaseNames();
    // Being static, these two can't read the row's state, so the caller must pass the id of the
    // item that was pressed.
    static void onClickUseBtn(int itemId);
    static void onClickBuyBtn(int itemId);

    bool m_isExchange = true;
    std::vector<int> m_items;

    // Nodes from the layout
    std::vector<CCSafeObject<Node>> m_hintNode, m_nameBGSpr, m_picNode, m_nunBGSpr, m_allianceContributionSpr, m_alliancePointSpr;
    std::vector<CCSafeObject<CCLabelZD>> m_nameText, m_numText, m_priceText;
};

}
