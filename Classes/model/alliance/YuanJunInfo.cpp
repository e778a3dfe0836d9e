#include "Classes/model/alliance/YuanJunInfo.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
std::string faceOrDefault(const std::string& pic) { return pic.empty() || pic == "0" ? "g044" : pic; }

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
    pic = faceOrDefault(pic);
    picVer = row->intForKey("picVer");
    take(row, "power", power);
    take(row, "totalTroops", num);
    arrivalTime = row->intForKey("arrivalTime");
    startTime = row->intForKey("startTime");
    marchState = row->has("marchState") ? row->intForKey("marchState") : -1;
    take(row, "state", state);
    take(row, "fromgrid", gridId);
    soldiers = listUnder(row, "soldiers");
    generals = listUnder(row, "generals");
    index = 0;
    open = isLeader = false;
    canUse = true;
}

std::string YuanJunInfo::getTeamPic() const { return faceOrDefault(pic) + "_team.png"; }

}
