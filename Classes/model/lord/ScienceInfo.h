#pragma once

#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

/// One research of the academy, with its current level. Its type id T stands for level 0, and the table row of level L has the id T + L.
class ScienceItemInfo {
public:
    struct Cost {
        int resource = 0, amount = 0;
    };
    explicit ScienceItemInfo(Dictionary* row) { initXmlInfo(row); }
    /// Reads the data of one level from a table row, and clears `endTime`; `level` does not change.
    void initXmlInfo(Dictionary* row);
    /// Reads the level and the end time that the server has sent.
    void initItemInfo(Dictionary* data);
    std::string getName() const;
    std::string getDescription() const;
    std::string getIcon() const;
    std::string getLine() const;
    std::vector<int> getPositionIndex() const { return {column, row}; }
    /// Returns the costs of the next level.
    std::vector<Cost> getCosts() const;
    int getSecondsLeft() const;
    bool isRunning() const { return getSecondsLeft() > 0; }
    bool isAtMaximum() const { return level >= maxLevel; }
    /// Returns how many of the requirements in `scienceCondition` are not met.
    int getCondition() const;
    /// Returns whether the required research and buildings are complete. Unused in the game.
    bool CanResearch() const;

    int id = 0, type = 0, tab = 0, level = 0, maxLevel = 0;
    int column = 0, row = 0;        // position in the tree
    std::string relation;           // type ids of the research that this one leads to, such as "700200;700300"
    std::string scienceCondition;   // required research: type id + level, such as "700101;700403" for level 1 of 700100 and 3 of 700400
    std::string buildingCondition;  // required buildings: type + level, such as "403005|400003" for level 5 of 403000 and 3 of 400000
    std::string researchNeed;       // costs: "resource;amount|…"
    int researchTime = 0;           // seconds
    std::string para1, para2;       // `para1`: ids of effects, or "army" or "trap"; `para2`: their values; both separated by "|"
    std::string nextPara2;
    int endTime = 0;  // when the running research ends
    int show = 0;
};

/// All research of the academy.
class ScienceInfo : public Object {
public:
    /// Reads the configuration table; further calls do nothing.
    void initSelf();
    /// Reads the levels and end times that the server has sent.
    void initScienceState(Array* states);
    ScienceItemInfo* find(int type);
    /// Returns the running research; null if there is none.
    const ScienceItemInfo* findRunning() const;
    bool isBuilt() const { return m_isBuilt; }

    std::map<int, ScienceItemInfo> items;
    /// Whether the server has sent the levels since the last log-in.
    bool isStateKnown = false;

private:
    bool m_isBuilt = false;
};

}
