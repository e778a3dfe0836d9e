#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class CountingGold;

/// Part of the main HUD that shows the player's gold next to the resources.
class UIComponentGold : public Layer, public LayoutOwner {
public:
    static UIComponentGold* create(int gold);
    bool init(int gold);
    void setGoldValue(int gold);

private:
    using Layer::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_goldNum;
    CCSafeObject<Sprite> m_goldIcon, m_goldStar, m_goldStar1;
    CCSafeObject<CountingGold> m_counter;
};

}
