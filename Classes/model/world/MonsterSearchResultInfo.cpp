/*
 * Reads one event from a lair's exploration and puts it into words. parse stores the ids and lists
 * as they arrive; describe looks up the names and picks the sentence by kind, so the text follows
 * the language in use at the time of the call.
 */
#include "Classes/model/world/MonsterSearchResultInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"

namespace game {

namespace {
std::string lossesOf(const Dictionary* dead) {
    std::string list;
    if (!dead) return list;
    for (const std::string& id : dead->keys()) list += CCCommonUtils::getNameById(id) + " * " + dead->stringForKey(id) + " ";
    return list;
}

// Pairs types and amounts by position. If one list is longer, its surplus is dropped: "1|2" with
// "500" lists only type 1.
std::string resourcesOf(const std::string& typeList, const std::string& amountList) {
    const std::vector<std::string> types = CCCommonUtils::splitString(typeList, "|"), amounts = CCCommonUtils::splitString(amountList, "|");
    std::string list;
    for (std::size_t i = 0; i < std::min(types.size(), amounts.size()); ++i)
        list += CCCommonUtils::getResourceNameByType(text::toInt(types[i])) + " * " + amounts[i] + " ";
    return list;
}
}

// The object is autoreleased, so a caller that wants to keep it must retain it, for example in a
// Ref.
MonsterSearchResultInfo* MonsterSearchResultInfo::create() {
    auto* result = new MonsterSearchResultInfo;
    result->autorelease();
    return result;
}

// `kind`, `time` and `dead` are replaced by each row; the other fields keep their values if their
// keys are missing.
void MonsterSearchResultInfo::parse(const Dictionary* row) {
    kind = row->intForKey("t");
    time = row->intForKey("time");
    take(row, "fr", found);
    take(row, "exp", exp);
    take(row, "itemId", itemId);
    take(row, "npcId", npcId);
    take(row, "fid", fid);
    take(row, "resType", resType);
    take(row, "resValue", resValue);
    dead = row->dictForKey("dead");
}

std::string MonsterSearchResultInfo::describe() const {
    switch (kind) {
        case Encounter:
            // The sentence about experience follows a defeat as well as a victory.
            return lang(found ? texts::youWon : texts::youWereBeaten) +
                   lang(texts::fightGaveExperience, CCCommonUtils::getNameById(npcId), std::to_string(exp));
        case Item: return lang(texts::yourTroopsFound, CCCommonUtils::getNameById(itemId));
        case Losses: return lang(texts::youLostTroops, lossesOf(dead));
        case Resources: return lang(texts::yourTroopsFound, resourcesOf(resType, resValue));
        default: return "";
    }
}

}
