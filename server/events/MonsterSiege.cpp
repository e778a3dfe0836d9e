// The monster siege, which each alliance can start once a day. Its waves and figures are samples: no monster marches.
#include <algorithm>

#include "engine/base/Values.h"
#include "server/Commands.h"
#include "server/Constants.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/events/Events.pb.h"
#include "server/world/Land.h"
#include "server/worldTime.h"

namespace server {

namespace {
using engine::text::format;
constexpr int waveSeconds = 180, waves = 10, payingSeconds = 600;

/// Returns the time at which the player's alliance started its siege; 0 if there is none today. A siege that lasts past midnight counts
/// until it has ended.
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
    const std::string window = format(R"("activityST": %d, "activityET": %d)", opening, closing);
    if (!start) return "{" + window + R"(, "siegeST": 0, "siegeET": 0, "nextRoundTime": 0, "rewardTime": 0})";
    const int wave = std::min(waves, (worldTime() - start) / waveSeconds + 1), tile = session.player().gridId;
    return "{" + window + format(R"(, "siegeST": %d, "siegeET": %d, "rewardTime": %d)", start, end, end + payingSeconds) +
           format(R"(, "round": %d, "nextRoundTime": %d, "x": %d, "y": %d)", wave, start + wave * waveSeconds, tile % Land::width,
                  tile / Land::width) +
           format(R"(, "userKill": %d, "allKill": %d, "userRank": 14, "allRank": 3, "userState": 1)", 120 * wave, 900 * wave) +
           format(R"(, "monsterInfo": [{"monsterId": 700001, "count": %d}, {"monsterId": 700004, "count": %d}]})", 400 * wave, 50 * wave);
}

std::string callMonsters(Session& session, engine::Dictionary*) {
    if (alliances::ownRank(session) < alliances::Officer) return Command::refusal(alliances::NoRight);
    if (calledAt(session)) return Command::refusal(NotNow);
    (*session.realm().of<kept::MonsterSieges>().mutable_calledat())[alliances::own(session)->id()] = worldTime();
    session.pushNamed("push.monster.attack", R"({"type": 1})");
    return format(R"({"pointId": %d})", session.player().gridId);
}

/// Returns seven rows with the rewards for goals or for places. The rewards rise with the goals and fall with the places.
std::string rewardRows(bool areGoals, int gold) {
    constexpr int count = 7;
    std::string rows;
    for (int rank = 0; rank < count; ++rank) {
        const int share = areGoals ? rank + 1 : count - rank;
        rows += format(R"(%s{"rank": %d, )", rank ? ", " : "", rank);
        if (areGoals) rows += format(R"("memberKill": %d, "allianceKill": %d, )", 100 * share, 1000 * share);
        rows += format(R"("reward": [{"type": 5, "value": %d}, {"type": 7, "value": {"id": 200203, "num": %d}}]})", gold * share, share);
    }
    return "[" + rows + "]";
}

std::string tellRewards(Session&, engine::Dictionary*) {
    return R"({"msReward": {"gole": )" + rewardRows(true, 20) + R"(, "allianceKill": )" + rewardRows(false, 100) + R"(, "memberKill": )" +
           rewardRows(false, 50) + "}}";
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
