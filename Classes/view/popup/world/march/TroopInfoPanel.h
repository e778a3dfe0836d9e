#pragma once

#include <string>

#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

namespace game {

struct MarchInfo;

/// The ring over a march that the map follows: where it goes, and for the player's own what can be done with it.
class TroopInfoPanel : public NewBaseTileInfo {
public:
    using NewBaseTileInfo::NewBaseTileInfo;
    /// Null for a march that is over.
    static TroopInfoPanel* create(const std::string& uuid);
    bool init(const std::string& uuid);
    void closeThis() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch*) override { closeThis(); }

private:
    using NewBaseTileInfo::init;
    /// Null when its time is up.
    const MarchInfo* runningMarch() const;
    void arrangePlate(const MarchInfo& march);
    void offerActions(const MarchInfo& march);
    void timeCount(float);
    void clickSpeedUp(Object* sender, ControlEvent event);
    void onMarchInfoClick(Object* sender, ControlEvent event);
    void onCallBackClick(Object* sender, ControlEvent event);

    std::string m_uuid;
    int m_state = -1;  // of the march, as the buttons know it
};

}
