/*
 * Applies reward rows from the server to the player's stocks and items, and turns reward lists
 * into texts, names and pictures. Most methods share a flat list with three integers per reward:
 * the type, then id and number for goods and equipment, or amount and 0 for the rest. `retReward`
 * sorts the rows, applies each one, collects these triples and lets `flyReward` write them as
 * text. `retRewardArr` builds the same kind of list without changing any stock, so it can describe
 * a reward before it is applied. Converters for two other formats produce rows again.
 */
#include "Classes/controller/quests/RewardController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"

namespace game {

namespace {
// Length of one reward in the flat list; reward `index` starts at `index * triple`.
constexpr int triple = 3;
/// Resource codes of chips and diamonds. The functions that return a resource's name or icon expect these codes, not the reward types.
constexpr int chipResource = 6, diamondResource = 7;

// `getTypeByName` turns a name that is not in this table into silver, so callers with unchecked
// names must filter them first.
const std::map<std::string, int> typesByName = {
    {"wood", REWARD_WOOD},   {"food", REWARD_FOOD},       {"iron", REWARD_IRON},
    {"stone", REWARD_STONE}, {"silver", REWARD_SILVER},   {"gold", REWARD_GOLD},
    {"exp", REWARD_EXP},     {"goods", REWARD_GOODS},     {"general", REWARD_GENERAL},
    {"power", REWARD_POWER}, {"honor", REWARD_HONOR},     {"chip", REWARD_CHIP},
    {"equip", REWARD_EQUIP}, {"diamond", REWARD_DIAMOND}, {"alliance_point", REWARD_ALLIANCE_POINT}};

// True for types whose "value" is a plain number and not an item or a general. Relies on the order
// of the reward constants.
bool isAmount(int type) { return type >= REWARD_WOOD && type <= REWARD_DIAMOND && type != REWARD_GOODS && type != REWARD_GENERAL; }

/// Returns the entries in display order: experience, power, then the rest in the given order.
std::vector<Ref<Dictionary>> inOrder(const Array* rewards) {
    // The references keep the entries alive after `retReward` has emptied the array they came
    // from.
    std::vector<Ref<Dictionary>> entries;
    for (unsigned i = 0; i < rewards->count(); ++i) {
        Dictionary* entry = rewards->dictAt(i);
        if (!entry) continue;
        const int type = entry->intForKey("type");
        // Experience and power go to the front, and power steps behind an experience entry already
        // there. Wood, power, experience grows from wood to power, wood and then to experience,
        // power, wood.
        auto place = type == REWARD_EXP || type == REWARD_POWER ? entries.begin() : entries.end();
        if (type == REWARD_POWER && !entries.empty() && entries.front()->intForKey("type") == REWARD_EXP) ++place;
        entries.insert(place, entry);
    }
    return entries;
}

void addTriple(Array* flyList, int type, std::int64_t first, std::int64_t second) {
    // All three numbers are stored as 64-bit integers, so large amounts fit beside the small type
    // codes.
    for (std::int64_t number : {std::int64_t{type}, first, second}) flyList->addObject(Integer::create(number));
}

// The stock is set from the row's "total" and not raised by its "value", so applying the same row
// twice does not add the gain twice.
void takeTotal(int type, const Dictionary* entry) {
    // Power needs its own line because `stockOf` has no case for it.
    if (type == REWARD_POWER) take(entry, "total", data()->playerInfo.questPower);
    if (int* stock = RewardController::stockOf(type)) take(entry, "total", *stock);
}

void takeItem(const Dictionary* item, Array* flyList) {
    if (!item || !item->has("itemId")) return;
    const int id = item->intForKey("itemId"), count = item->intForKey("count");
    // "count" is the number the player owns after the reward, not the number gained.
    items()->addTool(id, count, std::to_string(id));
    // If the entry contains the granted number, show that instead of the player's new total.
    addTriple(flyList, REWARD_GOODS, id, item->has("num") ? item->intForKey("num") : count);
}

void apply(const Dictionary* entry, Array* flyList) {
    // The type decides how "value" is read: a dictionary for goods, a number for amounts. Honour
    // and alliance points change nothing here and do not appear in the resulting text.
    const int type = entry->intForKey("type");
    if (type == REWARD_GOODS) {
        takeItem(entry->dictForKey("value"), flyList);
    } else if (type == REWARD_EQUIP) {
        addTriple(flyList, type, Reward::of(entry).id, 1);
    } else if (isAmount(type) && type != REWARD_HONOR && type != REWARD_ALLIANCE_POINT) {
        takeTotal(type, entry);
        // The list gets the gain from "value", while the stock above got the new total.
        addTriple(flyList, type, entry->longForKey("value"), 0);
    }
}
}

RewardController* RewardController::getInstance() {
    // Created at the first call and kept until the program ends.
    static auto* instance = new RewardController;
    return instance;
}

// Applying rewards

int* RewardController::stockOf(int type) {
    ResourceInfo& resources = data()->resourceInfo;
    switch (type) {
        case REWARD_WOOD: return &resources.wood;
        case REWARD_FOOD: return &resources.food;
        case REWARD_IRON: return &resources.iron;
        // The field names do not match the types from here on: stone is stored in `silver`, and
        // silver in `steel`. Code that reads a stock by type should go through this method.
        case REWARD_STONE: return &resources.silver;
        case REWARD_SILVER: return &resources.steel;
        case REWARD_GOLD: return &data()->playerInfo.gold;
        case REWARD_EXP: return &data()->playerInfo.exp;
        case REWARD_CHIP: return &resources.chip;
        case REWARD_DIAMOND: return &resources.diamond;
        // Callers must expect null: types such as power, honour and goods have no stock here.
        default: return nullptr;
    }
}

std::string RewardController::retReward(Array* rewards, bool fly) {
    if (!rewards || !rewards->count()) return "";
    // The sorted copy must be made before the array is emptied on the next line. Emptying it means
    // that a second call with the same array applies nothing.
    const auto entries = inOrder(rewards);
    rewards->removeAllObjects();
    Array* flyList = Array::create();
    for (const Dictionary* entry : entries) apply(entry, flyList);
    // Posted once, after all the rows, so that listeners find every stock already updated.
    post("city_resources_update");
    return fly ? flyReward(flyList) : "";
}

std::string RewardController::applyAndDescribe(Array* rewards) {
    bool hasItems = false;
    // Look for goods first, because `retReward` leaves the array empty.
    for (unsigned i = 0; rewards && i < rewards->count(); ++i) hasItems = hasItems || Reward::of(rewards->dictAt(i)).type == REWARD_GOODS;
    const std::string gains = retReward(rewards, true);
    return hasItems ? gains + "\n" + lang("client.itemsAreInBag") : gains;
}

// Descriptions

Array* RewardController::retRewardArr(const Array* rewards) {
    // Null, and not an empty list, stands for no rewards; the two methods below check for it.
    if (!rewards || !rewards->count()) return nullptr;
    Array* flyList = Array::create();
    for (const Dictionary* entry : inOrder(rewards)) {
        const Reward reward = Reward::of(entry);
        const Dictionary* item = entry->dictForKey("value");
        if (isAmount(reward.type)) addTriple(flyList, reward.type, entry->longForKey("value"), 0);
        if (reward.type == REWARD_EQUIP) addTriple(flyList, REWARD_EQUIP, reward.id, 1);
        if (reward.type == REWARD_GOODS && item) {
            // "count" is the future total, so the gain is the difference: a total of 12 with 10
            // held gives 2. This holds only while the reward has not been applied yet.
            const int held = items()->getToolInfoById(reward.id).getCNT();
            addTriple(flyList, REWARD_GOODS, reward.id, item->intForKey("count") - held);
        }
    }
    return flyList;
}

std::string RewardController::getRewardNameInArrayByIndex(const Array* rewards, int index) {
    // `index` counts in display order, with experience and power first, and not in the order of
    // the given array.
    const Array* flyList = retRewardArr(rewards);
    const int first = index * triple;
    // For index 1 the triple starts at position 3, so the type is read there and the id at
    // position 4.
    return flyList && flyList->objectAtIndex(first) ? getNameByType(flyList->intAt(first), flyList->intAt(first + 1)) : "";
}

std::int64_t RewardController::getRewardCountInArrayByIndex(const Array* rewards, int index) {
    const Array* flyList = retRewardArr(rewards);
    const int first = index * triple;
    // Amounts stand second in the triple, numbers of goods and equipment third. For index 1, wood
    // is read at position 4 and goods at position 5.
    return flyList ? flyList->longAt(isAmount(flyList->intAt(first)) ? first + 1 : first + 2) : 0;
}

std::string RewardController::flyReward(const Array* flyList) {
    std::string text;
    // An incomplete triple at the end is ignored: a list of 7 numbers gives two rewards.
    for (unsigned i = 0; flyList && i + triple <= flyList->count(); i += triple) {
        const int type = flyList->intAt(i);
        text += getNameByType(type, flyList->intAt(i + 1));
        // Generals are written without a number. Other rewards read as name, plus sign and number,
        // followed by two spaces.
        if (type != REWARD_GENERAL)
            text += " + " + CC_CMDITOA(flyList->longAt(type == REWARD_GOODS || type == REWARD_EQUIP ? i + 2 : i + 1));
        text += "  ";
    }
    return text;
}

// Reward lists from other formats

Array* RewardController::getRewardArr(const Dictionary* amounts) {
    Array* rewards = Array::create();
    // The result follows this fixed order and holds only names present in `amounts`; null gives an
    // empty array. "gold" is not among the names, so it is passed over.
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
    // Entries are separated by bars and their fields by commas, in the order name, id, number.
    // "goods,200,3|wood,0,500" gives a row with id 200 and number 3, then one with number 500.
    for (const std::string& entry : CCCommonUtils::splitString(text, "|")) {
        const Array* fields = CCCommonUtils::split(entry, ",");
        const std::string name = fields->stringAt(0);
        // Unknown names must be dropped here, because `getTypeByName` would turn them into silver.
        // Entries with fewer than three fields are dropped as well.
        if (fields->count() < triple || std::find(known.begin(), known.end(), name) == known.end()) continue;
        // These rows use the short keys "t" and "v" where `getRewardArr` writes "type" and
        // "value".
        rewards->addObject(rowOf({{"t", getTypeByName(name)}, {"v", fields->stringAt(2)}, {"id", fields->stringAt(1)}}));
    }
    return rewards;
}

// Names and pictures

int RewardController::getTypeByName(const std::string& name) {
    const auto found = typesByName.find(name);
    return found == typesByName.end() ? REWARD_SILVER : found->second;
}

// `value` matters only for goods and equipment, where it is the id whose name is looked up.
std::string RewardController::getNameByType(int type, int value) {
    switch (type) {
        case REWARD_GOLD: return lang(texts::gold);
        case REWARD_EXP: return lang(texts::experience);
        case REWARD_GOODS:
        case REWARD_EQUIP: return CCCommonUtils::getNameById(std::to_string(value));
        case REWARD_POWER: return lang(texts::powerReward);
        case REWARD_HONOR: return lang(texts::honour);
        case REWARD_ALLIANCE_POINT: return lang(texts::alliancePoints);
        case REWARD_CHIP: return CCCommonUtils::getResourceNameByType(chipResource);
        case REWARD_DIAMOND: return CCCommonUtils::getResourceNameByType(diamondResource);
        // Only the types from wood to silver can be passed on as resource codes unchanged; others
        // without a case give an empty name.
        default: return type >= REWARD_WOOD && type <= REWARD_SILVER ? CCCommonUtils::getResourceNameByType(type) : "";
    }
}

// `value` is used only for goods and generals, as the id of the picture to find.
std::string RewardController::getPicByType(int type, int value) {
    switch (type) {
        case REWARD_GOLD: return "main_icon_gold.png";
        case REWARD_EXP: return "item_068.png";
        case REWARD_GOODS: return CCCommonUtils::getIcon(std::to_string(value));
        case REWARD_GENERAL: return CCCommonUtils::getGeneralPicById(std::to_string(value));
        case REWARD_POWER: return "icon_combat.png";
        case REWARD_HONOR: return "Contribution_icon.png";
        case REWARD_ALLIANCE_POINT: return "Contribution_icon1.png";
        case REWARD_CHIP: return CCCommonUtils::getResourceIconByType(chipResource);
        case REWARD_DIAMOND: return CCCommonUtils::getResourceIconByType(diamondResource);
        default: return type >= REWARD_WOOD && type <= REWARD_SILVER ? CCCommonUtils::getResourceIconByType(type) : "";
    }
}

std::string RewardController::getSmallPicByType(int type, int value) {
    // The small icons cover wood to stone only; silver falls through to `getPicByType` at the end.
    if (type >= REWARD_WOOD && type <= REWARD_STONE) return CCCommonUtils::getResourceIcon1ByType(type);
    if (type == REWARD_GOLD) return "icon_gold.png";
    // For experience `value` is no amount but a switch: −1 selects the other picture.
    if (type == REWARD_EXP) return value == -1 ? "item505.png" : "icon_exp.png";
    return getPicByType(type, value);
}

}
