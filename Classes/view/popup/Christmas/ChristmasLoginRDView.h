#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/quests/Reward.h"

namespace game {

class CCLabelZD;

/// Tab with the fourteen daily gifts: a button for each day, the selected day's rewards, and the button to claim
/// today's gift.
class ChristmasLoginRDView : public Node, public LayoutOwner {
public:
    static ChristmasLoginRDView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void showDays(Object* = nullptr);
    void showRewards();
    void onDayClick(Object* day);
    void onRdClick(Object*, ControlEvent);
    void onClaimed(Object*) { showRewards(); }

    int m_day = 1;
    CCSafeObject<Node> m_dayNode, m_bottomNode, m_infoList, m_listBG;
    CCSafeObject<CCLabelZD> m_rdTitleLabel, m_btnMsgLabel;
    CCSafeObject<Button> m_rdBtn;
};

/// Button for one day.
class LoginDayCell : public Node, public LayoutOwner {
public:
    static LoginDayCell* create(int day);
    bool init(int day);
    void onEnter() override;
    void onExit() override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void showState(Object* = nullptr);
    void onDayClick(Object* day);
    void onClickShow(Object*, ControlEvent);

    int m_day = 0;
    CCSafeObject<CCLabelZD> m_dayLabel;
    CCSafeObject<Node> m_okSpr, m_normalSpr, m_speSpr, m_golwSpr;
};

/// Cell for one reward in a daily gift.
class LoginRdCell : public Node, public LayoutOwner {
public:
    /// `background` is the image behind the icon; "" for none.
    static LoginRdCell* create(const std::string& icon, const std::string& name, const std::string& amount, const std::string& background);
    bool init(const std::string& icon, const std::string& name, const std::string& amount, const std::string& background);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_rdNamelabel, m_numLabel;
    CCSafeObject<Node> m_iconNode;
};

}
