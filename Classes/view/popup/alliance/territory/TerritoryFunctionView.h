#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;

/// List of the advantages of the alliance's territory. Unused in the game.
class TerritoryFunctionView : public AllianceListPage {
public:
    static TerritoryFunctionView* create(int stage);
    bool init(int stage);
    void onEnter() override;

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_effects.size()); }
    Size cellSizeForTable(TableView*) override { return {620, 160}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;

    int m_stage = 0;
    std::vector<Ref<Dictionary>> m_effects;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_descriptionText;
};

/// Row of `TerritoryFunctionView` for one advantage.
class TerritoryFunctionCell : public TableViewCell, public LayoutOwner {
public:
    static TerritoryFunctionCell* create(const Dictionary* effect, int stage);
    bool init(const Dictionary* effect, int stage);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_nameLabel, m_desLabel;
    CCSafeObject<Node> m_picNode;
};

/// Dialog that shows what an alliance needs for a territory. Unused in the game.
class TerritoryUnlockTipsView : public LayoutPopup {
public:
    static TerritoryUnlockTipsView* create(const std::string& title, int territory);
    bool init(const std::string& title, int territory);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_titleLabel, m_tipLabel;
    CCSafeObject<Node> m_touchNode;
    std::vector<CCSafeObject<Node>> m_node, m_icon, m_bar, m_lbar, m_rbar;
    std::vector<CCSafeObject<CCLabelZD>> m_lock, m_condition;
};

}
