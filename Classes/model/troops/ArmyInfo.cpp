#include "Classes/model/troops/ArmyInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

ArmyInfo::ArmyInfo(Dictionary* data) : isArmy(true) {
    takeCommon(data);
    stone = data->intForKey("copper");  // as the table calls it
    idTail = text::toInt(armyId) % 100;
    setFinishiTime(data);
}

void ArmyInfo::setArmyInfo(Dictionary* data) {
    takeCommon(data);
    take(data, "stone", stone);
    if (!data->has("finish")) return;
    finishTime = 0;
    setFinishiTime(data);
}

void ArmyInfo::takeCommon(Dictionary* data) {
    take(data, "id", armyId);
    take(data, "level", level);
    take(data, "wood", wood);
    take(data, "food", food);
    take(data, "silver", silver);
    take(data, "iron", iron);
    take(data, "time", time);
    take(data, "heal_silver", healSilver);
    take(data, "heal_res", healRes);
    take(data, "heal_time", healTime);
    take(data, "upkeep", upkeep);
    take(data, "power", power);
    take(data, "range", range);
    take(data, "defen", defen);
    take(data, "move", move);
    take(data, "attack", attack);
    take(data, "defence", defence);
    take(data, "pve", pve);
    take(data, "load", load);
    take(data, "speed", speed);
    take(data, "health", health);
    take(data, "free", free);
    take(data, "march", march);
    take(data, "train", train);
}

void ArmyInfo::setFinishiTime(Dictionary* data) {
    if (data->stringForKey("finish").empty()) return;
    finishTime = static_cast<int>(data->doubleForKey("finish"));
    train = data->intForKey("train");
}

std::string ArmyInfo::getName() const { return CCCommonUtils::getNameById(armyId); }

std::string ArmyInfo::getCharacter() const {
    const std::string id = CCCommonUtils::getPropById(armyId, "character");
    return id.empty() ? "" : lang(id);
}

std::string ArmyInfo::getDesc() const { return lang(CCCommonUtils::getPropById(armyId, "description")); }

std::string ArmyInfo::getIcon() const { return CCCommonUtils::getIcon(armyId); }

}
