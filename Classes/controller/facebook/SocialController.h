#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// An entry in the gold mine's list of friends. Unused in the game.
class FBFriendInfo : public Object {
public:
    static FBFriendInfo* create();
    bool init();

    std::string fbId, fbName, gUid, picUrl;
    int server = 0;
    int helpState = 0;  // 1: the friend needs help, and the player can give it; 0: not now
    bool isWorking = false, isEmptySlot = false;
};

/// Controller for the gold mine. Unused in the game.
class SocialController : public Object {
public:
    static SocialController* getInstance();
    /// Replaces all values.
    void parse(const Dictionary* mine);
    /// Updates only the values that the dictionary contains.
    void parseCollect(const Dictionary* mine);
    bool isDigging() const;
    bool isFull() const;
    bool maySelfWork() const;

    int id = 0, exp = 0, miner = 0, goldReward = 0, level = 0;
    /// Values for the current level.
    int xml_exp = 0, xml_gold = 0, xml_miner = 0;
    double helpTime = 0, mineTime = 0, xml_weektime = 0;
};

}
