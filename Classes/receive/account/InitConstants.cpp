/*
 * Distributes the constants of "dataConfig" over the global data, in four groups: player, prices,
 * world and generals. `initConfigData` is registered as an initialization step, calls the groups
 * in turn and then reads some values that lie directly in the state. Absent data is treated in
 * different ways: `place` leaves the targets of an absent set alone, most maps and lists are
 * cleared and rebuilt, and some switches are assigned regardless. Check which way applies before
 * moving a constant.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/controller/quests/AchievementController.h"
#include "Classes/controller/quests/DailyActiveController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/model/lord/TavernInfo.h"

// Reads the constants that the server sends at log-in. They come in named sets with the values "k1" to "k12". Controllers read their own
// sets in their own files.

namespace game {

namespace {
const InitStepEntry::Order Model = InitStepEntry::Model;
constexpr int valuesInSet = 12;

/// Returns a value of a set; "" if the server has not sent it.
std::string value(const Dictionary* config, const std::string& set, int number) {
    // A missing set and a missing value both give "", so callers that must tell them apart have to
    // look for the set themselves.
    const Dictionary* values = config->dictForKey(set);
    return values ? values->stringForKey("k" + std::to_string(number)) : "";
}

/// Returns the values of a set that the server has sent, by their numbers.
std::map<int, std::string> numberedValuesOf(const Dictionary* config, const std::string& set) {
    std::map<int, std::string> values;
    // Gaps are skipped and the numbers kept: "k1" = 5 and "k3" = 9 give {1: "5", 3: "9"}. The map
    // also makes callers go through the values in ascending order.
    for (int number = 1; number <= valuesInSet; ++number)
        if (const std::string each = value(config, set, number); !each.empty()) values[number] = each;
    return values;
}

std::vector<int> firstFourOf(const Dictionary* config, const std::string& set) {
    std::vector<int> values;
    // The result has four entries even if some values are missing, so the positions stay fixed:
    // "k3" is at index 2.
    for (int number = 1; number <= 4; ++number) values.push_back(text::toInt(value(config, set, number)));
    return values;
}

template <class T>
T numberIn(const std::string& value) {
    // Integers and fractions need different parsers. The choice is made at compile time from the
    // type of the target.
    if constexpr (std::is_integral_v<T>)
        return text::toInt(value);
    else
        return static_cast<T>(text::toDouble(value));
}

/// Says where the values of one set of constants are stored. `values` contains the numbers of the values: 3 stands for "k3". The first one
/// is stored in `members[0]`, the next one in `members[1]`, and so on.
template <class T>
struct Place {
    const char* set;
    std::vector<int> values;
    // Must point to at least as many elements as `values` has numbers, because `place` does not
    // know the array's length. A single field counts as an array of one.
    T* members;
};

/// Copies the constants to the places that are listed. If the server has left out a whole set, its places keep their values.
template <class T>
void place(const Dictionary* config, const std::vector<Place<T>>& places) {
    for (const Place<T>& each : places) {
        if (!config->dictForKey(each.set)) continue;
        // If the set was sent but one of its values was not, the target is still overwritten, with
        // the number parsed from an empty text.
        for (std::size_t i = 0; i < each.values.size(); ++i) each.members[i] = numberIn<T>(value(config, each.set, each.values[i]));
    }
}

void takePlayerConstants(const Dictionary* config, GlobalData* data) {
    // The order of the numbers decides the index. "world_rally" puts "k5" in element 0 and "k1" in
    // element 2; "alliance_cost" skips "k8" and "k9", so "k10" lands in element 7. "physical" is
    // listed twice because its first value goes to a field of its own.
    place<int>(config, {
                           {"account", {1}, &data->accountParam},
                           {"alliance_cost", {1, 2, 3, 4, 5, 6, 7, 10, 11, 12}, data->allianceCost},
                           {"alliance_science", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}, data->allianceScienceParams},
                           {"resources_weight", {1, 2, 3, 4, 5, 6, 7}, data->resourcesWeight},
                           {"world_rally", {5, 6, 1, 2, 3, 4}, data->worldRallyParams},
                           {"invite_cost", {1}, &data->inviteCost},
                           {"facebook_gift", {7}, &data->facebookGift},
                           {"goldmine_fb", {1, 2, 3, 4}, data->goldmineParams},
                           {"vip", {1, 2}, data->vipParams},
                           {"building_base", {2}, &data->buildingFreeTime},
                           {"mail", {1, 2, 3}, data->mailConfig},
                           {"physical", {1}, &data->maxEnergy},
                           {"physical", {2, 3, 4}, data->energyParams},
                           {"ranking", {3}, &data->rankingParam},
                           {"king", {3}, &data->kingParam},
                           {"essence", {1, 2, 3}, data->essenceParams},
                           {"wb_fire", {1}, &data->worldBossFire},
                       });
    // Most of these switches are off if the server has not sent them, so assign them in any case.
    data->funcSwitch = text::toInt(value(config, "func_switch", 1));
    data->functionOnK2 = text::toInt(value(config, "function_on", 2));
    data->functionOn3K7 = text::toInt(value(config, "function_on3", 7));
    // Unlike the switches around it, this one keeps its value if the set is absent.
    if (config->has("function_on")) data->functionOnK5 = text::toBool(value(config, "function_on", 5));
    data->showCountryFlag = text::toBool(value(config, "function_on3", 4));
    data->quickEndBattle = config->intForKey("quickEndBattle");
    take(config, "shield_base_2", data->shieldBase);
    take(config, "chatShieldMax", data->chatShieldInfo.maxCount);
    if (const Dictionary* service = config->dictForKey("serverConfig")) take(service, "feed_maxCount", data->feedMaxCount);

    // The fallback has to come first: it holds only if "k1" is missing. If "k1" is there, all
    // three limits are replaced.
    std::fill_n(data->playerMaxParams, 3, 99999);
    if (!value(config, "player_max", 1).empty()) {
        // Ties "k1", "k2" and "k3" to named limits, so that their order does not depend on the
        // layout of the array.
        int* const limits[] = {&data->playerMaxParams[playerMaxParams::LordLevel], &data->playerMaxParams[playerMaxParams::BuildingLevel],
                               &data->playerMaxParams[playerMaxParams::Flags]};
        for (int i = 0; i < 3; ++i) *limits[i] = text::toInt(value(config, "player_max", i + 1));
    }
    if (config->has("language")) {
        const std::vector<std::string> marks = CCCommonUtils::splitString(value(config, "language", 1), ";");
        // Marks that the text does not reach become 1: "0;0" sets the first two to 0 and the
        // others to 1. Without the set, the old marks remain.
        for (std::size_t i = 0; i < std::size(data->languageMarks); ++i)
            data->languageMarks[i] = i < marks.size() ? text::toInt(marks[i]) : 1;
    }
    // Cleared first, so that numbers which the server no longer sends do not survive a new log-in.
    data->physicalBug.clear();
    for (const auto& [number, each] : numberedValuesOf(config, "physical_bug"))
        data->physicalBug["k" + std::to_string(number)] = text::toInt(each);
}

void takePrices(const Dictionary* config, GlobalData* data) {
    const auto costs = numberedValuesOf(config, "cd_cost");
    data->cdTimes.clear();
    data->cdCosts.clear();
    for (const auto& [number, time] : numberedValuesOf(config, "cd_time")) {
        // A time counts only if a cost has the same number. With times k1 = 60, k2 = 300, k3 = 900
        // and costs k1 = 1, k3 = 5, the lists become {60, 900} and {1, 5}.
        if (!costs.count(number)) continue;
        data->cdTimes.push_back(text::toInt(time));
        data->cdCosts.push_back(text::toInt(costs.at(number)));
    }
    // The lists are sorted separately, so a time and its cost stay at the same index only as long
    // as longer times have higher costs.
    std::sort(data->cdTimes.begin(), data->cdTimes.end());
    std::sort(data->cdCosts.begin(), data->cdCosts.end());
    // Reads the first four costs again as fractions, whether or not they have a time.
    place<float>(config, {{"cd_cost", {1, 2, 3, 4}, data->cdCostParams}});

    data->goldByTimeParams.clear();
    for (const auto& [number, each] : numberedValuesOf(config, "cd_gold"))
        data->goldByTimeParams["k" + std::to_string(number)] = text::toDouble(each);

    data->resourceGoldRates.clear();
    // Leaves out 5 to 8, which are lists and are read below. The rates are sent in thousandths:
    // "2500" is stored as 2.5. A missing rate gets no entry, rather than a rate of 0.
    for (int i : {1, 2, 3, 4, 9, 10, 11, 12}) {
        const std::string rate = value(config, "resource_cost", i);
        if (!rate.empty()) data->resourceGoldRates["k" + std::to_string(i)] = static_cast<float>(text::toDouble(rate) / 1000);
    }
    // The parts stay texts here; code that calculates with them has to convert them.
    data->resourceGoldSteps = CCCommonUtils::splitString(value(config, "resource_cost", 5), "|");
    data->resourceGoldCosts = CCCommonUtils::splitString(value(config, "resource_cost", 6), "|");
    data->hornGoldSteps = CCCommonUtils::splitString(value(config, "resource_cost", 7), "|");
    data->hornGoldCosts = CCCommonUtils::splitString(value(config, "resource_cost", 8), "|");
}

void takeWorldConstants(const Dictionary* config, GlobalData* data) {
    WorldConfig& world = data->worldConfig;
    // The count and the decrement of monsters have a second source, the set "monster" below. It is
    // read later and therefore wins if both are sent.
    take(config, "monster_count", world.monsterCount);
    take(config, "monster_decr", world.monsterDecrement);
    take(config, "boss_decr", world.bossDecrement);
    place<int>(config, {
                           {"world_scout", {1, 2}, world.scout},
                           {"world_fire2", {1, 2, 3}, world.fire2},
                           {"world_fire1", {1, 2, 3, 4}, world.fire1},
                           {"monster", {1}, &world.monsterCount},
                           {"monster", {4}, &world.monsterDecrement},
                           {"worldmap_pve", {1, 2}, world.pve},
                       });
    place<double>(config, {{"world_march", {1, 2, 3, 4, 5, 6}, world.march}});
    // A copy, so it has to follow the `place` call that fills `fire1`; earlier it would take the
    // value of the previous log-in.
    data->cityFireParam = world.fire1[WorldConfig::RepairPause];
    const std::vector<std::string> interval = CCCommonUtils::splitString(config->stringForKey("monster_interval"), ";");
    // The text has the points first and the seconds second: "1;300" means 1 point and 300 seconds.
    // With any other number of parts, the old interval stays.
    if (interval.size() == 2) {
        world.monsterInterval[WorldConfig::RecoverySeconds] = text::toInt(interval[1]);
        world.monsterInterval[WorldConfig::RecoveryPoints] = text::toInt(interval[0]);
    }
    // These three sets keep their old values if absent, whereas `pveNumbers` below is emptied and
    // rebuilt in any case.
    if (config->has("worldmap_time")) world.worldmapTimes = firstFourOf(config, "worldmap_time");
    if (config->has("worldmap_map")) world.worldmapMaps = firstFourOf(config, "worldmap_map");
    if (config->has("worldmap_city")) world.city = value(config, "worldmap_city", 4);
    world.pveNumbers.clear();
    for (const auto& [number, each] : numberedValuesOf(config, "worldmap_pvenum")) world.pveNumbers[number] = text::toInt(each);
}

void takeGeneralConstants(const Dictionary* config, GlobalData* data) {
    GeneralConfig& generals = data->generalConfig;
    // "hero_number" is stored in the order k1, k3, k2. Its "k4" is a list and is read separately
    // below, and "k5" of "hero" is in the next table because it is a fraction.
    place<int>(config, {
                           {"hero", {1, 2, 3, 4}, generals.hero},
                           {"hero_max", {1}, &generals.heroMax},
                           {"hero_number", {1, 3, 2}, generals.heroNumber},
                           {"flush_hero", {1, 2, 3}, generals.flushHero},
                       });
    place<float>(config, {
                             {"hero", {5}, &generals.heroK5},
                             {"hero_up", {1, 2, 3, 4}, generals.heroUp},
                             {"hero_soulstone", {1, 2, 3, 4}, generals.heroSoulstone},
                             {"ability_cost", {1, 2, 3}, generals.abilityCost},
                         });
    generals.fightNumbers.clear();
    for (const auto& [number, each] : numberedValuesOf(config, "fight_number")) {
        const std::vector<std::string> pair = CCCommonUtils::splitString(each, "|");
        // "3|20" stores 20 under 3. Entries without exactly two parts are dropped, and if a key
        // occurs twice, the later entry wins.
        if (pair.size() == 2) generals.fightNumbers[text::toInt(pair[0])] = text::toInt(pair[1]);
    }
    generals.heroNumberList.clear();
    for (const std::string& each : CCCommonUtils::splitString(value(config, "hero_number", 4), "|")) {
        // Counts from 1, so "5|8" gives {1: 5, 2: 8}. The index is taken before the entry is
        // added, because adding it changes the size.
        const int index = static_cast<int>(generals.heroNumberList.size()) + 1;
        generals.heroNumberList[index] = text::toInt(each);
    }
    generals.abilityLevels.clear();
    // Turns the set around to look up a number by its level: "k3" = 20 gives abilityLevels[20] =
    // 3. If two numbers have the same level, the higher number remains.
    for (const auto& [number, level] : numberedValuesOf(config, "ability_lv")) generals.abilityLevels[text::toInt(level)] = number;
    // Assigns all six elements of both arrays even if the sets are absent, unlike `place`.
    for (int i = 0; i < 6; ++i) {
        generals.heroAbilities[i] = text::toInt(value(config, "hero_ability", i + 1));
        generals.heroSkillPoints[i] = text::toInt(value(config, "hero_skillpoint", i + 1));
    }

    data->tavernConfig.parse(CCCommonUtils::castDict(config->objectForKey("tavern_base")));
}

const InitStepEntry s_config(19, &CCCommonUtils::initConfigData, Model);
}

void CCCommonUtils::initConfigData(Dictionary* state) {
    // The state must contain "dataConfig", and "flushAttr" further down, because both are used
    // without a test. "repayinfo" is optional.
    const Dictionary* config = castDict(state->objectForKey("dataConfig"));
    takePlayerConstants(config, data());
    takePrices(config, data());
    takeWorldConstants(config, data());
    takeGeneralConstants(config, data());
    // These two switches go to the controllers that own them instead of the global data, though
    // their sets also hold switches read above.
    AchievementController::getInstance()->setOpenFlag(text::toInt(value(config, "function_on", 9)));
    DailyActiveController::shared()->setDailyActiveOpenFlag(text::toInt(value(config, "function_on3", 3)));
    if (state->has("repayinfo")) repay()->initRepayInfo(state->dictForKey("repayinfo"));
    LuaController::getInstance()->initExchangeGiftInfo(state->arrayForKey("exchange_gift"));
    data()->territoryPositive = state->intForKey("territory_positive_effect");
    data()->territoryNegative = state->intForKey("territory_negative_effect");
    data()->recruitedGeneralCount = state->intForKey("recruitedGeneralCount");
    const Dictionary* flush = castDict(state->objectForKey("flushAttr"));
    data()->flushAttrFreeTimes = flush->intForKey("freeTimes");
    data()->flushAttrGoldTimes = flush->intForKey("goldTimes");
    data()->flushAttrTime = flush->intForKey("time");
}

}
