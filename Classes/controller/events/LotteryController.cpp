/*
 * Runs a lottery with a normal board and a cycle of nine positions that a treasure box opens. At
 * log-in the boards, the cycle and the prices are read from the server's state, and the reward
 * list is matched with the copy saved on the device. `lotteryActCmdBack` handles draws from the
 * normal board and may start a cycle; `lotteryAct2CmdBack` records the draws of that cycle until
 * its ninth position ends it. Both work on the shared `cycle`, whose `drawn` map and `drawnNames`
 * list must grow together, because prices, steps and multiplier checks are derived from their
 * sizes.
 */
#include "Classes/controller/events/LotteryController.h"

#include <boost/algorithm/cxx11/any_of.hpp>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/quests/GCMRewardController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/events/SeasonalRecords.h"
#include "Classes/model/quests/Reward.h"

namespace game {

namespace {
using boost::algorithm::any_of_equal;
using Texts = LotteryController::Texts;
// Sets the size at which a board gets its treasure boxes, the number of prices read and the draw
// that ends a cycle. It is unsigned to match the type of `count()` in `std::min`.
constexpr unsigned positions = 9;
constexpr const char *savedInfoKey = "lottery.reward.info", *shownKey = "lotteryAct2Show_preview_reward0";

LotteryController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&LotteryController::purge);

// The "lottery" record may be missing, since `parseLotteryData` accepts null and then leaves empty
// boards.
const InitStepEntry s_logIn(19, [](Dictionary* state) {
    const Dictionary* config = CCCommonUtils::castDict(state->objectForKey("dataConfig"));
    const Dictionary* switches = CCCommonUtils::castDict(config->objectForKey("function_on"));
    LotteryController* lottery = LotteryController::shared();
    lottery->parseLotteryData(state->dictForKey("lottery"));
    lottery->parseLotteryData2(config);
    lottery->setOpenFlag(switches->intForKey("k3"));
    lottery->setOpenFlag2(switches->intForKey("k6"));
    lottery->setOpenFlag2_ko(switches->intForKey("k8"));
});

// Empty text gives an empty list here, so loops over the entries do nothing instead of handling
// one blank entry.
Texts split(const std::string& text, const char* separator) { return text.empty() ? Texts{} : CCCommonUtils::splitString(text, separator); }

// Missing fields become empty strings and extra ones are cut, so callers can index up to `count`
// without a check. With a count of 3, "1001:5" gives "1001", "5" and "".
Texts fieldsOf(const std::string& entry, std::size_t count) {
    Texts fields = split(entry, ":");
    fields.resize(count);
    return fields;
}

// Each index counts in the list as already lengthened, so the boxes must be given in ascending
// order. Nine entries with boxes 2, 5 and 9 become twelve: two entries, a box, two entries, a box,
// three entries, a box, two entries. Shorter lists are returned unchanged, which also keeps the
// insert positions inside the vector.
Texts boardOf(const std::string& entries, std::initializer_list<int> boxes) {
    Texts board = split(entries, "|");
    if (board.size() >= positions)
        for (const int index : boxes) board.insert(board.begin() + index, "100:1");
    return board;
}

// The notes on what has been shown refer to positions of the previous cycle, so they are blanked
// together with the change of list.
void saveNewCycle(const std::string& info) {
    defaults()->setStringForKey(savedInfoKey, info);
    for (const char* key : {shownKey, "lotteryAct2Show_preview_reward", "lotteryact_preview"}) defaults()->setStringForKey(key, "");
    defaults()->flush();
}

/// Returns the rewards in the order that the player has already seen, if they are still the same rewards. Otherwise saves and returns the
/// new list.
std::string inKnownOrder(const std::string& info) {
    const std::string saved = defaults()->getStringForKey(savedInfoKey);
    // Without this exit an empty `info` would pass the `all_of` test below, which is true for an
    // empty list, and the old rewards would come back.
    if (!saved.empty() && info.empty()) return "";
    const Texts known = split(saved, "|"), entries = split(info, "|");
    // Order plays no part in the comparison: with "1:2|3:4" saved, an incoming "3:4|1:2" still
    // returns "1:2|3:4".
    if (!saved.empty() && std::all_of(entries.begin(), entries.end(), [&](const std::string& each) { return any_of_equal(known, each); }))
        return saved;
    saveNewCycle(info);
    return info;
}

// Appends exactly two strings, name and count, whatever the map holds. An unknown key gives "" and
// "1", and a count that is empty or "0" also becomes "1". Further fields, such as the draw number,
// are left out.
void appendReward(const std::map<int, Texts>& rewards, int key, Texts& out) {
    const auto found = rewards.find(key);
    Texts reward = found == rewards.end() ? Texts{} : found->second;
    reward.resize(2);
    out.push_back(reward[0]);
    out.push_back(reward[1].empty() || reward[1] == "0" ? "1" : reward[1]);
}

void apply(Dictionary* entry) {
    Array* list = Array::create();
    list->addObject(entry);
    GCMRewardController::getInstance()->retReward2(list, false);
}

/// Returns the id and the amount of a drawn reward. Rewards that are neither items nor equipment have no id; their type takes its place.
std::pair<int, int> prizeOf(const Dictionary* entry) {
    // For equipment each row is one piece, so the amount is the number of rows and the id is that
    // of the first; without rows the result is id 0 and amount 1. Goods that lack their "value"
    // record fall through to the type and the plain number.
    const int type = entry->intForKey("type");
    if (type == REWARD_EQUIP) {
        const std::vector<Dictionary*> pieces = rowsUnder(entry, "value");
        return pieces.empty() ? std::pair(0, 1) : std::pair(pieces[0]->intForKey("itemId"), static_cast<int>(pieces.size()));
    }
    const Dictionary* item = type == REWARD_GOODS ? entry->dictForKey("value") : nullptr;
    return item ? std::pair(item->intForKey("itemId"), item->intForKey("rewardAdd")) : std::pair(type, entry->intForKey("value"));
}

void hintPrize(const Dictionary* entry) {
    const auto [type, amount] = prizeOf(entry);
    CCCommonUtils::flyHintWithDefault(LotteryController::getIcon(std::to_string(type)), "",
                                      lang(texts::youUsedAmount, LotteryController::getLotteryName(type, amount)));
}
}

