/*
 * Declares a page that is the data source of its own table and answers from the shared list of
 * blocked players, so it has no member for them.
 */
#pragma once

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Page with the players who are blocked in chat, each with a button to unblock them.
class ShieldUnlockPopUpView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static ShieldUnlockPopUpView* create();
    bool init() override;
    void onEnter() override;

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    // One player per line, which is why the number of cells can simply be the number of players.
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {620, 133}; }

private:
    // The default argument lets it serve as notification handler and as a direct call.
    void refreshView(Object* = nullptr);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_container;
    CCSafeObject<CCLabelZD> m_emptyLabel;
    CCSafeObject<CCMultiColTableView> m_table;
};

}
