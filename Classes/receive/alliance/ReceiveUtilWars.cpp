/*
 * Converts an alliance war into one row, with nested arrays for the marches on both sides, and a
 * reinforcement into a row of its own. `parseYuanJunInfo` supplies the data of a march and
 * `fillOwner` adds the player it belongs to. A war lists marches and players separately: the first
 * player of each side is the leader or the target, so the owner's index runs one ahead of the
 * march's index.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/receive/ReceiveUtil.h"
#include "ExUserWorld.pb.h"

// Converts messages about the wars of alliances and about reinforcements.

namespace game {

namespace {
constexpr int rally = 1;

void fillOwner(Dictionary* march, const ExLiteUser& user) {
    fill(march, {{"name", user.nickname()}, {"pic", CCCommonUtils::getPicByIndex(user.pic())}, {"power", user.power()}});
}

/// Returns the marches on the attacking side, the leader's first.
Array* membersOf(const ExAlnFightInfo& war) {
    Dictionary* leader = Dictionary::create();
    // The leader's march has its own field and is not taken from `atkmarch`, so it is converted
    // separately.
    ReceiveUtil::parseYuanJunInfo(war.march(), leader);
    // Needs at least one attacker; `parseAllianceTeamInfo` checks that before it calls this
    // function.
    fillOwner(leader, war.atkuser(0));
    Array* members = Array::create();
    members->addObject(leader);
    for (int i = 0; i < war.atkmarch_size(); ++i) {
        Dictionary* member = Dictionary::create();
        ReceiveUtil::parseYuanJunInfo(war.atkmarch(i), member);
        // The first owner is the leader, so march `i` belongs to owner `i` + 1. If the list is one owner short, the last march also shows
        // the last owner.
        if (i < war.atkuser_size()) fillOwner(member, war.atkuser(std::min(i + 1, war.atkuser_size() - 1)));
        members->addObject(member);
    }
    return members;
}

Array* reinforcementsOf(const ExAlnFightInfo& war) {
    Array* marches = Array::create();
    for (int i = 0; i < war.defmarch_size(); ++i) {
        Dictionary* march = Dictionary::create();
        ReceiveUtil::parseYuanJunInfo(war.defmarch(i), march);
        // Defender 0 is the target, so march 0 belongs to defender 1. With 3 marches and 3
        // defenders, the last march would need defender 3: it stays in the list, but without name,
        // picture and power.
        if (i + 1 < war.defuser_size()) fillOwner(march, war.defuser(i + 1));
        marches->addObject(march);
    }
    return marches;
}

void fillTarget(const ExAlnFightInfo& war, Dictionary* row) {
    // A war without defenders gets this far only if its target is the throne, so a fixed picture
    // and the throne's name stand in for a player.
    if (!war.defuser_size()) return fill(row, {{"targetPic", "lianmeng_chengbao"}, {"targetUid", ""}, {"targetName", lang(texts::throne)}});
    const ExLiteUser& target = war.defuser(0);
    fill(row,
         {{"targetPic", CCCommonUtils::getPicByIndex(target.pic())}, {"targetUid", target.userid()}, {"targetName", target.nickname()}});
}
}

void ReceiveUtil::parseYuanJunInfo(const ExWorldMarch4Aln& march, Dictionary* row) {
    fill(row, {{"uid", march.userid()},
               {"uuid", march.id()},
               {"startTime", march.starttm()},
               {"arrivalTime", march.finishtm()},
               {"marchState", march.marchstate()},
               {"fromgrid", march.fromgridid()}});
    parseSoldiers(march.army(), row);
}

void ReceiveUtil::parseYuanJunInfo(const ExAlnReinforceInfo& reinforcement, Dictionary* row) {
    // Uses the overload for plain marches, then adds the owner to the same row.
    parseYuanJunInfo(reinforcement.march(), row);
    fillOwner(row, reinforcement.user());
}

void ReceiveUtil::parseAllianceTeamInfo(const ExAlnFightInfo& war, Dictionary* row) {
    // A war without an attacker, or without a defender anywhere but at the throne, leaves the row
    // as it was. The lines below rely on this check when they read attacker 0.
    if (!war.atkuser_size() || (!war.defuser_size() && war.march().targridid() != WorldController::throneIndex)) return;
    const ExAlnFightTeamInfo& team = war.teaminfo();
    // Only a rally gets these keys, so readers must not expect `teamId` or `waitTime` in other
    // wars. `reinforceMax` below comes from the same team data but is filled for every kind.
    if (war.alnfighttype() == rally)
        fill(row, {{"teamId", war.march().id()},
                   {"waitTime", team.waittime()},
                   {"currSoldiers", team.currsoldiers()},
                   {"maxSoldiers", team.maxsoldiers()},
                   {"createTime", team.createtime()}});
    fillTarget(war, row);
    // The ids of target and attack are the grid positions where the leader's march ends and
    // starts. `marchTime` is that march's finishing time, the value its member row has as
    // `arrivalTime`. `reinfoceCount` counts marches, including those without a known owner.
    fill(row, {{"attackUid", war.atkuser(0).userid()},
               {"attackName", war.atkuser(0).nickname()},
               {"attackPic", CCCommonUtils::getPicByIndex(war.atkuser(0).pic())},
               {"targetId", war.march().targridid()},
               {"targetType", war.march().marchtype()},
               {"attackId", war.march().fromgridid()},
               {"targetAName", war.defaln().name()},
               {"targetAAbbr", war.defaln().abbrname()},
               {"attackAName", war.atkaln().name()},
               {"attackAAbbr", war.atkaln().abbrname()},
               {"mySide", war.isatkside()},
               {"member", membersOf(war)},
               {"reinforce", reinforcementsOf(war)},
               {"reinfoceCount", war.defmarch_size()},
               {"reinforceMax", team.reinforcemax()},
               {"marchTime", war.march().finishtm()},
               {"targetCityLevel", war.targetcitylevel()},
               {"uuid", war.march().id()}});
}

}
