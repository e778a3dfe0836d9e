/*
 * Declares the row that shows mails of different types, with one drawing method for each kind of
 * report that needs its own texts.
 */
#pragma once

#include "Classes/view/popup/mail/MailRow.h"

namespace game {

/// A row of `MailSystemListPopUp`.
class MailSystemCell : public MailRow {
public:
    static MailSystemCell* create(MailInfo* mail, TableView* table);
    // The base class does the work and calls `refreshView` before this returns.
    bool init(MailInfo* mail, TableView* table) { return initRow(mail, table); }
    void showReadPopUp() override;

private:
    using MailRow::init;
    MailSystemCell();
    void bindLayout(LayoutBinder& layout) override;
    void onAddSaveClick(Object* sender, ControlEvent event);
    void onRemoveSaveClick(Object* sender, ControlEvent event);
    void onDeleteMailCommand() override;
    void openView() const;

    void refreshView() override;
    void refreshStatus();
    void addRewardIcon();
    void addPicFlag();
    void showBattle();
    // Called from `showBattle`, after the player's side and the figures are set.
    void showSiege(bool hasLost);
    void showGathering();
    void showScouting();
    void showOccupation();
};

}
