/*
 * Books rewards whose new totals come from the server, and shows the gains as pictures that fly
 * over the window. retReward works out the gains from old and new totals, while retReward2 reads
 * them from the reward list and can start the flights itself. Both store the totals before they
 * return a pair list, which flyReward can show. Items take a separate path through flyToolReward,
 * which compares counts with what the player holds, so it matters whether they were booked before.
 * The announced gifts are a separate list, replaced by initGCMRewardData and shortened by
 * removeGift.
 */
#include "Classes/controller/quests/GCMRewardController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/command/quests/GCMRewardCommand.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/InitSteps.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
Ref<GCMRewardController> s_instance;
const PurgeAtLogOut s_purge(&GCMRewardController::purgeData);
// The function fetches the controller when it runs, so it also works after purgeData has dropped
// an earlier one.
const InitStepEntry s_step(38, [](Dictionary* state) { GCMRewardController::getInstance()->initGCMRewardData(state); });

/// Names and types of the resources and currencies among the rewards, in the order in which `retReward` applies them.
const std::vector<std::pair<std::string, int>> kinds = {{"money", REWARD_SILVER}, {"wood", REWARD_WOOD},      {"food", REWARD_FOOD},
                                                        {"iron", REWARD_IRON},    {"stone", REWARD_STONE},    {"gold", REWARD_GOLD},
                                                        {"chip", REWARD_CHIP},    {"diamond", REWARD_DIAMOND}};

constexpr int flyLevel = 4, itemsInRow = 4;
constexpr float pictureSide = 80, pairTextX = 60, pairSpacing = 60, pairRise = 150, itemSpacing = 90, itemExitY = -80;

/// Returns the name of experience or of a type in `kinds`; "" for all other types.
std::string kindOf(int type) {
    for (const auto& [kind, code] : kinds)
        if (code == type) return kind;
    return type == REWARD_EXP ? "exp" : "";
}

// Stops at the first entry that is not a dictionary, so anything behind such an entry is ignored.
// A null list gives an empty result. The pointers are plain ones, valid while the list keeps its
// entries.
std::vector<Dictionary*> entriesOf(const Array* list) {
    std::vector<Dictionary*> entries;
    for (unsigned i = 0; list && list->dictAt(i); ++i) entries.push_back(list->dictAt(i));
    return entries;
}

void addPair(Array* pairs, const std::string& kind, int amount) {
    pairs->addObject(String::create(kind));
    pairs->addObject(Integer::create(amount));
}

void takeItem(const Dictionary* item) { items()->addTool(item->intForKey("itemId"), item->intForKey("count"), item->stringForKey("uuid")); }

// Adds the generals to the player's and appends a pair for each, in which the general's id takes
// the place of the amount.
void takeGenerals(const Dictionary* holder, Array* pairs) {
    for (Dictionary* general : entriesOf(holder->arrayForKey("general"))) {
        generals()->addGeneral(general);
        addPair(pairs, "general", general->intForKey("generalId"));
    }
}

Point windowMiddle() {
    const Size window = windowSize();
    return {window.width / 2, window.height / 2};
}

CCLabelZD* greenText(const std::string& text, Point anchor) {
    CCLabelZD* label = CCLabelZD::create(text);
    label->setColor(GREEN);
    label->setAnchorPoint(anchor);
    return label;
}

// Puts picture and text under one node, so that a single action moves and scales both. When the
// flight ends, aniComplete removes the node. Without a layer at this level, nothing is shown.
void letFly(Sprite* picture, CCLabelZD* text, Point start, float scale, Action* flight) {
    Layer* layer = scenes()->getCurrentLayerByLevel(flyLevel);
    if (!layer) return;
    Node* node = Node::create();
    node->addChild(picture);
    node->addChild(text);
    node->setPosition(start);
    node->setScale(scale);
    node->runAction(Sequence::create(flight, Callback::create(GCMRewardController::getInstance(), &GCMRewardController::aniComplete)));
    layer->addChild(node);
}

/// Returns the place of an item: full rows at the top, the remaining items centred below them.
Point itemPlace(int index, int count) {
    // Rows count upwards from the middle of the window, and row 0 holds the remainder. With 6
    // items, indexes 0 to 3 get row 1, at x offsets from -135 to 135 and 90 above the middle;
    // indexes 4 and 5 get row 0, with 2 side by side at -45 and 45. With 4 items, all are in row 1
    // and row 0 stays empty.
    const int row = count / itemsInRow - index / itemsInRow, beside = row > 0 ? itemsInRow : count % itemsInRow;
    return windowMiddle() + Point(itemSpacing * (index % itemsInRow - (beside - 1) / 2.0f), itemSpacing * row);
}

