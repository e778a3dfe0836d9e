#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/Outcome.h"

namespace game {

class ArmyInfo;
class TreatInfo;

/// What the player's soldiers, traps and wounded come to: numbers, room, costs and times. The tables are the global model's.
class ArmyController : public Object {
public:
    static ArmyController* getInstance();

    // Kinds; null for an unknown id
    static ArmyInfo* findSoldiers(const std::string& id);
    static ArmyInfo* findTraps(const std::string& id);
    static TreatInfo* findWounded(const std::string& id);
    /// The kinds of a building's list "level;kind|…", the one unlocked last first. Each learns its `unlockOrder`.
    std::vector<std::string> getCreateSoldierIds(const std::string& list, bool forTraps) const;

    // Numbers
    int getTotalArmy() const;
    int getTotalFree() const;
    int getTotalFreeByType(int arm) const;
    /// With those in training, and the wounded who are healed or chosen for it.
    int getTotalLiveArmy() const;
    int getTotalTreat() const;
    int getTotalDead() const;
    int getFortTotalCount() const;
    int getTotalFortNum() const { return getFortTotalCount(); }
    /// For the squares of soldiers in the city, by kind of arm 2, 1, 3, 4: how many squares, then how many soldiers.
    std::vector<int> getSoldierSqerNum() const;

    // Room, costs and times
    enum Room { Training = 0, Traps = 1, Hospital = 2 };
    /// Raw: without effects.
    int getMaxNumByType(int room, bool raw = false) const;
    /// Seconds.
    int getTrainTime(int count, const ArmyInfo& kind, int buildingId) const;
    std::int64_t getTrainSilver(int count, const ArmyInfo& kind) const;
    std::int64_t getTrainWood(int count, const ArmyInfo& kind) const;
    std::int64_t getTrainFood(int count, const ArmyInfo& kind) const;
    std::int64_t getTrainIron(int count, const ArmyInfo& kind) const;
    std::int64_t getTrainStone(int count, const ArmyInfo& kind) const;
    int getTreatTime(int count, const TreatInfo& wounded) const;
    int getTreatWood(int count, const TreatInfo& wounded) const;
    int getTreatFood(int count, const TreatInfo& wounded) const;
    int getTreatIron(int count, const TreatInfo& wounded) const;
    int getTreatStone(int count, const TreatInfo& wounded) const;
    int getTreatSilver(int count, const TreatInfo& wounded) const;
    /// Chooses as many wounded as the resources can heal, the best first, and tells how many.
    int getTreatSolidierMaxNum();
    int getTotalUpKeep() const;
    int getUpKeep(const ArmyInfo& kind) const;
    int getUpKeep(const ArmyInfo& kind, int count) const;
    float getLoad(const ArmyInfo& kind, bool withGeneral, int count) const;

    // The server's news; kinds that nobody knows change nothing
    void refreshArmyFreeNum(Dictionary* data);
    void refreshFortFreeNum(Dictionary* data);
    void refreshTreatDeadNum(Dictionary* data);
    void refreshTreat(Dictionary* data);
    void resetFortPower();
    /// The server's count of a kind of soldier or trap; the player's power follows.
    void setFreeWithPower(ArmyInfo& kind, int free);
    /// "armyNumChange", then "msg_troops_change".
    static void tellNumbers();

    // Healing
    /// When it ends; 0 for none.
    int getTreatFinishTime() const { return treatFinishTime; }
    void setTreatFinishTime(int time) { treatFinishTime = time; }
    /// 0: the soldiers are well again.
    void setTreatEndTime(int time);
    void cancelTreate();
    static void showHealedHint();

    // The end of a job: the server is asked for what is ready
    void startFinishForce(const std::string& kind, const std::string& queueUuid, int buildingId);
    void startFinishFort(const std::string& kind, const std::string& queueUuid);
    void startFinishHospital(const std::string& queueUuid);
    /// A batch's power shows as soon as it is collected, until the server has answered.
    void advancePower(const ArmyInfo& kind);
    /// The server has told their power as a whole, so nothing in it has to be taken back.
    void forgetAdvances(const std::map<std::string, ArmyInfo>& kinds);
    /// Speeds the queue with this key up by an item; 0 when there is no such item or queue.
    int costCD(int queueKey, const std::string& itemId);

private:
    int treatCost(int count, const TreatInfo& wounded, int ArmyInfo::*cost, int ArmyInfo::*percent) const;
    void takeAdvanceBack(const ArmyInfo& kind);
    Outcome afterCollecting(const std::string& kind, const std::string& queueUuid);

    int treatFinishTime = 0;
    std::map<std::string, double> m_advancedPower;  // by kind
};

inline ArmyController* armies() { return ArmyController::getInstance(); }

}
