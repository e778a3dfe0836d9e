/*
 * Declares a tile menu that `create` builds from a tile's record and that receives a server answer
 * in `onDetailCallback` and a tap in `onClickButtonScout`.
 */
#pragma once

#include "Classes/view/popup/world/tiles/BaseTileInfo.h"

namespace game {

class CCLabelZD;
struct WorldCityInfo;

/// Shows the cost and duration of scouting a tile, and sends the scouts.
class ScoutInfo : public BaseTileInfo {
public:
    using BaseTileInfo::BaseTileInfo;
    static ScoutInfo* create(WorldCityInfo& tile) { return initialised(new ScoutInfo(tile)); }
    bool init() override;
    void askServer() override;

private:
    using BaseTileInfo::init;
    void bindLayout(LayoutBinder& layout) override;
    void onDetailCallback(Object* answer);
    void onClickButtonScout(Object* sender, ControlEvent event);

    // Both stay 0 until other code sets them, so 0 must not be read as a real price.
    int m_target = 0, m_price = 0;
    CCSafeObject<CCLabelZD> m_owner, m_time, m_tilePoint, m_cost, m_buttonName, m_scoutTime, m_titleNew;
    CCSafeObject<Label> m_name;
    CCSafeObject<Node> m_hideNode, m_picContainer;
    CCSafeObject<Button> m_btnScout;
};

}
