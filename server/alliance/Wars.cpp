// The alliance's wars: the player's rallies, which allies can join; the allies' rallies, which the player can join; and the results
// of past wars.
#include "Classes/model/city/cityTypes.h"
#include "Classes/model/effects.h"
#include "Classes/net/operations.h"
#include "DceAllianceOpt.pb.h"
#include "DceWorldOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "DseWorldOpt.pb.h"
#include "DseWorldPush.pb.h"
#include "server/Answers.h"
#include "server/Commands.h"
#include "server/Constants.h"
#include "server/Session.h"
#include "server/alliance/Cooperation.h"
#include "server/city/City.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "server/world/Reports.h"
#include "server/worldTime.h"

namespace server::alliances {

namespace {
constexpr int secondsBetweenJoins = 15, secondsToJoin = 20, mostJoiners = 2;
constexpr int secondsBetweenWars = 120, neighboursGather = 420, neighboursMarch = 300, mostResults = 40;
constexpr int gatheringChoices = 4, mostMembersConstant = 6;

// k1 to k4: the player's choices of how many minutes a rally gathers members. k6: the maximum number of marches in a rally.
const Constants rallying("world_rally", {"5", "10", "30", "60", "1", "5"});

bool isGathering(const ExWorldMarch& rally) { return rally.marchstate() == Mustering; }

/// Turns a march into a rally that waits for members before it sets off.
void gather(ExWorldMarch& rally, int seconds, int mostSoldiers) {
    rally.set_teamid(rally.id());
    rally.set_teamcreatetm(rally.starttm());
    rally.set_starttm(rally.starttm() + seconds);
    rally.set_finishtm(rally.finishtm() + seconds);
    rally.set_maxsoldiers(mostSoldiers);
    rally.set_maxassembgroup(int(constant("world_rally", mostMembersConstant)));
}

int soldiersOf(const ExWorldMarch& rally) {
    int count = headCount(rally.army());
    for (const ExWorldMarch& member : rally.submarch()) count += headCount(member.army());
    return count;
}

/// Whether `member` is the player's march in this ally's rally: on its way to join, waiting there, or marching with it.
bool isIn(const ExWorldMarch& member, const ExWorldMarch& rally) {
    return member.matchgroup() == OwnMarch && member.teamid() == rally.id() && member.id() != rally.id() &&
           member.marchstate() != Homebound;
}

/// Returns the war including the player's march, if he has joined. A rally that he has sped up arrives earlier.
ExWorldMarch withPlayer(Session& session, ExWorldMarch war) {
    for (const kept::March& march : session.player().of<kept::Marches>().march()) {
        if (!isIn(march.wire(), war)) continue;
        *war.add_submarch() = march.wire();
        if (march.wire().marchtype() == Rally) war.set_finishtm(march.wire().finishtm());
    }
    return war;
}

/// Whether the march is an ally's rally on the map, or the player's march in such a rally.
bool isAllysRally(const ExWorldMarch& march) {
    return march.marchtype() == Rally && (march.matchgroup() == AllysMarch || (march.teamid() && march.teamid() != march.id()));
}

std::vector<ExWorldMarch> warsOf(Session& session) {
    std::vector<ExWorldMarch> wars;
    if (!cooperation(session).alliance()) return wars;
    for (const kept::March& march : session.player().of<kept::Marches>().march()) {
        const ExWorldMarch& wire = march.wire();
        const bool isAttack = wire.marchtype() == Attack || (wire.marchtype() == Rally && !isAllysRally(wire));
        // Guards on their way to the alliance's throne attack nobody, but a rally of guards stays listed until it arrives.
        const bool isWar = march.is_throne_guard() ? wire.marchtype() == Rally : isAttack && !isAlly(session, wire.tarpt());
        if (isGathering(wire) || (isWar && wire.marchstate() == Outbound)) wars.push_back(wire);
    }
    for (const ExWorldMarch& war : cooperation(session).wars()) wars.push_back(withPlayer(session, war));
    return wars;
}

bool isMember(Session& session, const ExLiteUser& lord) { return own(session) && findMember(*own(session), lord.userid()); }

void describeDefence(Session& session, const ExWorldMarch& war, ExAlnFightInfo& fight) {
    const ExWorldPoint& target = war.tarpt();
    if (const kept::Alliance* alliance = allianceOf(session.realm(), target.user().userid())) describe(*alliance, *fight.mutable_defaln());
    fight.set_targetcitylevel(std::max(1, target.user().citylv()));
    fight.mutable_teaminfo()->set_reinforcemax(roomForGuards(target.user()));
    // No defenders are sent for the throne: by this, clients recognise it as the target.
    if (target.pttype() == ThronePoint) return;
    if (target.has_user()) *fight.add_defuser() = target.user();
    if (target.user().userid() == session.player().uid) {
        fight.mutable_teaminfo()->set_reinforcemax(int(buildingRow(session, game::FUN_BUILD_EMBASSY).number("para3")));
        for (const ExWorldMarch& guard : guards(session)) {
            *fight.add_defuser() = guard.user();
            *fight.add_defmarch() = briefly(guard);
        }
    }
    for (const kept::March& march : session.player().of<kept::Marches>().march()) {
        if (march.wire().marchtype() != Reinforce || march.wire().targridid() != war.targridid()) continue;
        *fight.add_defuser() = march.wire().user();
        *fight.add_defmarch() = briefly(march.wire());
    }
}

void describeWar(Session& session, const ExWorldMarch& war, ExAlnFightInfo& fight) {
    fight.set_alnfighttype(war.marchtype() == Rally);
    fight.set_isatkside(isMember(session, war.user()));
    *fight.mutable_march() = briefly(war);
    *fight.add_atkuser() = war.user();
    if (const kept::Alliance* alliance = allianceOf(session.realm(), war.user().userid())) describe(*alliance, *fight.mutable_atkaln());
    for (const ExWorldMarch& member : war.submarch()) {
        *fight.add_atkuser() = member.user();
        *fight.add_atkmarch() = briefly(member);
    }
    describeDefence(session, war, fight);
    ExAlnFightTeamInfo& team = *fight.mutable_teaminfo();
    team.set_createtime(war.teamcreatetm());
    team.set_waittime(war.starttm());
    team.set_marchtime(war.finishtm());
    team.set_currsoldiers(soldiersOf(war));
    team.set_maxsoldiers(war.maxsoldiers());
}

void record(Session& session, const ExLiteUser& attacker, const ExLiteUser& defender, bool hasAttackerWon, int time) {
    if (!own(session)) return;
    auto& results = *cooperation(session).mutable_results();
    if (results.size() >= mostResults) results.erase(results.begin());
    const auto tagOf = [&](const ExLiteUser& lord) {
        const kept::Alliance* alliance = allianceOf(session.realm(), lord.userid());
        return alliance ? alliance->base().abbrname() : "";
    };
    ExBattleRecord& result = *results.Add();
    result.set_atkaln(tagOf(attacker));
    result.set_defaln(tagOf(defender));
    result.set_atkusername(attacker.nickname());
    result.set_defusername(defender.nickname());
    result.set_time(time);
    result.set_result(hasAttackerWon == isMember(session, attacker));
}

void recordBattle(Session& session, const Side& attacker, const Side& defender, int time) {
    record(session, attacker.user.user(), defender.user.user(), attacker.result.win(), time);
}

// The player's rallies

Refusal startRally(Session& session, kept::March& march, const DceWorldOpt& request, DseWorldOpt& reply) {
    constexpr int minute = 60;
    if (!own(session)) return Refusal(InNone);
    if (!City(session.player()).levelOf(game::FUN_BUILD_HALL_OF_WAR)) return NoSuchBuilding;
    if (isAlly(session, march.wire().tarpt()) && march.wire().tarpt().pttype() != ThronePoint) return TargetIsProtected;
    if (const Refusal refusal = MarchKind::find(Attack)->start(session, march, request, reply)) return refusal;
    const int choice = std::clamp(request.marchuse().waittimeidx(), 1, gatheringChoices);
    gather(*march.mutable_wire(), int(constant("world_rally", choice)) * minute,
           int(buildingRow(session, game::FUN_BUILD_HALL_OF_WAR).number("para1")));
    march.mutable_wire()->set_marchstate(Mustering);
    march.set_due(march.wire().starttm());
    describeWar(session, march.wire(), *reply.mutable_fightinfo());
    return Granted;
}

void askAlly(Session& session, kept::March& march) {
    ExWorldMarch& rally = *march.mutable_wire();
    const auto asked = size_t(march.allies_asked());
    march.set_allies_asked(int(asked) + 1);
    const std::vector<ExLiteUser> lords = allies(session);
    if (asked >= lords.size()) return;
    ExWorldMarch member = marchOf(session, lords[asked], Land(session).at(rally.fromgridid()), JoinRally, secondsToJoin);
    member.set_teamid(rally.id());
    if (soldiersOf(rally) + headCount(member.army()) <= rally.maxsoldiers()) *rally.add_submarch() = member;
}

/// Lets allies join the player's rally one after the other at fixed intervals, also for the time that he was away. Each ally is
/// asked only once, so one who was sent home does not return.
void letAlliesJoin(Session& session, kept::March& march, int until) {
    const ExWorldMarch& rally = march.wire();
    while (isGathering(rally) && march.allies_asked() < mostJoiners + session.player().effect(effects::RallyMembers)) {
        const int time = rally.teamcreatetm() + (march.allies_asked() + 1) * secondsBetweenJoins;
        if (time > until) return;
        const AtTime moment(time);
        askAlly(session, march);
    }
}

void disband(Session& session, kept::March& march) {
    turnHome(session.player(), march, worldTime());
    // The rally has not left the city yet, so its soldiers are home after one second.
    ExWorldMarch& wire = *march.mutable_wire();
    wire.clear_submarch();
    wire.clear_blandsecs();
    wire.set_returnfromtar(false);
    wire.set_marchneedtm(1);
    wire.set_finishtm(worldTime() + 1);
    march.set_due(wire.finishtm());
    tell(session, march, op::worldNews::MarchRecalled);
}

int dismissRally(Session& session, const DceAllianceOpt& request, DseAllianceOpt&) {
    kept::March* march = findMarch(session.player(), request.marchid());
    if (!march) return MarchIsOver;
    if (!isGathering(march->wire())) return RallyHasSetOff;
    disband(session, *march);
    return Granted;
}

/// Disbands the gathering rallies of a player without an alliance: nobody can join them any more, and his client has no page on which he
/// could recall them.
void disbandWithoutAlliance(Session& session) {
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march())
        if (isGathering(march.wire())) disband(session, march);
}

int sendMemberHome(Session& session, const DceAllianceOpt& request, DseAllianceOpt&) {
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march()) {
        auto& members = *march.mutable_wire()->mutable_submarch();
        const auto member = std::find_if(members.begin(), members.end(), [&](const auto& each) { return each.id() == request.marchid(); });
        if (member == members.end()) continue;
        if (!isGathering(march.wire())) return RallyHasSetOff;
        members.erase(member);
        return Granted;
    }
    // If the march is in no rally, it may be a guard of the player's city: the page of the city's defence sends guards home with
    // this request, too.
    return sendGuardHome(session, request.marchid()) ? Granted : MarchIsOver;
}