LotteryController* LotteryController::shared() {
    if (!s_instance) s_instance = new LotteryController;
    return s_instance;
}

// Clearing the pointer makes the next `shared()` build a new controller, so no state of the old
// account is carried over.
void LotteryController::purge() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

// Log-in

void LotteryController::parseLotteryData(const Dictionary* lottery) {
    // The boards and the cycle are reset before the early exit, so an empty record does not leave
    // those of an earlier log-in.
    normalBoard.clear();
    superBoard.clear();
    cycle = {};
    if (!lottery || !lottery->count()) return;
    if (const int type = lottery->intForKey("type")) cycle.type = type;
    cycle.times1 = lottery->intForKey("times1");
    cycle.times2 = lottery->intForKey("times2");
    m_updateTime = lottery->doubleForKey("updatetime");
    normalBoard = boardOf(lottery->stringForKey("normal"), {2, 5, 9});
    superBoard = boardOf(lottery->stringForKey("super"), {0, 4, 7});
    // Must come before `takeDrawn`: if the list is new, `inKnownOrder` blanks the saved list of
    // shown positions that `takeDrawn` reads.
    takeRewardInfo(inKnownOrder(lottery->stringForKey("lotteryInfo")));
    takeDrawn(lottery->stringForKey("rewards"));
}

void LotteryController::takeRewardInfo(const std::string& entries) {
    int index = 0;
    for (const std::string& entry : split(entries, "|")) setRewardInfo(index++, fieldsOf(entry, 2));
}

