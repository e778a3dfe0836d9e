/*
 * Declares the exchange page and its table cell. The page is the table's data source and hands
 * each cell a level number, from which the cell looks up its own data in the shared controller.
 */
#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/net/RequestInterval.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/events/ItemBubble.h"

namespace game {

class CCLabelZD;

/// Page on which the player exchanges items for rewards. Unused in the game.
class AprilFoolActView : public LayoutPopup, public TableViewDataSource {
public:
    static AprilFoolActView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;

    long numberOfCellsInTableView(TableView*) override { return m_levels; }
    Size cellSizeForTable(TableView*) override { return {620, 175}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    // The default argument lets the page call this directly, besides its use as an observer.
    void generateData(Object* = nullptr);
    void refreshData(Object* hasNewRows);
    void tick(float = 0);
    void onAskClick(Object*, ControlEvent);
    void onBuyClick(Object*, ControlEvent);

    // Number of rows at the last `generateData`. The table relies on this copy, so the count
    // changes only together with a rebuild.
    long m_levels = 0;
    // Limits how often `tick` may renew expired offers.
    RequestInterval m_interval;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<TableView> m_table;
    CCSafeObject<CCLabelZD> m_numTTF, m_timeTTF;
};

/// Row for one level of the April Fool exchange, with its price and its reward. Pressing an item shows its description.
class AprilFoolActCell : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    static AprilFoolActCell* create(int level);
    bool init(int level);
    void onEnter() override;
    void onExit() override;
    // Can be called repeatedly, because the table reuses its cells.
    void setData(int level);
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch*) override { m_bubble.setVisible(false); }
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showButton(bool done, bool enabled);
    void onRewardBtnClick(Object*, ControlEvent);

    // Price of the level shown, compared with the owned amount on a tap.
    int m_price = 0;
    // Whether the reward is an item. Other rewards have no description, so touches on their
    // picture are ignored.
    bool m_isItem = false;
    ItemBubble m_bubble;
    CCSafeObject<Node> m_picHead, m_btnNode;
    CCSafeObject<CCLabelZD> m_titleTxt, m_numTTF;
    CCSafeObject<Button> m_btnReward;
};

}
