/*
 * Declares a popup page that is both data source and delegate of its own reward table and also
 * listens for touches; reward items reach it through the message that showBubble handles.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class RepayStrip;

/// Page for the repay event: the player's points, the progress to the next tier, and the rewards of all tiers.
class RepayView : public LayoutPopup, public TouchDelegate, public TableViewDataSource, public TableViewDelegate {
public:
    static RepayView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    // Also resets the controller's tier change, so that the animation isn't repeated for the same
    // change.
    void showPoints(bool mayAnimate);
    void scrollToReachedTier();
    void tick(float);
    void refresh(Object*);
    void showBubble(Object* object);
    void onTipClick(Object* sender, ControlEvent event);
    bool ccTouchBegan(Touch* touch) override;

    long numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void scrollViewDidScroll(ScrollView* list) override;

    CCSafeObject<CCLabelZD> m_lblTime, m_lblPointTitle, m_lblPointNum, m_lblDes, m_lblRewardTitle;
    CCSafeObject<Node> m_nodePoints, m_nodeRewards, m_desNode;
    // init creates the strip and the table; the nodes above are tied to the layout by bindLayout.
    CCSafeObject<RepayStrip> m_strip;
    CCSafeObject<TableView> m_table;
};

}