/// Sends the marches of lords who have left the alliance home from the player's city and from his gathering rallies.
void sendFormerMembersHome(Session& session) {
    const auto keepMembers = [&](google::protobuf::RepeatedPtrField<ExWorldMarch>& marches) {
        const auto isStranger = [&](const ExWorldMarch& march) { return !isMember(session, march.user()); };
        marches.erase(std::remove_if(marches.begin(), marches.end(), isStranger), marches.end());
    };
    keepMembers(*cooperation(session).mutable_guards());
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march())
        if (isGathering(march.wire())) keepMembers(*march.mutable_wire()->mutable_submarch());
}

// The neighbours' wars

const ExWorldMarch* gatheringRally(Session& session, int id, int time) {
    for (const ExWorldMarch& war : cooperation(session).wars())
        if (war.id() == id && war.marchtype() == Rally && time < war.starttm()) return &war;
    return nullptr;
}

Refusal startJoining(Session& session, kept::March& march, const DceWorldOpt& request, DseWorldOpt& reply) {
    const ExWorldMarch* rally = gatheringRally(session, request.marchuse().tarmarchid(), worldTime());
    if (!rally || rally->fromgridid() != march.wire().targridid()) return Refusal(TooLateForRally);
    ExWorldMarch joined = withPlayer(session, *rally);
    if (joined.submarch_size() > rally->submarch_size()) return NotNow;
    if (march.wire().finishtm() >= rally->starttm()) return Refusal(TooLateForRally);
    march.mutable_wire()->set_teamid(rally->id());
    *joined.add_submarch() = march.wire();
    if (soldiersOf(joined) > rally->maxsoldiers()) return Refusal(NoRoom);
    describeWar(session, joined, *reply.mutable_fightinfo());
    return Granted;
}

