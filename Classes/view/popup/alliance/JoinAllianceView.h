#pragma once

#include <optional>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class AllianceInfo;
class CCLabelZD;
class PullToLoad;

/// Row of the list of alliances. Without an alliance, this is the last row, which says how to load more.
class JoinAlliaceCell : public TableViewCell, public LayoutOwner {
public:
    static JoinAlliaceCell* create(AllianceInfo* alliance);
    bool init(AllianceInfo* alliance);
    void onEnter() override;
    void updateAllianceInfo(AllianceInfo* alliance);
    void setPressed(bool isPressed);
    void setMoreText(const std::string& text);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showFlag();
    void openPage();
    void onViewClick(Object* sender, ControlEvent event);
    void onApplyClick(Object* sender, ControlEvent event);
    void onRevokeClick(Object* sender, ControlEvent event);

    CCSafeObject<AllianceInfo> m_alliance;
    std::string m_shownFlag;

    // Nodes from the layout
    CCSafeObject<Button> m_btnJoin, m_applyBtn, bntRevoke;
    CCSafeObject<Node> m_clickNode, m_bg, m_appNode, m_allianceIcon;
    CCSafeObject<Sprite> m_langIcon;
    CCSafeObject<CCLabelZD> m_nameTxt, m_leaderTxt, m_allianceNumTxt, m_appTxt, m_entryTxt, m_forceTxt, m_language, m_moreTxt;
};

/// Paged list of alliances, with a search field and a button to found one.
class JoinAllianceView : public LayoutPopup, public TableViewDataSource, public TableViewDelegate {
public:
    /// The parameter has no effect.
    static JoinAllianceView* create(float);
    bool init() override;
    void onEnter() override;
    void askServer() override;
    bool offersMembership() const override { return true; }

    long numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void tableCellHighlight(TableView* table, TableViewCell* cell) override;
    void tableCellUnhighlight(TableView* table, TableViewCell* cell) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void addList();
    void addSearchBox();
    void showPrice(Object* = nullptr);
    void holdWhileCovered(Object* = nullptr);
    void followMembership(Object* = nullptr);

    void requestList(int page);
    void callMore();
    void search(const std::string& words);
    /// Returns the outcome for a request whose answer fills the list. Until the answer, a spinner is shown and the page is marked as
    /// loading.
    Outcome waiting();
    Outcome showing(const std::optional<std::string>& words);
    void updateAlliances(Object* page);
    void getMoreInfo(Object* page);
    void append(const Dictionary* page);
    long count() const { return static_cast<long>(m_alliances.size()); }

    void onSearchClick(Object* sender, ControlEvent event);
    void createAlliacne(Object* sender, ControlEvent event);

    std::vector<CCSafeObject<AllianceInfo>> m_alliances;
    std::optional<std::string> m_searched;  // search text of the listed alliances; empty for the unfiltered list
    bool m_hasMore = false, m_isLoaded = false, m_isAsking = false;
    CCSafeObject<TableView> m_table;
    CCSafeObject<PullToLoad> m_pull;
    CCSafeObject<EditBox> m_searchBox;

    // Nodes from the layout
    CCSafeObject<Node> m_bottomNode, m_allianceList, m_searchNode, m_iconGold;
    CCSafeObject<CCLabelZD> m_allianceBtnTitle, m_createBtnCost, m_emptyTxt;
};

}
