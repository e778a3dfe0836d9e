/*
 * Turns the outcomes of battles, hunts, gathering, camps and scouting into mails for the session's
 * player. A report starts with `reportOf`, copies its facts from the sides, march or tile it is
 * given, and ends in `deliverMail`. The marches and sides passed in are not changed.
 * `reportBattle` also runs the `OnBattle` handlers, before it writes its mail.
 */
#include "server/world/Reports.h"

#include "Classes/model/city/cityTypes.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/city/City.h"
#include "server/mail/Mail.h"
#include "server/world/Land.h"

namespace server {

namespace {
ExMail reportOf(MailType type, int time) {
    ExMail mail;
    mail.set_type(type);
    mail.set_time(time);
    return mail;
}

// The other lord also appears as the sender of the mail, so his name and picture are copied there
// as well.
void nameOther(ExMail& mail, const ExLiteUser& other) {
    *mail.mutable_otheruser() = other;
    mail.set_senderid(other.userid());
    mail.set_sendername(other.nickname());
    mail.set_senderpic(other.pic());
}
}

std::vector<std::int64_t> storesOf(const ExWorldPoint& city, int time) {
    // The stores are worked out from the city's level, not kept anywhere. A city of level 10 has
    // 30000 of each of the first two kinds and 3000 of the third; while it burns, the level counts
    // as 0 and so do the stores.
    const int level = city.city().firetime() > time ? 0 : city.city().citylv();
    return {3000 * level, 3000 * level, 300 * level, 0, 0};
}

void reportBattle(Session& session, const Side& attacker, const Side& defender, int time) {
    OnBattle::run(session, attacker, defender, time);
    // Decides the point of view for the whole mail: the other lord, the side and the victory. A
    // player who is not among the attackers is treated as a defender.
    const bool hasAttacked = attacker.includes(session.player().uid);
    ExMail mail = reportOf(BattleReport, time);
    nameOther(mail, (hasAttacked ? defender : attacker).user.user());
    ExMail4Battle& battle = *mail.mutable_battlemail();
    battle.set_fromgrid(attacker.user.pos());
    battle.set_grid(defender.user.pos());
    battle.set_attackside(hasAttacked);
    battle.set_win((hasAttacked ? attacker : defender).result.win());
    battle.set_fighttype(defender.user.pos() == Land::throne ? FieldFight : CityFight);
    // The defenders' strength before the battle is the sum of its outcomes: 700 left, 100 dead and
    // 200 wounded make 1000.
    battle.set_defmaxarmy(defender.result.leftcnt() + defender.result.deadcnt() + defender.result.woundedcnt());
    // For a lord without an alliance the field stays unset.
    if (const auto* alliance = alliances::allianceOf(session.realm(), attacker.user.uid()))
        alliances::describe(*alliance, *battle.mutable_atkaln());
    if (const auto* alliance = alliances::allianceOf(session.realm(), defender.user.uid()))
        alliances::describe(*alliance, *battle.mutable_defaln());
    *battle.add_atkplayer() = attacker.user;
    for (const Side& helper : attacker.helpers) *battle.add_atkplayer() = helper.user;
    *battle.add_defplayer() = defender.user;
    for (const Side& helper : defender.helpers) *battle.add_defplayer() = helper.user;
    *battle.mutable_atkrst() = attacker.result;
    *battle.mutable_defrst() = defender.result;
    deliverMail(session, mail);
}

void reportHunt(Session& session, const ExMail4MonsterContent& hunt) {
    ExMail mail = reportOf(MonsterFights, hunt.time());
    *mail.mutable_monstermail()->add_content() = hunt;
    deliverMail(session, mail);
}

void reportGathering(Session& session, const kept::March& march, int time) {
    const ExWorldPoint& field = march.wire().tarpt();
    // The load is looked up by the kind of resource that the field yields.
    const int gathered = int(march.load(field.res().restype()));
    // In a report, an amount of 0 means that the named player drove the gatherers off.
    if (!gathered) return;
    ExMail mail = reportOf(Gatherings, time);
    ExMail4ResourceContent& load = *mail.mutable_resourcemail()->add_content();
    load.set_time(time);
    load.set_grid(field.gridid());
    load.set_minelv(field.res().level());
    load.set_minetype(field.res().restype());
    load.set_count(gathered);
    load.set_username(session.player().name);
    deliverMail(session, mail);
}

void reportCamp(Session& session, const kept::March& march, bool hasSettled, int time) {
    const ExWorldMarch& wire = march.wire();
    ExMail mail = reportOf(CampReport, time);
    ExMail4Encamp& camp = *mail.mutable_encampmail();
    camp.set_grid(wire.tarpt().gridid());
    camp.set_name(wire.user().nickname());
    camp.set_level(wire.user().level());
    camp.set_pic(wire.user().pic());
    // The `Side` below serves only to convert the march's soldiers into the form that the mail
    // needs.
    camp.set_succ(hasSettled);
    *camp.mutable_army() = Side(wire.user(), camp.grid(), wire.army()).user.army();
    deliverMail(session, mail);
}

void reportScouting(Session& session, const ExWorldPoint& target, ScoutingResult result, int time) {
    ExMail mail = reportOf(ScoutReport, time);
    nameOther(mail, target.user());
    ExMail4Detect& report = *mail.mutable_detectmail();
    report.set_grid(target.gridid());
    report.set_pttype(target.pttype());
    report.set_result(result);
    // This is the level of the player's own watchtower, not the target's.
    report.set_watchlv(City(session.player()).levelOf(game::FUN_BUILD_WATCHTOWER));
    if (target.has_aln()) *report.mutable_aln() = target.aln();
    *report.add_user() = result == Scouted ? defendersOf(target).user : Side(target.user(), target.gridid(), {}).user;
    // Adds up the soldiers of the one user entered above. If the scouting failed, that user was
    // built without soldiers, so the count stays 0.
    for (const ExFightArmy& kind : report.user(0).army()) report.set_armycnt(report.armycnt() + kind.leftcnt());
    if (result == Scouted && target.pttype() == CityPoint) {
        // Stores and wall are reported only for a city that was scouted with success. Of 30000 in
        // store, 3000 are entered as `storeres`.
        for (const std::int64_t amount : storesOf(target, time)) {
            report.add_hasres(amount);
            report.add_storeres(amount / 10);
        }
        report.set_citydefvalue(target.city().citydefvalue());
        report.set_citymaxdefvalue(target.city().citydefvalue());
    }
    deliverMail(session, mail);
}

}
