#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceFightInfo.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;

/// List of the results of the alliance's latest fights.
class AllianceWarResultView : public AllianceListPage {
public:
    static AllianceWarResultView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;
    /// Adds the fights from the server's answer to the end of the list.
    void getServerData(Object* answer);

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_results.size()); }
    Size cellSizeForTable(TableView*) override { return {614, 114}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void callMore();
    void keepFurtherPages(const std::vector<AllianceFightInfo>& before);

    std::vector<AllianceFightInfo> m_results;
    bool m_isAsking = false;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_tip;
};

/// Row for one fight, with the player's alliance on the left.
class AllianceWarResultCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceWarResultCell* create(const AllianceFightInfo& fight);
    bool init(const AllianceFightInfo& fight);
    void setData(const AllianceFightInfo& fight);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_resultTxt1, m_resultTxt2, m_attTxt, m_defTxt, m_timeTxt;
    CCSafeObject<Node> m_iconNode;
};

}
