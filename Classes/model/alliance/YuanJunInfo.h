#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A march that takes part in an alliance's war, or a reinforcement in the player's city. In lists, also a free place for a march.
class YuanJunInfo : public Object {
public:
    static YuanJunInfo* create();
    void parseInfo(const Dictionary* row);
    /// Returns the file name of the owner's portrait. Unused in the game.
    std::string getTeamPic() const;

    std::string name, uid, pic, teamId;
    std::string uuid;  // id of the march
    int picVer = 0, rank = 0, kills = 0, points = 0, power = 0;
    int num = 0;  // number of soldiers
    int startTime = 0, arrivalTime = 0, deadLine = 0, marchState = 0, state = 0;
    int gridId = 0;       // tile from which the march started
    int teamSoldier = 0;  // number of soldiers that can still join the rally
    bool isLeader = false;
    Ref<Array> soldiers;  // rows with "armyId" and "count"
    Ref<Array> generals;

    // State of the row in a list
    int index = 0;
    bool open = false, canUse = false;
    bool isFull = false;  // a free place that nobody can take, because the rally has its maximum of soldiers
};

}
