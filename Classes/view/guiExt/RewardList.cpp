/*
 * Parses a reward list from text, splitting entries at "|" and their fields at ";", and shows the
 * result as icons.
 */
#include "Classes/view/guiExt/RewardList.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/app/ViewTable.h"
#include "Classes/view/guiExt/RewardIcon.h"

namespace game {

namespace {
constexpr float iconSide = 80;
const EnterView<RewardList> s_entry("RewardList", [] { return RewardList::create("0;0;500|5;0;20|7;200032;1"); });
}

RewardList* RewardList::create(const std::string& list) { return initialised(new RewardList, list); }

bool RewardList::init(const std::string& list) {
    if (!Node::init()) return false;
    std::vector<Reward> rewards;
    for (const std::string& entry : CCCommonUtils::splitString(list, "|")) {
        const std::vector<std::string> values = CCCommonUtils::splitString(entry, ";");
        // An entry needs exactly three fields: "7;200032;1" becomes type 7, id 200032 and amount
        // 1, while "7;200032" is dropped.
        if (values.size() == 3) rewards.push_back({text::toInt(values[0]), text::toInt(values[1]), text::toInt(values[2])});
    }
    addChild(createRewardIcons(rewards, iconSide));
    return true;
}

}
