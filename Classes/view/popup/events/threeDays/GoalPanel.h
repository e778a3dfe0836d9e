#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class ThreeDaysInfo;

/// Widgets for one goal of the first days, with a progress bar or a button. Used as a member by the page and by its
/// cells.
class GoalPanel {
public:
    /// Returns the goal with this id; null if there is none.
    static ThreeDaysInfo* find(const std::string& id);

    void bind(LayoutBinder& layout, const char* textMember);
    /// Shows the goal. Does nothing if `goal` is null.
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
