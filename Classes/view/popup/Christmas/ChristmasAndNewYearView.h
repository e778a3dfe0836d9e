#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Shows one of the hub's tabs on a page of its own, as the view table does.
void showChristmasTab(Node* tab);

/// The hub of the Christmas event: the fourteen days on one tab, and on the other socks or snowballs, by the phase.
class ChristmasAndNewYearView : public PopupBaseView, public LayoutOwner {
public:
    static ChristmasAndNewYearView* create(int phase);
    bool init(int phase);
    void onEnter() override;
    void askServer() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    bool isSocksPhase() const;
    bool isSnowPhase() const;
    void onDataInit(Object* kind);
    /// Adds the tab, or asks for its data where they are missing or old.
    void fetchTab(int kind);
    void addTab(int kind);
    void showTab(bool days);
    /// Asks for its data again when they have not come, or are out of date.
    void openTab(bool days);
    void showCountdown(float);
    void onClickSnowBallBtn(Object*, ControlEvent) { openTab(false); }
    void onClickDailyRewardBtn(Object*, ControlEvent) { openTab(true); }

    int m_phase = 0;
    bool m_isOnDays = true;
    CCSafeObject<Node> m_mainNode, m_actNode;
    CCSafeObject<Button> m_snowBallBtn, m_dailyRewardBtn;
    std::map<int, Ref<Node>> m_tabs;  // by the kind of their data
};

/// Counts down to the event's next moment, and closes when that has passed.
class ChristmasActTimerView : public PopupBaseView, public LayoutOwner {
public:
    static ChristmasActTimerView* create(int phase);
    bool init(int phase);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void tick(float = 0);
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }

    int m_endTime = 0;
    CCSafeObject<CCLabelZD> m_titleLabel, m_timeTitleLabel, m_timeLabel, m_infoLabel;
    CCSafeObject<Node> m_touchNode;
};

}
