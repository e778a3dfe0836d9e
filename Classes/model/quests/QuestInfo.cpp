/*
 * Builds a quest from its table row and later merges in the server's progress. Both steps divide
 * by the same unit, chosen from the quest's id, so that progress and required amount stay
 * comparable.
 */
#include "Classes/model/quests/QuestInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
std::string picture(const std::string& name) { return name.empty() ? "" : name + ".png"; }

/// Returns the number by which the quest's amounts are divided for display. Some quests, which the present table lacks, are counted in
/// seconds, but shown in minutes or hours; for all others, the number is 1.
int unitOf(int questId) {
    if (questId == 2302301) return 60;
    return questId >= 2302302 && questId <= 2302309 ? 3600 : 1;
}
}

// `building` reads `goalType`, so `goalType` must stay declared before it: members are initialised
// in the order of declaration.
QuestInfo::QuestInfo(const Dictionary* row)
    : id(row->stringForKey("id")),
      title(lang(row->stringForKey("title"))),
      target(row->stringForKey("target")),
      guide(row->stringForKey("guide")),
      icon1(picture(row->stringForKey("icon1"))),
      icon2(picture(row->stringForKey("icon2"))),
      rewardShow(row->stringForKey("rewardshow")),
      kind(row->intForKey("type3")),
      order1(row->intForKey("order1")),
      order2(row->intForKey("order2")),
      amount(row->intForKey("para2") / unitOf(row->intForKey("id"))),
      goal(row->intForKey("go")),
      goalType(row->intForKey("gotype")),
      building(goalType == FreePlot ? row->intForKey("para1") : 0),
      wantsLand(row->stringForKey("goal") == "land") {
    constexpr int noAmount = 999999;
    // Set here rather than in the list above, because `name` is declared before `amount`, which it
    // needs.
    name = lang(row->stringForKey("name"), CC_CMDITOA(row->has("para2") ? amount : noAmount));
}

void QuestInfo::parseServerDic(const Dictionary* data) {
    if (!data) return;
    take(data, "state", state);
    // Integer division drops the remainder: 5400 seconds in a quest shown in hours give 1.
    if (data->has("num")) progress = data->intForKey("num") / unitOf(text::toInt(id));
    if (Array* list = data->arrayForKey("reward")) reward = list;
    if (!data->has("order")) return;
    int order = data->intForKey("order");
    // A main quest takes the new order only in `order1`, a side quest only in `order2`, any other
    // kind in both.
    if (kind != Side) order1 = order;
    if (kind != Main) order2 = order;
}

bool QuestInfo::rewards(int type) const {
    for (unsigned i = 0; reward && i < reward->count(); ++i)
        if (const Dictionary* row = reward->dictAt(i); row && row->intForKey("type") == type) return true;
    return false;
}

}
