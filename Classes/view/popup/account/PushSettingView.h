#pragma once

#include <vector>

#include "Classes/view/popup/account/SettingsPage.h"

namespace game {

/// Which kinds of notices the game may send. The server hears of each change at once.
class PushSettingView : public SettingsPage {
public:
    static PushSettingView* create();
    bool init() override;
    /// A log-in has brought the settings as the server has them.
    void askServer() override;
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_kinds.size()); }
    Size cellSizeForTable(TableView*) override { return {640, 240}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    const char* titleId() const override { return "110300"; }
    void setDataList();

    std::vector<int> m_kinds;
};

}
