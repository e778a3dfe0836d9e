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

/// Calculates numbers, capacities, costs and times for the player's soldiers, traps and wounded. Their records are in GlobalData.
class ArmyController : public Object {
public:
    static ArmyController* getInstance();

    // Look-ups by type id; null if the id is unknown
    static ArmyInfo* findSoldiers(const std::string& id);
    static ArmyInfo* findTraps(const std::string& id);
    static TreatInfo* findWounded(const std::string& id);
    /// Returns the types in a building's list "level;type|…", starting with the one that is unlocked last. Sets the `unlockOrder` of each
    /// type.
    std::vector<std::string> getCreateSoldierIds(const std::string& list, bool forTraps) const;

    // Numbers of soldiers, wounded and traps
    int getTotalArmy() const;
    int getTotalFree() const;
    int getTotalFreeByType(int arm) const;
    /// Returns the number of all soldiers. Unused in the game.
    int getTotalLiveArmy() const;
    int getTotalTreat() const;
    int getTotalDead() const;
    int getFortTotalCount() const;
    int getTotalFortNum() const { return getFortTotalCount(); }
    /// Returns eight numbers for the squares of soldiers that stand in the city. The first four are numbers of squares, the last four are
    /// numbers of soldiers; both are in the order of the arms 2, 1, 3 and 4.
    std::vector<int> getSoldierSqerNum() const;

    // Capacities, costs and times
    enum Room { Training = 0, Traps = 1, Hospital = 2 };
    /// Returns the total batch size of the tents, or the total room for traps or wounded; `room` is a `Room`. With `raw`, the player's
    /// bonuses are ignored.
    int getMaxNumByType(int room, bool raw = false) const;
    /// Returns the training time in seconds.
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
    /// Selects as many wounded as the player's resources can heal. Unused in the game.
    int getTreatSolidierMaxNum();
    int getTotalUpKeep() const;
    int getUpKeep(const ArmyInfo& kind) const;
    int getUpKeep(const ArmyInfo& kind, int count) const;
    float getLoad(const ArmyInfo& kind, bool withGeneral, int count) const;

    // Updates from the server. Unknown types are ignored; only `refreshTreatDeadNum` adds them.
    void refreshArmyFreeNum(Dictionary* data);
    void refreshFortFreeNum(Dictionary* data);
    void refreshTreatDeadNum(Dictionary* data);
    void refreshTreat(Dictionary* data);
    void resetFortPower();
    /// Sets the number of available units, and adjusts the player's power.
    void setFreeWithPower(ArmyInfo& kind, int free);
    /// Posts "armyNumChange", then "msg_troops_change".
    static void postTroopChange();

    // Healing
    int getTreatFinishTime() const { return treatFinishTime; }
    void setTreatFinishTime(int time) { treatFinishTime = time; }
    /// Sets the time when the healing ends; 0 ends it now, and the soldiers are available again.
    void setTreatEndTime(int time);
    void cancelTreate();
    static void showHealedHint();

    // End of a job. The first three functions request the finished units from the server.
    void startFinishForce(const std::string& kind, const std::string& queueUuid, int buildingId);
    void startFinishFort(const std::string& kind, const std::string& queueUuid);
    void startFinishHospital(const std::string& queueUuid);
    /// Adds the power of a finished batch at once, without waiting for the server's answer.
    void advancePower(const ArmyInfo& kind);
    /// Discards the records of the power that `advancePower` has added. Call this when a new total replaces the player's power, because the
    /// total already includes it.
    void forgetAdvances(const std::map<std::string, ArmyInfo>& kinds);
    /// Speeds up the queue with an item. Unused in the game.
    int costCD(int queueKey, const std::string& itemId);

private:
    int healingCost(int count, const TreatInfo& wounded, int ArmyInfo::*cost, int ArmyInfo::*percent) const;
    void takeAdvanceBack(const ArmyInfo& kind);
    Outcome afterCollecting(const std::string& kind, const std::string& queueUuid);

    int treatFinishTime = 0;
    std::map<std::string, double> m_advancedPower;  // power that `advancePower` has added, by the units' type id
};

inline ArmyController* armies() { return ArmyController::getInstance(); }

}
