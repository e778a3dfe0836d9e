/*
 * Turns reward numbers into titles, descriptions, icons and count labels. A number can be a
 * currency, a multiplier card, the treasure box, a piece of equipment or an item, and the methods
 * sort these out by looking in small tables before asking the item data. `getItemDes` starts from
 * a board position or a reward index, while the static methods take the number itself. Since the
 * kinds share one range of numbers, a new entry in a table hides any item with the same number.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/events/LotteryController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/quests/Reward.h"

namespace game {

namespace {
// Smaller numbers are currencies, the treasure box or multiplier cards, and `addCountInfo` leaves
// their icons alone.
constexpr int firstItemId = 1001;

/// Name, description and icon of a reward that is not an item but an amount, for example of a resource.
struct Currency {
    const char *nameId, *descriptionId, *icon;
};
// Being listed here is what makes a number an amount instead of an item. 6 and 12 share one
// entry's content, as do 7 and 13, so a change to one of a pair belongs in the other too.
const std::map<int, Currency> currencies{{0, {texts::wood, "", "ui_wood.png"}},
                                         {1, {texts::food, "", "ui_food.png"}},
                                         {2, {texts::iron, "", "ui_iron.png"}},
                                         {3, {texts::lotterySilver, "", "ui_stone.png"}},
                                         {4, {texts::lotterySilver, "", "ui_steel.png"}},
                                         {5, {texts::gold, "", "ui_gold.png"}},
                                         {6, {texts::chips, texts::paysForWheelSpin, "Lottery_bargaining-chip1.png"}},
                                         {12, {texts::chips, texts::paysForWheelSpin, "Lottery_bargaining-chip1.png"}},
                                         {7, {texts::diamonds, texts::paysForBoardField, "Lottery_bargaining-chip2.png"}},
                                         {13, {texts::diamonds, texts::paysForBoardField, "Lottery_bargaining-chip2.png"}}};

/// Returns `sign` and the factor of a multiplier card, for example "X5"; "" if the type is not a multiplier card.
std::string multiplierOf(int type, const char* sign) {
    // Indexed by the distance from `firstMultiplier`: 200 gives 2, 202 gives 5 and 205 gives 20.
    // The range check below protects the index, so the table and the two limits must change
    // together.
    static constexpr int factors[] = {2, 3, 5, 10, 15, 20};
    if (type < LotteryController::firstMultiplier || type > LotteryController::lastMultiplier) return "";
    return sign + std::to_string(factors[type - LotteryController::firstMultiplier]);
}

CCLabelZDBMFont* goldenLabel(const std::string& text) { return CCLabelZDBMFont::create(text, "pve_fnt_boss.fnt", 0, TextAlign::Center); }
}

void LotteryController::getItemDes(int key, Texts& out, bool fromInfo) const {
    Texts reward;
    fromInfo ? getRewardInfo(key, reward) : getReward2Map(key, reward);
    // Both getters append two strings, so `reward[0]` and `reward[1]` exist even for an unknown
    // key; the empty name is then read as 0.
    const int type = std::atoi(reward[0].c_str());
    const auto currency = currencies.find(type);
    // A multiplier is tested first, because its number is not in `currencies` and would otherwise
    // be looked up as an item.
    std::string title = multiplierOf(type, "X"), description;
    if (!title.empty()) {
        description = lang(texts::multipliesNextPrize);
    } else if (currency == currencies.end()) {
        // For equipment both strings stay empty.
        if (!CCCommonUtils::isEquip(type)) title = toolInfo(type).getName();
        if (!CCCommonUtils::isEquip(type)) description = lang(toolInfo(type).description);
    } else if (type > REWARD_GOLD) {
        title = lang(currency->second.nameId);
        description = lang(currency->second.descriptionId);
    } else if (type != REWARD_STONE) {
        // Silver shows its amount without a name, and stone gets no title at all.
        title = reward[1] + " " + (type == REWARD_SILVER ? "" : lang(currency->second.nameId));
    }
    // The pair is appended even when both strings are empty, so callers can count on two more
    // entries.
    out.insert(out.end(), {title, description});
}

// Currencies put the amount first, while items put it after the name. A multiplier ignores the
// amount, so 202 gives "X5", and equipment gives an empty string.
std::string LotteryController::getLotteryName(int type, int amount) {
    if (currencies.count(type)) return CC_CMDITOA(amount) + " " + lang(currencies.at(type).nameId);
    const std::string multiplier = multiplierOf(type, "X");
    if (!multiplier.empty() || CCCommonUtils::isEquip(type)) return multiplier;
    return toolInfo(type).getName() + " X " + CC_CMDITOA(amount);
}

std::string LotteryController::getLotteryIcon(int type) {
    if (currencies.count(type)) return currencies.at(type).icon;
    return type == treasureBox ? "Lottery_baoxiang.png" : CCCommonUtils::getIcon(std::to_string(type));
}

// Uses its own table, separate from `currencies`: 5 is "Lottery_gold.png" here and "ui_gold.png"
// there. An id outside the table is passed on as text.
std::string LotteryController::getIcon(const std::string& id) {
    static const std::map<int, const char*> icons{{0, "ui_wood.png"},   {1, "ui_food.png"},   {2, "ui_stone.png"},
                                                  {3, "ui_silver.png"}, {4, "ui_silver.png"}, {5, "Lottery_gold.png"},
                                                  {12, "item409.png"},  {13, "item410.png"},  {treasureBox, "Lottery_baoxiang.png"}};
    const auto found = icons.find(std::atoi(id.c_str()));
    return found == icons.end() ? CCCommonUtils::getIcon(id) : found->second;
}

Node* LotteryController::getLabelBMfont(int type) { return goldenLabel(multiplierOf(type, "x")); }

void LotteryController::addCountInfo(Node* icon, const std::string& id) {
    const int itemId = std::atoi(id.c_str());
    // Checking that the item is known comes before `toolInfo`, so numbers without an item record
    // end here.
    if (itemId < firstItemId || !items()->items.count(itemId)) return;
    const ToolInfo& item = toolInfo(itemId);
    if (item.type != ITEM_SUPPLIES || item.getPara().empty()) return;
    const Size size = icon->getContentSize(), room(size.width, size.height * 0.3f);
    NineSlice* band = CCLoadSprite::createScale9Sprite("BG_quatnity.png");
    band->setColor(CCCommonUtils::getItemColor(item.color));
    band->setOpacity(200);
    band->setContentSize(room);
    band->setPosition(size.width * 0.5f, size.height * 0.65f);
    icon->addChild(band);
    // Read as a 64-bit number, since the amount in a supply's `para` may exceed the range of an
    // int.
    CCLabelZDBMFont* label = goldenLabel(CC_ITOA_K(std::atoll(item.getPara().c_str())));
    const Size text = label->boundingBox().size;
    // The smaller ratio makes the text fit both ways: 200 by 40 in a room of 100 by 30 gives 0.5,
    // not 0.75. Small text is enlarged by the same rule. The width test avoids a division by zero
    // for empty text.
    if (text.width > 0) label->setScale(std::min(room.width / text.width, room.height / text.height));
    label->setPosition(band->getPosition());
    icon->addChild(label);
}

}
