#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ArmyInfo;
class CCLabelZD;
class QueueInfo;

/// A batch of soldiers or traps in production. Unused in the game.
class MakingSoldierView : public ArcPopupBaseView, public LayoutOwner {
public:
    /// Returns null if this type is not in production.
    static MakingSoldierView* create(const std::string& kindId, QueueInfo* queue, int buildingId);
    bool init(const std::string& kindId, QueueInfo* queue, int buildingId);
    static int getGoldByTime(int seconds);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addPicture(const ArmyInfo& kind);
    int secondsLeft() const;
    void showTime();
    void updateTime(float seconds);
    void closeHandle();
    void killCDClick(Object* sender, ControlEvent event);

    int m_queueId = 0, m_buildingId = 0, m_total = 1;
    CCSafeObject<Button> m_killCDBtn;
    CCSafeObject<Node> m_soldierNode, m_soldierBg;
    CCSafeObject<NineSlice> m_timeProgress;
    CCSafeObject<CCLabelZD> m_desLabel, m_timeTxt, m_btnLabel, m_inBtnGoldNum;
};

}
