#pragma once

#include <map>

#include "Classes/engine.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/scene/world/formation/Phalanx.h"

namespace game {

/// The formation of a march on the map, with a block of figures for each arm, such as cavalry. All figures are children of `holder`, a node
/// that the map moves along the route.
class MarchArmy : public Object {
public:
    /// The ends of the formation's route on the map. For a march at its target, `start` is the target.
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
    /// Returns the troops to show: on the way those of the march's leader, at the start of a fight those of all participants.
    static const std::map<int, MarchSoldierInfo>& getMap(const MarchInfo& march);
    static Way wayOf(const MarchInfo& march);
    bool isHaveArmy(int kind) const { return getMap(m_march).count(kind) > 0; }
    /// Returns the figures of this arm; null if the march has no such soldiers.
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
