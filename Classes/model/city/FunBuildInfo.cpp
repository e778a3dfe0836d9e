/*
 * Fills a building in two steps and answers questions about it. `SetInfoFromXml` reads the table
 * row of a type and level and clears what belongs to a particular building; `SetInfoFromServer`
 * then adds level, position and times. The second step does not set `type`, on which the next
 * level's row and the stored castle level depend, so the first must have run before. Each server
 * update also passes the next level's row to the building controller.
 */
#include "Classes/model/city/FunBuildInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/rules/buildings.h"

namespace game {

namespace {
// Pairs each column with the member that receives it. `SetInfoFromXml` loops over the pairs, so a
// new text column needs only an entry here.
constexpr std::pair<const char*, std::string FunBuildInfo::*> s_texts[] = {{"name", &FunBuildInfo::name},
                                                                           {"description", &FunBuildInfo::description},
                                                                           {"destip", &FunBuildInfo::destip},
                                                                           {"tip", &FunBuildInfo::tip},
                                                                           {"information", &FunBuildInfo::information},
                                                                           {"pic", &FunBuildInfo::pic},
                                                                           {"building", &FunBuildInfo::building},
                                                                           {"item", &FunBuildInfo::item},
                                                                           {"open_arms", &FunBuildInfo::open_arms}};

constexpr std::pair<const char*, int FunBuildInfo::*> s_numbers[] = {
    {"level", &FunBuildInfo::level}, {"exp", &FunBuildInfo::exp},     {"power", &FunBuildInfo::power},   {"time", &FunBuildInfo::time},
    {"num", &FunBuildInfo::num},     {"open", &FunBuildInfo::open},   {"wood", &FunBuildInfo::wood},     {"food", &FunBuildInfo::food},
    {"iron", &FunBuildInfo::iron},   {"stone", &FunBuildInfo::stone}, {"silver", &FunBuildInfo::silver}, {"para1", &FunBuildInfo::para1},
    {"para2", &FunBuildInfo::para2}, {"para3", &FunBuildInfo::para3}, {"para4", &FunBuildInfo::para4},   {"para5", &FunBuildInfo::para5}};

/// Returns the values that "para1" to "para4" have at the next level, separated by commas. Leaves out the parameters that are empty in
/// `row`.
std::string parasAfter(const Dictionary* row, int nextId) {
    const Dictionary* next = CCRapidXMLParser::getInstance()->getObjectByKey(nextId);
    // At the highest level there is no next row, and the text stays empty.
    if (!next || !next->count()) return "";
    std::string paras;
    for (int i = 1; i <= 4; ++i) {
        const std::string key = "para" + std::to_string(i);
        if (!row->stringForKey(key).empty()) paras += (i == 1 ? "" : ",") + next->stringForKey(key);
    }
    return paras;
}

// Hands the controller the row of the next level, completed with the type and position of this
// building. At the highest level the row is empty and nothing is sent.
void announceNextLevel(const FunBuildInfo& building) {
    const Dictionary* next = rowOfLevel(building.type, building.level + 1);
    if (!next->count()) return;
    // Copy the row, because the table's own row must not change.
    Dictionary* row = Dictionary::create();
    for (const std::string& key : next->keys()) row->setObject(next->objectForKey(key), key);
    row->setString(std::to_string(building.type), "itemId");
    row->setString(std::to_string(building.pos), "pos");
    buildings()->initSetUpBuildingInfo(row);
}
}

std::optional<ResourceType> productOf(int buildingType) {
    // A negative number means that the building produces nothing.
    const int resource = rules::resourceOf(buildingType);
    return resource < 0 ? std::nullopt : std::optional(static_cast<ResourceType>(resource));
}

void FunBuildInfo::SetInfoFromXml(Dictionary* row) {
    // The last two digits of an id are the level, and the division removes them: 419000001 / 100 *
    // 100 gives the type 419000000.
    type = itemId = row->intForKey("id") / 100 * 100;
    for (const auto& [key, member] : s_texts) this->*member = row->stringForKey(key);
    for (const auto& [key, member] : s_numbers) this->*member = row->intForKey(key);
    pic_order = CCCommonUtils::splitString(row->stringForKey("pic_order"), ";");
    // The map may still hold parameters of an earlier row. The loop stops at the first missing
    // number, so a row with "para1", "para2" and "para4" fills only 1 and 2.
    paras.clear();
    for (int i = 1; row->has("para" + std::to_string(i)); ++i) paras[i] = row->stringForKey("para" + std::to_string(i));

    // From here on, values of a particular building are reset, so calling this after
    // `SetInfoFromServer` loses its times and store.
    awaitingServer = boughtInstantly = false;
    updateTime = effectTime = 0;
    store = destroy_time = previousExp = 0;
    // Types between stone and silver begin to count their output now; this relies on the order of
    // their numbers.
    refreshTime = type >= FUN_BUILD_STONE && type <= FUN_BUILD_SILVER ? data()->getWorldTime() : 0;
    // Needs the level that the loop above has read. Type 419000000 at level 1 looks up row
    // 419000002.
    nextLevelParas = parasAfter(row, type + level + 1);
}

void FunBuildInfo::SetInfoFromServer(Dictionary* data) {
    level = data->intForKey("level");
    exp = data->intForKey("exp");
    uuid = data->stringForKey("uuid");
    pos = data->intForKey("pos");
    destroy_time = data->intForKey("destroy_time");
    opType = data->intForKey("opType");
    updateTime = data->intForKey("updateTime");
    effectTime = data->intForKey("effectTime");
    store = data->intForKey("store");
    refreshTime = data->intForKey("refreshTime");
    // If the server sends no values, those from the table remain.
    if (data->has("nextLevelParas")) nextLevelParas = data->stringForKey("nextLevelParas");
    // Both calls use the new level, and this one also uses `pos`, so they come after the
    // assignments.
    announceNextLevel(*this);
    rememberLevel();
}

void FunBuildInfo::rememberLevel() const {
    if (type != FUN_BUILD_CASTLE) return;
    defaults()->setIntegerForKey("fun_build_main_level", level);
    // Writes the value out at once, so that it is there at the next start.
    defaults()->flush();
}

int FunBuildInfo::cost(ResourceType resource) const {
    switch (resource) {
        case ResourceType::Wood: return wood;
        case ResourceType::Food: return food;
        case ResourceType::Iron: return iron;
        case ResourceType::Stone: return stone;
        default: return 0;
    }
}

bool FunBuildInfo::isStanding() const {
    switch (state) {
        case BUILD_STATE_NORMAL:
        case BUILD_STATE_UPGRADING:
        // In the following states, the building works as well; the city only has to update how the building is shown.
        case BUILD_STATE_CHANGE:
        case BUILD_STATE_CHANGE2:
        case BUILD_STATE_CANCEL: return true;
        // A building in demolition does not count, even while the player can still cancel.
        default: return false;
    }
}

// Every entry must be met. "400000000;5|419000000;3" asks the controller for type 400000000 at
// level 5 and for type 419000000 at level 3. An entry without a level counts as not met.
bool FunBuildInfo::isUnLock() const {
    for (const std::string& entry : CCCommonUtils::splitString(building, "|")) {
        const std::vector<std::string> need = CCCommonUtils::splitString(entry, ";");
        if (need.size() < 2 || !buildings()->isExistBuildByTypeLv(text::toInt(need[0]), text::toInt(need[1]))) return false;
    }
    return true;
}

}
