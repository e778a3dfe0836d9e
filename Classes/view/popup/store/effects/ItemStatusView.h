#pragma once

#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Entry for one kind of timed effect, with its remaining time. `kind` counts from 0. A `kindKey` is `kind` + 1, as in the shop's
/// table (column `type2`).
class ItemStatusTypeCell : public CCAniNode, public LayoutOwner {
public:
    static ItemStatusTypeCell* create(int kind, Node* listNode);
    bool init(int kind, Node* listNode);
    void onEnter() override;
    void onExit() override;
    void setType(int kind);
    void freshData();

private:
    using CCAniNode::init;
    void bindLayout(LayoutBinder& layout) override;
    void showIcon();
    void resetTime(Object* kindKey);
    void updateTime(float) { freshData(); }

    int m_kind = 0;
    CCSafeObject<CCLabelZD> m_nameTxt, m_descTxt, m_timeTxt;
    CCSafeObject<Node> m_iconNode, m_barNode, m_progress, m_sprArrow;
};

/// Table row that holds an `ItemStatusTypeCell`.
class NewItemStatusTypeCell : public TableViewCell {
public:
    static NewItemStatusTypeCell* create(int kind, Node* listNode);
    void setData(int kind, Node* listNode);

private:
    CCSafeObject<ItemStatusTypeCell> m_content;
};

/// Page with the timed effects. A tap on an effect opens the items that start it, if there are any.
class ItemStatusView : public LayoutPopup, public TableViewDataSource, public DefaultTableViewDelegate {
public:
    static ItemStatusView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;
    /// Returns the shop's rows for the items that start this kind of effect, highest id first. Omits items that need a higher castle level.
    static Array* getTypeArray(int kindKey);

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_kinds.size()); }
    Size cellSizeForTable(TableView*) override { return {640, 160}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void tableCellTouched(TableView* table, TableViewCell* cell) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void chooseKinds();
    void updateInfo(Object* answer);

    std::vector<int> m_kinds;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<TableView> m_table;
};

}
