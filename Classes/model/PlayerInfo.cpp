/*
 * Fills a player's record from the server's messages and derives figures for the screens from it.
 * updateInfo() merges a message into the fields and records the total power before and after. If
 * it raises the VIP score of this client's player, updateVipEffect() rebuilds the effects that
 * GlobalData shares with the rest of the game. getAttributeByKey() reads the same fields by name,
 * but gets capacities from the controllers.
 */
#include "Classes/model/PlayerInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/pictureNames.h"
#include "Classes/model/store/VipUtil.h"

namespace game {

// The reference is const, so the record keeps this one AllianceInfo for life and changes must be
// made inside it.
PlayerInfo::PlayerInfo() : allianceInfo(AllianceInfo::create(nullptr)) {}

// The id is kept as text, and "0" means no alliance.
bool PlayerInfo::isInAlliance() const { return text::toLong(m_allianceId) > 0; }

// Adds the seven partial powers and turns a negative sum into 0. The field `power` is a separate
// figure from the server and plays no part here.
double PlayerInfo::getTotalPower() const {
    return std::max(0.0, buildingPower + sciencePower + armyPower + fortPower + questPower + playerPower + heroPower);
}

std::string PlayerInfo::getPic() const { return portraitOrFirst(pic) + ".png"; }
std::string PlayerInfo::getRoundPic() const { return portraitOrFirst(pic) + "Round.png"; }
std::string PlayerInfo::getBodyPic() const { return portraitOrFirst(pic) + "_middle.png"; }

std::string PlayerInfo::getCustomPicUrl() const { return CCCommonUtils::getCustomPicUrl(uid, picVer); }
bool PlayerInfo::isUseCustomPic() const { return CCCommonUtils::isUseCustomPic(picVer); }

// A null or empty list leaves the earlier generals in place. Otherwise the list is replaced, and
// entries that are not dictionaries are skipped.
void PlayerInfo::parseGenerals(Array* list) {
    if (!list || !list->count()) return;
    m_generals = Array::create();
    for (Object* entry : *list)
        if (auto* general = dynamic_cast<Dictionary*>(entry)) m_generals->addObject(adopt(new GeneralInfo(general)));
}

void PlayerInfo::updateInfo(Dictionary* data) {
    // Must run before the partial powers below are overwritten, or the old total is lost.
    lastTotalPower = getTotalPower();
    take(data, "serverName", serverName);
    take(data, "serverId", serverId);
    take(data, "sciencePower", sciencePower);
    take(data, "armyPower", armyPower);
    take(data, "fortPower", fortPower);
    take(data, "playerPower", playerPower);
    take(data, "buildingPower", buildingPower);
    take(data, "heroPower", heroPower);
    take(data, "questpower", questPower);
    take(data, "battleWin", battleWin);
    take(data, "battleLose", battleLose);
    take(data, "attackWin", attackWin);
    take(data, "attackLose", attackLose);
    take(data, "defenseWin", defenseWin);
    take(data, "armyDead", armyDead);
    take(data, "armyCure", armyCure);
    take(data, "armyKill", armyKill);
    take(data, "cityDes", cityDes);
    take(data, "detectCnt", detectCnt);
    take(data, "name", name);
    // Messages use either key for the same field. If both are present, the later line wins, here
    // and for the uid and the power below.
    take(data, "playerName", name);
    take(data, "uid", uid);
    take(data, "playerId", uid);
    const int oldScore = vipScore;
    take(data, "score", vipScore);
    // Needs the uid taken above. The test compares uids and not objects, so another record of the
    // same player also reloads the effects, using its own new score.
    if (vipScore > oldScore && uid == GlobalData::shared()->playerInfo.uid) updateVipEffect(false);
    take(data, "vipEndTime", vipEndTime);
    take(data, "isApplied", isApplied);
    take(data, "invited", invited);
    take(data, "rank", rank);
    take(data, "gmFlag", gmFlag);
    take(data, "pointId", pointId);
    take(data, "exp", exp);
    take(data, "maxExp", maxExp);
    take(data, "level", level);
    take(data, "mainCityLv", mainCityLv);
    take(data, "regCountry", regCountry);
    take(data, "pic", pic);
    pic = portraitOrFirst(pic);
    if (data->has("userGenerals")) {
        // Clears the list first, because parseGenerals() ignores an empty one and would keep the
        // old generals.
        m_generals = Array::create();
        parseGenerals(data->arrayForKey("userGenerals"));
    }
    take(data, "picVer", picVer);
    take(data, "lastUpdateTime", lastUpdateTime);
    take(data, "totalPower", power);
    take(data, "power", power);
    // Must follow the partial powers, so that it can be compared with lastTotalPower.
    curTotalPower = getTotalPower();
}

void PlayerInfo::updateVipEffect(bool withRows) {
    GlobalData* model = data();
    CCRapidXMLParser* tables = CCRapidXMLParser::getInstance();
    // Effects that the new level lacks must not survive from the old one.
    model->vipEffects.clear();
    // Level 1 has the row whose id is the offset itself, hence the −1.
    const Dictionary* row = tables->getObjectByKey(VipConstants::VIP_DATA_ID_OFFSET - 1 + VipUtil::getVipLevel(vipScore));
    std::vector<std::string> effects;
    CCCommonUtils::splitString(row->stringForKey("effect"), "|", effects);
    // An effect text such as "7;5|8;10" gives effect 7 the value 5 and effect 8 the value 10.
    // Pieces without exactly two parts are skipped, and a repeated id keeps its last value.
    for (const std::string& effect : effects) {
        std::vector<std::string> parts;
        CCCommonUtils::splitString(effect, ";", parts);
        if (parts.size() == 2) model->vipEffects[text::toInt(parts[0])] = text::toInt(parts[1]);
    }
    if (!withRows) return;
    const Dictionary* rows = tables->getGroupByKey("vip");
    for (const std::string& id : rows->keys()) model->vipRows[id] = rows->dictForKey(id);
}

int PlayerInfo::getAttributeByKey(const std::string& key) const {
    // Pointers to members belong to no particular player, so one static map serves every record.
    static const std::map<std::string, int PlayerInfo::*> counts{
        {"war_win", &PlayerInfo::battleWin},      {"war_lose", &PlayerInfo::battleLose},    {"attack_win", &PlayerInfo::attackWin},
        {"attack_lose", &PlayerInfo::attackLose}, {"defense_win", &PlayerInfo::defenseWin}, {"scout_num", &PlayerInfo::detectCnt},
        {"kill_troops", &PlayerInfo::armyKill},   {"loss_troops", &PlayerInfo::armyDead},   {"heal_troops", &PlayerInfo::armyCure},
    };
    static const std::map<std::string, double PlayerInfo::*> powers{
        {"power_lord", &PlayerInfo::playerPower},     {"power_troops", &PlayerInfo::armyPower}, {"power_build", &PlayerInfo::buildingPower},
        {"power_science", &PlayerInfo::sciencePower}, {"power_trap", &PlayerInfo::fortPower},
    };
    if (const auto count = counts.find(key); count != counts.end()) return this->*count->second;
    if (const auto each = powers.find(key); each != powers.end()) return wholeNumber(this->*each->second);
    // Leaves out questPower and heroPower, so it can differ from getTotalPower().
    if (key == "power_sum") return wholeNumber(playerPower + armyPower + buildingPower + sciencePower + fortPower);
    // Three wins and one loss give 75. Without battles the rate is 100, which avoids dividing by
    // zero.
    if (key == "win_rate") return battleWin || battleLose ? wholeNumber(battleWin * 100.0 / (0.0 + battleWin + battleLose)) : 100;
    // This key and the three below are compared as whole texts and not split at the semicolon.
    if (key == "100;101") return TroopsController::getMaxSoilder();
    if (key == "321;320") return armies()->getMaxNumByType(ArmyController::Hospital);
    if (key == "61;60") return armies()->getMaxNumByType(ArmyController::Traps);
    if (key == "345;344") return fullWallDefence();
    return -1;
}

}
