#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/events/threeDays/GoalPanel.h"

namespace game {

/// Page with the seven goals of a new player's first days: a large one at the top, and six in a grid.
class ActivityLastWishes : public PopupBaseView, public LayoutOwner {
public:
    static ActivityLastWishes* create();
    bool init() override;
    void onEnter() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void addGrid();
    void showFirstGoal(Object* = nullptr);
    void showTime(float);
    void onRewardBtnClick(Object*, ControlEvent) { m_first.claim(); }
    void onDesClick(Object*, ControlEvent) { m_first.explain(); }

    GoalPanel m_first;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<CCLabelZD> m_miaoshuTXT, m_time, m_time_num;
};

/// Cell in the grid for one goal of the first days.
class ActivityLastWishesCell : public Node, public LayoutOwner {
public:
    static ActivityLastWishesCell* create(ThreeDaysInfo* goal);
    bool init(ThreeDaysInfo* goal);
    void onEnter() override;
    void onExit() override;
    void updateInfo(ThreeDaysInfo* goal);
    void setCellLeftOrRight(bool isLeft);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void onGoalsChanged(Object*);
    void onRewardBtnClick(Object*, ControlEvent) { m_panel.claim(); }
    void onDesClick(Object*, ControlEvent) { m_panel.explain(); }

    GoalPanel m_panel;
    CCSafeObject<Node> m_leftNode, m_rightNode;
};

}
