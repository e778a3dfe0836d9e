#include "server/store/Repay.h"

#include "ExMailData.pb.h"
#include "server/Commands.h"
#include "server/JsonObject.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/mail/Mail.h"
#include "server/store/Purchases.pb.h"
#include "server/worldTime.h"

// The repay event. Players get a point for each gold that they buy; points are reset every week.

namespace server {

namespace {
constexpr int goldReward = 5, itemReward = 7;
constexpr int mailTitle = 133246, mailText = 133266, notRunning = 133267;

struct Tier {
    int points, gold;
    const char* items;
};

constexpr Tier tiers[] = {{200, 20, "200301;5|200311;5"},
                          {1000, 100, "200302;2|200312;2|200202;3"},
                          {2500, 250, "200203;3|200351;2|200501;1"},
                          {5000, 500, "200203;6|200401;1|200261;3|200501;2"},
                          {10000, 1000, "200203;12|200411;1|200415;1|200502;1"},
                          {20000, 2000, "200203;24|200402;1|200431;1|200427;1|200351;10|200502;2"},
                          {40000, 4000, "200203;48|200402;2|200412;2|200363;1|200502;5"}};

int thisWeek() { return worldTime() / week; }

bool isRunning(Session& session) { return session.realm().of<kept::Advertising>().ison(); }

int pointsOf(const PlayerState& player) {
    const kept::Repay& repay = player.of<kept::Repay>();
    return repay.week() == thisWeek() ? repay.points() : 0;
}

ExMail rewardMail(const Tier& tier) {
    ExMail mail = noticeOf(mailTitle, mailText);
    mail.mutable_reward()->add_money(tier.gold);
    attachItems(mail, tier.items);
    return mail;
}

JsonObject describe(const Tier& tier) {
    JsonList rewards{JsonObject{{"type", goldReward}, {"value", tier.gold}}};
    for (const auto& [id, count] : pairs(tier.items))
        rewards.add(JsonObject{{"type", itemReward}, {"value", JsonObject{{"id", id}, {"num", count}}}});
    return {{"point", tier.points}, {"reward", rewards}};
}

std::string describeEvent(Session& session, engine::Dictionary*) {
    if (!isRunning(session)) return Command::refusal(notRunning);
    constexpr long long weekInMs = week * 1000LL;
    JsonList rewards;
    for (const Tier& tier : tiers) rewards.add(describe(tier));
    return JsonObject{{"startTime", thisWeek() * weekInMs},
                      {"endTime", (thisWeek() + 1) * weekInMs},
                      {"payPoint", pointsOf(session.player())},
                      {"payRewards", rewards}};
}

const Command telling("repay.info", describeEvent);
}

int earnRepayPoints(Session& session, int gold) {
    if (!isRunning(session)) return 0;
    const int before = pointsOf(session.player()), points = before + gold;
    kept::Repay& repay = session.player().of<kept::Repay>();
    repay.set_week(thisWeek());
    repay.set_points(points);
    for (const Tier& tier : tiers)
        if (before < tier.points && tier.points <= points) deliverMail(session, rewardMail(tier));
    return points;
}

}
