/*
 * Applies server data to an alliance key by key, so an answer may hold just a part of the fields,
 * and what it leaves out keeps its value. Two tables tie keys to members of the class, and
 * updateAllianceInfo walks through them before it handles the fields that need a conversion or a
 * limit. The table of texts also serves reset(), which prepares the object for another alliance.
 */
#include "Classes/model/AllianceInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
// The keys must match the server's spelling, as in "learderUid". A text added here is also cleared
// by reset(), whereas a number added to s_numbers has to be reset by hand.
constexpr std::pair<const char*, std::string AllianceInfo::*> s_texts[] = {
    {"alliancename", &AllianceInfo::name},
    {"abbr", &AllianceInfo::abbr},
    {"language", &AllianceInfo::language},
    {"uid", &AllianceInfo::uid},
    {"icon", &AllianceInfo::icon},
    {"country", &AllianceInfo::country},
    {"learderUid", &AllianceInfo::leaderUid},
    {"learderName", &AllianceInfo::leaderName},
    {"intro", &AllianceInfo::intro},
    {"announce", &AllianceInfo::announce},
};

constexpr std::pair<const char*, int AllianceInfo::*> s_numbers[] = {
    {"curMember", &AllianceInfo::curMember},
    {"maxMember", &AllianceInfo::maxMember},
    {"recruit", &AllianceInfo::recruit},
    {"rank", &AllianceInfo::rank},
    {"giftlevel", &AllianceInfo::giftLevel},
    {"reicon", &AllianceInfo::iconChangeCount},
    {"currentlevel", &AllianceInfo::currentLevel},
    {"helpcount", &AllianceInfo::helpCount},
    {"nextlevel", &AllianceInfo::nextLevel},
    {"militaryNum", &AllianceInfo::militaryNum},
    {"point", &AllianceInfo::point},
    {"accPoint", &AllianceInfo::accPoint},
    {"donateAvailable", &AllianceInfo::donateAvailable},
    {"alliancepoint", &AllianceInfo::alliancePoint},
    {"abbrRename", &AllianceInfo::abbrRename},
    {"serverId", &AllianceInfo::serverId},
};

constexpr const char* s_rankNames[] = {"rankone", "ranktwo", "rankthree", "rankfour", "rankfive"};
}

void AllianceInfo::updateAllianceInfo(Dictionary* data) {
    if (!data) return;
    // Zero means not seen yet, so later updates keep the first time until reset() sets it back to
    // zero.
    if (!firstSeenTime) firstSeenTime = GlobalData::shared()->getTimeStamp();
    for (auto [key, member] : s_texts)
        if (data->has(key)) this->*member = data->stringForKey(key);
    for (auto [key, member] : s_numbers)
        if (data->has(key)) this->*member = data->intForKey(key);
    // Converting a negative double to unsigned is undefined, so -5 is raised to 0 first.
    if (data->has("fightpower")) fightpower = static_cast<unsigned>(std::max(0.0, data->doubleForKey("fightpower")));
    if (data->has("applied")) applied = data->intForKey("applied") != 0;
    for (int i = 0; i < 6; ++i) {
        // The keys count from 1 and the array from 0: "giftexp1" fills giftExp[0] and "giftexp6"
        // fills giftExp[5].
        const std::string key = "giftexp" + std::to_string(i + 1);
        if (data->has(key)) giftExp[i] = data->intForKey(key);
    }
    for (int i = 0; i < 5; ++i)
        if (data->has(s_rankNames[i])) rankNames[i] = data->stringForKey(s_rankNames[i]);
    // Only the end of a waiting time is ever told here.
    if (data->has("donateCDTime") && data->intForKey("donateCDTime") <= 0) donateCDTime = 0;
    if (data->has("jointime") && data->intForKey("jointime") <= 0) joinTime = 0;
    Array* territories = data->arrayForKey("territory");
    for (unsigned i = 0; territories && i < territories->count(); ++i) {
        Dictionary* territory = territories->dictAt(i);
        if (!territory || !territory->has("uid")) continue;
        std::string title = territory->stringForKey("name");
        if (title.empty()) title = lang("115312", territory->stringForKey("count"));
        // A later territory with the same count replaces the earlier one. Counts that this answer
        // does not mention keep their titles.
        territoryTitles[territory->intForKey("count")] = {territory->stringForKey("uid"), title};
    }
}

void AllianceInfo::reset() {
    for (auto [key, member] : s_texts) (this->*member).clear();
    curMember = maxMember = helpCount = rank = firstSeenTime = 0;
    fightpower = 0;
    applied = true;
    recruit = 1;
    // Marks that no server is known, until an update brings a "serverId".
    serverId = -1;
    territoryTitles.clear();
}

}
