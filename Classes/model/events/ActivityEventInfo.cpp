/*
 * Fills the current event from a server row and can empty it again. Rows may be partial: a time,
 * phase or reward list whose key is missing keeps its earlier value.
 */
#include "Classes/model/events/ActivityEventInfo.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/model/GlobalData.h"

namespace game {

void ActivityEventInfo::parse(const Dictionary* row) {
    if (!row) return;
    for (const auto& [key, time] : {std::pair{"readyTime", &readyTime}, {"beginTime", &beginTime}, {"endTime", &endTime}})
        if (row->has(key)) *time = worldSeconds(data()->changeTime(row->longForKey(key)));
    for (const auto& [key, text] : {std::pair{"id", &id}, {"events", &events}, {"target", &target}, {"reward", &reward}})
        take(row, key, *text);
    // The row counts phases from 0, the members from 1: a `curPhase` of 0 is stored as 1.
    for (const auto& [key, phase] : {std::pair{"curPhase", &curPhase}, {"maxPhase", &maxPhase}})
        if (row->has(key)) *phase = plus(row->intForKey(key), 1);
    if (Array* rewards = row->arrayForKey("rankReward")) setRankReward(rewards);
    if (Array* rewards = row->arrayForKey("totalRankReward")) setTotalRankReward(rewards);
}

void ActivityEventInfo::reset() {
    readyTime = beginTime = endTime = curPhase = maxPhase = 0;
    id = events = target = reward = "";
    // New empty lists instead of null, so that the getters still return an array after a reset.
    setRankReward(Array::create());
    setTotalRankReward(Array::create());
}

}
