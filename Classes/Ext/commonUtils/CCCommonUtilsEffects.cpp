/*
 * Copies the player's effects from server messages to the model, and adds up their values from
 * there on request. The three init functions fill the maps in `data()` and the status times in
 * `items()`; `getEffectValueByNum` combines these with VIP, office, general, territory and
 * alliance bonuses. The functions for resources and soldiers build on such values. The price
 * functions take their rates from the model and leave the formulas to `rules`.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/effects.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/rules/prices.h"
#include "Classes/model/troops/TreatInfo.h"

// Functions for effects: the bonuses that research, VIP, offices, skills, territory and items give. Each effect has a numeric id.

namespace game {

namespace {
CCRapidXMLParser* tables() { return CCRapidXMLParser::getInstance(); }

template <class Map>
float valueIn(const Map& map, int id) {
    const auto found = map.find(id);
    return found == map.end() ? 0 : static_cast<float>(found->second);
}

/// Returns how much one territory adds to the effect with this id.
float territoryValue(int id) {
    // There is no early exit, so if several rows name the effect, the last one decides. Rows that
    // list neither one nor four effects are ignored.
    const Dictionary* rows = tables()->getGroupByKey("territory_effect");
    float value = 0;
    for (const std::string& key : rows->keys()) {
        const Dictionary* row = rows->dictForKey(key);
        const std::vector<std::string> effects = CCCommonUtils::splitString(row->stringForKey("k1"), ";");
        if (effects.size() != 1 && effects.size() != 4) continue;
        if (std::any_of(effects.begin(), effects.end(), [id](const std::string& each) { return text::toInt(each) == id; }))
            value = row->floatForKey("k2");
    }
    return value;
}

/// Returns how much of a resource one wish gives. Unused in the game.
int prayAmount(int FunBuildInfo::*para) {
    const FunBuildInfo* building = findBuilding(423000);
    if (!building) return 0;
    const auto research = data()->scienceValues.find("210");
    // The bonus is a percentage: 20 gives the factor (20 + 100) / 100.0 = 1.2. The divisor has to
    // be a floating-point number, because 120 / 100 in integers would be 1 and lose the bonus.
    const int bonus = research == data()->scienceValues.end() ? 0 : research->second;
    return wholeNumber((bonus + 100) / 100.0 * (building->*para));
}

// `initEffectState` and `initStatus` both write the end time of the peace shield, and the later
// call wins. `initStatus` therefore has to come second for the time in the status list to count.
const InitStepEntry s_steps[] = {
    {3, &CCCommonUtils::initEffect, InitStepEntry::Model},
    {6, &CCCommonUtils::initEffectState, InitStepEntry::Model},
    {7, &CCCommonUtils::initStatus, InitStepEntry::Model},
};
}

// Functions that copy the player's effects from server messages to the model

void CCCommonUtils::initEffect(Dictionary* state) {
    const Dictionary* values = castDict(state->objectForKey("effect"));
    // The new values replace the old ones completely. They are kept as sent, in hundredths:
    // `getEffectValueByNum` counts 250 as 2.5.
    data()->effectValues.clear();
    for (const std::string& id : values->keys()) data()->effectValues[text::toInt(id)] = static_cast<float>(values->intForKey(id));
}

void CCCommonUtils::initEffectState(Dictionary* state) {
    const Dictionary* states = state->dictForKey("effectState");
    if (!states) return;
    PlayerInfo& player = data()->playerInfo;
    // Start from 0 so that a shield that the message no longer contains ends. If it contains
    // several of these ids, the last in this order sets the time, even if another one ends later.
    player.protectEndTime = 0;
    for (const char* shield : {"500000", "500001", "500002", "500003", "500004", "500009"})
        if (states->has(shield)) player.protectEndTime = states->doubleForKey(shield);
    player.protectParam = states->doubleForKey("501051");
    // The map is not cleared first, so ids that are absent from this message keep their earlier
    // state.
    for (const std::string& id : states->keys()) data()->effectStates[text::toInt(id)] = states->intForKey(id);
}

void CCCommonUtils::initStatus(Dictionary* state) {
    const Array* statuses = state->arrayForKey("status");
    if (!statuses) return;
    // Clear both collections together, since the loop below fills both from the same entries.
    // Without a "status" array, the function has already returned and the old statuses stay.
    data()->statusList.clear();
    items()->statusTimes.clear();
    // `initEffectState` resets the end time of an expired peace shield, but runs only if the server has sent "effectState". Otherwise,
    // reset the time here.
    if (!state->dictForKey("effectState")) data()->playerInfo.protectEndTime = 0;
    for (unsigned i = 0; i < statuses->count(); ++i) {
        const Dictionary* status = statuses->dictAt(i);
        if (!status) continue;
        const int id = status->intForKey("effNum"), start = status->intForKey("startTime"), end = status->intForKey("endTime");
        if (id == effects::PeaceShield) data()->playerInfo.protectEndTime = end;
        data()->statusList[id] = {status->intForKey("effVal"), id, status->intForKey("stateId"), start, end};
        items()->setStatusTime(id, start, end);
    }
}

// Functions that return the value of an effect

float CCCommonUtils::getEffectValueByNum(int id, bool all) {
    // Adds up all sources of one effect. With a running status of 5 and a stored value of 250, the
    // sum starts at 5 + 2.5 = 7.5; only the stored value is divided by 100. An expired status
    // stays in the list until the next `initStatus`, so its end time is checked here.
    const auto status = data()->statusList.find(id);
    float value = 0;
    if (status != data()->statusList.end() && data()->getWorldTime() < status->second.endTime)
        value = static_cast<float>(status->second.value);
    value += valueIn(data()->effectValues, id) / 100 + getVipEffectValueByNum(id) + getOfficerValueByNum(id);
    // With `all`, asking for `effects::Gathering` has a side effect: it uses up the one-time
    // territory bonus. Don't make such a call merely to display the value.
    if (all) value += generals()->getValueByEffect(id) + getTerritoryEffectValueByNum(id);
    if (data()->playerInfo.isInAlliance()) value += research()->getAllianceEffect(id);
    return value;
}

float CCCommonUtils::getVipEffectValueByNum(int id) {
    return data()->getWorldTime() < data()->playerInfo.vipEndTime ? valueIn(data()->vipEffects, id) : 0;
}

float CCCommonUtils::getTerritoryEffectValueByNum(int id) {
    // The gathering bonus counts once for each time `territoryOnce` is set to 1. This call resets
    // it, so a second call returns 0. Other effects grow with the number in `territoryPositive`.
    if (id == effects::Gathering) {
        if (data()->territoryOnce != 1) return 0;
        data()->territoryOnce = 0;
        return territoryValue(id);
    }
    return data()->territoryPositive > 0 ? territoryValue(id) * data()->territoryPositive : 0;
}

float CCCommonUtils::getTerritoryNegativeEffectValueByNum(int id) {
    // The result has no minus sign of its own, although it counts the territories in
    // `territoryNegative`.
    return data()->territoryNegative > 0 ? territoryValue(id) * data()->territoryNegative : 0;
}

float CCCommonUtils::getOfficerValueByNum(int id) {
    const std::string& office = data()->playerInfo.officer;
    if (office.empty() || office == "0") return 0;
    // The two attributes are parallel lists: with "10;20" and "5;8", effect 20 has the value 8. If
    // their lengths differ, the values cannot be matched to effects, and the result is 0.
    const std::vector<std::string> effects = CCCommonUtils::splitString(getPropById(office, "para1"), ";"),
                                   values = CCCommonUtils::splitString(getPropById(office, "para2"), ";");
    if (effects.size() != values.size()) return 0;
    for (std::size_t i = 0; i < effects.size(); ++i)
        if (text::toInt(effects[i]) == id) return static_cast<float>(text::toDouble(values[i]));
    return 0;
}

bool CCCommonUtils::hasSpeedEffect(int id) { return getSpeedEffectTime(id) > 0; }

int CCCommonUtils::getSpeedEffectTime(int id) {
    const auto& times = items()->statusTimes;
    const auto time = times.find(id);
    // The result is negative once the end time has passed, which is why `hasSpeedEffect` tests for
    // more than 0. An unknown id gives 0.
    return time == times.end() ? 0 : wholeNumber(time->second->intForKey("endTime") - world()->getTime());
}

int CCCommonUtils::getToolType2ByEffectId(int id) {
    // Goods refer to a status, not to an effect, so the search takes two steps: first find the
    // status whose first listed effect is `id`, then the item of type 4 whose `para1` is that
    // status. Further effects of a status are not compared. The result is -1 if either step finds
    // nothing.
    const Dictionary* statuses = tables()->getGroupByKey("status");
    int status = 0;
    for (const std::string& key : statuses->keys()) {
        const std::vector<std::string> effects = CCCommonUtils::splitString(statuses->dictForKey(key)->stringForKey("effect"), ";");
        if (effects.empty() || text::toInt(effects[0]) != id) continue;
        status = statuses->dictForKey(key)->intForKey("id");
        break;
    }
    if (!status) return -1;
    const Dictionary* goods = tables()->getGroupByKey("goods");
    for (const std::string& key : goods->keys()) {
        const Dictionary* item = goods->dictForKey(key);
        if (item->intForKey("type") == 4 && item->intForKey("para1") == status) return item->intForKey("type2");
    }
    return -1;
}

// Functions for the bonuses on resources and soldiers, and for the resources that a wish gives

float CCCommonUtils::getResourceAddByType(int type) { return static_cast<float>(rules::outputFactor(type, effectValue) - 1); }
float CCCommonUtils::getDigResourceAddByType(int type) { return static_cast<float>(rules::gatheringFactor(type, effectValue) - 1); }

float CCCommonUtils::getArmyPropEffectNum(int soldierType, int kind) {
    if (kind < 0 || kind > 3) return 0;
    // Effect ids are laid out in blocks: first the kinds 0 to 3 for all soldiers, then the same
    // kinds for each soldier type, `strengthsOfArm` ids apart. Kind 2 of type 3 is thus `Strength
    // + 2 + 3 * strengthsOfArm`, added to `Strength + 2`. A type outside 1 to 4 gets just the
    // general bonus.
    const float ofAll = effectValue(effects::Strength + kind);
    return soldierType >= 1 && soldierType <= 4 ? ofAll + effectValue(effects::Strength + kind + effects::strengthsOfArm * soldierType)
                                                : ofAll;
}

int CCCommonUtils::getNormalPray() { return prayAmount(&FunBuildInfo::para1); }
int CCCommonUtils::getIronPray() { return prayAmount(&FunBuildInfo::para3); }

// Functions that calculate prices in gold

int CCCommonUtils::getGoldByTime(int seconds, int kind) {
    // Supplies defaults for constants that the server data lacks: 0 for "k1" and "k2", and 1 from
    // "k3" on.
    const auto constant = [](int number) {
        constexpr int firstFactor = 3;
        const auto found = data()->goldByTimeParams.find("k" + std::to_string(number));
        return found != data()->goldByTimeParams.end() ? found->second : number < firstFactor ? 0 : 1;
    };
    return rules::goldForTime(seconds, kind, constant);
}

int CCCommonUtils::getResGlodByType(int resourceType, int amount) {
    // The keys count from 1 but the resource types from 0, so type 0 uses "k1". A type outside 0
    // to 3, or one without a rate, is passed on with weight 0.
    const auto rate = data()->resourceGoldRates.find("k" + std::to_string(resourceType + 1));
    const bool isKnown = resourceType >= 0 && resourceType <= 3 && rate != data()->resourceGoldRates.end();
    const double weight = isKnown ? rate->second * 1000.0 : 0;
    return rules::goldForResource(amount, weight, data()->resourceGoldSteps, data()->resourceGoldCosts);
}

void CCCommonUtils::getCureArmyCostGoldCnt(int& food, int& wood, int& iron, int& stone, int& seconds, int& gold, int& resourceGold) {
    // The sum is formed as a double, because adding two large ints could overflow before
    // `wholeNumber` converts the result. All totals are added to what the caller passes in, so the
    // caller must set them to 0 first to get the cost of this treatment alone.
    const auto add = [](int& sum, int more) { sum = wholeNumber(static_cast<double>(sum) + more); };
    for (const auto& [id, wounded] : data()->treatList) {
        add(food, armies()->getTreatFood(wounded.toHeal, wounded));
        add(iron, armies()->getTreatIron(wounded.toHeal, wounded));
        add(wood, armies()->getTreatWood(wounded.toHeal, wounded));
        add(stone, armies()->getTreatStone(wounded.toHeal, wounded));
        add(seconds, armies()->getTreatTime(wounded.toHeal, wounded));
    }
    // This copies the totals, so it has to come after the loop that adds up the wounded.
    const std::pair<ResourceType, int> needs[] = {
        {ResourceType::Food, food}, {ResourceType::Iron, iron}, {ResourceType::Wood, wood}, {ResourceType::Stone, stone}};
    for (const auto& [type, need] : needs) {
        const int missing = minus(need, data()->resourceInfo.amount(type));
        const int price = missing > 0 ? getResGlodByType(static_cast<int>(type), missing) : 0;
        // Only the missing part of each resource costs gold. Its price goes into both sums, so
        // `gold` already includes `resourceGold` and the two must not be added together. The price
        // of the healing time goes into `gold` alone.
        add(gold, price);
        add(resourceGold, price);
    }
    add(gold, getGoldByTime(seconds, rules::Healing));
}

}
