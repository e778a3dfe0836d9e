#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Shows one of the event's tabs on a page of its own. Only samples of the tabs are opened this way.
void showChristmasTab(Node* tab);

/// Main page of the Christmas event. One tab has the fourteen daily gifts; the other has the exchange of socks or the
/// snowball game, depending on the phase.
class ChristmasAndNewYearView : public LayoutPopup {
public:
    static ChristmasAndNewYearView* create(int phase);
    bool init(int phase);
    void onEnter() override;
    void askServer() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    bool isSocksPhase() const;
    bool isSnowPhase() const;
    void onDataInit(Object* kind);
    /// Adds the tab if its data is up to date. Otherwise requests the data.
    void fetchTab(int kind);
    void addTab(int kind);
    void showTab(bool days);
    /// Shows the tab with the daily gifts if `days` is set, otherwise the tab of the current phase. Requests the tab's data if that is
    /// missing or out of date.
    void openTab(bool days);
    void showCountdown(float);
    void onClickSnowBallBtn(Object*, ControlEvent) { openTab(false); }
    void onClickDailyRewardBtn(Object*, ControlEvent) { openTab(true); }

    int m_phase = 0;
    bool m_isOnDays = true;
    CCSafeObject<Node> m_mainNode, m_actNode;
    CCSafeObject<Button> m_snowBallBtn, m_dailyRewardBtn;
    std::map<int, Ref<Node>> m_tabs;  // key: a value of `ChristmasActController::Data`
};

/// Dialog with a countdown to the event's next phase. The dialog closes when the countdown ends.
class ChristmasActTimerView : public LayoutPopup {
public:
    static ChristmasActTimerView* create(int phase);
    bool init(int phase);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void tick(float = 0);

    int m_endTime = 0;
    CCSafeObject<CCLabelZD> m_titleLabel, m_timeTitleLabel, m_timeLabel, m_infoLabel;
    CCSafeObject<Node> m_touchNode;
};

}