void LotteryController::takeDrawn(const std::string& entries) {
    const Texts shown = split(defaults()->getStringForKey(shownKey), ",");
    for (const std::string& entry : split(entries, "|")) {
        Texts reward = fieldsOf(entry, 3);
        // The third field arrives as the board position and is replaced by the draw number,
        // counted from 0. If "1001:5:7" is the second entry, `drawn[7]` becomes "1001", "5", "1".
        // The number comes from `drawnNames`, so the name must be added afterwards.
        const std::string position = std::exchange(reward[2], std::to_string(cycle.drawnNames.size()));
        // A fourth field marks a reward as shown; `getStep` accepts rewards with exactly three.
        if (any_of_equal(shown, position)) reward.emplace_back("1");
        cycle.drawn[std::atoi(position.c_str())] = reward;
        cycle.drawnNames.push_back(reward[0]);
    }
}

void LotteryController::parseLotteryData2(const Dictionary* config) {
    if (const Dictionary* costs = config->dictForKey("lottery_cost")) {
        m_normalCost = costs->intForKey("k1");
        secondCost = costs->intForKey("k2");
    }
    const Dictionary* costs = config->dictForKey("lottery_cost2");
    if (!costs) return;
    m_boardCosts.clear();
    // The table also holds the rates k10 and k11, so its count can exceed the number of prices.
    // With eleven keys the loop still stops at k9.
    for (unsigned i = 1; i <= std::min(costs->count(), positions); ++i) m_boardCosts.push_back(costs->intForKey("k" + std::to_string(i)));
    m_rate = costs->floatForKey("k10");
    m_rate2 = costs->floatForKey("k11");
}

// Draws

void LotteryController::lotteryActCmdBack(Object* object) {
    const Dictionary* answer = CCCommonUtils::castDict(object);
    // The normal board is assumed first; of the cases below, the treasure box is the one that
    // switches to the cycle.
    cycle.type = LotteryActInfo::NormalBoard;
    if (answer->has("updatetime")) {
        // Has to be asked before `m_updateTime` is overwritten, since the answer is worked out
        // from that time. The notification then goes out for the first draw of the day and not for
        // later ones.
        const bool wasFirst = isFirstTime();
        m_updateTime = answer->doubleForKey("updatetime");
        if (wasFirst) post("DAILYQEUST_REWARD");
    }
    Dictionary* rewards = answer->dictForKey("rewards");
    // The draw time above has been taken over by now, even if the answer reports an error.
    if (!rewards || !answer->stringForKey("errorCode").empty()) return;
    const int rewardId = rewards->intForKey("rewardId");
    if (rewardId == 0) {
        apply(rewards);
        hintPrize(rewards);
    } else if (rewardId == treasureBox) {
        cycle.drawn.clear();
        cycle.drawnNames.clear();
        cycle.type = LotteryActInfo::BoardCycle;
        takeRewardInfo(answer->stringForKey("lottery"));
        // Saving the list now lets the next log-in recognise it and keep this order.
        saveNewCycle(answer->stringForKey("lottery"));
    } else if (const std::vector<Dictionary*> items = rowsUnder(rewards, "items"); !items.empty()) {
        GCMRewardController::getInstance()->retReward2(rewards->arrayForKey("items"), false);
        // The whole list has been handed over, but the hint names just its last item.
        hintPrize(items.back());
    }
}

