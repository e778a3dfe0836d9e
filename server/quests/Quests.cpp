/*
 * Decides from the table "task" which quests a player sees, measures their goals and pays their
 * rewards. The list, the claim and the noting of reached goals all ask both `isOpen` and `isDone`.
 * These rest on two collections kept with the player, the rewarded quests and the reached ones,
 * while progress is computed afresh from his state at each call. `questNews` compares two lists,
 * so that a caller can pass on only what differs.
 */
#include "server/quests/Quests.h"

#include <algorithm>

#include "DceTaskReward.pb.h"
#include "DseTaskPush.pb.h"
#include "DseTaskReward.pb.h"
#include "server/Answers.h"
#include "server/Hooks.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/quests/Quests.pb.h"

namespace server {

namespace {
enum State { InProgress = 1, Completed };

/// The sample player begins with the quests from this id on: he has already completed all quests with lower ids.
constexpr int firstLateQuest = 2200000;

/// Whether the quest's goal is reached. It stays reached, even if soldiers are lost before the reward is claimed.
bool isDone(const PlayerState& player, int id, const Row& quest) {
    return player.of<kept::Quests>().reached().count(id) || progress(player, quest) >= quest.number("para2");
}

/// Whether the player can work on the quest. A main quest opens before the previous one's reward is claimed, so that there is
/// always a next goal.
bool isOpen(const PlayerState& player, int id, const Row& quest) {
    if (player.rewardedQuests.count(id)) return false;
    const auto before = split(quest.text("after"), ';');
    // Each quest in `after` must be rewarded or, if this is a main quest (`type3` is 1), done and
    // itself open. If 1 is rewarded and 2 is done but unclaimed, main quest 3 after 2 is open; 4
    // after 3 stays shut until 3 is done. The recursion needs a table without cycles.
    return std::all_of(before.begin(), before.end(), [&](const std::string& each) {
        const int last = std::atoi(each.c_str());
        if (player.rewardedQuests.count(last)) return true;
        const Row& row = tables::row("task", last);
        return quest.number("type3") == 1 && isDone(player, last, row) && isOpen(player, last, row);
    });
}

void finishEarlyQuests(PlayerState& player, Realm&) {
    for (const auto& [id, row] : tables::rows("task"))
        if (id < firstLateQuest) player.rewardedQuests.insert(id);
}

void fillReward(const Row& quest, ExReward& reward) {
    // The money and all five resources are added even when zero, since `grant` reads them by
    // position.
    reward.add_money(quest.number("gold"));
    for (const char* resource : {"wood", "food", "iron", "stone", "silver"}) reward.add_res(quest.number(resource));
    if (quest.number("exp")) reward.set_exp(int(quest.number("exp")));
    for (const auto& [id, count] : pairs(quest.text("item"))) {
        ExBagItem& item = *reward.add_item();
        item.set_id(id);
        item.set_count(count);
    }
}

void grant(PlayerState& player, const ExReward& reward) {
    player.gold += reward.money(0);
    for (size_t i = 0; i < player.resources.size(); ++i) player.resources[i] += reward.res(int(i));
    for (const ExBagItem& item : reward.item()) player.items[item.id()] += item.count();
    player.gainExp(reward.exp());
}

int takeReward(Session& session, const DceTaskReward& request, DseTaskReward& reply) {
    PlayerState& player = session.player();
    const Row& quest = tables::row("task", request.taskid());
    if (!quest || !isOpen(player, request.taskid(), quest) || !isDone(player, request.taskid(), quest)) return NotNow;
    reply.set_taskid(request.taskid());
    fillReward(quest, *reply.mutable_reward());
    grant(player, reply.reward());
    // The total is read after `grant`, so that it includes this reward. Inserting the id below
    // closes the quest to a second claim.
    if (reply.reward().exp()) reply.mutable_reward()->set_exptotal(player.exp);
    player.rewardedQuests.insert(request.taskid());
    return Granted;
}

// Only open quests are noted, so a goal that is met and lost again before its quest opens does not
// count.
void noteReached(Session& session) {
    PlayerState& player = session.player();
    for (const auto& [id, row] : tables::rows("task"))
        if (isOpen(player, id, row) && isDone(player, id, row)) (*player.of<kept::Quests>().mutable_reached())[id] = true;
}

const Answers<DceTaskReward, DseTaskReward> rewards(takeReward);
const OnChange noting(noteReached);
const OnSamplePlayer sample(finishEarlyQuests);
}

int progress(const PlayerState& player, const Row& quest) {
    const std::string goal = quest.text("goal");
    if (goal == "level") return player.level;
    if (goal == "land") return int(player.openedPlots.count(int(quest.number("para1"))));
    // Capping at the goal before the cast keeps a large stock from overflowing `int`. `at` throws
    // if `para1` is no valid index.
    if (goal == "resource") return int(std::min<std::int64_t>(player.resources.at(quest.number("para1")), quest.number("para2")));
    int reached = 0;
    if (goal == "soldiers") {
        for (const auto& [id, soldiers] : player.army) reached += soldiers.free() + soldiers.march();
        return reached;
    }
    // An empty goal asks for the highest level among buildings of the type in `go`; "buildings"
    // asks how many of the type in `para1` are above level 0. With levels 0, 2 and 5, the results
    // are 5 and 2. An unknown goal gives 0.
    const std::int64_t type = quest.number(goal.empty() ? "go" : "para1");
    for (const auto& [id, building] : player.buildings) {
        if (building.type() != type) continue;
        if (goal == "buildings") reached += building.level() > 0;
        if (goal.empty()) reached = std::max(reached, building.level());
    }
    return reached;
}

DseTaskPush questsOf(const PlayerState& player) {
    DseTaskPush quests;
    for (const auto& [id, row] : tables::rows("task")) {
        if (!isOpen(player, id, row)) continue;
        const bool done = isDone(player, id, row);
        const int wanted = int(row.number("para2"));
        ExTaskInfo& quest = *quests.add_task();
        quest.set_taskid(id);
        // A done quest shows its full goal, as the progress itself may be higher or have dropped
        // since.
        quest.set_tasknum(done ? wanted : progress(player, row));
        quest.set_taskstate(done ? Completed : InProgress);
        fillReward(row, *quest.mutable_reward());
    }
    return quests;
}

DseTaskPush questNews(const DseTaskPush& known, const PlayerState& player) {
    DseTaskPush news;
    const DseTaskPush present = questsOf(player);
    for (const ExTaskInfo& quest : present.task()) {
        // Comparing the serialized bytes catches a change in any field. Quests that have left the
        // list, such as rewarded ones, are not reported.
        const auto isSame = [&](const ExTaskInfo& old) { return old.SerializeAsString() == quest.SerializeAsString(); };
        if (std::none_of(known.task().begin(), known.task().end(), isSame)) *news.add_task() = quest;
    }
    return news;
}

}
