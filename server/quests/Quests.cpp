#include "server/quests/Quests.h"

#include <algorithm>

#include "DceTaskReward.pb.h"
#include "DseTaskPush.pb.h"
#include "DseTaskReward.pb.h"
#include "server/Answers.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/Tables.h"

namespace server {

namespace {
enum State { InProgress = 1, Completed };

int progress(const PlayerState& player, const Row& quest) {
    int level = 0;
    for (const auto& [id, building] : player.buildings)
        if (building.type() == quest.number("go")) level = std::max(level, building.level());
    return level;
}

bool isOpen(const PlayerState& player, int id, const Row& quest) {
    const int before = int(quest.number("after"));
    return !player.rewardedQuests.count(id) && (!before || player.rewardedQuests.count(before));
}

void fillReward(const Row& quest, ExReward& reward) {
    reward.add_money(quest.number("gold"));
    for (const char* resource : {"wood", "food", "iron", "stone", "silver"}) reward.add_res(quest.number(resource));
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
}

int takeReward(Session& session, const DceTaskReward& request, DseTaskReward& reply) {
    PlayerState& player = session.player();
    const Row& quest = tables::row("task", request.taskid());
    if (!quest || !isOpen(player, request.taskid(), quest) || progress(player, quest) < quest.number("para2")) return NotNow;
    reply.set_taskid(request.taskid());
    fillReward(quest, *reply.mutable_reward());
    grant(player, reply.reward());
    player.rewardedQuests.insert(request.taskid());
    return Granted;
}

const Answers<DceTaskReward, DseTaskReward> rewards(takeReward);
}

DseTaskPush questsOf(const PlayerState& player) {
    DseTaskPush quests;
    for (const auto& [id, row] : tables::rows("task")) {
        if (!isOpen(player, id, row)) continue;
        const int reached = progress(player, row), wanted = int(row.number("para2"));
        ExTaskInfo& quest = *quests.add_task();
        quest.set_taskid(id);
        quest.set_tasknum(std::min(reached, wanted));
        quest.set_taskstate(reached >= wanted ? Completed : InProgress);
        fillReward(row, *quest.mutable_reward());
    }
    return quests;
}

DseTaskPush questNews(const DseTaskPush& known, const PlayerState& player) {
    DseTaskPush news;
    const DseTaskPush present = questsOf(player);
    for (const ExTaskInfo& quest : present.task()) {
        const auto isSame = [&](const ExTaskInfo& old) { return old.SerializeAsString() == quest.SerializeAsString(); };
        if (std::none_of(known.task().begin(), known.task().end(), isSame)) *news.add_task() = quest;
    }
    return news;
}

}
