#pragma once

#include <vector>

#include "Classes/Ext/texts.h"
#include "Classes/view/popup/account/SettingsPage.h"

namespace game {

/// Settings page for the kinds of notifications that the game may send. The server learns at once which kinds are switched on.
class PushSettingView : public SettingsPage {
public:
    static PushSettingView* create();
    bool init() override;
    /// Redraws the list, because a new log-in replaces the settings in the model.
    void askServer() override;
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_kinds.size()); }
    Size cellSizeForTable(TableView*) override { return {640, 240}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    const char* titleId() const override { return texts::notifications; }
    void setDataList();

    std::vector<int> m_kinds;
};

}
