#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A friend on the social network as the gold mine shows him, or a place for one.
class FBFriendInfo : public Object {
public:
    static FBFriendInfo* create();
    bool init();

    std::string fbId, fbName, gUid, picUrl;
    int server = 0;
    int helpState = 0;  // 1: he can be helped now
    bool isWorking = false, isEmptySlot = false;
};

/// The gold mine that the player works with his friends. Its times are world time, 0 for none.
class SocialController : public Object {
public:
    static SocialController* getInstance();
    /// What the dictionary lacks becomes 0.
    void parse(const Dictionary* mine);
    /// What it lacks stays.
    void parseCollect(const Dictionary* mine);
    bool isDigging() const;
    bool isFull() const;
    bool maySelfWork() const;

    int id = 0, exp = 0, miner = 0, goldReward = 0, level = 0;
    /// Of this level: the experience that it needs, what a dig yields, the miners that fill the mine.
    int xml_exp = 0, xml_gold = 0, xml_miner = 0;
    double helpTime = 0, mineTime = 0, xml_weektime = 0;
};

}