/// Handles the arrival of the player's soldiers at an ally's rally. They wait there until it sets off; if it already has, or no longer
/// exists, they turn back.
void reachRally(Session& session, kept::March& march, int time) {
    const ExWorldMarch* rally = gatheringRally(session, march.wire().teamid(), time);
    if (!rally) {
        turnHome(session.player(), march, time);
        // `MarchChanged` would announce an arrival at the rally.
        return tell(session, march, op::worldNews::MarchRecalled);
    }
    stay(march);
    // Send the rally's times with the march: while it waits, the client counts down to the start of the rally.
    march.mutable_wire()->set_teamcreatetm(rally->teamcreatetm());
    march.mutable_wire()->set_starttm(rally->starttm());
    tell(session, march, op::worldNews::MarchWon);
}

/// Returns an opponent for an ally: a lord with a lower castle level, or else the weakest one.
ExLiteUser preyOf(const ExLiteUser& attacker, const std::vector<const ExLiteUser*>& foes, int number) {
    const auto isWeaker = [](const ExLiteUser* one, const ExLiteUser* other) { return one->citylv() < other->citylv(); };
    std::vector<const ExLiteUser*> weaker;
    std::copy_if(foes.begin(), foes.end(), std::back_inserter(weaker), [&](const ExLiteUser* foe) { return isWeaker(foe, &attacker); });
    return weaker.empty() ? **std::min_element(foes.begin(), foes.end(), isWeaker) : *weaker[size_t(number) % weaker.size()];
}

