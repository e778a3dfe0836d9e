/*
 * Small helpers for the screens about allied troops: they size progress bars, format coordinates,
 * look up properties of the embassy, check marching distance and show a troop's picture and level.
 * They keep no state of their own and read the player, the buildings and the configuration afresh
 * on each call.
 */
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"

#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace cooperation {

bool isPlayer(const std::string& uid) { return uid == data()->playerInfo.uid; }

void showProgress(Node* bar, float fullWidth, float share) {
    // Only the width changes: a share of 0.25 with a full width of 500 gives 125. The share isn't
    // clamped here, so the caller must keep it within range.
    bar->setContentSize(fullWidth * share, bar->getContentSize().height);
    bar->setVisible(share > 0);
}

std::string coordinatesOf(int tile) {
    const Point point = WorldController::getPointByIndex(tile);
    return CC_ITOA(point.x) + "," + CC_ITOA(point.y);
}

std::string embassyValue(const std::string& name) {
    FunBuildController* city = buildings();
    const int id = city->getMaxLvBuildByType(FUN_BUILD_EMBASSY);
    // The configuration has one entry per level, and its id is the building type plus the level.
    // At level 5 the key is `FUN_BUILD_EMBASSY` + 5.
    return id > 0 ? CCCommonUtils::getPropById(CC_ITOA(FUN_BUILD_EMBASSY + city->getFunbuildById(id).level), name) : "";
}

bool checkDistance(int tile) {
    const double limit = data()->worldConfig.march[WorldConfig::Farthest];
    // A tile at exactly the limit still counts as near enough.
    const bool isNear = world()->getDistance(WorldController::getPointByIndex(tile), false, false) <= limit;
    if (!isNear) CCCommonUtils::flyText(lang(texts::tooFarForMarch));
    return isNear;
}

void showTroopHead(Node* slot, const std::string& armyId, float side) {
    const auto kind = data()->armyList.find(armyId);
    // An id that isn't in `armyList` leaves the slot as it was.
    if (kind != data()->armyList.end()) showPictureIn(slot, kind->second.getHeadIcon(), side);
}

// The last two digits of the id count levels from 0, so an id that ends in 04 gives 4 + 1 = 5.
int troopLevel(const std::string& armyId) { return text::toInt(armyId) % 100 + 1; }

}

}
