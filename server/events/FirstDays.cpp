// The goals of the table "threedays", for the first three days of every player.
#include <algorithm>

#include "DceActivityThreeDays.pb.h"
#include "DseActivityThreeDays.pb.h"
#include "DseInit.pb.h"
#include "server/Answers.h"
#include "server/Hooks.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/events/Events.pb.h"
#include "server/events/Power.h"
#include "server/worldTime.h"

namespace server {

namespace {
using Goals = google::protobuf::RepeatedPtrField<ExThreeDays>;
constexpr int duration = 3 * day;
/// The `ret` of `DseActivityThreeDays` for a granted reward. Most other replies report success by 0.
constexpr int claimGranted = 1;

std::int64_t progressOf(Session& session, const Row& goal) {
    const PlayerState& player = session.player();
    const std::string measure = goal.text("measure");
    if (measure == "lord") return player.level;
    if (measure == "alliance") return alliances::own(session) != nullptr;
    if (measure != "building") return powerOf(player, measure);
    int level = 0;
    for (const auto& [id, building] : player.buildings)
        if (building.type() == goal.number("building")) level = std::max(level, building.level());
    return level;
}

/// Notes which goals the player has reached, and returns all goals; none after the three days have ended.
Goals updateGoals(Session& session) {
    kept::FirstDays& days = session.player().of<kept::FirstDays>();
    Goals goals;
    if (worldTime() >= days.end()) return goals;
    for (const auto& [id, row] : tables::rows("threedays")) {
        ExThreeDays& goal = *goals.Add();
        goal.set_id(id);
        goal.set_endtm(days.end());
        goal.set_aim(row.number("aim"));
        goal.set_receive(std::count(days.claimed().begin(), days.claimed().end(), id));
        // A goal that was reached once stays reached, even if soldiers are lost before the reward is claimed.
        bool& isReached = (*days.mutable_reached())[id];
        isReached = isReached || goal.receive() || progressOf(session, row) >= goal.aim();
        goal.set_progress(isReached ? goal.aim() : progressOf(session, row));
        goal.set_finished(isReached);
    }
    return goals;
}

/// Returns the present goals and stores them in the session as known to the client.
const Goals& rememberGoals(Session& session) { return *session.of<DseActivityThreeDays>().mutable_threedays() = updateGoals(session); }

void grant(PlayerState& player, const Row& goal, ExReward& reward) {
    const int itemId = int(goal.number("rewardshow")), count = int(goal.number("rewardnum"));
    if (!itemId) {
        reward.add_money(count);
        player.gold += count;
        return;
    }
    ExBagItem& item = *reward.add_item();
    item.set_id(itemId);
    item.set_count(count);
    player.items[itemId] += count;
}

int claim(Session& session, const DceActivityThreeDays& request, DseActivityThreeDays& reply) {
    const Goals goals = updateGoals(session);
    const bool isDue = std::any_of(goals.begin(), goals.end(), [&](const ExThreeDays& goal) {
        return goal.id() == request.id() && goal.finished() && !goal.receive();
    });
    reply.set_id(request.id());
    if (isDue) {
        session.player().of<kept::FirstDays>().add_claimed(request.id());
        grant(session.player(), tables::row("threedays", request.id()), *reply.mutable_reward());
        reply.set_ret(claimGranted);
    }
    *reply.mutable_threedays() = rememberGoals(session);
    return isDue ? Granted : NotNow;
}

void tellProgress(Session& session) {
    if (!session.isReady()) return;
    const DseActivityThreeDays& told = session.of<DseActivityThreeDays>();
    const std::string known = told.SerializeAsString();
    rememberGoals(session);
    if (told.SerializeAsString() != known) session.pushAfter(told);
}

const OnNewPlayer starting([](PlayerState& player, Realm&) { player.of<kept::FirstDays>().set_end(worldTime() + duration); });
const OnLogIn loggingIn([](Session& session, DseInit& init) { *init.mutable_threedays() = rememberGoals(session); });
const OnChange progressing(tellProgress);
const Answers<DceActivityThreeDays, DseActivityThreeDays> claiming(claim);
}

}
