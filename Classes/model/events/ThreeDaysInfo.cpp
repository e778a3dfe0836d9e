/*
 * Fills a goal from two sources: parse takes the texts and icons from the table row, and
 * parseServerDic takes the player's progress. Neither touches the other's fields, so they can run
 * in either order and be repeated.
 */
#include "Classes/model/events/ThreeDaysInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

ThreeDaysInfo* ThreeDaysInfo::create() {
    auto* goal = new ThreeDaysInfo;
    goal->autorelease();
    return goal;
}

void ThreeDaysInfo::parse(const Dictionary* row) {
    constexpr int mostHints = 6;
    if (!row || row->intForKey("id") < 0) return;
    id = row->stringForKey("id");
    dialogId = row->stringForKey("dialog");
    dialog = lang(dialogId);
    icon = row->stringForKey("icon");
    rewardnum = row->intForKey("rewardnum");
    // "rewardshow" is the id of an item, which has an icon, or else a part of the icon's file name.
    const std::string reward = row->stringForKey("rewardshow");
    rewardIcon = text::toInt(reward) ? CCCommonUtils::getIcon(reward) : "icon_" + reward + ".png";
    // Cleared first, so that parsing again does not append the hints twice. A gap does not end the
    // list: 5, 0 and 7 under "dialog1" to "dialog3" give two hints.
    dialogTexts.clear();
    for (int i = 1; i <= mostHints; ++i)
        if (const int line = row->intForKey("dialog" + std::to_string(i)); line > 0) dialogTexts.push_back(lang(std::to_string(line)));
}

void ThreeDaysInfo::parseServerDic(const Object* object) {
    // The cast gives null both for a null object and for one of another type, so one test covers
    // both.
    const auto* state = dynamic_cast<const Dictionary*>(object);
    if (!state) return;
    take(state, "finish", finish);
    take(state, "receive", receive);
    take(state, "progress", progress);
    take(state, "aim", aim);
}

}
