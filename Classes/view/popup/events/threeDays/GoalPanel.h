#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class ThreeDaysInfo;

/// One goal of the first days with its bar or its button; a member of the page, for its first goal, and of its cells.
class GoalPanel {
public:
    /// The goal with this id, or null.
    static ThreeDaysInfo* find(const std::string& id);

    void bind(LayoutBinder& layout, const char* textMember);
    /// Null leaves the panel as it is.
    void show(ThreeDaysInfo* goal, float iconSide, bool mayIconGrow = true);
    ThreeDaysInfo* goal() const { return m_goal; }
    void claim() const;
    void explain() const;

private:
    void showProgress();

    Ref<ThreeDaysInfo> m_goal;
    CCSafeObject<Node> m_proNode, m_rewardNode, m_picHead;
    CCSafeObject<NineSlice> m_progress;
    CCSafeObject<CCLabelZD> m_text, m_progressTxt, m_rewardNum0;
    CCSafeObject<Button> m_btnReward;
};

}
