/*
 * Turns the map's records (mines, marches, incoming enemies) into keys of the caller's row, with
 * nested lists for troops, trade goods and the members of a rally. A march's row gets its troops
 * merged by arm and also the keys of a mine, whereas an enemy's row lists its soldiers by army id.
 * Several fields are added only under a condition, so readers of a row must cope with missing
 * keys.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/receive/Fields.h"
#include "Classes/receive/ReceiveUtil.h"
#include "ExUserWorld.pb.h"

// Marches and incoming enemies.

namespace game {

namespace {
constexpr int rally = 1;

// Gives each number a row of its own, in the same order: 4 and 9 with the key "mt" become [{mt:
// 4}, {mt: 9}].
Array* numbers(const google::protobuf::RepeatedField<std::int32_t>& values, const char* key) {
    Array* list = Array::create();
    for (const int value : values) list->addObject(rowOf({{key, value}}));
    return list;
}

/// The soldiers of a march, a row for each kind of arm: a rally's members bring the same kinds.
void addTroops(const ExWorldMarch& march, Array* troops) {
    for (const ExMarchArmy& army : march.army()) {
        // The row's "armId" is one less than the "arm" in the table, so arm 3 is stored as 2.
        const int arm = text::toInt(CCCommonUtils::getPropById(std::to_string(army.armyid()), "arm")) - 1;
        Dictionary* same = nullptr;
        for (unsigned i = 0; i < troops->count(); ++i)
            if (troops->dictAt(i)->intForKey("armId") == arm) same = troops->dictAt(i);
        // Adds to the row that an earlier army of this arm has made: 100 and then 50 of one arm
        // give a single row with 150. "itemId" stays that of the first army.
        if (same)
            fill(same, {{"total", same->intForKey("total") + army.count()}});
        else
            troops->addObject(rowOf({{"armId", arm}, {"itemId", army.armyid()}, {"total", army.count()}}));
    }
}

/// "soldiers" by kind and "totalTroops".
template <class March>
void fillSoldiers(const March& march, Dictionary* row) {
    // Unlike `addTroops`, this does not merge: two entries with the same army id stay two rows,
    // and only the sum joins them.
    Array* soldiers = Array::create();
    int total = 0;
    for (const ExMarchArmy& army : march.army()) {
        soldiers->addObject(rowOf({{"armyId", army.armyid()}, {"count", army.count()}}));
        total += army.count();
    }
    fill(row, {{"soldiers", soldiers}, {"totalTroops", total}});
}

Array* tradeOf(const ExWorldMarch& march) {
    Array* resources = Array::create();
    // The position in the list is the type. Amounts of 0 are left out and a short list is read as
    // far as it goes, so {0, 200} gives only {t: 1, v: 200}.
    for (int type = 0; type < std::min(5, march.traderes().res_size()); ++type)
        if (march.traderes().res(type)) resources->addObject(rowOf({{"t", type}, {"v", march.traderes().res(type)}}));
    return resources;
}

/// Who joins a rally, without its leader. Marches are listed without that of the leader.
Array* teamOf(const ExAlnFightInfo& fight) {
    Array* team = Array::create();
    for (int i = 1; i < fight.atkuser_size(); ++i) {
        const ExLiteUser& user = fight.atkuser(i);
        Dictionary* member = rowOf({{"name", user.nickname()},
                                    {"level", user.level()},
                                    {"abbr", fight.atkaln().abbrname()},
                                    {"pic", CCCommonUtils::getPicByIndex(user.pic())}});
        // User 1 belongs to march 0, hence the shift by one. A member whose march is not listed
        // still gets a row, but without "soldiers" and "totalTroops".
        if (i - 1 < fight.atkmarch_size()) fillSoldiers(fight.atkmarch(i - 1), member);
        team->addObject(member);
    }
    return team;
}
}

void ReceiveUtil::parseResInfo(const ExWPResMine& mine, Dictionary* row) {
    // "tq" is what the mine has left: an initial 1000 with 300 used gives 700.
    fill(row, {{"q", mine.maxget()}, {"spd", mine.speed()}, {"sdt", mine.startcollecttm()}, {"tq", mine.initvalue() - mine.costvalue()}});
    // A negative amount or time is not passed on, but 0 is a real value and is stored.
    if (mine.curget() >= 0) fill(row, {{"collected", mine.curget()}});
    if (mine.lastcacutm() >= 0) fill(row, {{"changeCollectSpdTime", mine.lastcacutm()}});
    if (mine.initvalue() == 0 && mine.costvalue() >= 0) fill(row, {{"empty", 1}});
}

void ReceiveUtil::parseMarchInfo(const ExWorldMarch& march, Dictionary* row) {
    constexpr int hiddenState = 3, shownState = 1;
    Array* troops = Array::create();
    addTroops(march, troops);
    // The members' troops go into the same list after the march's own, so "army" covers the whole
    // rally.
    for (const ExWorldMarch& member : march.submarch()) addTroops(member, troops);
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
    // Runs for all marches. If the target has no mine, protobuf returns the default record, so the
    // mine's basic keys are in the row anyway.
    parseResInfo(march.tarpt().res(), row);
    if (march.tarpt().has_aln()) fill(row, {{"targetAlnId", march.tarpt().aln().id()}});
    if (march.tarpt().has_user()) fill(row, {{"targetUserId", march.tarpt().user().userid()}});
    if (march.blandsecs_size()) fill(row, {{"mt2", numbers(march.blandsecs(), "mt")}});
}

void ReceiveUtil::parseEnemyInfo(const ExWatchtower& enemy, Dictionary* row) {
    const ExWorldMarch& march = enemy.march();
    const ExLiteUser& user = march.user();
    // Mind the ids: here "uuid" is the user and "uid" the march, while in `parseMarchInfo` "uuid"
    // is the march. "teamId" is written even if it is 0.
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
               {"marchTime", march.finishtm() - march.starttm()},
               {"teamId", march.teamid()},
               {"tradeRes", tradeOf(march)}});
    if (enemy.arrivaltime() <= 0) fill(row, {{"et", enemy.arrivaltime()}});
    if (enemy.has_state()) fill(row, {{"hasIgnoredEnemy", enemy.state()}});
    fillSoldiers(march, row);
    if (enemy.has_fight() && enemy.fight().alnfighttype() == rally) fill(row, {{"team", teamOf(enemy.fight())}});
}

}
