/*
 * Turns the server's description of a purchase event into sorted reward tiers and follows the
 * player's points through them. `initRepayInfo` loads times, points and tiers; `addPoint` then
 * raises the total, but only while `isBegin` finds the event running. Two totals are kept: the old
 * one marks what the player has seen, and comparing the tier indices of both tells whether a
 * further tier was reached. `resetChangeLV` makes the totals equal again.
 */
#include "Classes/controller/events/RepayController.h"

#include <algorithm>
#include <optional>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/quests/Reward.h"

namespace game {

namespace {
Ref<RepayController> s_instance;
const PurgeAtLogOut s_purge(&RepayController::purgeData);

// Entries without a "type", and goods or equipment without a "value" dictionary, give nothing and
// are left out of the tier. An unrecognised type is kept as a placeholder of kind `Unknown` with
// number 0.
std::optional<RepayRewardStruct1> rewardOf(const Dictionary* entry) {
    using Prize = RepayRewardStruct1;
    if (!entry || !entry->has("type")) return {};
    const int type = entry->intForKey("type");
    if (type == REWARD_GOODS || type == REWARD_EQUIP) {
        const Dictionary* thing = entry->dictForKey("value");
        if (!thing) return {};
        return Prize{type, thing->stringForKey("id"), thing->intForKey("num"), type == REWARD_GOODS ? Prize::Item : Prize::Equipment};
    }
    // The range test counts every type numbered from `REWARD_WOOD` to `REWARD_GOLD` as a resource,
    // so a new constant between them becomes one too.
    const bool isResource = (type >= REWARD_WOOD && type <= REWARD_GOLD) || type == REWARD_CHIP || type == REWARD_DIAMOND;
    if (!isResource && type != REWARD_EXP && type != REWARD_POWER) return Prize{type, "", 0, Prize::Unknown};
    const int kind = isResource ? Prize::Resource : type == REWARD_EXP ? Prize::Experience : Prize::Power;
    return Prize{type, std::to_string(type), entry->intForKey("value"), kind};
}

std::optional<RepayRewardStruct> tierOf(const Dictionary* entry) {
    const Array* rewards = entry ? entry->arrayForKey("reward") : nullptr;
    // A missing "reward" key gives a tier without rewards; a key that yields no array rejects the
    // whole tier.
    if (!entry || (entry->has("reward") && !rewards)) return {};
    RepayRewardStruct tier{entry->intForKey("point"), {}};
    for (unsigned i = 0; rewards && i < rewards->count() && rewards->objectAtIndex(i); ++i)
        if (const auto reward = rewardOf(rewards->dictAt(i))) tier.rewards.push_back(*reward);
    return tier;
}
}

RepayController* RepayController::getInstance() {
    if (!s_instance) s_instance = adopt(new RepayController);
    return s_instance;
}

void RepayController::purgeData() { s_instance = nullptr; }

void RepayController::initRepayInfo(const Dictionary* info) {
    rewardTiers.clear();
    if (!info) return;
    // Dividing by 1000 turns milliseconds into seconds. A missing key leaves the earlier value in
    // place.
    if (info->has("startTime")) m_startTime = info->longForKey("startTime") / 1000;
    if (info->has("endTime")) m_endTime = info->longForKey("endTime") / 1000;
    if (info->has("payPoint")) m_oldPayPoint = m_newPayPoint = info->intForKey("payPoint");
    const Array* tiers = info->arrayForKey("payRewards");
    for (unsigned i = 0; tiers && i < tiers->count() && tiers->objectAtIndex(i); ++i)
        if (const auto tier = tierOf(tiers->dictAt(i))) rewardTiers.push_back(*tier);
    std::stable_sort(rewardTiers.begin(), rewardTiers.end(), sortRepayItem);
    // Inserted after sorting, and even if no tiers came, so a loaded list is never empty.
    rewardTiers.emplace(rewardTiers.begin());
    if (isBegin()) post("repay.info.init");
}

bool RepayController::isBegin() const {
    // A time of 0 means that none has been received, so no event runs before `initRepayInfo` has
    // supplied both.
    if (data()->publishChannel == "common" || m_startTime <= 0 || m_endTime <= 0) return false;
    return data()->changeTime(m_startTime) < data()->getLocalTime() && getSecondsLeft() > 0;
}

int RepayController::getSecondsLeft() const { return static_cast<int>(data()->changeTime(m_endTime) - data()->getLocalTime()); }

void RepayController::addPoint(int points) {
    // `points` is the new total, not an increment; a total that is equal or lower is ignored.
    if (!isBegin() || points <= m_newPayPoint) return;
    m_newPayPoint = points;
    // Compares with the old total, not the previous one, so several purchases add up until
    // `resetChangeLV`.
    m_changeLV = getLVIndexByPoint(points) != getLVIndexByPoint(m_oldPayPoint);
    post("repay.info.init");
}

int RepayController::getLVIndexByPoint(int points) const {
    const int count = static_cast<int>(rewardTiers.size());
    // With tiers at 0, 100 and 500, 50 points give index 1 and 100 points give 2. 500 points also
    // give 2, through the fallback, so reaching the last tier does not change the index. An empty
    // list gives -1.
    for (int i = 0; i < count; ++i)
        if (rewardTiers[i].point > points) return i;
    return count - 1;
}

void RepayController::resetChangeLV() {
    m_oldPayPoint = m_newPayPoint;
    m_changeLV = false;
}

}
