#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

class ArmyInfo;
class TreatInfo;

/// What the player's soldiers, traps and wounded come to: numbers, room, costs and times. The tables are the global model's.
class ArmyController : public Object {
public:
    static ArmyController* getInstance();

    // Numbers
    int getTotalArmy() const;
    int getTotalFree() const;
    int getTotalFreeByType(int arm) const;
    int getTotalTreat() const;
    int getTotalDead() const;
    int getFortTotalCount() const;
    /// For the squares of soldiers in the city, by kind of arm 2, 1, 3, 4: how many squares, then how many soldiers.
    std::vector<int> getSoldierSqerNum() const;

    // Room, costs and times
    enum Room { Training = 0, Traps = 1, Hospital = 2 };
    /// Raw: without effects.
    int getMaxNumByType(int room, bool raw = false) const;
    /// Seconds.
    int getTrainTime(int count, const ArmyInfo& kind, int buildingId) const;
    int getTreatTime(int count, const TreatInfo& wounded) const;
    int getTreatWood(int count, const TreatInfo& wounded) const;
    int getTreatFood(int count, const TreatInfo& wounded) const;
    int getTreatIron(int count, const TreatInfo& wounded) const;
    int getTreatStone(int count, const TreatInfo& wounded) const;
    int getTotalUpKeep() const;
    int getUpKeep(const ArmyInfo& kind) const;
    float getLoad(const ArmyInfo& kind, bool withGeneral, int count) const;

    // The server's news; kinds that nobody knows change nothing
    void refreshArmyFreeNum(Dictionary* data);
    void refreshFortFreeNum(Dictionary* data);
    void refreshTreatDeadNum(Dictionary* data);
    void refreshTreat(Dictionary* data);
    void resetFortPower();

    // Healing
    /// When it ends; 0 for none.
    int getTreatFinishTime() const { return m_treatFinishTime; }
    void setTreatFinishTime(int time) { m_treatFinishTime = time; }
    /// 0: the soldiers are well again.
    void setTreatEndTime(int time);
    void cancelTreate();

    // The end of a job: the server is asked for what is ready
    void startFinishForce(const std::string& kind, const std::string& queueUuid, int buildingId);
    void startFinishFort(const std::string& kind, const std::string& queueUuid);
    void startFinishHospital(const std::string& queueUuid);

private:
    int treatCost(int count, const TreatInfo& wounded, int ArmyInfo::*cost) const;
    int m_treatFinishTime = 0;
};

}
