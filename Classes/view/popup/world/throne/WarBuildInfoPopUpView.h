/*
 * Declares two popups built from layouts. In the first, the three tab handlers all go through
 * showTab, and the class is the data source of its own table, so the current tab decides which
 * list the table reads. Methods that take an `answer`, such as historyDataBack, run apart from the
 * tab clicks; rows() therefore reflects whatever the two lists hold at the moment the table asks.
 */
#pragma once

#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/world/throne/FightInfoCell.h"

namespace game {

class CCLabelZD;
struct WorldActivityInfo;
struct WorldCityInfo;

/// Dialog about the throne, with tabs for the war, past battles, and kings.
class WarBuildInfoPopUpView : public LayoutPopup, public TableViewDataSource {
public:
    static WarBuildInfoPopUpView* create(WorldCityInfo& tile) { return initialised(new WarBuildInfoPopUpView, tile); }
    bool init(const WorldCityInfo& tile);
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    void update(float seconds) override;

    long numberOfCellsInTableView(TableView*) override { return rows().size(); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    enum Tab { Information, Fights, Kings };

    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    // Any tab other than Kings gets m_fights, the Information tab included. With 3 fights and 5
    // kings, the table has 3 rows on Information and Fights, and 5 on Kings. The result refers to
    // the member itself, so the table has to be reloaded after a change of tab or list, or its
    // cells no longer match the row count.
    const std::vector<FightInfo>& rows() const { return m_tab == Kings ? m_kings : m_fights; }
    void onInfoClick(Object*, ControlEvent) { showTab(Information); }
    void onHistoryClick(Object*, ControlEvent) { showTab(Fights); }
    void onKingRecordClick(Object*, ControlEvent) { showTab(Kings); }
    void showTab(Tab tab);
    // The default argument allows a direct call without an object as well as use as a handler that
    // is passed one.
    void updateWarInfo(Object* = nullptr);
    void showWar(const WorldActivityInfo& war);
    void showHolder(const std::string& name, const std::string& picture);
    void showAlliance(const std::string& name, const std::string& icon);
    /// Shows the state of the throne. `answer` belongs to a named command that the game does not send.
    void dataBack(Object* answer);
    void historyDataBack(Object* answer);
    void askForKings();
    void kingRecordCallBack(Object* answer);

    int m_index = 0, m_phase = 0, m_endTime = 0, m_nextPage = 0, m_totalPages = 0;
    Tab m_tab = Information;
    std::vector<FightInfo> m_fights, m_kings;
    CCSafeObject<CCLabelZD> m_titleText, m_timeText, m_timeTitle, m_occupyTitle, m_noRecordText, m_allianceName, m_occupyName,
        m_soldierText;
    CCSafeObject<Button> m_historyBtn, m_kingRecordBtn, m_infoBtn;
    CCSafeObject<Node> m_picNode, m_allianceNode, m_touchNode, m_historyNode, m_infoNode, m_listNode, m_allianceContainer,
        m_kingdomContainer;
    CCSafeObject<TableView> m_table;
};

/// The rules of the war for the throne. Unused in the game.
class WarNoticeInfoView : public LayoutPopup {
public:
    static WarNoticeInfoView* create() { return initialised(new WarNoticeInfoView); }
    bool init() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onClickHelpBtn(Object* sender, ControlEvent event);

    CCSafeObject<CCLabelZD> m_titleLabel;
    CCSafeObject<Node> m_listNode, m_touchNode;
};

}
