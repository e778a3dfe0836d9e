#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Another player's march in a war, or one that stands by in the player's city.
class YuanJunInfo : public Object {
public:
    static YuanJunInfo* create();
    void parseInfo(const Dictionary* row);
    /// The owner's face as rally lists show it.
    std::string getTeamPic() const;

    std::string name, uid, pic, teamId;
    std::string uuid;  // the march's id
    int picVer = 0, rank = 0, kills = 0, points = 0, power = 0;
    int num = 0;  // soldiers
    int startTime = 0, arrivalTime = 0, deadLine = 0, marchState = 0, state = 0;
    int gridId = 0;       // the tile it comes from
    int teamSoldier = 0;  // room left in its rally
    bool isLeader = false;
    Ref<Array> soldiers;  // rows with "armyId" and "count"
    Ref<Array> generals;

    // As a row of a list
    int index = 0;
    bool open = false, canUse = false;
    bool isFull = false;  // a place that is free, though the rally takes no more soldiers
};

}
