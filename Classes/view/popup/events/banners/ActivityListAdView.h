/*
 * Declares a view that is both the data source of its banner table and the touch handler that
 * scrolls it.
 */
#pragma once

#include <optional>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;

/// Carousel of the events' banners. Unused in the game.
class ActivityListAdView : public Node, public LayoutOwner, public TouchDelegate, public TableViewDataSource {
public:
    static ActivityListAdView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void initPageNode(float offset);
    /// Returns the scroll offset of the banner that is visible at `offset`.
    float pageAt(float offset) const;
    void startTurning();
    void turnPage(float);
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    // A cancelled touch must also settle the table and restart the timer that ccTouchBegan()
    // stopped.
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_events.size()); }
    Size cellSizeForTable(TableView*) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

    // Copy of the controller's list taken in init(), so the table's indices stay valid if that
    // list changes later.
    std::vector<Ref<ActivityEventObj>> m_events;
    // Table offset at the start of the current drag; empty until the finger has moved beyond the
    // tap tolerance.
    std::optional<float> m_dragStart;
    CCSafeObject<TableView> m_table;
    CCSafeObject<Node> m_pageNode, m_listNode;
    CCSafeObject<CCLabelZD> m_actTxt;
};

}
