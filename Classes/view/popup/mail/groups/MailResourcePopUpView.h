#pragma once

#include "Classes/view/popup/mail/groups/MailGroupListView.h"

namespace game {

/// List row for one gathering march. Unused in the game.
class MailResourceCell : public MailGroupRow {
public:
    static MailResourceCell* create(MailResourceInfo* trip, MailResourceCellInfo* group, int index);

private:
    void bindLayout(LayoutBinder& layout) override;
    void show(MailEntryInfo& entry) override;
    void showLoads(const MailResourceInfo& trip);
    void showEmptyHanded();

    CCSafeObject<Node> m_node1, m_PicNode, m_rewardBG;
};

/// Page that lists what the player's gathering marches have brought home. The game opens `MailContentView` instead.
class MailResourcePopUpView : public MailGroupListView {
public:
    static MailResourcePopUpView* create(MailResourceCellInfo* group) { return initialised(new MailResourcePopUpView, group); }
    bool init(MailResourceCellInfo* group);

private:
    float heightOf(const MailEntryInfo& entry) const override;
    MailGroupRow* createRow(MailEntryInfo* entry, int index) const override;
};

}
