/*
 * Copies a quest and its reward to a row. Fields that the message lacks are skipped, so a partial
 * update leaves the row's other keys alone.
 */
#include "Classes/receive/TaskReceive.h"

#include "Classes/receive/Fields.h"
#include "ExBaseData.pb.h"

namespace game {

void TaskReceive::makeExTaskInfoDic(const ExTaskInfo& quest, Dictionary* row) {
    if (quest.has_taskid()) fill(row, {{"id", quest.taskid()}});
    if (quest.has_taskstate()) fill(row, {{"state", quest.taskstate()}});
    if (quest.has_tasknum()) fill(row, {{"num", quest.tasknum()}});
    if (quest.has_order()) fill(row, {{"order", quest.order()}});
    if (quest.has_reward()) makeExRewardDic(row, quest.reward());
}

void TaskReceive::makeExRewardDic(Dictionary* row, const ExReward& reward) {
    Array* list = Array::create();
    // The row gets the list first and the entries are added to it afterwards, so a reward without
    // amounts still yields an empty list.
    fill(row, {{"reward", list}});
    if (reward.money_size() && reward.money(0) > 0) list->addObject(rowOf({{"type", 5}, {"value", reward.money(0)}}));
    // With fewer than five amounts, none is read. The position is the type, which is why money,
    // experience and items use 5 to 7.
    for (int type = 0; type < 5 && reward.res_size() >= 5; ++type)
        if (reward.res(type) > 0) list->addObject(rowOf({{"type", type}, {"value", reward.res(type)}}));
    if (reward.exp() > 0) list->addObject(rowOf({{"type", 6}, {"value", reward.exp()}}));
    for (const ExBagItem& item : reward.item())
        list->addObject(rowOf({{"type", 7}, {"value", rowOf({{"itemId", item.id()}, {"count", item.count()}})}}));
}

}
