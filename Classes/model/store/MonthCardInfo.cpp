/*
 * Tracks how many rewards of a card are taken: `buyCard` starts the count, `addTime` advances it,
 * and `resetCard` allows the next reward while some remain.
 */
#include "Classes/model/store/MonthCardInfo.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"

namespace game {

void MonthCardInfo::setServerInfo(Dictionary* data) {
    if (!data) return;
    m_itemId = data->stringForKey("itemId");
    m_times = data->intForKey("times");
    m_accepted = data->boolForKey("accepted");
    m_buy = data->boolForKey("available");
    take(data, "count", m_count);
    if (data->has("reward")) m_reward = data->arrayForKey("reward");
}

bool MonthCardInfo::addTime() {
    m_times = plus(m_times, 1);
    m_accepted = canReward();
    // With `m_count` 30, the 30th reward makes `canReward` false, so the card ends.
    if (m_accepted) return true;
    m_buy = false;
    m_times = 0;
    return false;
}

bool MonthCardInfo::resetCard() {
    if (canReward()) m_accepted = false;
    return canReward();
}

void MonthCardInfo::buyCard() {
    if (m_buy) return;
    m_times = 0;
    m_accepted = false;
    m_buy = true;
}

}
