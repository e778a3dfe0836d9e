#include "Classes/model/alliance/AllianceTeamInfo.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

YuanJunInfo::YuanJunInfo(const Dictionary* data)
    : name(data->stringForKey("name")),
      uid(data->stringForKey("uid")),
      uuid(data->stringForKey("uuid")),
      pic(data->stringForKey("pic")),
      power(data->intForKey("power")),
      num(data->intForKey("totalTroops")),
      startTime(data->intForKey("startTime")),
      arrivalTime(data->intForKey("arrivalTime")),
      gridId(data->intForKey("fromgrid")),
      soldiers(data->arrayForKey("soldiers")) {
    take(data, "marchState", marchState);
    if (pic.empty() || pic == "0") pic = "g044";
    if (!soldiers) soldiers = Array::create();
}

namespace {
std::vector<Ref<YuanJunInfo>> marchesOf(const Array* rows) {
    std::vector<Ref<YuanJunInfo>> marches;
    for (unsigned i = 0; rows && i < rows->count(); ++i)
        if (const Dictionary* row = rows->dictAt(i)) marches.push_back(adopt(new YuanJunInfo(row)));
    return marches;
}
}

AllianceTeamInfo::AllianceTeamInfo(const Dictionary* data)
    : member(marchesOf(data->arrayForKey("member"))), reinforce(marchesOf(data->arrayForKey("reinforce"))) {
    const std::pair<const char*, std::string*> texts[] = {
        {"uuid", &marchId},          {"teamId", &teamId},           {"attackUid", &attackUid},     {"attackName", &attackName},
        {"attackPic", &attackPic},   {"attackAName", &attackAName}, {"attackAAbbr", &attackAAbb},  {"targetUid", &targetUid},
        {"targetName", &targetName}, {"targetPic", &targetPic},     {"targetAName", &targetAName}, {"targetAAbbr", &targetAAbbr}};
    const std::pair<const char*, int*> numbers[] = {{"attackId", &attackId},
                                                    {"targetId", &targetId},
                                                    {"targetType", &targetType},
                                                    {"waitTime", &waitTime},
                                                    {"createTime", &createTime},
                                                    {"marchTime", &marchTime},
                                                    {"currSoldiers", &currSoldiers},
                                                    {"maxSoldiers", &maxSoldiers},
                                                    {"reinfoceCount", &reinfoceCount},
                                                    {"reinforceMax", &reinforceMax},
                                                    {"targetCityLevel", &targetCityLevel}};
    for (const auto& [key, text] : texts) take(data, key, *text);
    for (const auto& [key, number] : numbers) take(data, key, *number);
    take(data, "mySide", mySide);
    for (const auto& march : member) march->isLeader = march->uid == attackUid;
}

AllianceTeamInfo::BattleType AllianceTeamInfo::battleType() const {
    if (isRally()) return mySide ? Rally : RalliedAgainst;
    return mySide ? Attack : Attacked;
}

}
