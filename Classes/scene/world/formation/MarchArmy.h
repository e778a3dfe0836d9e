#pragma once

#include <map>

#include "Classes/engine.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/scene/world/formation/Phalanx.h"

namespace game {

/// The formation of a march on the map: a block for each arm, which walk behind the holder and fight at the target.
class MarchArmy : public Object {
public:
    /// From where to where the formation goes, as positions on the map.
    struct Way {
        Point start, end;
    };

    /// Keeps a copy of the march, whose record may go while the fight still plays.
    static MarchArmy* create(const MarchInfo& march, Sprite* holder);
    ~MarchArmy() override;
    bool init(const MarchInfo& march, Sprite* holder);
    void setMarch(const MarchInfo& march) { m_march = march; }

    static int getStartIndex(const MarchInfo& march) { return march.sType == MarchInfo::AtTarget ? march.dp : march.sp; }
    static int getEndIndex(const MarchInfo& march) { return march.sType == MarchInfo::AtTarget ? march.sp : march.dp; }
    /// The troops that are shown: the leader's on the way, all in the fight.
    static const std::map<int, MarchSoldierInfo>& getMap(const MarchInfo& march);
    static Way wayOf(const MarchInfo& march);
    bool isHaveArmy(int kind) const { return getMap(m_march).count(kind) > 0; }
    /// Null for an arm that is not there.
    Phalanx* getBlock(int kind) const;

    void walk();
    /// Starts the fight, once.
    void attck();
    /// Lets as many fall as the march has lost.
    void beAttacked();
    /// Ends all timers and touches of the figures.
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
