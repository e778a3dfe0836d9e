#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/lord/AllianceScienceInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Research, in the academy and in the alliance: requests, answers, and what a new level changes. The academy's records are
/// the global model's.
class ScienceController : public Object {
public:
    static ScienceController* getInstance();
    static void purgeData();

    /// 0 for unknown research.
    int getScienceLevel(int typeId) const;
    /// The queue that works on this research; 0 for none.
    static int getQueueId(int typeId);
    /// `gold` pays the missing resources.
    bool doResearchScience(int typeId, int gold);
    /// `gold` pays the time as well.
    bool doDirResearchScience(int typeId, int gold);
    /// The queue's time is over.
    bool doFinishScience(int typeId, const std::string& queueUuid);
    /// The server has not answered that yet: level and price are those of before.
    bool isEnding(int typeId) const { return m_ending.count(typeId) > 0; }
    /// Speeds the research up with an item; false when none is left.
    bool doCDCost(int queueKey, const std::string& itemId);
    /// Ends the running research for gold.
    void buyRemainingTime(int typeId, int gold);

    void doRetResearchScience(Dictionary* answer);
    void doRetDirResearchScience(Dictionary* answer);
    void doRetFinishScience(Dictionary* answer);
    /// The power that this level would add to that of the present one.
    int calcSciencePower(int typeId, int newLevel) const;
    void updateSciencePower(int delta);
    /// Limits, room and times depend on the player's effects: open pages show them anew.
    static void tellOfEffects();

    // The alliance's research, in ScienceControllerAlliance.cpp
    void initAllianceScienceData(Array* states);
    /// Null for an unknown one.
    AllianceScienceInfo* findAllianceScience(int id);
    float getAllianceEffect(int effect) const;
    int getTotalAllScPoints() const;
    /// 0 when none runs.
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
    /// The ids on each floor of the alliance's tree.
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
