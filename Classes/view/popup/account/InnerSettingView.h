#pragma once

#include "Classes/Ext/texts.h"
#include "Classes/view/popup/account/SettingsPage.h"

namespace game {

/// Settings page with switches for sounds, music and quest hints. Each change takes effect and is stored at once.
class InnerSettingView : public SettingsPage {
public:
    static InnerSettingView* create();
    long numberOfCellsInTableView(TableView*) override { return 2; }
    Size cellSizeForTable(TableView*) override { return {640, 240}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    const char* titleId() const override { return texts::gameSettings; }
};

}
