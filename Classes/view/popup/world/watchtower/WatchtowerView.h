/*
 * Declares a popup that lists approaching marches in a table, and the cell that shows one of them.
 * The popup is both data source and delegate of its table: the table asks it for the number and
 * size of the rows and for their cells, and reports touches back to it. A touched row and the
 * watch button both end in `EnemyInfoCell::cellTouchEnded`, so they have the same effect. Popup
 * and cells each keep the id of the building.
 */
#pragma once

#include <string>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class EnemyInfo;

/// One march that is heading for the player, with a countdown.
class EnemyInfoCell : public TableViewCell, public LayoutOwner {
public:
    static EnemyInfoCell* create(int index, int buildingId) { return initialised(new EnemyInfoCell, index, buildingId); }
    bool init(int index, int buildingId);
    void onEnter() override;
    void onExit() override;
    void setData(int index, int buildingId);
    // The default argument lets the button handler and the table's delegate call this without a
    // touch.
    void cellTouchEnded(Touch* = nullptr);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onEnterFrame(float);
    void showCountdown(const EnemyInfo& enemy);
    void showRally(const EnemyInfo& enemy, bool isRevealed);
    bool knowsTime(const EnemyInfo& enemy) const;
    void onClickWatchBtn(Object*, ControlEvent) { cellTouchEnded(); }
    void onMoreClick(Object* sender, ControlEvent event);

    // The cell keeps the id of its march, not a pointer to the `EnemyInfo`.
    std::string m_marchId;
    int m_buildingId = 0;
    CCSafeObject<Button> m_watchBtn;
    CCSafeObject<Label> m_nameLabel;
    CCSafeObject<CCLabelZD> m_timeLabel, m_barLabel, m_titleLabel0, m_titleLabel1, m_barLabel0, m_barLabel1;
    CCSafeObject<Node> m_picNode, m_node1, m_node2, m_bar, m_bar0, m_bar1;
};

/// The marches that are heading for the player. The level of the watchtower determines how many details are shown.
class WatchtowerView : public LayoutPopup, public CCMultiColTableViewDataSource, public CCMultiColTableViewDelegate {
public:
    static WatchtowerView* create(int buildingId) { return initialised(new WatchtowerView, buildingId); }
    bool init(int buildingId);
    void onEnter() override;
    void updateInfo(Object* = nullptr);

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView*) override;
    // With one grid per cell, the multi-column table works as a plain list of single rows.
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {596, 160}; }
    // The cast is unchecked, so `gridAtIndex` must return nothing but `EnemyInfoCell` objects.
    void gridTouched(CCMultiColTableView*, TableViewCell* grid) override { static_cast<EnemyInfoCell*>(grid)->cellTouchEnded(); }

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;

    int m_buildingId = 0;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<CCLabelZD> m_msgLabel;
    CCSafeObject<CCMultiColTableView> m_table;
};

}