/// Starts the next war: in turn an ally's rally, an attack on an ally, and an ally's attack.
void beginWar(Session& session) {
    enum Turn { AllysRally, FoesAttack, AllysAttack, Turns };
    constexpr int roomInRally = 20000;
    kept::Cooperation& state = cooperation(session);
    if (worldTime() < state.next_war()) return;
    const std::vector<ExLiteUser> lords = allies(session);
    const std::vector<const ExLiteUser*> foes = lonersIn(session.realm(), kingdomOf(session.player()));
    if (lords.empty() || foes.empty()) return;
    const int number = state.wars_begun(), turn = number % Turns;
    state.set_wars_begun(number + 1);
    state.set_next_war(worldTime() + secondsBetweenWars);
    ExLiteUser attacker = lords[size_t(number) % lords.size()], defender = preyOf(attacker, foes, number);
    if (turn == FoesAttack) std::swap(attacker, defender);
    const ExWorldPoint target = Land(session).at(defender.pos());
    // Begin no war if the target's city is not there: in older saved games, the player can be in an alliance of another kingdom.
    if (target.user().userid() != defender.userid()) return;
    ExWorldMarch& war = *state.add_wars() = marchOf(session, attacker, target, turn == AllysRally ? Rally : Attack, neighboursMarch);
    if (turn != FoesAttack) *war.mutable_army() = garrisonOf(attacker.citylv());
    if (turn == AllysRally) gather(war, neighboursGather, headCount(war.army()) + roomInRally);
}

/// Returns the player's marches that take part in the war: in its rally, or as guards of the attacked city.
std::vector<kept::March*> marchesIn(Session& session, const ExWorldMarch& war) {
    std::vector<kept::March*> marches;
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march()) {
        const ExWorldMarch& wire = march.wire();
        const bool hasJoined = isIn(wire, war) && (wire.marchtype() == Rally || wire.marchstate() == AtTarget);
        const bool isGuard = wire.marchtype() == Reinforce && wire.targridid() == war.targridid() && wire.marchstate() == AtTarget;
        if (hasJoined || isGuard) marches.push_back(&march);
    }
    return marches;
}

/// Gives a member's march the route and times of its rally, from the rally's start on.
void walkWith(const ExWorldMarch& rally, kept::March& member) {
    ExWorldMarch& wire = *member.mutable_wire();
    wire.set_marchtype(Rally);
    wire.set_marchstate(Outbound);
    wire.set_targridid(rally.targridid());
    wire.set_tartype(rally.tartype());
    *wire.mutable_tarpt() = rally.tarpt();
    wire.set_starttm(rally.starttm());
    wire.set_finishtm(rally.finishtm());
    wire.set_marchneedtm(rally.finishtm() - rally.starttm());
    wire.clear_blandsecs();
    member.set_due(rally.finishtm());
}

