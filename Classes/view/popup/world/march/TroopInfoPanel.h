#pragma once

#include <string>

#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

namespace game {

struct MarchInfo;

/// Panel for a march that the map follows. It shows the destination or the remaining time, and the possible actions.
class TroopInfoPanel : public NewBaseTileInfo {
public:
    using NewBaseTileInfo::NewBaseTileInfo;
    /// Creates the panel; returns null if `runningMarch` is null.
    static TroopInfoPanel* create(const std::string& uuid);
    bool init(const std::string& uuid);
    void closeThis() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch*) override { closeThis(); }

private:
    using NewBaseTileInfo::init;
    /// Returns the record of the march; null if the march no longer exists or its end time has passed.
    const MarchInfo* runningMarch() const;
    void arrangePlate(const MarchInfo& march);
    void offerActions(const MarchInfo& march);
    void timeCount(float);
    void clickSpeedUp(Object* sender, ControlEvent event);
    void onMarchInfoClick(Object* sender, ControlEvent event);
    void onCallBackClick(Object* sender, ControlEvent event);

    std::string m_uuid;
    int m_state = -1;  // the state of the march that the buttons were made for
};

}