template <class Ease>
Action* scaleAndMove(float scale, Point place) {
    return Spawn::create(Ease::create(ScaleTo::create(0.5f, scale)), Ease::create(MoveTo::create(0.5f, place)));
}
}

GCMRewardController* GCMRewardController::getInstance() {
    if (!s_instance) s_instance = adopt(new GCMRewardController);
    return s_instance;
}

void GCMRewardController::purgeData() { s_instance = nullptr; }

// Rewards that the server offers for claiming

void GCMRewardController::initGCMRewardData(const Dictionary* state) {
    const Array* announced = state->arrayForKey("pushActivity");
    // A state without this list leaves the gifts as they are, whereas an empty list clears them.
    if (!announced) return;
    gifts.clear();  // the server sends all gifts again after a lost connection
    for (const Dictionary* gift : entriesOf(announced))
        gifts.push_back(
            {gift->stringForKey("actId"), gift->stringForKey("title"), gift->stringForKey("contents"), gift->stringForKey("reward")});
    post("city_gcmreward_update");
}

int GCMRewardController::sendReward(const std::string& actId, const Outcome& outcome) {
    (new GCMRewardCommand(actId))->sendAndRelease(outcome);
    // A fixed value that says nothing about the success of the claim.
    return 1;
}

void GCMRewardController::removeGift(const std::string& actId) {
    const auto claimed = std::find_if(gifts.begin(), gifts.end(), [&](const GCMRewardInfo& gift) { return gift.actId == actId; });
    if (claimed != gifts.end()) gifts.erase(claimed);
    post("city_gcmreward_update");
}

// Applying rewards

Array* GCMRewardController::retReward(const Dictionary* totals) {
    Array* pairs = Array::create();
    if (!totals) return pairs;
    // An error answer ends here, before any stock is changed.
    if (totals->has("errorCode")) {
        if (totals->stringForKey("errorCode") == texts::askToUpdateGame)
            YesNoDialog::show(lang(texts::askToUpdateGame), [] { GameController::getInstance()->updateVersion(); });
        return pairs;
    }
    for (const auto& [kind, type] : kinds) {
        const int total = totals->intForKey(kind);
        // The exchange stores the new total and returns the old one: with 500 wood in stock and a
        // total of 800, the stock becomes 800 and the pair says 300. The result of stockOf is used
        // without a check, so each type in `kinds` must have a stock. A kind that is missing from
        // the answer keeps its stock.
        if (totals->has(kind)) addPair(pairs, kind, total - std::exchange(*RewardController::stockOf(type), total));
    }
    // At this point the list contains only resources and currencies. If takeGenerals ran earlier,
    // a general alone would also trigger the event.
    if (pairs->count()) post("city_resources_update");
    for (const Dictionary* item : entriesOf(totals->arrayForKey("goods"))) takeItem(item);
    takeGenerals(totals, pairs);
    return pairs;
}

// The kind of entry decides what "value" is: the amount gained for types with a stock, a
// dictionary for items. The local `items` hides the function of the same name, which takeItem can
// still call.
Array* GCMRewardController::retReward2(const Array* rewards, bool fly) {
    Array *pairs = Array::create(), *items = Array::create();
    if (!rewards || !rewards->count()) return pairs;
    for (const Dictionary* entry : entriesOf(rewards)) {
        const int type = entry->intForKey("type");
        Dictionary* item = entry->dictForKey("value");
        if (int* stock = RewardController::stockOf(type)) {
            take(entry, "total", *stock);
            addPair(pairs, kindOf(type), entry->intForKey("value"));
        } else if (type == REWARD_GOODS && item) {
            takeItem(item);
            // "rewardAdd" has priority over "num" as the amount granted.
            const int granted = item->intForKey(item->has("rewardAdd") ? "rewardAdd" : "num");
            // flyToolReward subtracts the number held, which by now includes this reward, so the
            // granted amount is added on top. If the item's count is 5, 2 were granted and the
            // player now holds 5, the row says 7 and the flight shows 7 - 5 = 2.
            items->addObject(rowOf({{"itemId", item->intForKey("itemId")}, {"count", plus(item->intForKey("count"), granted)}}));
        } else if (type == REWARD_GENERAL) {
            takeGenerals(entry, pairs);
        }
    }
    post("city_resources_update");
    if (fly) {
        flyToolReward(items);
        flyReward(pairs);
    }
    return pairs;
}

