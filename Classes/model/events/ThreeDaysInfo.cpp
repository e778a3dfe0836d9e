#include "Classes/model/events/ThreeDaysInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

ThreeDaysInfo::ThreeDaysInfo(const Dictionary* row)
    : id(row->stringForKey("id")),
      dialog(lang(row->stringForKey("dialog"))),
      icon(row->stringForKey("icon")),
      rewardnum(row->intForKey("rewardnum")) {
    // An item by its id, anything else by its name.
    const std::string reward = row->stringForKey("rewardshow");
    rewardIcon = text::toInt(reward) ? CCCommonUtils::getIcon(reward) : "icon_" + reward + ".png";
    for (int i = 1; i <= 6; ++i)
        if (const int line = row->intForKey("dialog" + std::to_string(i)); line > 0) dialogTexts.push_back(lang(std::to_string(line)));
}

void ThreeDaysInfo::parseServerDic(const Dictionary* state) {
    take(state, "finish", finish);
    take(state, "receive", receive);
    take(state, "progress", progress);
    take(state, "aim", aim);
}

}
