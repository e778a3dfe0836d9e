#pragma once

#include "Classes/engine.h"

namespace engine {
class Json;
}

namespace game {

struct BattlePlayer;

/// Reads battle reports into BattleObjectManager, and starts their replay.
class BattleManager : public Object {
public:
    static BattleManager* shared();
    static void purgeData();
    /// Returns a built-in report; `number` is from 0 to 7.
    static std::string sampleReport(int number);
    /// Returns the direction whose images a soldier uses. East, north-east and south-east use the mirrored images of the opposite side;
    /// other directions have their own.
    static std::string getWalkDirect(const std::string& direction);
    /// Reads one side of a battle from a report; null if `data` is not an object.
    static Ref<BattlePlayer> createBPlayer(const Json& data, int side);

    /// Replays the stored report, or a sample if there is none.
    void requestBattleInfo(int first, int second, int energyCost);
    /// Replays the battle report of a mail. Unused in the game.
    void mailFightReport(const std::string& reportUid);
    /// Reads the report in `answer` under "report", or the stored report if `answer` is null. Returns false and changes nothing if the
    /// report is damaged.
    bool parseBattleReport(Object* answer = nullptr);
    void goToBattle(Object* = nullptr);
    int getReturnSceneId() const { return m_returnSceneId; }

    /// Whether a battle is about to start, which postpones the message about a new lord level. At present, no code sets this to true.
    bool isPending = false;

private:
    int m_returnSceneId = 1;
    std::string m_report;
};

}