// Showing rewards

Array* GCMRewardController::getFlyArr(const Array* rewards) {
    // The result mixes pairs with item dictionaries. flyReward can read it, because it skips the
    // dictionaries; flyToolReward needs a list of items alone, since entriesOf stops at a pair's
    // name. Experience is left out.
    Array* list = Array::create();
    for (const Dictionary* entry : entriesOf(rewards)) {
        const int type = entry->intForKey("type");
        if (type != REWARD_EXP && !kindOf(type).empty()) addPair(list, kindOf(type), entry->intForKey("value"));
        if (type == REWARD_GOODS && entry->dictForKey("value")) list->addObject(entry->dictForKey("value"));
        if (type != REWARD_GENERAL) continue;
        for (const Dictionary* general : entriesOf(entry->arrayForKey("general")))
            addPair(list, "general", general->intForKey("generalId"));
    }
    return list;
}

void GCMRewardController::flyReward(const Array* pairs) {
    // The pairs form a column that starts 30 below the middle and continues downwards in steps of
    // 60. Each then rises by 150 within a second.
    Point place = windowMiddle() - Point(0, pairSpacing / 2);
    for (unsigned i = 0; pairs && i + 1 < pairs->count(); ++i) {
        if (pairs->dictAt(i)) continue;
        const std::string kind = pairs->stringAt(i);
        // Moves on to the second half of the pair; the loop's own step then reaches the next pair
        // or item.
        const int amount = pairs->intAt(++i);
        // For "general" and "equip" the number is an id that selects the picture, not an amount. A
        // general therefore gets no text, and a piece of equipment counts as 1.
        CCLabelZD* text = greenText(kind == "general" ? "" : " + " + CC_CMDITOA(kind == "equip" ? 1 : amount), Point(0, 0.5f));
        text->setPositionX(pairTextX);
        Sprite* picture = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(getPicByType(kind, amount), true), pictureSide, true);
        letFly(picture, text, place, 1, MoveBy::create(1, Point(0, pairRise)));
        place.y -= pairSpacing;
    }
}

void GCMRewardController::flyToolReward(const Array* items) {
    const std::vector<Dictionary*> entries = entriesOf(items);
    const int count = static_cast<int>(entries.size());
    for (int i = 0; i < count; ++i) {
        const int id = entries[i]->intForKey("itemId");
        // For items not yet booked, "count" is the new total: a count of 5 with 3 held shows 2.
        // Rows from retReward2 are already adjusted for the booking.
        const int gained = entries[i]->intForKey("count") - ToolController::getInstance()->getToolInfoById(id).getCNT();
        Sprite* icon = CCLoadSprite::createSprite(CCCommonUtils::getIcon(std::to_string(id)), true, CCLoadSpriteType_GOODS);
        CCCommonUtils::setSpriteMaxSize(icon, pictureSide)->setAnchorPoint(0.5f, 0);
        // The item grows from scale 0 while it moves from the middle to its place, rests for a
        // second, then shrinks to nothing on its way past the lower edge: 2 seconds in all.
        Action* flight = Sequence::create(scaleAndMove<EaseBackOut>(1, itemPlace(i, count)), DelayTime::create(1),
                                          scaleAndMove<EaseBackIn>(0, Point(windowMiddle().x, itemExitY)));
        letFly(icon, greenText("+ " + std::to_string(gained), Point(0.5f, 0)), windowMiddle(), 0, flight);
    }
}

std::string GCMRewardController::getPicByType(const std::string& kind, int value) {
    RewardController* rewards = prizes();
    // These two come before the search in `kinds`, because their picture depends on the amount.
    // "gold" is also in `kinds` and would otherwise get the picture for its type alone.
    if (kind == "gold" || kind == "exp") return rewards->getSmallPicByType(rewards->getTypeByName(kind), value);
    if (kind == "general") return CCCommonUtils::getGeneralPicById(std::to_string(value));
    if (kind == "equip") return CCCommonUtils::getIcon(std::to_string(value));
    for (const auto& [name, type] : kinds)
        if (name == kind) return rewards->getPicByType(type);
    return "";
}

}
