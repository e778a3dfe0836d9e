/*
 * Fills and clears alliance records, both the player's own and those of other alliances.
 * `updateAllianceInfo` merges partial server data into a record, so repeated calls add to what is
 * known. The player's own record lives in the player's data; other records with its uid are
 * copies, which `living` swaps for the original. Updates and `reset` also reach beyond the record,
 * into the alliance's research and chat.
 */
#include "Classes/model/alliance/AllianceInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/effects.h"

namespace game {

AllianceInfo& ownAlliance() { return *data()->playerInfo.allianceInfo; }

void takeScore(const Dictionary* data, const std::string& key, unsigned& score) {
    // Clamping comes before the cast because converting a double outside the range of `unsigned`
    // is undefined. 5000000000 becomes 4294967295 where `unsigned` has 32 bits, and -1 becomes 0.
    constexpr double highest = std::numeric_limits<unsigned>::max();
    if (data->has(key)) score = static_cast<unsigned>(std::max(0.0, std::min(data->doubleForKey(key), highest)));
}

AllianceInfo* AllianceInfo::create(Dictionary* data) {
    auto* alliance = new AllianceInfo;
    alliance->autorelease();
    // Set before the update, so that it stands only if `data` has no "recruit".
    alliance->recruit = 1;
    alliance->updateAllianceInfo(data);
    return alliance;
}

// The name must match exactly. Each row up to the match becomes a record of its own; those that do
// not match are left to the autorelease pool.
AllianceInfo* AllianceInfo::findIn(Object* answer, const std::string& name) {
    const Array* list = CCCommonUtils::castDict(answer)->arrayForKey("list");
    for (unsigned i = 0; list && i < list->count(); ++i)
        if (AllianceInfo* alliance = create(list->dictAt(i)); alliance->name == name) return alliance;
    return nullptr;
}

// The membership check is needed because the stored uid is empty without an alliance, and would
// equal the empty uid of an unfilled record.
bool AllianceInfo::isOwn() const { return data()->playerInfo.isInAlliance() && uid == ownAlliance().uid; }

AllianceInfo* AllianceInfo::living() { return isOwn() ? &ownAlliance() : this; }

// The bonus is an effect of the player, so it must not be added to another alliance's limit.
int AllianceInfo::getSelfAllianceNum() const {
    return plus(maxMember, isOwn() ? CCCommonUtils::getEffectValueByNum(effects::AllianceMembers) : 0);
}

void AllianceInfo::updateAllianceInfo(Dictionary* data) {
    if (!data) return;
    // Later updates keep the first time. `reset` sets it to 0, so the next alliance gets a new
    // one.
    if (!firstSeenTime) firstSeenTime = GlobalData::shared()->getTimeStamp();
    take(data, "alliancename", name);
    take(data, "abbr", abbr);
    take(data, "curMember", curMember);
    take(data, "maxMember", maxMember);
    take(data, "language", language);
    takeScore(data, "fightpower", fightpower);
    take(data, "applied", applied);
    // The keys count from 1 and the array from 0: "giftexp1" goes to `giftExp[0]`, "giftexp6" to
    // `giftExp[5]`.
    for (int i = 0; i < 6; ++i) take(data, "giftexp" + std::to_string(i + 1), giftExp[i]);
    take(data, "uid", uid);
    take(data, "icon", icon);
    take(data, "country", country);
    take(data, "recruit", recruit);
    take(data, "learderUid", leaderUid);
    take(data, "learderName", leaderName);
    take(data, "rank", rank);
    take(data, "giftlevel", giftLevel);
    take(data, "reicon", iconChangeCount);
    take(data, "currentlevel", currentLevel);
    take(data, "helpcount", helpCount);
    take(data, "nextlevel", nextLevel);
    take(data, "intro", intro);
    take(data, "announce", announce);
    static const char* const titles[] = {"rankone", "ranktwo", "rankthree", "rankfour", "rankfive"};
    for (int i = 0; i < 5; ++i) take(data, titles[i], rankNames[i]);
    take(data, "militaryNum", militaryNum);
    take(data, "point", point);
    take(data, "accPoint", accPoint);
    take(data, "donateAvailable", donateAvailable);
    take(data, "alliancepoint", alliancePoint);
    take(data, "abbrRename", abbrRename);
    // Use "donateCDTime" and "jointime" only to reset the times to 0. Other waiting times come with the answers about donations.
    if (data->has("donateCDTime") && data->intForKey("donateCDTime") <= 0) donateCDTime = 0;
    if (data->has("jointime") && data->intForKey("jointime") <= 0) joinTime = 0;
    takeTerritories(data->arrayForKey("territory"));
    // Needs the `uid` taken above, since a new record has none before that. The science of other
    // alliances is ignored, because `research()` holds that of the player's alliance.
    if (data->arrayForKey("allianceScience") && uid == ownAlliance().uid)
        research()->initAllianceScienceData(data->arrayForKey("allianceScience"));
    take(data, "serverId", serverId);
}

// Adds or replaces entries by their number, and leaves numbers that the list does not mention. A
// null list changes nothing.
void AllianceInfo::takeTerritories(Array* territories) {
    for (unsigned i = 0; territories && i < territories->count(); ++i) {
        const Dictionary* territory = territories->dictAt(i);
        if (!territory || !territory->has("uid")) continue;
        std::string title = territory->stringForKey("name");
        // A territory without a name gets a numbered title: with "count" 3, the fortress text is
        // filled with "3".
        if (title.empty()) title = lang(texts::numberedFortress, territory->stringForKey("count"));
        territoryTitles[territory->intForKey("count")] = {territory->stringForKey("uid"), title};
    }
}

// Empties the record in place instead of replacing it, so references from `ownAlliance()` stay
// valid. The uid is cleared too, after which `isOwn` no longer matches the former alliance.
void AllianceInfo::reset() {
    for (std::string* text : {&name, &uid, &abbr, &language, &icon, &leaderName, &leaderUid, &country, &intro, &announce}) text->clear();
    curMember = maxMember = helpCount = militaryNum = applicantCount = rank = firstSeenTime = 0;
    fightpower = 0;
    applied = true;
    recruit = 1;
    serverId = -1;
    territoryTitles.clear();
    // Clear the titles of the ranks. The data of the player's next alliance may lack some titles, and the old ones would remain.
    for (std::string& title : rankNames) title.clear();

    research()->onQuitAlliance();
    chat()->forgetAlliance();
    data()->playerInfo.isFirstJoin = 1;
    ChatServiceLumo::resetPlayerFirstJoinAlliance();
}

}
