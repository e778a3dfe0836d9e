#pragma once

#include "Classes/Ext/texts.h"
#include "Classes/view/popup/account/SettingsPage.h"

namespace game {

/// Settings page with the game's languages as flags. Choosing another language restarts the game at the loading scene.
class LanguageSettingView : public SettingsPage {
public:
    static LanguageSettingView* create();
    void onEnter() override;
    /// Returns the name of a language's flag picture without ".png"; "" for an unknown code.
    static std::string getLanguageIconByType(const std::string& code);
    static std::vector<std::string> offeredCodes();
    long numberOfCellsInTableView(TableView*) override { return 1; }
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    const char* titleId() const override { return texts::language; }
};

}
