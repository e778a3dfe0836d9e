#include "Classes/controller/quests/RewardController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"

namespace game {

namespace {
constexpr int triple = 3;
/// Resource codes of chips and diamonds. The functions that return a resource's name or icon expect these codes, not the reward types.
constexpr int chipResource = 6, diamondResource = 7;

const std::map<std::string, int> typesByName = {
    {"wood", R_WOOD},   {"food", R_FOOD}, {"iron", R_IRON},   {"stone", R_STONE},     {"silver", R_SILVER},
    {"gold", R_GOLD},   {"exp", R_EXP},   {"goods", R_GOODS}, {"general", R_GENERAL}, {"power", R_POWER},
    {"honor", R_HONOR}, {"chip", R_CHIP}, {"equip", R_EQUIP}, {"diamond", R_DIAMOND}, {"alliance_point", R_ALLIANCE_POINT}};

bool isAmount(int type) { return type >= R_WOOD && type <= R_DIAMOND && type != R_GOODS && type != R_GENERAL; }

/// Returns the entries in display order: experience, power, then the rest in the given order.
std::vector<Ref<Dictionary>> inOrder(const Array* rewards) {
    std::vector<Ref<Dictionary>> entries;
    for (unsigned i = 0; i < rewards->count(); ++i) {
        Dictionary* entry = rewards->dictAt(i);
        if (!entry) continue;
        const int type = entry->intForKey("type");
        auto place = type == R_EXP || type == R_POWER ? entries.begin() : entries.end();
        if (type == R_POWER && !entries.empty() && entries.front()->intForKey("type") == R_EXP) ++place;
        entries.insert(place, entry);
    }
    return entries;
}

void addTriple(Array* flyList, int type, std::int64_t first, std::int64_t second) {
    for (std::int64_t number : {std::int64_t{type}, first, second}) flyList->addObject(Integer::create(number));
}

void takeTotal(int type, const Dictionary* entry) {
    if (type == R_POWER) take(entry, "total", data()->playerInfo.questPower);
    if (int* stock = RewardController::stockOf(type)) take(entry, "total", *stock);
}

void takeItem(const Dictionary* item, Array* flyList) {
    if (!item || !item->has("itemId")) return;
    const int id = item->intForKey("itemId"), count = item->intForKey("count");
    items()->addTool(id, count, std::to_string(id));
    // If the entry contains the granted number, show that instead of the player's new total.
    addTriple(flyList, R_GOODS, id, item->has("num") ? item->intForKey("num") : count);
}

void apply(const Dictionary* entry, Array* flyList) {
    const int type = entry->intForKey("type");
    if (type == R_GOODS) {
        takeItem(entry->dictForKey("value"), flyList);
    } else if (type == R_EQUIP) {
        addTriple(flyList, type, Reward::of(entry).id, 1);
    } else if (isAmount(type) && type != R_HONOR && type != R_ALLIANCE_POINT) {
        takeTotal(type, entry);
        addTriple(flyList, type, entry->longForKey("value"), 0);
    }
}
}

RewardController* RewardController::getInstance() {
    static auto* instance = new RewardController;
    return instance;
}

// Applying rewards

int* RewardController::stockOf(int type) {
    ResourceInfo& resources = data()->resourceInfo;
    switch (type) {
        case R_WOOD: return &resources.wood;
        case R_FOOD: return &resources.food;
        case R_IRON: return &resources.iron;
        case R_STONE: return &resources.silver;
        case R_SILVER: return &resources.steel;
        case R_GOLD: return &data()->playerInfo.gold;
        case R_EXP: return &data()->playerInfo.exp;
        case R_CHIP: return &resources.chip;
        case R_DIAMOND: return &resources.diamond;
        default: return nullptr;
    }
}

std::string RewardController::retReward(Array* rewards, bool fly) {
    if (!rewards || !rewards->count()) return "";
    const auto entries = inOrder(rewards);
    rewards->removeAllObjects();
    Array* flyList = Array::create();
    for (const Dictionary* entry : entries) apply(entry, flyList);
    post("city_resources_update");
    return fly ? flyReward(flyList) : "";
}

std::string RewardController::takeForHint(Array* rewards) {
    bool hasItems = false;
    for (unsigned i = 0; rewards && i < rewards->count(); ++i) hasItems = hasItems || Reward::of(rewards->dictAt(i)).type == R_GOODS;
    const std::string gains = retReward(rewards, true);
    return hasItems ? gains + "\n" + lang("client.itemsAreInBag") : gains;
}

// Descriptions

Array* RewardController::retRewardArr(const Array* rewards) {
    if (!rewards || !rewards->count()) return nullptr;
    Array* flyList = Array::create();
    for (const Dictionary* entry : inOrder(rewards)) {
        const Reward reward = Reward::of(entry);
        const Dictionary* item = entry->dictForKey("value");
        if (isAmount(reward.type)) addTriple(flyList, reward.type, entry->longForKey("value"), 0);
        if (reward.type == R_EQUIP) addTriple(flyList, R_EQUIP, reward.id, 1);
        if (reward.type == R_GOODS && item) {
            const int held = items()->getToolInfoById(reward.id).getCNT();
            addTriple(flyList, R_GOODS, reward.id, item->intForKey("count") - held);
        }
    }
    return flyList;
}

std::string RewardController::getRewardNameInArrayByIndex(const Array* rewards, int index) {
    const Array* flyList = retRewardArr(rewards);
    const int first = index * triple;
    return flyList && flyList->objectAtIndex(first) ? getNameByType(flyList->intAt(first), flyList->intAt(first + 1)) : "";
}

std::int64_t RewardController::getRewardCountInArrayByIndex(const Array* rewards, int index) {
    const Array* flyList = retRewardArr(rewards);
    const int first = index * triple;
    return flyList ? flyList->longAt(isAmount(flyList->intAt(first)) ? first + 1 : first + 2) : 0;
}

std::string RewardController::flyReward(const Array* flyList) {
    std::string text;
    for (unsigned i = 0; flyList && i + triple <= flyList->count(); i += triple) {
        const int type = flyList->intAt(i);
        text += getNameByType(type, flyList->intAt(i + 1));
        if (type != R_GENERAL) text += " + " + CC_CMDITOA(flyList->longAt(type == R_GOODS || type == R_EQUIP ? i + 2 : i + 1));
        text += "  ";
    }
    return text;
}

// Reward lists from other formats

Array* RewardController::getRewardArr(const Dictionary* amounts) {
    Array* rewards = Array::create();
    for (const std::string name : {"exp", "power", "wood", "stone", "iron", "food", "silver", "chip", "diamond"})
        if (amounts && amounts->has(name))
            rewards->addObject(rowOf({{"type", getTypeByName(name)},
                                      {"value", amounts->stringForKey(name)},
                                      {"notCollect", amounts->intForKey(name + "_not_collected")}}));
    return rewards;
}

Array* RewardController::getBossReward(const std::string& text) {
    static const std::vector<std::string> known = {"exp", "power", "silver", "stone", "wood", "iron", "food", "goods"};
    Array* rewards = Array::create();
    for (const std::string& entry : CCCommonUtils::splitString(text, "|")) {
        const Array* fields = CCCommonUtils::split(entry, ",");
        const std::string name = fields->stringAt(0);
        if (fields->count() < triple || std::find(known.begin(), known.end(), name) == known.end()) continue;
        rewards->addObject(rowOf({{"t", getTypeByName(name)}, {"v", fields->stringAt(2)}, {"id", fields->stringAt(1)}}));
    }
    return rewards;
}

// Names and pictures

int RewardController::getTypeByName(const std::string& name) {
    const auto found = typesByName.find(name);
    return found == typesByName.end() ? R_SILVER : found->second;
}

std::string RewardController::getNameByType(int type, int value) {
    switch (type) {
        case R_GOLD: return lang("150012");
        case R_EXP: return lang("150007");
        case R_GOODS:
        case R_EQUIP: return CCCommonUtils::getNameById(std::to_string(value));
        case R_POWER: return lang("107510");
        case R_HONOR: return lang("115810");
        case R_ALLIANCE_POINT: return lang("115815");
        case R_CHIP: return CCCommonUtils::getResourceNameByType(chipResource);
        case R_DIAMOND: return CCCommonUtils::getResourceNameByType(diamondResource);
        default: return type >= R_WOOD && type <= R_SILVER ? CCCommonUtils::getResourceNameByType(type) : "";
    }
}

std::string RewardController::getPicByType(int type, int value) {
    switch (type) {
        case R_GOLD: return "main_icon_gold.png";
        case R_EXP: return "item_068.png";
        case R_GOODS: return CCCommonUtils::getIcon(std::to_string(value));
        case R_GENERAL: return CCCommonUtils::getGeneralPicById(std::to_string(value));
        case R_POWER: return "icon_combat.png";
        case R_HONOR: return "Contribution_icon.png";
        case R_ALLIANCE_POINT: return "Contribution_icon1.png";
        case R_CHIP: return CCCommonUtils::getResourceIconByType(chipResource);
        case R_DIAMOND: return CCCommonUtils::getResourceIconByType(diamondResource);
        default: return type >= R_WOOD && type <= R_SILVER ? CCCommonUtils::getResourceIconByType(type) : "";
    }
}

std::string RewardController::getSmallPicByType(int type, int value) {
    if (type >= R_WOOD && type <= R_STONE) return CCCommonUtils::getResourceIcon1ByType(type);
    if (type == R_GOLD) return "icon_gold.png";
    if (type == R_EXP) return value == -1 ? "item505.png" : "icon_exp.png";
    return getPicByType(type, value);
}

}
