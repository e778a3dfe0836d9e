#pragma once

#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

/// The soldiers and generals chosen for the march that is being prepared, and who defends the wall.
class TroopsController : public Object {
public:
    using Counts = std::map<std::string, int>;

    static TroopsController* getInstance();
    static void purgeData();

    // The march
    /// The most soldiers that one march takes.
    static int getMaxSoilder();
    static int getMaxSendTime();
    /// Chooses so many of a kind, at most those who are free, and tells how many are chosen then.
    int updateTmpBattleData(const std::string& id, int count, const std::string& kind);
    /// Reckons `totalLoad` of all chosen kinds.
    void makeLoadNum(const std::string& kind, int count, bool withGenerals);
    /// Reckons `marchSpeed`.
    void changeArrTime();
    /// False, and no change, when that would pass `maxHeroCount`.
    bool selHero(int delta);
    bool isFullHero() const { return selectedHeroCount >= maxHeroCount; }
    void resetGeneralToSend();
    bool isHaveDefHeroInBattle() const;
    /// Commits the choice: kind → count of those above 0.
    Dictionary* saveBattle();
    /// The march has left: the committed soldiers and generals are out, once.
    void retSaveBattle();
    /// Hands the committed soldiers over to the request that sends them out, so that no other march takes them along.
    Counts takeSavedBattle();
    void sendOut(const Counts& soldiers);
    /// The march has not left, so that no later one may take the committed choice for its own.
    void cancelSaveBattle() { battleSaved = false; }
    void reFreshDefInfo();

    // The wall
    void initDefenceData(Dictionary* defence);
    void pushDefenceData(Dictionary* push);
    void updateTmpDefenceHeroData(const std::string& id, int value);
    int updateTmpDefenceData(const std::string& id, int count, const std::string& kind);
    void saveDefence(int mode, bool showHint);
    void retSaveDefence(Dictionary* answer);
    void saveAutoDefence(int mode);
    void retSaveAutoDefence(Dictionary* answer);
    void reSetAutoDefHero();
    void makeCurDefenceSoldiersType();
    /// Generals, by uuid, whose arm has free soldiers come first.
    void sortByIsHaveArmy(Array* generals, bool reverse);

    std::string defenceString;
    Counts defenceMap, defenceSoldierSource, tmpDefenceMap, curDefenceSoldiersType;
    Counts battleSoldiers;  // chosen, by kind
    Counts freeSoldiers;    // not chosen yet
    Counts freeSnapshot;    // free when the choosing began
    Counts autoDefenceMap;
    std::map<int, std::string> generalsToSend;  // by slot; "" for an empty one
    int selectedHeroCount = 0, maxHeroCount = 1;
    float totalLoad = 0;
    int marchSpeed = 0;  // of the slowest chosen kind; 0 for none
    int autoType = 0;    // 1: the wall is manned by itself
    bool autoFlag = true, showSaveHint = false, battleSaved = false, warnDefenceHero = true;
    int savedBattleTotal = 0;

private:
    /// Moves soldiers between the free and the chosen ones; tells how many were chosen before.
    int choose(int& chosen, int count, const std::string& kind);
    void tellChoice(int before, int after);
    void takeDefenders(const Dictionary* defence, bool areAutomatic);

    /// The committed choice.
    Counts m_savedSoldiers;
};

inline TroopsController* troops() { return TroopsController::getInstance(); }

}
