// Scouts and soldiers sent against a neighbour or the throne.
#include <numeric>

#include "Classes/net/operations.h"
#include "DceWorldOpt.pb.h"
#include "DseWorldOpt.pb.h"
#include "server/Answers.h"
#include "server/Constants.h"
#include "server/Session.h"
#include "server/alliance/Cooperation.h"
#include "server/mail/Mail.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "server/world/Reports.h"
#include "server/world/Throne.h"
#include "server/worldTime.h"

namespace server {

namespace {
constexpr size_t scoutsPay = 3;  // Resource code of stone.
constexpr int payForALevel = 10;
constexpr int turnedBack = 105929, hasBecomeAlly = 105930;

/// Returns `Granted` if the target may be attacked or scouted: it must be a city or the throne, must not be shielded, and must not belong
/// to an ally or to another player.
Refusal checkTarget(Session& session, const ExWorldPoint& target) {
    if (target.pttype() != CityPoint && target.pttype() != ThronePoint) return TargetIsGone;
    // The conditional operator binds last here: a target that is no rival and a target whose
    // shield still lasts both give TargetIsProtected.
    return !Land(session).isRival(target) || target.city().protectendtime() > worldTime() ? TargetIsProtected : Granted;
}

// Scouting

int payFor(const ExWorldPoint& target) { return payForALevel * std::max(1, target.user().citylv()); }

int tellCost(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    const PlayerState& player = session.player();
    const ExWorldPoint target = Land(session).at(request.gridid());
    if (!target.has_user()) return TargetIsGone;
    const std::vector<int> lines = wayTimes(player, player.gridId, target.gridid(), Scout, target.pttype());
    ExScoutNeed& need = *reply.mutable_scoutneed();
    need.set_gridid(target.gridid());
    *need.mutable_user() = target.user();
    need.set_scouttime(std::accumulate(lines.begin(), lines.end(), 0));
    // Levels below 1 are charged like level 1, so the least price is 10 stone; level 7 costs 70.
    need.set_scoutcost(payFor(target));
    return Granted;
}

// Judges the target as it was stored in the march. The stone is taken after both checks, so a
// refused march costs nothing.
Refusal startScouting(Session& session, kept::March& march, const DceWorldOpt&, DseWorldOpt&) {
    const ExWorldPoint& target = march.wire().tarpt();
    if (const Refusal refusal = checkTarget(session, target)) return refusal;
    std::int64_t& purse = session.player().resources[scoutsPay];
    if (purse < payFor(target)) return TooFewResources;
    purse -= payFor(target);
    return Granted;
}

void lookAround(Session& session, kept::March& march, int time) {
    // Read the tile anew, because it may have changed while the scouts were on their way. The copy
    // in the march still shows it as it was at the start.
    const ExWorldPoint target = Land(session).at(march.wire().targridid());
    ExUserArea& deeds = session.player().of<ExUserArea>();
    deeds.set_detectcnt(deeds.detectcnt() + 1);
    switch (checkTarget(session, target)) {
        case Granted: reportScouting(session, target, Scouted, time); break;
        // The city has gone. Pass the target as it was at the start, so that the report names the lord who lived there.
        case TargetIsGone: reportScouting(session, march.wire().tarpt(), FoundNobody, time); break;
        default: reportScouting(session, target, FoundShield, time);
    }
    // The scouts go home whatever they have found. The message comes after this, so that it
    // describes the march on its way back.
    turnHome(session.player(), march, time);
    tell(session, march, op::worldNews::MarchChanged);
}

// Attacking

/// Whether the target is a throne whose holder the player may not fight.
bool holdsThrone(Session& session, const ExWorldPoint& target) { return target.pttype() == ThronePoint && !Land(session).isRival(target); }

// Remembers whether the march sets off to guard a throne instead of fighting for it. Such a target
// is no rival, so checkTarget would refuse it; that is why the guard skips the check.
Refusal startAttack(Session& session, kept::March& march, const DceWorldOpt&, DseWorldOpt&) {
    march.set_is_throne_guard(holdsThrone(session, march.wire().tarpt()));
    return march.is_throne_guard() ? Granted : checkTarget(session, march.wire().tarpt());
}

// Counts the survivors of the lord and, by recursion, of his helpers. It leaves out the lords'
// bonuses, like the load that plunder divides by it.
double loadOfAll(const Side& side) {
    double load = loadOf(survivorsOf(side));
    for (const Side& helper : side.helpers) load += loadOfAll(helper);
    return load;
}

// The steps depend on each other. The helpers must be enlisted before the fight, and applyLosses
// must put the survivors into the march before plunder measures what they can carry. The plunder
// is also entered in the attacker's result, so the report comes last. A won throne is occupied and
// not plundered.
void storm(Session& session, kept::March& march, const ExWorldPoint& target, int time) {
    PlayerState& player = session.player();
    Side attacker(march.wire().user(), player.gridId, march.wire().army()), defender = defendersOf(target);
    for (const ExWorldMarch& ally : march.wire().submarch()) attacker.enlist(ally);
    fight(session.realm(), attacker, defender);
    applyLosses(player, march, attacker);
    const bool hasWon = attacker.result.win(), isThrone = target.pttype() == ThronePoint;
    if (isThrone) recordThroneBattle(session, attacker.user.user(), target.user(), hasWon, time);
    if (hasWon && !isThrone) plunder(session, march, target, attacker, time);
    if (hasWon && isThrone)
        stay(march);
    else
        turnHome(player, march, time);
    tellFight(session, march, hasWon);
    reportBattle(session, attacker, defender, time);
}

// The situation on arrival decides, not the one at the start. An attacker who finds the throne in
// friendly hands stays as a guard without a battle. The test for guards must come before
// checkTarget: if a rival has taken the throne meanwhile, they would otherwise storm it, although
// they were sent to guard it.
void reachEnemy(Session& session, kept::March& march, int time) {
    const ExWorldPoint target = Land(session).at(march.wire().targridid());
    if (holdsThrone(session, target)) {
        stay(march);
        tell(session, march, op::worldNews::MarchWon);
    } else if (march.is_throne_guard()) {
        turnHome(session.player(), march, time);
        tell(session, march, op::worldNews::MarchRecalled);
    } else if (checkTarget(session, target)) {
        turnHome(session.player(), march, time);
        tell(session, march, op::worldNews::MarchLost);
        if (alliances::isAlly(session, target)) deliverMail(session, noticeOf(turnedBack, hasBecomeAlly));
    } else {
        storm(session, march, target, time);
    }
}

const Operations<DceWorldOpt, DseWorldOpt> asking({op::world::ScoutingCost}, tellCost);
const MarchKind scouting(Scout, startScouting, lookAround);
const MarchKind attacking(Attack, startAttack, reachEnemy);
}

// Takes the same fraction of each resource, limited by the march's part of the whole side's load
// and by what its soldiers can carry with bonuses. Take stores of 1000 and 500 with weights 1 and
// 2, which weigh 2000. A march with half of the load may claim 1000; if it can carry 600, the
// fraction is 0.3, and it gets 300 and 150.
void plunder(Session& session, kept::March& march, const ExWorldPoint& city, Side& attacker, int time) {
    const std::vector<std::int64_t> stores = storesOf(city, time);
    double weight = 0;
    for (size_t code = 0; code < stores.size(); ++code) weight += double(stores[code]) * constant("resources_weight", int(code) + 1);
    // Both loads are without bonuses, so that they can be compared. The lower bound of 1 avoids a
    // division by zero when nobody who could carry anything is left.
    const double share = loadOf(march.wire().army()) / std::max(1.0, loadOfAll(attacker));
    const double carried = std::min(weight * share, double(loadOf(session.player(), march.wire().army())));
    march.clear_load();
    for (const std::int64_t amount : stores) march.add_load(weight > 0 ? std::int64_t(double(amount) * carried / weight) : 0);
    *attacker.result.mutable_res() = march.load();
    Land(session).setOnFire(city.gridid(), time + burningSeconds);
    // The march holds its own copy of the target, which must show the same fire as the map.
    march.mutable_wire()->mutable_tarpt()->mutable_city()->set_firetime(time + burningSeconds);
}

}
