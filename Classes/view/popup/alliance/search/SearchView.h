#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/alliance/search/SearchCell.h"

namespace game {

/// Page to search for players or alliances by part of their name, for game masters.
class SearchView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static SearchView* create();
    bool init() override;
    void onEnter() override;

    void getPlayerData(Object* result);
    void getAllianceData(Object* result);

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return m_kind == SearchCell::Players ? 2 : 1; }
    Size gridSizeForTable(CCMultiColTableView* table) override { return {640.0f / numberOfGridsInCell(table), 220}; }

private:
    /// Search results of one tab.
    struct Results {
        std::vector<CCSafeObject<Object>> rows;
        std::string asked, key;  // `asked` is the text that was searched for last, `key` the text for which `rows` were found
        int total = 0, maximum = 0, pageSize = 0;

        int count() const { return static_cast<int>(rows.size()); }
        SearchCell::Status status() const;
    };

    void bindLayout(LayoutBinder& layout) override;
    Results& shown() { return m_kind == SearchCell::Players ? m_players : m_alliances; }
    void showTab(int kind);
    void onClickPlayerBtn(Object* sender, ControlEvent event);
    void onClickAllianceBtn(Object* sender, ControlEvent event);
    void onClickSearchBtn(Object* sender, ControlEvent event);
    void loadMore();
    void send(const std::string& key, int page);
    void takePage(Results& results, Object* result, const std::function<Ref<Object>(Dictionary*)>& makeRow);

    int m_kind = SearchCell::Players;
    Results m_players, m_alliances;
    CCSafeObject<CCMultiColTableView> m_table;
    CCSafeObject<EditBox> m_box;

    // Nodes from the layout
    CCSafeObject<Node> m_editNode, m_listNode;
    CCSafeObject<Button> m_playerBtn, m_allianceBtn, m_searchBtn;
};

}
