#pragma once

#include "Classes/engine.h"

namespace engine {
class Json;
}

namespace game {

struct BattlePlayer;

/// Reads battle reports into the battle record, and leads to their replay.
class BattleManager : public Object {
public:
    static BattleManager* shared();
    static void purgeData();
    /// One of the built-in reports, 0 to 7.
    static std::string sampleReport(int number);
    /// The direction whose pictures, mirrored, show this one.
    static std::string getWalkDirect(const std::string& direction);
    /// Null without a side object.
    static Ref<BattlePlayer> createBPlayer(const Json& data, int side);

    /// Replays the stored report, or a sample while there is none.
    void requestBattleInfo(int first, int second, int energyCost);
    /// Fetches a mail's report and replays it; for game masters only.
    void mailFightReport(const std::string& reportUid);
    /// Reads the dictionary's "report", or the stored one again. A damaged report changes nothing and gives false.
    bool parseBattleReport(Object* answer = nullptr);
    void goToBattle(Object* = nullptr);
    int getReturnSceneId() const { return m_returnSceneId; }

    /// While a battle is awaited, a new level of the lord is not shown.
    bool isPending = false;

private:
    int m_returnSceneId = 1;
    std::string m_report;
};

}
