#pragma once

#include "Classes/view/popup/mail/reports/ReportView.h"

namespace game {

/// A reward that an expedition found: icon, name and amount.
class ExploreRewardPreviewCell : public TableViewCell {
public:
    static ExploreRewardPreviewCell* create(int type, int amount);
};

/// A type of soldier and the number that an expedition lost.
class ExploreLossPreviewCell : public TableViewCell {
public:
    static ExploreLossPreviewCell* create(const std::string& armyId, int count);
};

/// Page for the report of an expedition: its duration, what the troops found, and their losses.
class ExplorePopUpView : public ReportView {
public:
    static ExplorePopUpView* create(MailInfo* mail) { return initialised(new ExplorePopUpView, mail); }
    bool init(MailInfo* mail);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addSections() override;
    void addGet();
    void addLost();

    CCSafeObject<CCLabelZD> m_titleText, m_totalText, m_contentText;
    CCSafeObject<Node> m_upNode, m_battlePicNode;
};

}
