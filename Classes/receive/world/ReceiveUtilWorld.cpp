/*
 * Translates protobuf messages into dictionaries with the short keys that the game's models read.
 * The public functions add their keys to a row that the caller owns, so several of them can fill
 * the same row. `parseMarchInfo` builds on `addTroops` and `parseResInfo`, and `parseEnemyInfo` on
 * `parseSoldiers`, `tradeOf` and `teamOf`. Some keys are left out when the message has no usable
 * value, so a reader must check for them and not take a missing key for zero.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/model/world/WorldTypes.h"
#include "Classes/receive/ReceiveUtil.h"
#include "ExUserWorld.pb.h"

// Converts messages about tiles, marches and incoming enemies.

namespace game {

namespace {
constexpr int rally = 1;

// Wraps each number in a row of its own, keeping order and duplicates: 5 and 8 with the key "mt"
// become {mt: 5} and {mt: 8}.
Array* numbers(const google::protobuf::RepeatedField<std::int32_t>& values, const char* key) {
    Array* list = Array::create();
    for (const int value : values) list->addObject(rowOf({{key, value}}));
    return list;
}

/// Adds a row for each type of soldier. Soldiers of a rally's members are added to the first row of the same branch, such as cavalry.
void addTroops(const ExWorldMarch& march, Array* troops, bool isMember) {
    for (const ExMarchArmy& army : march.army()) {
        // The property "arm" counts from 1, but "armId" from 0: an arm of 2 is stored as 1.
        const int arm = text::toInt(CCCommonUtils::getPropById(std::to_string(army.armyid()), "arm")) - 1;
        Dictionary* same = nullptr;
        // For a leader's soldiers this loop does not run, so two types of one branch keep separate
        // rows. If these have 100 and 50 soldiers, a member's 30 of that branch make the first row
        // 130. That row keeps its "itemId", so it no longer stands for a single type.
        for (unsigned i = 0; isMember && !same && i < troops->count(); ++i)
            if (troops->dictAt(i)->intForKey("armId") == arm) same = troops->dictAt(i);
        if (same)
            fill(same, {{"total", plus(same->intForKey("total"), army.count())}});
        else
            troops->addObject(rowOf({{"armId", arm}, {"itemId", army.armyid()}, {"total", army.count()}}));
    }
}

// The position in the list is the resource type, so it is stored with each amount. Empty amounts
// are skipped without shifting the others: 0, 300, 0, 20 gives type 1 with 300 and type 3 with 20.
// Entries after the fifth are ignored.
Array* tradeOf(const ExWorldMarch& march) {
    Array* resources = Array::create();
    for (int type = 0; type < std::min(5, march.traderes().res_size()); ++type)
        if (march.traderes().res(type)) resources->addObject(rowOf({{"t", type}, {"v", march.traderes().res(type)}}));
    return resources;
}

/// Returns the members of a rally without its leader. `atkuser` begins with the leader, `atkmarch` with the first other member.
Array* teamOf(const ExAlnFightInfo& fight) {
    Array* team = Array::create();
    for (int i = 1; i < fight.atkuser_size(); ++i) {
        const ExLiteUser& user = fight.atkuser(i);
        Dictionary* member = rowOf({{"name", user.nickname()},
                                    {"level", user.level()},
                                    {"abbr", fight.atkaln().abbrname()},
                                    {"pic", CCCommonUtils::getPicByIndex(user.pic())}});
        // The two lists are shifted by one: user 1 belongs to march 0. A member without a march is
        // still listed, but without soldiers.
        if (i - 1 < fight.atkmarch_size()) ReceiveUtil::parseSoldiers(fight.atkmarch(i - 1).army(), member);
        team->addObject(member);
    }
    return team;
}
}

namespace {
// The message has one value for hit points, which fills both "mchp" and "mmhp". The maximum of
// "lifecnt" is raised to the current value if it is lower: 5 with a maximum of 3 gives 5.
void fillMonster(const ExWPMonster& monster, Dictionary* row) {
    fill(row, {{"rt", monster.finishtm()},
               {"st", 0},
               {"t1", monster.monsterid()},
               {"mchp", monster.hp()},
               {"mmhp", monster.hp()},
               {"lifecnt", monster.lifecnt()},
               {"maxlifecnt", std::max(monster.lifecnt(), monster.maxlifecnt())}});
}

// The meaning of "st" depends on "opt": during a fight it is the start of that fight, otherwise
// the time of the next one.
void fillThrone(const ExWorldPoint& tile, Dictionary* row) {
    const ExWPThrone& throne = tile.throne();
    fill(row, {{"oid", tile.user().userid()},
               {"pic", CCCommonUtils::getPicByIndex(tile.user().pic())},
               {"opt", throne.isfighting()},
               {"st", throne.isfighting() ? throne.curbtlstarttm() : throne.nextbtltm()},
               {"et", throne.curbtlfinishtm()},
               {"aic", CCCommonUtils::getPicByIndex(tile.aln().icon(), true)}});
}
}

void ReceiveUtil::parseCityInfo(const ExWorldPoint& tile, Dictionary* row) {
    const ExWPUserCity& city = tile.city();
    const ExWPResMine& mine = tile.res();
    fill(row, {{"i", tile.gridid()},
               {"t", tile.pttype()},
               {"asn", tile.aln().abbrname()},
               {"afn", tile.aln().name()},
               {"o", tile.user().nickname()},
               {"ai", tile.aln().id()}});
    // The other tile types keep just the common keys filled above.
    switch (tile.pttype()) {
        case OriginTile: return fill(row, {{"t1", ""}});
        case CityTile:
            return fill(row, {{"pt", city.protectendtime()},
                              {"ft", city.firetime()},
                              {"l", city.citylv()},
                              {"aic", CCCommonUtils::getPicByIndex(tile.aln().icon(), true)}});
        case ResourceFieldTile:
            // The speed is given only for a field that nobody holds.
            if (mine.speed() && !tile.has_user()) fill(row, {{"spd", mine.speed()}});
            // What remains is the initial amount minus the amount used: 1000 and 250 give a "v" of
            // 750.
            return fill(
                row,
                {{"v", minus(mine.initvalue(), mine.costvalue())}, {"t1", mine.restype()}, {"rt", mine.finishtm()}, {"l", mine.level()}});
        case FieldMonsterTile: return fillMonster(tile.monster(), row);
        case ThroneSeatTile: return fillThrone(tile, row);
    }
}

// Also adds up the counts, so 200 and 50 give a "totalTroops" of 250. An empty army gives an empty
// list and 0.
void ReceiveUtil::parseSoldiers(const google::protobuf::RepeatedPtrField<ExMarchArmy>& army, Dictionary* row) {
    Array* soldiers = Array::create();
    int total = 0;
    for (const ExMarchArmy& kind : army) {
        soldiers->addObject(rowOf({{"armyId", kind.armyid()}, {"count", kind.count()}}));
        total = plus(total, kind.count());
    }
    fill(row, {{"soldiers", soldiers}, {"totalTroops", total}});
}

void ReceiveUtil::parseResInfo(const ExWPResMine& mine, Dictionary* row) {
    fill(row,
         {{"q", mine.maxget()}, {"spd", mine.speed()}, {"sdt", mine.startcollecttm()}, {"tq", minus(mine.initvalue(), mine.costvalue())}});
    // A negative number means that there is no value, so the key is left out. Zero is a real value
    // and is passed on.
    if (mine.curget() >= 0) fill(row, {{"collected", mine.curget()}});
    if (mine.lastcacutm() >= 0) fill(row, {{"changeCollectSpdTime", mine.lastcacutm()}});
    // Readers test whether this key exists, not its value: `WorldMarchPush` uses it to choose
    // between `LeaveEmptied` and `Leave`. So never add it with 0.
    if (mine.initvalue() == 0 && mine.costvalue() >= 0) fill(row, {{"empty", 1}});
}

void ReceiveUtil::parseMarchInfo(const ExWorldMarch& march, Dictionary* row) {
    // State 3 is passed on as state 1, and other states unchanged.
    constexpr int hiddenState = 3, shownState = 1;
    Array* troops = Array::create();
    // Add the leader's soldiers first, because the members' soldiers are merged into the rows that
    // already exist.
    addTroops(march, troops, false);
    for (const ExWorldMarch& member : march.submarch()) addTroops(member, troops, true);
    fill(row, {{"uuid", march.id()},
               {"sp", march.fromgridid()},
               {"dp", march.targridid()},
               {"st", march.starttm()},
               {"et", march.finishtm()},
               {"asn", march.aln().abbrname()},
               {"sType", march.marchstate() == hiddenState ? shownState : march.marchstate()},
               {"tct", march.teamcreatetm()},
               {"mType", march.marchtype()},
               {"tType", march.tartype()},
               {"o", march.user().nickname()},
               {"oType", march.matchgroup()},
               {"returnfromtar", march.returnfromtar()},
               {"mt", march.marchneedtm()},
               {"army", troops}});
    if (march.teamid()) fill(row, {{"team", march.teamid()}});
    parseResInfo(march.tarpt().res(), row);
    if (march.tarpt().has_aln()) fill(row, {{"targetAlnId", march.tarpt().aln().id()}});
    if (march.tarpt().has_user()) fill(row, {{"targetUserId", march.tarpt().user().userid()}});
    // `WorldMarchSpeedUpPush` reads this list to update the march's times.
    if (march.blandsecs_size()) fill(row, {{"mt2", numbers(march.blandsecs(), "mt")}});
}

// Mind the ids: "uuid" is the id of the attacking player and "uid" that of the march. "marchTime"
// is the length of the whole way, not the time left: a start at 1000 and an end at 1300 give 300.
void ReceiveUtil::parseEnemyInfo(const ExWatchtower& enemy, Dictionary* row) {
    const ExWorldMarch& march = enemy.march();
    const ExLiteUser& user = march.user();
    fill(row, {{"uuid", user.userid()},
               {"uid", enemy.marchid()},
               {"arrivalTime", march.finishtm()},
               {"createTime", march.teamcreatetm()},
               {"name", user.nickname()},
               {"xy", march.fromgridid()},
               {"attXy", march.fromgridid()},
               {"defXy", march.targridid()},
               {"defType", march.tartype()},
               {"type", march.marchtype()},
               {"level", user.level()},
               {"abbr", march.aln().abbrname()},
               {"pic", CCCommonUtils::getPicByIndex(user.pic())},
               {"allianceId", march.aln().id()},
               {"marchTime", minus(march.finishtm(), march.starttm())},
               {"teamId", march.teamid()},
               {"tradeRes", tradeOf(march)}});
    // The usual arrival time is in "arrivalTime". "et" is added only if the watchtower's own value
    // is zero or negative.
    if (enemy.arrivaltime() <= 0) fill(row, {{"et", enemy.arrivaltime()}});
    if (enemy.has_state()) fill(row, {{"hasIgnoredEnemy", enemy.state()}});
    parseSoldiers(march.army(), row);
    // Only a rally has a team; for other attacks the key is missing.
    if (enemy.has_fight() && enemy.fight().alnfighttype() == rally) fill(row, {{"team", teamOf(enemy.fight())}});
}

}
