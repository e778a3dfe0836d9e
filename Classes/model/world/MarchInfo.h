#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Soldiers on the world map: the player's own or others'. Members are named as in the march's row.
struct MarchInfo {
    enum Owner { Own = 0, Ally = 1, Stranger = 2 };
    enum State { Out = 0, AtTarget = 1, Back = 2 };

    struct Soldiers {
        int itemId = 0, total = 0;
    };

    /// Takes every present key.
    void parse(const Dictionary* row);
    bool isOwn() const { return oType == Own; }
    /// Has come home by then.
    bool isOver(double now) const { return sType == Back && et <= now; }
    /// When the field gives no more, or as much as the soldiers can carry.
    double getDigEndTime() const;

    std::string uuid, team, o, asn, targetUserId, targetAlnId;  // `o` is the owner's name
    int oType = Stranger, sType = Out, mType = 0, tType = 0;
    int sp = 0, dp = 0;            // tiles: from where, to where
    int st = 0, et = 0, tct = -1;  // of the present way; `tct` is when the rally was called
    double mt = 0;                 // how long the way takes
    std::vector<int> lineTimes;    // of its parts, when it is broken
    bool returnedFromTarget = false;
    std::map<int, Soldiers> soldiers;  // by arm

    // Gathering
    int q = 0, sdt = 0, collected = 0, changeCollectSpdTime = 0;
    double spd = 0;  // a second
};

}
