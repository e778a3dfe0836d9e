/*
 * Fills achievements and medals from table rows, and lays the server's progress over an
 * achievement's static data. Updating an achievement reloads its row first, because completion and
 * visibility depend on the target and castle level read there.
 */
#include "Classes/model/quests/AchievementInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/CCRapidXMLParser.h"

namespace game {

void AchievementInfo::initData(const std::string& rowId) {
    const Dictionary* row = CCRapidXMLParser::getInstance()->getObjectByKey(rowId);
    id = rowId;
    take(row, "series", series);
    take(row, "para1", target);
    take(row, "show", showLevel);
    take(row, "level", level);
    take(row, "medal", medal);
    name = lang(row->stringForKey("type"));
    description = lang(row->stringForKey("dialog"), CC_ITOA_K(static_cast<std::int64_t>(target)));
    mainIcon = row->stringForKey("icon_main") + ".png";
    subIcon = row->stringForKey("icon_sub") + ".png";
    // A fresh array on each load keeps repeated updates from piling up the same rewards.
    rewards = Array::create();
}

void AchievementInfo::updateData(const Dictionary* data) {
    initData(data->stringForKey("id"));
    take(data, "num", progress);
    state = data->intForKey("state");
    // Only an achievement in progress is promoted: 10 of 10 makes it complete, but a claimed one
    // stays claimed.
    if (state == InProgress && progress >= target) state = Complete;
    const Array* promised = data->arrayForKey("reward");
    for (unsigned i = 0; promised && i < promised->count(); ++i)
        if (Dictionary* reward = promised->dictAt(i)) rewards->addObject(reward);
    refreshVisibleFlag();
}

bool AchievementInfo::refreshVisibleFlag() {
    const bool shows = buildings()->getMainCityLv() >= showLevel;
    // The exchange stores the new flag and compares it with the old one.
    return std::exchange(isVisible, shows) != shows;
}

void MedalInfo::initData(const std::string& rowId) {
    const Dictionary* row = CCRapidXMLParser::getInstance()->getObjectByKey(rowId);
    // Without an id in the row, the medal keeps all its previous values.
    if (!row->has("id")) return;
    id = row->intForKey("id");
    name = lang(row->stringForKey("name"));
    mainIcon = row->stringForKey("icon_main") + ".png";
    baseIcon = row->stringForKey("icon_base") + ".png";
    achievement = row->stringForKey("achievement");
    colorStyle = row->intForKey("icon_sub");
}

}
