#pragma once

#include <map>

#include "Classes/engine.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/scene/world/formation/Phalanx.h"

namespace game {

/// The formation of a march on the map, with a block of figures for each arm. All figures are children of the holder, a node that the map
/// moves along the route.
class MarchArmy : public Object {
public:
    /// The start and end of the formation's route, as positions on the map.
    struct Way {
        Point start, end;
    };

    /// Copies the march, because its record may be removed while the fight is still shown.
    static MarchArmy* create(const MarchInfo& march, Sprite* holder);
    ~MarchArmy() override;
    bool init(const MarchInfo& march, Sprite* holder);
    void setMarch(const MarchInfo& march) { m_march = march; }

    static int getStartIndex(const MarchInfo& march) { return march.sType == MarchInfo::AtTarget ? march.dp : march.sp; }
    static int getEndIndex(const MarchInfo& march) { return march.sType == MarchInfo::AtTarget ? march.sp : march.dp; }
    /// Returns the troops to show: the leader's on the way, all of them in a fight.
    static const std::map<int, MarchSoldierInfo>& getMap(const MarchInfo& march);
    static Way wayOf(const MarchInfo& march);
    bool isHaveArmy(int kind) const { return getMap(m_march).count(kind) > 0; }
    /// Returns null if the march has no soldiers of this arm.
    Phalanx* getBlock(int kind) const;

    void walk();
    /// Starts the fight; does nothing if it has already started.
    void attck();
    /// Shows the march's losses: a corresponding number of figures die.
    void beAttacked();
    /// Stops the timers and touch handling of all figures.
    void armyDelete();

private:
    void initArmy();
    void addArmyByType(int kind, float angle, int total);

    MarchInfo m_march;
    Point m_cursor;
    std::map<int, Ref<Phalanx>> m_blocks;
    Ref<Sprite> m_holder;
    bool m_isAttacking = false, m_hasFought = false;
};

}
