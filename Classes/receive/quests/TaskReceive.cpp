/*
 * Handles the answer to collecting a quest's reward and the push with changed quests. The answer
 * first grants the reward and then tells the quest controller which quest it was for. The push is
 * turned into one dictionary for each quest, with its reward as a nested list, and goes to
 * `updateTask`.
 */
#include "Classes/receive/quests/TaskReceive.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseTaskPush.pb.h"
#include "DseTaskReward.pb.h"

namespace game {

static ReplyEntry<DseTaskReward> s_reward(&TaskReceive::handleTaskRewardResponse);
static ReplyEntry<DseTaskPush> s_push(&TaskReceive::handleTaskPushResponse);

void TaskReceive::handleTaskRewardResponse(const DseTaskReward& reply) {
    // On an error nothing is granted, and the quest controller is not told of a success.
    if (reply.ret() != 0) return ReceiveUtil::showErrorMsg("", 0, reply.ret());
    grant(reply.reward());
    quests()->getRewardSuccessHandle(std::to_string(reply.taskid()));
}

void TaskReceive::handleTaskPushResponse(const DseTaskPush& push) { quests()->updateTask(listOf(push.task(), &makeExTaskInfoDic)); }

// Copies only the fields that the message contains, so a reader of the row can tell a missing
// field from a zero.
void TaskReceive::makeExTaskInfoDic(const ExTaskInfo& quest, Dictionary* row) {
    if (quest.has_taskid()) fill(row, {{"id", quest.taskid()}});
    if (quest.has_taskstate()) fill(row, {{"state", quest.taskstate()}});
    if (quest.has_tasknum()) fill(row, {{"num", quest.tasknum()}});
    if (quest.has_order()) fill(row, {{"order", quest.order()}});
    if (quest.has_reward()) makeExRewardDic(row, quest.reward());
}

void TaskReceive::makeExRewardDic(Dictionary* row, const ExReward& reward) {
    Array* list = Array::create();
    // The list is put into the row while it is still empty. The entries added below reach the row
    // because both refer to the same array.
    fill(row, {{"reward", list}});
    if (reward.money_size() && reward.money(0) > 0) list->addObject(rowOf({{"type", 5}, {"value", reward.money(0)}}));
    // Resources are listed only if the message has all five amounts; with three amounts, none is
    // listed. `parseRewardInfo` takes as many as there are.
    for (int type = 0; type < 5 && reward.res_size() >= 5; ++type)
        if (reward.res(type) > 0) list->addObject(rowOf({{"type", type}, {"value", reward.res(type)}}));
    if (reward.exp() > 0) list->addObject(rowOf({{"type", 6}, {"value", reward.exp()}}));
    for (const ExBagItem& item : reward.item())
        list->addObject(rowOf({{"type", 7}, {"value", rowOf({{"itemId", item.id()}, {"count", item.count()}})}}));
}

void TaskReceive::grant(const ExReward& reward) {
    // Do not use `makeExRewardDic`: its list lacks the new totals, which are needed to update the player's gold, resources and items.
    Array* rewards = Array::create();
    ReceiveUtil::parseRewardInfo(reward, rewards);
    const std::string text = prizes()->applyAndDescribe(rewards);
    // `applyAndDescribe` is called in any case; an empty description only means that no hint is
    // shown.
    if (!text.empty()) CCCommonUtils::flyHint("quest_icon_1.png", lang(texts::rewardReceived), text);
}

}
