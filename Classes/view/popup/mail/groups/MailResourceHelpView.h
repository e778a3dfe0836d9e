#pragma once

#include "Classes/Ext/texts.h"
#include "Classes/view/popup/mail/groups/MailGroupListView.h"

namespace game {

/// List row for one delivery of resources. Unused in the game.
class MailResourceHelpCell : public MailGroupRow {
public:
    static MailResourceHelpCell* create(MailResourceHelpInfo* delivery, MailResourceHelpCellInfo* group, int index);

private:
    void bindLayout(LayoutBinder& layout) override;
    void show(MailEntryInfo& entry) override;

    CCSafeObject<Node> m_totalNode, m_rewardNode, m_rewardBG;
};

/// Page that lists the resources that allies have sent. The game opens `MailContentView` instead.
class MailResourceHelpView : public MailGroupListView {
public:
    static MailResourceHelpView* create(MailResourceHelpCellInfo* group) { return initialised(new MailResourceHelpView, group); }
    bool init(MailResourceHelpCellInfo* group) { return initList(group, texts::helpFromAllies, "Mail_caiji.png"); }

private:
    float heightOf(const MailEntryInfo& entry) const override;
    MailGroupRow* createRow(MailEntryInfo* entry, int index) const override;
};

}
