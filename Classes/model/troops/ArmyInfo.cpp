/*
 * Holds one kind of troop or trap: its values, its numbers and the end of its training. The
 * constructor and `setArmyInfo` share `takeCommon`, which changes only what the dictionary
 * contains, and then read the finish time. `setEndTime` completes or reschedules training, and the
 * getters look up names, texts and icons by `armyId`.
 */
#include "Classes/model/troops/ArmyInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"

namespace game {

namespace {
// Returns an empty text for an index outside the list, so callers need not check how many pieces
// there are.
std::string pieceOf(const std::string& list, const char* separator, int index) {
    const std::vector<std::string> pieces = CCCommonUtils::splitString(list, separator);
    return index >= 0 && index < static_cast<int>(pieces.size()) ? pieces[index] : "";
}
}

ArmyInfo::ArmyInfo(Dictionary* data) : isArmy(true) {
    takeCommon(data);
    stone = data->intForKey("copper");  // the table calls stone "copper"
    // Needs `armyId` from `takeCommon`. An id of 1234 gives 34.
    idTail = text::toInt(armyId) % 100;
    setFinishiTime(data);
}

void ArmyInfo::setArmyInfo(Dictionary* data) {
    takeCommon(data);
    take(data, "stone", stone);
    if (!data->has("finish")) return;
    // `setFinishiTime` returns early on an empty "finish", so without this reset the old time
    // would remain.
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
    finishTime = worldSeconds(data->doubleForKey("finish"));
    // Read only together with a finish time; `takeCommon` handles "train" in updates without one.
    train = data->intForKey("train");
}

// An `end` of 0 means that training is over. Unless `silent` is set, the trained troops join
// `free` and a hint appears; with `silent`, `train` is cleared without being added.
void ArmyInfo::setEndTime(double end, bool silent) {
    if (end == 0) {
        if (!silent) {
            // Must precede the reset of `train` below, or nothing would be added.
            free = plus(free, train);
            showFinishedHint(getBodyIcon());
        }
        train = 0;
    }
    finishTime = worldSeconds(end);
}

void ArmyInfo::showFinishedHint(const std::string& picture) const {
    CCCommonUtils::flyHint(picture, lang(isArmy ? texts::troopsAreReady : texts::trapsAreReady),
                           lang(isArmy ? texts::newInYourArmy : texts::newOnYourWall, getName()));
}

int ArmyInfo::getArm() const { return text::toInt(CCCommonUtils::getPropById(armyId, "arm")); }

std::string ArmyInfo::getName() const { return CCCommonUtils::getNameById(getRealItemId()); }

std::string ArmyInfo::getCharacter() const {
    const std::string id = CCCommonUtils::getPropById(armyId, "character");
    return id.empty() ? "" : lang(id);
}

std::string ArmyInfo::getDesc() const { return lang(CCCommonUtils::getPropById(armyId, "description")); }

std::string ArmyInfo::getFullDesc() const {
    const std::string character = getCharacter();
    return character.empty() ? getDesc() : character + "\n" + getDesc();
}

std::string ArmyInfo::getIcon() const { return CCCommonUtils::getIcon(armyId); }

std::string ArmyInfo::getAttrIcon(int feature) const { return pieceOf(CCCommonUtils::getPropById(armyId, "featureicon"), ";", feature); }

// Appends exactly two ids, which are empty if the feature is missing. From "a;b|c;d", feature 1
// gives "c" and "d".
void ArmyInfo::getAttrDesc(int feature, std::vector<std::string>& ids) const {
    const std::string entry = pieceOf(CCCommonUtils::getPropById(armyId, "featuredescription"), "|", feature);
    ids.push_back(pieceOf(entry, ";", 0));
    ids.push_back(pieceOf(entry, ";", 1));
}

}
