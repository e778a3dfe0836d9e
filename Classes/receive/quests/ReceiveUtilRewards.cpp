/*
 * Turns a reward message into rows with a "type" and a "value" and appends them to the caller's
 * list. `parseRewardInfo` also gives the amount that the player will have afterwards. It
 * calculates this from the present totals, so it must run before they are updated.
 * `parseRewardInfoEx` gives items without that amount and puts experience before gold.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/receive/ReceiveUtil.h"
#include "ExBaseData.pb.h"

namespace game {

namespace {
constexpr int typeGold = 5, typeExp = 6, typeItem = 7;

void addGold(const ExReward& reward, Array* list) {
    // Only the first money entry counts, and a zero gives no row.
    if (!reward.money_size() || !reward.money(0)) return;
    list->addObject(rowOf({{"type", typeGold}, {"value", reward.money(0)}, {"total", plus(reward.money(0), data()->playerInfo.gold)}}));
}

void addExp(const ExReward& reward, Array* list) {
    if (!reward.exp()) return;
    // A positive total from the server wins. Otherwise the total is calculated from the player's
    // present experience.
    const int total = reward.exptotal() > 0 ? reward.exptotal() : plus(reward.exp(), data()->playerInfo.exp);
    list->addObject(rowOf({{"type", typeExp}, {"value", reward.exp()}, {"total", total}}));
}

void addResources(const ExReward& reward, Array* list) {
    // The index is the resource type. The limit of 5 keeps these types below `typeGold`.
    for (int type = 0; type < std::min(5, reward.res_size()); ++type)
        if (reward.res(type))
            list->addObject(rowOf({{"type", type},
                                   {"value", reward.res(type)},
                                   {"total", plus(reward.res(type), CCCommonUtils::getCurResourceByType(type))}}));
}
}

void ReceiveUtil::parseRewardInfo(const ExReward& reward, Array* list) {
    // Keep a running total for each item, because the reward may contain an item more than once.
    std::map<int, int> totals;
    for (const ExBagItem& item : reward.item()) {
        // The held count is stored only when an id comes up for the first time. With 10 held and
        // entries of 3 and 2, the rows get the counts 13 and 15.
        int& total = totals.try_emplace(item.id(), items()->getToolInfoById(item.id()).getCNT()).first->second;
        total = plus(total, item.count());
        list->addObject(rowOf({{"type", typeItem}, {"value", rowOf({{"count", total}, {"num", item.count()}, {"itemId", item.id()}})}}));
    }
    addGold(reward, list);
    addExp(reward, list);
    addResources(reward, list);
}

void ReceiveUtil::parseRewardInfoEx(const ExReward& reward, Array* list) {
    for (const ExBagItem& item : reward.item())
        list->addObject(rowOf({{"type", typeItem}, {"value", rowOf({{"count", item.count()}, {"itemId", item.id()}})}}));
    addExp(reward, list);
    addGold(reward, list);
    addResources(reward, list);
}

}
