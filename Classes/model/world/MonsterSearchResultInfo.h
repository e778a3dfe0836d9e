#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One event during the exploration of a monster's lair. No screen of the game shows it.
class MonsterSearchResultInfo : public Object {
public:
    enum Kind { Encounter = 0, Item = 1, Losses = 2, Resources = 3 };

    static MonsterSearchResultInfo* create();
    void parse(const Dictionary* row);
    /// Returns the event as text for the player.
    std::string describe() const;

    int kind = Encounter, time = 0;
    bool found = false;
    int exp = 0;
    Ref<Dictionary> dead;  // soldier id → count
    std::string itemId, npcId, fid, message;
    std::string resType, resValue;  // lists of the form "a|b|…"
};

}
