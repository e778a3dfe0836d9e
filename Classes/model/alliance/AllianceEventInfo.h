#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// An entry of the alliance's log.
class AllianceEventInfo : public Object {
public:
    enum Kind { MineAttacked, CityAttacked, Research, Joined, Left, Announcement, Notice, Untold, Siege, TerritoryBegun, TerritoryBuilt };

    static AllianceEventInfo* create();
    void parse(const Dictionary* row);
    /// Returns the text to show. For attacks, also sets `x` and `y` to the attacked place.
    std::string getContent();
    Array* getParams() const { return m_params; }
    void setParams(Array* params) { m_params = params; }

    int time = 0, kind = MineAttacked;
    int x = 0, y = 0;
    std::string text;  // the text of an announcement or notice; empty for other kinds
    std::string key;   // key in `AllianceManager::events`
    bool flag = false;

private:
    std::string word(int index) const { return m_params->stringAt(index); }
    /// Returns the values for the placeholders of this event's text. Requires a complete parameter list.
    std::vector<std::string> fillings();
    std::string takePlace(int first);
    std::string playerAt(int first) const;
    std::string territoryName() const;

    Ref<Array> m_params;
};

}
