#pragma once

#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

class ArmyInfo;

/// The soldiers selected for the march that is being prepared, and the defenders of the wall. The game sends no generals: the slots of
/// `generalsToSend` stay empty.
class TroopsController : public Object {
public:
    using Counts = std::map<std::string, int>;
    /// Soldiers of one type who are to march.
    struct Departure {
        int count = 0;
        /// The type's `unansweredAway` when the march was ordered.
        int awayBefore = 0;
    };
    using Departures = std::map<std::string, Departure>;

    static TroopsController* getInstance();
    static void purgeData();

    // Marches
    /// Returns the maximum number of soldiers in one march.
    static int getMaxSoilder();
    static int getMaxSendTime();
    /// Selects `count` soldiers of a type, or as many as are available. Returns the number that is now selected.
    int updateTmpBattleData(const std::string& id, int count, const std::string& kind);
    /// Calculates `totalLoad` for all selected soldiers.
    void makeLoadNum(const std::string& kind, int count, bool withGenerals);
    /// Calculates `marchSpeed`.
    void changeArrTime();
    /// Adds `delta` to `selectedHeroCount`. Returns false and changes nothing if that would exceed `maxHeroCount`.
    bool selHero(int delta);
    bool isFullHero() const { return selectedHeroCount >= maxHeroCount; }
    void resetGeneralToSend();
    bool isHaveDefHeroInBattle() const;
    /// Saves the selection for the march that is about to start. Returns the number of soldiers by type, without types of which none is
    /// selected.
    Dictionary* saveBattle();
    /// Marks the saved soldiers and generals as marching. Does nothing after `takeSavedBattle`, which the game calls for each march with
    /// soldiers; see `sendOut`.
    void retSaveBattle();
    /// Returns the saved soldiers and clears them. The request that sends the march keeps them, so that no other march uses them.
    Departures takeSavedBattle();
    /// Moves the soldiers from the city to the marching ones, after the server has accepted their march. Leaves out those that the server
    /// has moved already: its push with the new numbers may arrive before the answer.
    void sendOut(const Departures& soldiers);
    /// Makes `retSaveBattle` ignore the saved selection, for example after a march has failed to start.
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
    /// Sorts the generals by whether their arm has available soldiers. Unused in the game.
    void sortByIsHaveArmy(Array* generals, bool reverse);

    std::string defenceString;
    Counts defenceMap, defenceSoldierSource, tmpDefenceMap, curDefenceSoldiersType;
    Counts battleSoldiers;  // selected soldiers, by type id
    Counts freeSoldiers;    // available soldiers that are not selected
    Counts freeSnapshot;    // soldiers that were available when the selection began
    Counts autoDefenceMap;
    std::map<int, std::string> generalsToSend;  // slot → general's uuid, or "" if the slot is empty
    int selectedHeroCount = 0, maxHeroCount = 1;
    float totalLoad = 0;
    int marchSpeed = 0;  // speed of the slowest selected type; 0 if none is selected
    int autoType = 0;    // 1: the wall is defended automatically; 0: by the defenders that the player has chosen
    bool autoFlag = true, showSaveHint = false, battleSaved = false, warnDefenceHero = true;
    int savedBattleTotal = 0;

private:
    /// Sets `chosen` to `count`, limited by the available soldiers, and updates `freeSoldiers`. Returns the previous value of `chosen`.
    int choose(int& chosen, int count, const std::string& kind);
    void tellChoice(int before, int after);
    void takeDefenders(const Dictionary* defence, bool areAutomatic);
    /// Returns the marching soldiers minus those in `m_sentOut`. Only changes matter: the result rises if a push includes a march before
    /// its answer arrives.
    int unansweredAway(const ArmyInfo& kind) const;

    /// The soldiers of the saved selection; see `saveBattle`.
    Departures m_savedSoldiers;
    /// The soldiers of all marches accepted since the last log-out, by type id.
    Counts m_sentOut;
};

inline TroopsController* troops() { return TroopsController::getInstance(); }

}
