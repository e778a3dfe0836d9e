#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A line of the alliance's log: who did what, and when.
class AllianceEventInfo : public Object {
public:
    enum Kind { MineAttacked, CityAttacked, Research, Joined, Left, Announcement, Notice, Untold, Siege, TerritoryBegun, TerritoryBuilt };

    static AllianceEventInfo* create();
    void parse(const Dictionary* row);
    /// In the player's language. For attacks it also finds `x` and `y`.
    std::string getContent();
    Array* getParams() const { return m_params; }
    void setParams(Array* params) { m_params = params; }

    int time = 0, kind = MineAttacked;
    int x = 0, y = 0;
    std::string text;  // of announcements and notices
    std::string key;   // among the manager's events
    bool flag = false;

private:
    std::string word(int index) const { return m_params->stringAt(index); }
    /// What fills the places of the kind's text; the parameters are complete.
    std::vector<std::string> fillings();
    std::string takePlace(int first);
    std::string playerAt(int first) const;
    std::string territoryName() const;

    Ref<Array> m_params;
};

}
