/*
 * Finds a VIP level by comparing points with the table's rows, and reads bonuses from the row of
 * that level while the VIP time lasts.
 */
#include "Classes/model/store/VipUtil.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

int VipUtil::getVipLevel(long points) {
    const Dictionary* levels = CCRapidXMLParser::getInstance()->getGroupByKey("vip");
    // Searches from the top, so the first row whose "point" is reached is the highest level. Level
    // 3 is in row 7001 + 3 - 1 = 7003.
    for (int level = static_cast<int>(levels->count()); level > 0; --level) {
        const Dictionary* row = levels->dictForKey(std::to_string(VipConstants::VIP_DATA_ID_OFFSET + level - 1));
        if (row && row->intForKey("point") <= points) return level;
    }
    return 0;
}

bool VipUtil::isHighestLevel(long points) {
    return getVipLevel(points) == static_cast<int>(CCRapidXMLParser::getInstance()->getGroupByKey("vip")->count());
}

int VipUtil::getVipItemValueByKey(const std::string& id, const std::string& key) {
    const auto& rows = data()->vipRows;
    const auto row = rows.find(id);
    return row == rows.end() ? 0 : row->second->intForKey(key);
}

int VipUtil::getCurVipValueByKey(const std::string& key) {
    const PlayerInfo& player = data()->playerInfo;
    // The bonuses already stop at the second `vipEndTime`.
    if (player.vipEndTime <= data()->getWorldTime()) return 0;
    return getVipItemValueByKey(std::to_string(VipConstants::VIP_DATA_ID_OFFSET + getVipLevel(player.vipScore) - 1), key);
}

}
