/*
 * Turns a row of data into a march that lists can show. Parsing also resets how the row is shown,
 * so a march that is parsed again is closed, usable and no longer marked as leader.
 */
#include "Classes/model/alliance/YuanJunInfo.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/pictureNames.h"

namespace game {

namespace {
// Replaces a missing list with an empty one, so that loops over soldiers and generals need no null
// check.
Array* listUnder(const Dictionary* row, const std::string& key) {
    Array* list = row->arrayForKey(key);
    return list ? list : Array::create();
}
}

YuanJunInfo* YuanJunInfo::create() {
    auto* march = new YuanJunInfo;
    march->autorelease();
    return march;
}

void YuanJunInfo::parseInfo(const Dictionary* row) {
    take(row, "name", name);
    take(row, "uid", uid);
    take(row, "uuid", uuid);
    take(row, "pic", pic);
    pic = portraitOrFirst(pic);
    picVer = row->intForKey("picVer");
    take(row, "power", power);
    take(row, "totalTroops", num);
    arrivalTime = row->intForKey("arrivalTime");
    startTime = row->intForKey("startTime");
    // -1 tells a row without a march state from one that has state 0.
    marchState = row->has("marchState") ? row->intForKey("marchState") : -1;
    take(row, "state", state);
    take(row, "fromgrid", gridId);
    soldiers = listUnder(row, "soldiers");
    generals = listUnder(row, "generals");
    index = 0;
    open = isLeader = false;
    canUse = true;
}

std::string YuanJunInfo::getTeamPic() const { return portraitOrFirst(pic) + "_team.png"; }

}