/// Handles the departure of an ally's rally, if the player has joined it: adds the rally to the map, and gives the player's march the same
/// target and arrival time.
void setOff(Session& session, ExWorldMarch rally) {
    for (kept::March* member : marchesIn(session, rally)) {
        if (member->wire().marchtype() != JoinRally) continue;
        // Set the start to the present time, because clients assume that a march starts when they receive it.
        rally.set_starttm(worldTime());
        walkWith(rally, *member);
        kept::March onMap;
        *onMap.mutable_wire() = withPlayer(session, rally);
        onMap.mutable_wire()->set_matchgroup(AllysMarch);
        onMap.mutable_wire()->set_marchneedtm(rally.finishtm() - rally.starttm());
        onMap.set_due(rally.finishtm());
        DseWorldPush news = newsOf(onMap, op::worldNews::MarchChanged);
        *news.add_march() = member->wire();
        session.pushAfter(news);
        *session.player().of<kept::Marches>().add_march() = onMap;
        return;
    }
}

void bringHome(Session& session, kept::March& march, const ExWorldMarch& war, Side& attacker, int time) {
    // If the rally set off while the player was away, his march still has the state of a waiting member: give it the rally's
    // route first.
    if (march.wire().marchtype() == JoinRally) walkWith(war, march);
    const bool hasWon = attacker.result.win();
    if (hasWon && march.wire().matchgroup() == OwnMarch) plunder(session, march, Land(session).at(war.targridid()), attacker, time);
    turnHome(session.player(), march, time);
    tellFight(session, march, hasWon);
}

void fightOut(Session& session, const ExWorldMarch& war, int time) {
    Side attacker(war.user(), war.fromgridid(), war.army()), defender = defendersOf(war.tarpt());
    Side& allied = isMember(session, war.user()) ? attacker : defender;
    const std::vector<kept::March*> marches = marchesIn(session, war);
    for (const kept::March* march : marches) allied.enlist(march->wire());
    fight(session.realm(), attacker, defender);
    if (kept::March* onMap = findMarch(session.player(), war.id())) {
        applyLosses(session.player(), *onMap, attacker);
        onMap->mutable_wire()->clear_submarch();
        bringHome(session, *onMap, war, attacker, time);
    }
    if (marches.empty()) return recordBattle(session, attacker, defender, time);
    for (size_t i = 0; i < marches.size(); ++i) {
        kept::March& march = *marches[i];
        applyLosses(session.player(), march, allied.helpers[i]);
        if (march.wire().marchtype() == Reinforce)
            tell(session, march, op::worldNews::MarchChanged);
        else
            bringHome(session, march, war, attacker, time);
    }
    tellTroops(session);
    reportBattle(session, attacker, defender, time);
}

void endWars(Session& session) {
    auto& wars = *cooperation(session).mutable_wars();
    const auto endsEarlier = [](const ExWorldMarch& one, const ExWorldMarch& other) { return one.finishtm() < other.finishtm(); };
    auto war = wars.end();
    while ((war = std::min_element(wars.begin(), wars.end(), endsEarlier)) != wars.end() && war->finishtm() <= worldTime()) {
        const int id = war->id(), time = war->finishtm();
        // First handle all arrivals up to the time of the battle, because guards who arrive before it take part. If the player
        // has joined this war's rally, the arrival of his march already fights the battle and removes the war.
        moveMarches(session, time);
        war = std::find_if(wars.begin(), wars.end(), [id](const ExWorldMarch& each) { return each.id() == id; });
        if (war == wars.end()) continue;
        const AtTime moment(time);
        fightOut(session, *war, time);
        wars.erase(war);
    }
    // Handle the marches once more: after a long absence, the soldiers who fought in these wars may already be due at home.
    moveMarches(session, worldTime());
}

/// Ends wars that are not between a member of the player's alliance and a stranger: a lord may have joined or left the alliance since
/// the war began. If the player has joined the attacker's rally, his waiting soldiers are sent home; soldiers on their way to the rally
/// turn back on arrival.
void endPointlessWars(Session& session) {
    auto& wars = *cooperation(session).mutable_wars();
    for (auto war = wars.begin(); war != wars.end();) {
        if (isMember(session, war->user()) != isMember(session, war->tarpt().user())) {
            ++war;
            continue;
        }
        for (kept::March* march : marchesIn(session, *war)) {
            if (march->wire().marchtype() != JoinRally) continue;
            turnHome(session.player(), *march, worldTime());
            tell(session, *march, op::worldNews::MarchRecalled);
        }
        war = wars.erase(war);
    }
}

