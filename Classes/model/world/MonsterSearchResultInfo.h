#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One thing that happened to soldiers who explore a monster's lair.
class MonsterSearchResultInfo : public Object {
public:
    enum Kind { Encounter = 0, Item = 1, Losses = 2, Resources = 3 };

    static MonsterSearchResultInfo* create();
    void parse(const Dictionary* row);
    /// What happened, in words.
    std::string describe() const;

    int kind = Encounter, time = 0;
    bool found = false;
    int exp = 0;
    Ref<Dictionary> dead;  // soldier id → count
    std::string itemId, npcId, fid, message;
    std::string resType, resValue;  // each "a|b|…"
};

}
