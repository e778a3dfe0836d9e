/*
 * Holds one result of an exploration and fills it from the server's dictionary; create returns an
 * autoreleased object, and parse must be called on it afterwards.
 */
#pragma once

#include <string>

#include "Classes/Ext/Shorthand.h"

namespace game {

/// One find of an exploration.
class MonsterSearchResultInfo : public Object {
public:
    static MonsterSearchResultInfo* create() { return static_cast<MonsterSearchResultInfo*>((new MonsterSearchResultInfo)->autorelease()); }

    void parse(const Dictionary* find) {
        findType = find->intForKey("t");
        time = find->intForKey("time");
        // Assigned unconditionally, unlike a member that keeps its value if the key is absent.
        dead = find->dictForKey("dead");
        take(find, "fr", fightResult);
        take(find, "exp", exp);
        take(find, "itemId", itemId);
        take(find, "npcId", npcId);
        take(find, "fid", fid);
        take(find, "resType", resType);
        take(find, "resValue", resValue);
    }

    // The member description is not filled by parse.
    int findType = 0, time = 0, fightResult = 0, exp = 0;
    Ref<Dictionary> dead;
    std::string itemId, npcId, fid, description, resType, resValue;
};

}
