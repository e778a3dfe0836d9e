#pragma once

#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

/// One research item: what the table says of its present level, and how far the player is. Its type id T stands for level
/// 0; the row of level L has the id T + L.
class ScienceItemInfo {
public:
    struct Cost {
        int resource = 0, amount = 0;
    };
    explicit ScienceItemInfo(Dictionary* row) { initXmlInfo(row); }
    /// Leaves the level alone.
    void initXmlInfo(Dictionary* row);
    /// What the server tells of it.
    void initItemInfo(Dictionary* data);
    std::string getName() const;
    std::string getDescription() const;
    std::string getIcon() const;
    std::string getLine() const;
    std::vector<int> getPositionIndex() const { return {column, row}; }
    /// Of the next level.
    std::vector<Cost> getCosts() const;
    int getSecondsLeft() const;
    bool isRunning() const { return getSecondsLeft() > 0; }
    bool isAtMaximum() const { return level >= maxLevel; }
    /// How many items must be researched further before this one.
    int getCondition() const;
    /// Also asks for the buildings.
    bool CanResearch() const;

    int id = 0, type = 0, tab = 0, level = 0, maxLevel = 0;
    int column = 0, row = 0;        // in the tree
    std::string relation;           // the types it leads to: "T;T"
    std::string scienceCondition;   // "T + L;…"
    std::string buildingCondition;  // "type + level|…"
    std::string researchNeed;       // "resource;amount|…"
    int researchTime = 0;           // seconds
    std::string para1, para2;       // effects, or "army" or "trap", and their values, separated by "|"
    std::string nextPara2;
    int endTime = 0;  // of the running research
    int show = 0;
};

/// All research of the academy.
class ScienceInfo : public Object {
public:
    /// Reads the table, once.
    void initSelf();
    /// Levels and running ends, as the server told them.
    void initScienceState(Array* states);
    ScienceItemInfo* find(int type);
    /// Null when the scholars are idle.
    const ScienceItemInfo* findRunning() const;
    bool isBuilt() const { return m_isBuilt; }

    std::map<int, ScienceItemInfo> items;
    /// The server has told the levels since the last log-in state.
    bool isStateKnown = false;

private:
    bool m_isBuilt = false;
};

}
