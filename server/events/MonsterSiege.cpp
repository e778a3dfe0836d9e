// The monster siege, which each alliance can start once a day. Its waves and figures are samples: no monster marches.
#include <algorithm>

#include "server/Commands.h"
#include "server/Constants.h"
#include "server/JsonObject.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/events/Events.pb.h"
#include "server/world/Land.h"
#include "server/worldTime.h"

namespace server {

namespace {
constexpr int waveSeconds = 180, waves = 10, payingSeconds = 600;

/// Returns the time at which the player's alliance started its siege; 0 if there is none today. After midnight, a siege still counts until
/// its rewards are due.
int calledAt(Session& session) {
    const kept::Alliance* alliance = alliances::own(session);
    const auto& calls = session.realm().of<kept::MonsterSieges>().calledat();
    const auto call = alliance ? calls.find(alliance->id()) : calls.end();
    if (call == calls.end()) return 0;
    const bool isUnderWay = worldTime() < call->second + waves * waveSeconds + payingSeconds;
    return isUnderWay || call->second / day == worldDay() ? call->second : 0;
}

std::string tellState(Session& session, engine::Dictionary*) {
    const int start = calledAt(session), end = start + waves * waveSeconds;
    // Clients show the event only from `opening` to `closing`: the whole day, and longer if a siege lasts past midnight.
    const int opening = (start ? start : worldTime()) / day * day, closing = std::max((worldDay() + 1) * day, end);
    JsonObject state{{"activityST", opening}, {"activityET", closing}};
    if (!start) return state.add("siegeST", 0).add("siegeET", 0).add("nextRoundTime", 0).add("rewardTime", 0);
    const int wave = std::min(waves, (worldTime() - start) / waveSeconds + 1), tile = session.player().gridId;
    state.add("siegeST", start).add("siegeET", end).add("rewardTime", end + payingSeconds);
    state.add("round", wave).add("nextRoundTime", start + wave * waveSeconds);
    state.add("x", tile % Land::width).add("y", tile / Land::width);
    state.add("userKill", 120 * wave).add("allKill", 900 * wave).add("userRank", 14).add("allRank", 3).add("userState", 1);
    const JsonObject many{{"monsterId", 700001}, {"count", 400 * wave}}, few{{"monsterId", 700004}, {"count", 50 * wave}};
    return state.add("monsterInfo", JsonList{many, few});
}

std::string callMonsters(Session& session, engine::Dictionary*) {
    if (alliances::ownRank(session) < alliances::Officer) return Command::refusal(alliances::NoRight);
    if (calledAt(session)) return Command::refusal(NotNow);
    (*session.realm().of<kept::MonsterSieges>().mutable_calledat())[alliances::own(session)->id()] = worldTime();
    session.pushNamed("push.monster.attack", R"({"type": 1})");
    return JsonObject{{"pointId", session.player().gridId}};
}

/// Returns seven rows with the rewards for goals or for places. The rewards rise with the goals and fall with the places.
JsonList rewardRows(bool areGoals, int gold) {
    constexpr int count = 7;
    JsonList rows;
    for (int rank = 0; rank < count; ++rank) {
        const int share = areGoals ? rank + 1 : count - rank;
        JsonObject row{{"rank", rank}};
        if (areGoals) row.add("memberKill", 100 * share).add("allianceKill", 1000 * share);
        const JsonObject item{{"id", 200203}, {"num", share}};
        row.add("reward", JsonList{JsonObject{{"type", 5}, {"value", gold * share}}, JsonObject{{"type", 7}, {"value", item}}});
        rows.add(row);
    }
    return rows;
}

std::string tellRewards(Session&, engine::Dictionary*) {
    const JsonObject rewards{
        {"gole", rewardRows(true, 20)}, {"allianceKill", rewardRows(false, 100)}, {"memberKill", rewardRows(false, 50)}};
    return JsonObject{{"msReward", rewards}};
}

/// Refuses to take the player to the fight between kingdoms, which the local server does not have.
std::string refuseCrossing(Session&, engine::Dictionary*) { return Command::refusal(NotNow); }

const Command state("monster.siege.activity.info", tellState);
const Command start("monster.siege.start", callMonsters);
const Command rewards("monster.siege.reward.info", tellRewards);
const Command entering("ckf.access", refuseCrossing);
const Command leaving("ckf.leave", refuseCrossing);
const Constants crossing("wb_condition", {"10", "10", "1"});
}

}
