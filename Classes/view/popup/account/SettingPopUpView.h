#pragma once

#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// The settings menu: a grid of buttons, most of which open other pages, and the server's time.
class SettingPopUpView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static SettingPopUpView* create();
    ~SettingPopUpView() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;
    /// Collects the buttons that this player may see.
    void generateShowSetting();
    CCMultiColTableView* getTable() const { return m_table; }

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    unsigned numberOfGridsInCell(CCMultiColTableView* table) override;
    Size gridSizeForTable(CCMultiColTableView* table) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onTimer(float seconds);

    CCSafeObject<CCLabelZD> m_Tips, m_timeText;
    CCSafeObject<Node> m_bg, m_listContainer;
    CCSafeObject<CCMultiColTableView> m_table;
    std::vector<int> m_rows;
};

}
