#include "Classes/model/city/wallDefence.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"

namespace game {

int fullWallDefence() {
    constexpr int addedEffect = 344, percentEffect = 345;
    const auto& buildings = GlobalData::shared()->buildingList;
    const auto wall = buildings.find(FUN_BUILD_WALL_ID);
    const double base = wall == buildings.end() ? 0 : wall->second.para2;
    return static_cast<int>((base + CCCommonUtils::getEffectValueByNum(addedEffect)) *
                            (100 + CCCommonUtils::getEffectValueByNum(percentEffect)) / 100);
}

}
