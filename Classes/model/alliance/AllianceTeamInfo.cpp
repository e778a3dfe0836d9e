/*
 * Keeps the state of one war of the alliance: both sides, the territory at stake and the marches
 * that take part. `parseInfo` can run again on the same object. Some fields keep their value when
 * the key is missing, while the team, the territory and the lists of marches are rebuilt from each
 * row. The type of battle and the data of the member marches are derived at the end from fields
 * read before.
 */
#include "Classes/model/alliance/AllianceTeamInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/model/alliance/AllianceInfo.h"

namespace game {

namespace {
// Returns an empty list if `rows` is null, and skips entries that are not dictionaries.
std::vector<Ref<YuanJunInfo>> marchesOf(const Array* rows) {
    std::vector<Ref<YuanJunInfo>> marches;
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        if (!rows->dictAt(i)) continue;
        // The `Ref` in the vector holds the march, so it outlives the autorelease pool.
        marches.emplace_back(YuanJunInfo::create());
        marches.back()->parseInfo(rows->dictAt(i));
    }
    return marches;
}

}

AllianceTeamInfo* AllianceTeamInfo::create() {
    auto* war = new AllianceTeamInfo;
    war->autorelease();
    return war;
}

void AllianceTeamInfo::parseInfo(const Dictionary* row) {
    takeSides(row);
    takeTerritory(row);
    take(row, "uuid", marchId);
    take(row, "type", type);
    take(row, "mType", marchType);
    take(row, "mySide", mySide);
    take(row, "waitTime", waitTime);
    take(row, "marchTime", marchTime);
    take(row, "createTime", createTime);
    take(row, "currSoldiers", currSoldiers);
    take(row, "maxSoldiers", maxSoldiers);
    // Assigned even if the key is missing, because `takeBattleType` treats an empty id as "not a
    // rally", and an old id would give the wrong type.
    teamId = row->stringForKey("teamId");
    reinfoceCount = row->intForKey("reinfoceCount");
    reinforceMax = row->intForKey("reinforceMax");
    // Must follow the reading of `mySide` and `teamId`, which decide the type.
    takeBattleType(row);
    member = marchesOf(row->arrayForKey("member"));
    reinforce = marchesOf(row->arrayForKey("reinforce"));
    for (const auto& march : member) {
        march->isLeader = march->uid == attackUid;
        // Every member march gets the same number, the free places of the whole team: with 300 of
        // 1000 soldiers, each gets 700. The soldier counts must therefore be read before this
        // loop.
        march->teamSoldier = room();
    }
}

void AllianceTeamInfo::takeSides(const Dictionary* row) {
    const std::pair<const char*, std::string*> texts[] = {
        {"attackUid", &attackUid},    {"attackName", &attackName},   {"attackPic", &attackPic},     {"attackAName", &attackAName},
        {"attackAAbbr", &attackAAbb}, {"attackAIcon", &attackAIcon}, {"targetUid", &targetUid},     {"targetName", &targetName},
        {"targetPic", &targetPic},    {"targetAName", &targetAName}, {"targetAAbbr", &targetAAbbr}, {"targetAIcon", &targetAIcon}};
    for (const auto& [key, text] : texts) take(row, key, *text);
    take(row, "attackId", attackId);
    take(row, "targetId", targetId);
    take(row, "targetType", targetType);
    attackPicVer = row->intForKey("attackPicVer");
    targetPicVer = row->intForKey("targetPicVer");
    targetCityLevel = intOr(row, "targetCityLevel", 1);
}

// Without a fight over a territory, the values are read from an empty dictionary. This replaces
// those of an earlier row by defaults, such as -1 for `territoryStat` and 1 for `territoryLevel`.
void AllianceTeamInfo::takeTerritory(const Dictionary* row) {
    territoryFlag = row->stringForKey("territoryFight");
    const bool isTold = row->has("territoryFight") && row->dictForKey("territory");
    const Dictionary* territory = isTold ? row->dictForKey("territory") : Dictionary::create();
    territoryName = territory->stringForKey("name");
    // The check of `isTold` keeps the empty dictionary from getting a title, since it has no
    // "name" either. For a real territory without name and "count", the number is 1.
    if (isTold && !territory->has("name")) territoryName = lang(texts::numberedFortress, std::to_string(intOr(territory, "count", 1)));
    territoryPic = territory->stringForKey("pic");
    territoryAlAbbr = territory->stringForKey("allianceAbbr");
    territoryStat = intOr(territory, "stat", -1);
    territoryCrashTime = territory->intForKey("updateTime");
    territoryLevel = intOr(territory, "level", 1);
}

// The presence of "monsterCount" matters, not just its value: a row with 0 or 1 is an attack on
// the alliance and one with 2 or more a rally against it, whatever `mySide` says. Without the key,
// `teamId` separates rallies from single attacks, and `mySide` tells who attacks. A row with a
// team and `mySide` = 0 gives `RalliedAgainst`.
void AllianceTeamInfo::takeBattleType(const Dictionary* row) {
    teamBattle = !teamId.empty();
    monsterCount = row->intForKey("monsterCount");
    if (row->has("monsterCount"))
        battleType = monsterCount <= 1 ? Attacked : RalliedAgainst;
    else if (teamBattle)
        battleType = mySide == 1 ? Rally : RalliedAgainst;
    else
        battleType = mySide == 1 ? Attack : Attacked;
}

std::string AllianceTeamInfo::getAttAlliancePic() const { return AllianceInfo::flagPicture(attackAIcon); }

std::string AllianceTeamInfo::getTargetAlliancePic() const { return AllianceInfo::flagPicture(targetAIcon); }

}
