#pragma once

#include "Classes/view/popup/account/SettingsPage.h"

namespace game {

/// The languages that the game offers, as flags. A new choice takes the player back to the loading scene.
class LanguageSettingView : public SettingsPage {
public:
    static LanguageSettingView* create();
    void onEnter() override;
    /// The name of a language's flag without ".png"; "" for an unknown code.
    static std::string getLanguageIconByType(const std::string& code);
    long numberOfCellsInTableView(TableView*) override { return 1; }
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    const char* titleId() const override { return "110800"; }
};

}
