/*
 * Answers the commands for achievements, the daily box and the reels with JSON, and pays their
 * rewards straight into the player's state. Achievements take their goals from table rows and
 * measure them with `progress`, which quests share, while the daily tasks are a fixed text. The
 * claimed achievements and the day of the last opened box are kept in one record, which is saved
 * with the player. Gold is added before an answer is built, because the answer reports the new
 * total.
 */
#include "server/quests/Achievements.pb.h"

#include "engine/base/Dictionary.h"
#include "server/Commands.h"
#include "server/Constants.h"
#include "server/JsonObject.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/quests/Quests.h"
#include "server/worldTime.h"

// Achievements, daily activity and the log-in reward.

namespace server {

namespace {
constexpr int boxPoints = 20, boxGold = 10;

JsonList goldReward(const PlayerState& player, std::int64_t amount) {
    return {JsonObject{{"type", 5}, {"value", amount}, {"total", player.gold}}};
}

// State 2 marks a claimed achievement; one that is merely reached still has 0, and shows only in
// `num`. The `total` in the reward is the gold at this moment, without the reward on offer.
JsonObject describe(PlayerState& player, int id) {
    const Row& step = tables::row("achievement", id);
    return {{"id", std::to_string(id)},
            {"num", progress(player, step)},
            {"state", player.of<kept::Achievements>().claimed().count(id) ? 2 : 0},
            {"reward", goldReward(player, step.number("gold"))}};
}

std::string listAchievements(Session& session, engine::Dictionary*) {
    JsonList list;
    for (const auto& [id, row] : tables::rows("achievement")) list.add(describe(session.player(), id));
    return JsonObject{{"list", list}};
}

std::string claimAchievement(Session& session, engine::Dictionary* params) {
    PlayerState& player = session.player();
    const int id = params->intForKey("id");
    const Row& step = tables::row("achievement", id);
    auto& claimed = *player.of<kept::Achievements>().mutable_claimed();
    // The goal is in `para1` here, whereas quests compare with `para2`. The entry made in
    // `claimed` below is what refuses a second payment.
    if (!step || claimed.count(id) || progress(player, step) < step.number("para1")) return Command::refusal(NotNow);
    claimed[id] = true;
    player.gold += step.number("gold");
    JsonObject answer{{"reward", goldReward(player, step.number("gold"))}};
    // Achievements follow each other by id: after claiming 7, the answer describes 8 if the table
    // has it.
    return tables::row("achievement", id + 1) ? answer.add("next", describe(player, id + 1)) : answer;
}

/// Returns the daily activity, which is the same every day: enough for the first reward.
std::string listDailyTasks(Session& session, engine::Dictionary*) {
    // `curReward` is 20 once today's box is open, the `point` value of the first reward, and 0
    // again on another world day.
    const bool isOpened = session.player().of<kept::Achievements>().box_day() == worldDay();
    return R"({"dailyQuest": [{"id": "2600101", "times": 2, "totalTimes": 4, "num": 0, "totalNum": 1},
                              {"id": "2600102", "times": 1, "totalTimes": 1, "num": 0, "totalNum": 20},
                              {"id": "2600103", "times": 0, "totalTimes": 1, "num": 0, "totalNum": 1},
                              {"id": "2600104", "times": 0, "totalTimes": 2, "num": 0, "totalNum": 1}],
               "rewardList": [{"point": 20, "info": [{"type": 5, "value": 10}]}, {"point": 60, "info": [{"type": 5, "value": 30}]}],
               "curReward": )" +
           std::to_string(isOpened ? boxPoints : 0) + "}";
}

std::string openDailyBox(Session& session, engine::Dictionary*) {
    kept::Achievements& kept = session.player().of<kept::Achievements>();
    if (kept.box_day() == worldDay()) return Command::refusal(NotNow);
    kept.set_box_day(worldDay());
    session.player().gold += boxGold;
    return JsonObject{{"award", goldReward(session.player(), boxGold)}};
}

std::string spinReels(Session& session, engine::Dictionary*) {
    constexpr int silver = 4;
    session.player().gold += 10;
    // The 200 silver is added within the expression, so that the printed total includes it.
    return R"({"1": {"type": 2, "values": ["5", "10", "20", "50", "100"], "total": ${gold}},
               "3": {"type": 1, "values": ["0", "1", "1", "1", "2"]}, "4": {"type": 1, "values": ["1", "2", "3", "4", "5"]},
               "2": {"type": 3, "values": ["50", "100", "200", "500", "900"], "total": )" +
           std::to_string(session.player().resources[silver] += 200) + "}}";
}

const Constants achievementsOn("function_on", 9, "1"), dailyOn("function_on3", 3, "1");
const Command achievements("achieve.ls", listAchievements), claim("achieve.reward", claimAchievement),
    medals("medal.list", R"({"medal": []})");
const Command dailyTasks("daily.quest.ls", listDailyTasks), dailyBox("daily.quest.reward", openDailyBox);
const Command reels("loginAward.receive", spinReels);
}

}