void LotteryController::lotteryAct2CmdBack(Object* object) {
    const Dictionary* answer = CCCommonUtils::castDict(object);
    Dictionary* rewards = answer->dictForKey("rewards");
    const int rewardId = rewards ? rewards->intForKey("rewardId") : 0;
    // An id of 0 also stands for an answer without rewards, so in both cases nothing is recorded.
    if (rewardId == 0 || !answer->stringForKey("errorCode").empty()) return;
    const bool isMultiplier = rewardId >= firstMultiplier && rewardId <= lastMultiplier;
    const auto [name, count] = isMultiplier ? std::pair(rewardId, 1) : prizeOf(rewards);
    // A multiplier card is recorded on the board but is no reward to hand out. Equipment is not
    // handed out here either.
    if (!isMultiplier && rewards->intForKey("type") != REWARD_EQUIP) apply(rewards);
    // The lower bound of 1 keeps the division below from dividing by zero. The board stores the
    // amount before multiplication: 10 items at a multiple of 5 are stored as "2".
    const int multiple = std::max({1, rewards->intForKey("multiple"), answer->intForKey("multiple")});
    // Must precede `setReward2Map`, which empties this list on the ninth draw; added later, the
    // name would be carried into the next cycle.
    cycle.drawnNames.push_back(std::to_string(name));
    setReward2Map(answer->intForKey("position"),
                  {std::to_string(name), std::to_string(count / multiple), std::to_string(cycle.drawn.size())});
}

// Prices and drawn rewards

bool LotteryController::isFirstTime() const {
    // The current day runs from one day before the reset up to, but not including, the reset
    // itself. With a reset at 200000 and a day of 86400 seconds, a draw at 113600 counts as today
    // and one at 113599 does not.
    const double drawn = m_updateTime / 1000, reset = data()->tomorrowTime;
    return drawn < reset - secondsPerDay || drawn >= reset;
}

// The price depends on how many positions are drawn, and the last price repeats. With prices 10,
// 20 and 30, the first draw costs 10 and the fifth costs 30. Without a price list the result is 0.
int LotteryController::getLotteryCost2() const {
    return m_boardCosts.empty() ? 0 : m_boardCosts[std::min(cycle.drawn.size(), m_boardCosts.size() - 1)];
}

void LotteryController::getReward2Map(int position, Texts& out) const { appendReward(cycle.drawn, position, out); }

void LotteryController::getRewardInfo(int index, Texts& out) const { appendReward(cycle.rewardInfo, index, out); }

// The ninth distinct position ends the cycle; writing to a position again does not raise the
// count. `drawn` itself is kept, so the finished board can still be looked up until a treasure box
// clears it.
void LotteryController::setReward2Map(int position, const Texts& reward) {
    cycle.drawn[position] = reward;
    if (cycle.drawn.size() < positions) return;
    cycle.type = LotteryActInfo::NormalBoard;
    cycle.superMode = 0;
    cycle.drawnNames.clear();
}

// Searches in order of position and marks the match with a fourth field, so a second call with the
// same name and count finds the next equal reward. For "1001", "5", "1" at position 7 it appends 7
// and 2 to `out`.
bool LotteryController::getStep(const std::string& name, const std::string& count, std::vector<int>& out) {
    for (auto& [position, reward] : cycle.drawn) {
        if (reward.size() != 3 || reward[0] != name || reward[1] != count) continue;
        reward.emplace_back("1");
        out.insert(out.end(), {position, getStepByPos(position)});
        return true;
    }
    return false;
}

// Turns the stored draw number, which starts at 0, into a step that starts at 1, so that 0 can
// mean a position without a reward. Rewards already marked as shown keep their step.
int LotteryController::getStepByPos(int position) const {
    const auto found = cycle.drawn.find(position);
    return found == cycle.drawn.end() || found->second.size() < 3 ? 0 : std::atoi(found->second[2].c_str()) + 1;
}

// Compares with the name of the latest draw, found through the size of `drawn`. After the ninth
// draw `drawnNames` is empty, so the bounds test makes this false.
bool LotteryController::isMultiReward(const std::string& name) const {
    const std::size_t last = cycle.drawn.empty() ? 0 : cycle.drawn.size() - 1;
    return last < cycle.drawnNames.size() && cycle.drawnNames[last] == name;
}

}
