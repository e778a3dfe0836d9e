#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/lord/AllianceScienceInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Research in the academy and in the alliance: the requests, the answers, and the effects of a new level. The records of the academy's
/// research are in GlobalData. No button leads to the alliance's research.
class ScienceController : public Object {
public:
    static ScienceController* getInstance();
    static void purgeData();

    /// Returns the level of a research in the academy; 0 if the research is unknown.
    int getScienceLevel(int typeId) const;
    /// Returns the id of the queue that runs this research; 0 if there is none.
    static int getQueueId(int typeId);
    /// Starts a research. `gold` replaces missing resources.
    bool doResearchScience(int typeId, int gold);
    /// Completes a research at once. `gold` replaces missing resources and the time.
    bool doDirResearchScience(int typeId, int gold);
    /// Reports to the server that the time of a research is over.
    bool doFinishScience(int typeId, const std::string& queueUuid);
    /// Whether the client is waiting for the answer to `doFinishScience`. Meanwhile, the level and price are still the old ones.
    bool isEnding(int typeId) const { return m_ending.count(typeId) > 0; }
    /// Speeds up the research with an item. Unused in the game.
    bool doCDCost(int queueKey, const std::string& itemId);
    /// Finishes the running research at once, for gold.
    void buyRemainingTime(int typeId, int gold);

    void doRetResearchScience(Dictionary* answer);
    void doRetDirResearchScience(Dictionary* answer);
    void doRetFinishScience(Dictionary* answer);
    /// Returns by how much this level raises the player's power, compared with the current level.
    int calcSciencePower(int typeId, int newLevel) const;
    void updateSciencePower(int delta);
    /// Notifies open pages that the player's effects have changed, so that they update limits, capacities and times.
    static void tellOfEffects();

    // The alliance's research, in ScienceControllerAlliance.cpp
    void initAllianceScienceData(Array* states);
    /// Returns the alliance research with this id; null if there is none.
    AllianceScienceInfo* findAllianceScience(int id);
    float getAllianceEffect(int effect) const;
    int getTotalAllScPoints() const;
    /// Returns the id of the running alliance research; 0 if there is none.
    int findResearchingAlSc() const;
    bool doResearchAllSc(int id);
    void startDonate(int id, int option, Outcome outcome = {});
    void startDonateRefresh(int id);
    void costCDDonate();
    void endResearchAccSc(Dictionary* answer) { showsError(answer); }
    void endDonate(Dictionary* answer);
    void endCDDonate(Dictionary* answer);
    void endDonateRefresh(Dictionary* answer);
    void pushUpdateAllInfo(Dictionary* state);
    void onQuitAlliance();

    /// The ids of the research groups, ascending.
    std::vector<int> categories;
    std::map<int, AllianceScienceInfo> allianceSciences;
    /// Floor of the alliance's research tree → ids of its research.
    std::map<int, std::vector<int>> allianceFloors;
    std::map<int, float> allianceEffects;

private:
    ScienceController();
    void loadAllianceSciences();
    void raiseLevel(Dictionary* answer, bool atOnce);
    static bool showsError(const Dictionary* answer);
    static void takeTotals(Dictionary* answer);

    std::set<int> m_ending;
};

inline ScienceController* research() { return ScienceController::getInstance(); }

}