/// Handles the arrival of a rally. In an ally's rally, the player's soldiers fight together with those of all other members. They turn
/// back if the rally no longer exists.
void strike(Session& session, kept::March& march, int time) {
    if (!isAllysRally(march.wire())) return MarchKind::find(Attack)->arrive(session, march, time);
    auto& wars = *cooperation(session).mutable_wars();
    const auto war = std::find_if(wars.begin(), wars.end(), [&](const ExWorldMarch& each) { return each.id() == march.wire().teamid(); });
    if (war != wars.end()) {
        fightOut(session, *war, time);
        wars.erase(war);
        return;
    }
    turnHome(session.player(), march, time);
    tell(session, march, op::worldNews::MarchRecalled);
}

void act(Session& session) {
    if (!cooperation(session).alliance()) return disbandWithoutAlliance(session);
    endPointlessWars(session);
    endWars(session);
    if (!session.isReady()) return;
    for (const ExWorldMarch& war : cooperation(session).wars())
        if (war.marchtype() == Rally && war.starttm() <= worldTime()) setOff(session, war);
    beginWar(session);
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march()) letAlliesJoin(session, march, worldTime());
}

}

void retagResults(Realm& realm, const kept::Alliance& alliance, const std::string& oldTag) {
    for (auto& [uid, player] : realm.players) {
        kept::Cooperation& state = player.of<kept::Cooperation>();
        if (state.alliance() != alliance.id()) continue;
        for (ExBattleRecord& result : *state.mutable_results()) {
            if (result.atkaln() == oldTag) result.set_atkaln(alliance.base().abbrname());
            if (result.defaln() == oldTag) result.set_defaln(alliance.base().abbrname());
        }
    }
}

namespace {
// Requests and pushes

/// Pushes the number of wars. The client reloads an open list of wars at this push, so it is also sent when the number is unchanged but a
/// war was replaced, or a rally has gained or lost a member.
void tellCount(Session& session) {
    const std::vector<ExWorldMarch> wars = warsOf(session);
    kept::ToldWars present;
    for (const ExWorldMarch& war : wars)
        for (const int each : {war.id(), war.submarch_size()}) present.add_wars(each);
    auto& told = *session.of<kept::ToldWars>().mutable_wars();
    if (!session.isReady() || std::equal(told.begin(), told.end(), present.wars().begin(), present.wars().end())) return;
    told = present.wars();
    DseWorldPush news;
    news.set_type(op::worldNews::WarCountChanged);
    news.set_curalnfightcnt(int(wars.size()));
    session.pushAfter(news);
}

int listWars(Session& session, const DceAllianceOpt&, DseAllianceOpt& reply) {
    if (!own(session)) return InNone;
    for (const ExWorldMarch& war : warsOf(session)) describeWar(session, war, *reply.add_fightinfo());
    return Granted;
}

void addWars(Session& session, DseAllianceOpt& reply) {
    listWars(session, {}, reply);
    reply.mutable_selfaln()->mutable_aln()->set_militarynum(reply.fightinfo_size());
}

int listResults(Session& session, const DceAllianceOpt&, DseAllianceOpt& reply) {
    if (!own(session)) return InNone;
    const auto& results = cooperation(session).results();
    reply.mutable_record()->Add(results.rbegin(), results.rend());
    return Granted;
}

using WarOperations = Operations<DceAllianceOpt, DseAllianceOpt>;
const WarOperations listing({op::alliance::ListWars}, listWars), looking({op::alliance::ListResults}, listResults);
const WarOperations dismissing({op::alliance::DismissRally}, dismissRally), sending({op::alliance::SendMemberHome}, sendMemberHome);
// Answer requests for older results with nothing, because `listResults` has already sent all stored results.
const Command moreResults("al.fight.bulletin", "{}");
const MarchKind leading(Rally, startRally, strike, letAlliesJoin), joining(JoinRally, startJoining, reachRally);
const OnBattle recording(recordBattle);
const OnNews adding(addWars);
const OnChange updating([](Session& session) {
    sendFormerMembersHome(session);
    // Count last, so that lords who have left are no longer counted.
    tellCount(session);
});
const OnTick acting(act);
}

}
