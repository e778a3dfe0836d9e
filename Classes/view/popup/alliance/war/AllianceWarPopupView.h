#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/net/RequestInterval.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;

/// The alliance's current wars on three tabs. Each tab has a badge with the number of wars that the player has not
/// viewed.
class AllianceWarPopupView : public AllianceListPage {
public:
    enum Page { NoPage = -1, AttackPage, DefencePage, RallyPage };

    static AllianceWarPopupView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    Page getPage() const { return m_page; }

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_pageRows.size()); }
    Size cellSizeForTable(TableView*) override { return {640, m_shownPage == AttackPage ? 135.0f : 185.0f}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onTabClick(Object* sender, ControlEvent event);
    void refresh(Object*);
    void requestDataInfo(float = 0);
    void updateInfo(Object* answer);
    void openResults(Object*);
    void refreshPage();
    void showTabs();
    void jumpToPage();
    void refreshNotify();
    static void refreshAliWarNotifyCount();

    /// `m_page` is the selected tab, `m_shownPage` the tab whose rows the list shows now.
    Page m_page = NoPage, m_shownPage = NoPage;
    std::vector<Ref<AllianceTeamInfo>> m_pageRows;
    RequestInterval m_interval;

    // Nodes from the layout
    CCSafeObject<Node> m_mainNode;
    CCSafeObject<CCLabelZD> m_selfLabel, m_enemyLabel, m_emptyTxt;
    std::vector<CCSafeObject<Button>> m_tab;
    std::vector<CCSafeObject<Node>> m_notifyNode;
    std::vector<CCSafeObject<CCLabelZD>> m_notifyNum;
};

}
