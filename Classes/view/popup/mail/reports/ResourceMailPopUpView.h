/*
 * Declares a page that shows what a gathering march brought home and leads to the tile it came
 * from, and a cell for one row of resources.
 */
#pragma once

#include "Classes/view/popup/mail/reports/ReportView.h"

namespace game {

/// One gathered resource. Unused in the game.
class ResourceRewardPreviewCell : public TableViewCell {
public:
    static ResourceRewardPreviewCell* create(int type, int amount);
    void setData(int type, int amount);
};

/// Page for a gathering report. The game opens `MailContentView` instead.
class ResourceMailPopUpView : public ReportView {
public:
    static ResourceMailPopUpView* create(MailInfo* mail) { return initialised(new ResourceMailPopUpView, mail); }
    bool init(MailInfo* mail);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addSections() override;
    // Adds nothing if `loads` has no entries.
    void addLoads(const Array* loads, int mineLevel);
    void tapped(Touch* touch) override;
    void onPosClick(Object* sender, ControlEvent event);

    // Index of the tile that `onPosClick` jumps to; 0 until `addSections` has run.
    int m_tile = 0;
    CCSafeObject<CCLabelZD> m_titleText, m_rewardTitle, m_playerTitle, m_nameText, m_descriptionText, m_posTxt;
    CCSafeObject<Node> m_playerNode, m_rewardNode, m_rewardCellNode, m_posBG;
};

}
