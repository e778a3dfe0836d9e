#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;
class CCStarBar;
class AllianceScienceInfo;

/// Page with the alliance's research. Unused in the game.
class AllianceScienceView : public AllianceListPage {
public:
    struct Floor {
        int number;
        bool isOpen, isLocked;
        /// Whether to animate the arrow.
        bool isTurning = false;
    };

    static AllianceScienceView* create();
    bool init() override;
    void onEnter() override;

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_floors.size()); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void findFloors();
    void updatePoint(Object* = nullptr);
    void updateInfo(Object* foldedFloor);

    std::vector<Floor> m_floors;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_contrNameLabel, m_contrLabel;
};

/// Row for one floor. A tap on the header opens or collapses the floor.
class AllScienceBigCell : public TableViewCell, public LayoutOwner {
public:
    static AllScienceBigCell* create(const AllianceScienceView::Floor& floor);
    bool init(const AllianceScienceView::Floor& floor);
    void setData(const AllianceScienceView::Floor& floor);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;

    int m_floor = 0;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_titleLabel, m_floorLabel;
    CCSafeObject<Node> m_myTouchNode, m_jiantouSpr, m_listNode, m_mainNode;
};

/// One research: its level and stars, or the remaining time while it is running.
class AllScienceCell : public Node, public LayoutOwner {
public:
    static AllScienceCell* create(int scienceId, bool isLocked);
    bool init(int scienceId, bool isLocked);
    void onEnter() override;
    void onExit() override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    const AllianceScienceInfo& science() const;
    void onRefreshData(Object* scienceId);
    void onUpdateInfo(bool animated);
    void showResearching(bool animated);
    void onEnterFrame(float);
    void shrinkButton();
    void onTap();
    void onResearchClick(Object* sender, ControlEvent event);

    int m_scienceId = 0;
    bool m_isLocked = false;
    CCSafeObject<CCStarBar> m_starBar;
    CCSafeObject<Sprite> m_picture;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_nameLabel, m_lvLabel, m_curLvLabel, m_nextLvLabel, m_timeLabel, m_masterLabel;
    CCSafeObject<Node> m_iconNode, m_touchNode, m_starNode, m_timeBarNode, m_bar, m_particleNode;
    CCSafeObject<Node> m_timeRotationBGSpr1, m_timeRotationBGSpr2;
    CCSafeObject<Button> m_yesTouchNode;
};

}
