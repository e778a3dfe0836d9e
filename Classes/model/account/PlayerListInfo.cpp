/*
 * Turns the server's dictionaries into rows for player rankings and search results.
 */
#include "Classes/model/account/PlayerListInfo.h"

#include "Classes/Ext/CCCommonUtils.h"

namespace game {

// The result is autoreleased, so a caller that keeps it must retain it.
PlayerRankInfo* PlayerRankInfo::create() {
    auto* info = new PlayerRankInfo;
    info->autorelease();
    return info;
}

// Overwrites every field, unlike PlayerInfo::updateInfo(), so `data` should hold a complete row.
void PlayerRankInfo::update(Dictionary* data, double) {
    allianceName = data->stringForKey("alliancename");
    abbr = data->stringForKey("abbr");
    uid = data->stringForKey("uid");
    name = data->stringForKey("name");
    pic = CCCommonUtils::getPicByIndex(data->intForKey("pic"));
    // Read as a long because an unsigned holds values above 2147483647, which an int cannot.
    power = static_cast<unsigned>(data->longForKey("power"));
    armyKill = static_cast<unsigned>(data->longForKey("armyKill"));
    level = data->intForKey("level");
    picVer = data->intForKey("picVer");
}

// A serverId of −1 marks a result that names no server.
PlayerSearchInfo::PlayerSearchInfo(Dictionary* data)
    : lang(data->stringForKey("lang")),
      name(data->stringForKey("name")),
      pic(data->stringForKey("pic")),
      uid(data->stringForKey("uid")),
      allianceName(data->stringForKey("alliancename")),
      abbr(data->stringForKey("abbr")),
      power(data->intForKey("power")),
      level(data->intForKey("level")),
      serverId(data->has("serverId") ? data->intForKey("serverId") : -1) {}

}
