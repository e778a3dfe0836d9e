#pragma once

#include <functional>
#include <optional>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

/// A flag in the carousel.
class FlagCell : public TableViewCell {
public:
    static FlagCell* create(int position, int = 0);
    bool init(int position);
    void setData(int position, int = 0);
    void resetPicScale(float scale) { m_flag->setScale(scale); }

private:
    using TableViewCell::init;
    CCSafeObject<Sprite> m_flag;
};

/// Carousel of flags, which stops with one of them in the centre.
class AllianceFlagList : public Node, public LayoutOwner, public TouchDelegate, public TableViewDataSource, public TableViewDelegate {
public:
    /// The array's length is the number of flags; its entries are ignored.
    static AllianceFlagList* create(const Array* positions, int = 0);
    bool init(int count);
    void onEnter() override;
    void onExit() override;

    /// Each `gotoPage` calls `settled`, unless there is only one flag. The function must not keep the carousel's owner alive.
    void setCallback(std::function<void()> settled) { m_settled = std::move(settled); }
    int getCurrentPosition() const { return m_current; }
    void gotoPage(int position);

    long numberOfCellsInTableView(TableView*) override { return m_count; }
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void scrollViewDidScroll(ScrollView*) override { refreshCellPicScale(); }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void initPageNode();
    void refreshCellPicScale();

    int m_count = 0, m_current = 0;
    std::optional<float> m_offsetAtDrag;
    std::function<void()> m_settled;
    CCSafeObject<TableView> m_table;

    // Nodes from the layout
    CCSafeObject<Node> m_listNode, m_dragNode, m_pageNode;
};

}
