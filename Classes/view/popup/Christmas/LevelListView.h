#pragma once

// Base classes of the lists for the exchange of socks and for the port's chests.

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/events/ItemBubble.h"

namespace game {

class CCLabelZD;

/// Row of a `LevelListView`. Shows the rewards of one level side by side. A tap on a rewarded item opens a bubble with its description.
class LevelCell : public TableViewCell, public LayoutOwner {
public:
    /// When the notification `hideNews` is posted, the cell closes its bubble.
    bool init(const char* layoutName, const char* hideNews, int level);
    void onEnter() override;
    void onExit() override;
    virtual void setData(int level) = 0;
    virtual void touched(const Touch* touch);

protected:
    void bindLayout(LayoutBinder& layout) override;
    /// Shows the rewards or, with `secret`, question marks in their place.
    void showRewards(const Array* rewards, bool secret = false);

    int m_level = 0;
    CCSafeObject<CCLabelZD> m_nameLabel;

private:
    using TableViewCell::init;
    void hideDescription(Object* = nullptr) { m_bubble.setVisible(false); }

    std::string m_hideNews;
    std::vector<Reward> m_rewards;
    std::vector<CCSafeObject<Node>> m_picNodes;
    ItemBubble m_bubble;
};

/// List of levels, each with its own rewards. The first level has the number 1.
class LevelListView : public Node, public LayoutOwner, public CCMultiColTableViewDataSource, public CCMultiColTableViewDelegate {
public:
    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView*) override { return m_levels; }
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView*) override { return m_rowSize; }
    void gridTouched(CCMultiColTableView* table, TableViewCell* grid) override;

protected:
    bool initList(const char* layoutName, Size rowSize);
    void bindLayout(LayoutBinder& layout) override;
    virtual LevelCell* createCell(int level) = 0;
    /// Shows this number of levels. Keeps the scroll position if the number has not changed.
    void showLevels(std::size_t count);

    CCSafeObject<CCMultiColTableView> m_table;
    /// False while new rows are being loaded, to avoid a second request.
    bool m_isLive = true;

private:
    CCSafeObject<Node> m_infoList;
    Size m_rowSize;
    unsigned m_levels = 0;
};

}
