#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Research: levels, and what the alliance's research adds to effects. The records are the global model's.
class ScienceController : public Object {
public:
    static ScienceController* getInstance();
    static void purgeData();

    /// 0 for unknown research.
    int getScienceLevel(int typeId) const;
    float getAllianceEffect(int effect) const;
    void onQuitAlliance() { allianceEffects.clear(); }

    /// The ids of the research groups, ascending.
    std::vector<int> categories;
    std::map<int, float> allianceEffects;

private:
    ScienceController();
};

}
