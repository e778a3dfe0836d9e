#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// The hospital while it heals: the time left, and the price of ending it now.
class HealthingView : public PopupBaseView, public LayoutOwner {
public:
    static HealthingView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Shows the job as it stands; false when it has ended.
    bool updateInfo();
    void onEnterFrame(float seconds);
    void onInstantClick(Object* sender, ControlEvent event);

    int m_buildingId = 0, m_queueId = 0, m_price = 0;
    CCSafeObject<Node> m_mainNode, m_btnNode, m_timeBar;
    CCSafeObject<CCLabelZD> m_msgLabel, m_btnMsgLabel, m_inBtnGoldNum, m_timeLabel;
};

}
