#pragma once

#include "Classes/scene/cropscene/CityNode.h"

namespace game {

/// A fixed place of the city besides the buildings: a block of land that is still wild, the army's flags, the event hall.
class SpeBuild : public CityNode {
public:
    enum Id { FirstLand = 9992, LastLand = 9996, ArmyFlags = 9990001, EventHall = 9990002 };

    static SpeBuild* create(int id);
    bool init(int id);
    /// Shows its sparks, once it stands in its place.
    void setNamePos();
    void ccTouchEnded(Touch* touch) override;
    void onClickThis() override;
    /// A land block is cleared and leaves the city.
    void onPlayUnlock();
    /// The main building is high enough for this land block.
    bool canUnlock() const { return m_canUnlock; }
    int getId() const { return m_id; }

private:
    using CityNode::init;
    bool isLand() const { return m_id >= FirstLand && m_id <= LastLand; }
    int neededLevel() const;
    void playFadeOut();

    int m_id = 0;
    bool m_canUnlock = false;
    CCSafeObject<Node> m_sparks;
};

}
