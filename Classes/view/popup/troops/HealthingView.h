#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// The hospital while healing is in progress: the remaining time, and the price of finishing now.
class HealthingView : public LayoutPopup {
public:
    static HealthingView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Updates the display of the job; returns false if the job has ended.
    bool updateInfo();
    void onEnterFrame(float seconds);
    void onInstantClick(Object* sender, ControlEvent event);

    int m_buildingId = 0, m_queueId = 0, m_price = 0;
    CCSafeObject<Node> m_mainNode, m_btnNode, m_timeBar;
    CCSafeObject<CCLabelZD> m_msgLabel, m_btnMsgLabel, m_inBtnGoldNum, m_timeLabel;
};

}
