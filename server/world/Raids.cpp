// Attacks by neighbours on the player's city, and the watchtower's warnings of them.
#include "Classes/model/city/beginners.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/net/operations.h"
#include "DceWorldOpt.pb.h"
#include "DceWorldPush.pb.h"
#include "DseInit.pb.h"
#include "DseWorldOpt.pb.h"
#include "DseWorldPush.pb.h"
#include "server/Answers.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/city/City.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "server/world/Reports.h"
#include "server/worldTime.h"

namespace server {

namespace {
// The time from planning an attack in `expectRaid` to the earliest moment at which it can set out.
constexpr int secondsToRaid = 4 * hour;
/// The shortest time between warning and attack, in seconds: enough to read the watchtower's report and react.
constexpr int leastWarning = 90;
/// The closest lords take turns to attack: this many of them.
constexpr std::size_t raidingLords = 6;

// Raids are kept in the same list as the player's own marches, so the group tells them apart. A
// raid that has turned back or has fought no longer counts as coming.
bool isComing(const kept::March& march) { return march.wire().matchgroup() == StrangersMarch && march.wire().marchstate() == Outbound; }

/// Returns the watchtower's entry for an attack. An arrival time of 0 means that the attackers have turned back.
ExWatchtower sightingOf(const kept::March& raid) {
    ExWatchtower sighting;
    sighting.set_marchid(raid.wire().id());
    sighting.set_arrivaltime(isComing(raid) ? raid.due() : 0);
    sighting.set_state(raid.is_ignored());
    *sighting.mutable_march() = raid.wire();
    return sighting;
}

void warn(Session& session, const kept::March& raid) {
    DseWorldPush news;
    news.set_type(op::worldNews::EnemiesSeen);
    *news.add_tower() = sightingOf(raid);
    session.pushAfter(news);
}

// The raid must turn back before the pushes, because both describe its present state; `sightingOf`
// then reports an arrival time of 0. Callers run this while looping over the player's marches, so
// it must not add or remove any.
void callOff(Session& session, kept::March& raid, int time) {
    turnBack(session.player(), raid, time);
    tell(session, raid, op::worldNews::MarchRecalled);
    warn(session, raid);
}

/// Starts a planned attack, but only while the player is logged in.
void launchRaid(Session& session) {
    PlayerState& player = session.player();
    kept::Marches& marches = player.of<kept::Marches>();
    if (!session.isReady() || !marches.next_raid() || marches.next_raid() > worldTime()) return;
    // The plan is used up even if the checks below stop the attack. A shielded city, for example,
    // is spared this raid altogether, not just until the shield ends. If the player is not logged
    // in, the check above keeps the plan for later.
    marches.clear_next_raid();
    const Land land(session);
    const std::vector<ExWorldPoint> rivals = land.rivals(player.gridId);
    if (!player.gridId || isShielded(player) || rivals.empty()) return;
    // The count of past raids picks the next lord in turn. After 7 raids, with 10 rivals, the
    // index is 7 % 6 = 1; with only 4 rivals it is 7 % 4 = 3. The list is not empty here, so the
    // divisor is not 0.
    const ExWorldPoint& neighbour = rivals[std::size_t(marches.raids()) % std::min(rivals.size(), raidingLords)];
    marches.set_raids(marches.raids() + 1);

    kept::March raid = setOut(player, neighbour, land.at(player.gridId), Attack, worldTime());
    // The strength of the attackers follows the level of the player's own castle, not the
    // neighbour's.
    ExWorldMarch& wire = *raid.mutable_wire();
    *wire.mutable_army() = garrisonOf(City(player).levelOf(game::FUN_BUILD_CASTLE));
    // A route of 40 seconds is stretched to 90, while one of 400 stays as it is. The finish and
    // `due` are derived from this value and must be set again after it.
    wire.set_marchneedtm(std::max(wire.marchneedtm(), leastWarning));
    wire.set_finishtm(wire.starttm() + wire.marchneedtm());
    wire.clear_blandsecs();
    raid.set_due(wire.finishtm());
    *marches.add_march() = raid;
    tell(session, raid, op::worldNews::MarchChanged);
    warn(session, raid);
}

// Takes only the free soldiers of each kind, so those who are away do not defend the city. Kinds
// with none free are listed with a count of 0.
Soldiers soldiersAtHome(const PlayerState& player) {
    Soldiers soldiers;
    for (const auto& [id, army] : player.army) {
        ExMarchArmy& kind = *soldiers.Add();
        kind.set_armyid(id);
        kind.set_count(army.free());
    }
    return soldiers;
}

void addTraps(const PlayerState& player, ExFightUser& defender) {
    for (const auto& [id, each] : player.traps) {
        if (!each.count()) continue;
        ExFightArmy& trap = *defender.add_trap();
        trap.set_armyid(id);
        trap.set_totalcnt(each.count());
    }
}

/// Lets the attackers take a tenth of the wood, food and iron that the depot does not protect, as far as they can carry it, and damages
/// the wall.
void sack(Session& session, kept::March& raid, Side& raiders, int time) {
    // Each kind gets a third of the carrying capacity, and room left over by one kind is not
    // passed on to another. With a capacity of 3000, a stock of 50000 and 20000 protected, a tenth
    // of the rest is 3000, but only 1000 is taken. A stock below the protected amount yields 0,
    // which is still added so that positions in the result match the resource codes.
    constexpr int tenth = 10, carriedKinds = 3;
    PlayerState& player = session.player();
    const City city(player);
    const std::int64_t most = loadOf(raid.wire().army()) / carriedKinds;
    for (int code = 0; code < carriedKinds; ++code) {
        std::int64_t& amount = player.resources[size_t(code)];
        const std::int64_t taken = std::min(most, std::max<std::int64_t>(0, amount - city.safeAmount(code)) / tenth);
        amount -= taken;
        raiders.result.add_res(taken);
    }
    breachWall(session, time);
    // Filled in again after the breach, so that the raid's target shows the damaged wall.
    fillHome(player, *raid.mutable_wire()->mutable_tarpt());
}

/// Calls off attacks by neighbours who have become the player's allies meanwhile.
void spareAllies(Session& session) {
    const kept::Alliance* alliance = alliances::own(session);
    if (!alliance) return;
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march())
        if (isComing(march) && alliances::entryOf(alliance->members(), march.wire().user().userid())) callOff(session, march, worldTime());
}

int dismiss(Session& session, const DceWorldOpt& request, DseWorldOpt&) {
    kept::March* raid = findMarch(session.player(), request.marchid());
    if (!raid || !isComing(*raid)) return MarchIsOver;
    // This only marks the warning as ignored; the attack still arrives. The new push passes the
    // mark to the client.
    raid->set_is_ignored(true);
    warn(session, *raid);
    return Granted;
}

void warnOfAll(Session& session, const DceWorldPush&) {
    for (const kept::March& march : session.player().of<kept::Marches>().march())
        if (isComing(march)) warn(session, march);
}

void warnAtLogIn(Session& session, DseInit& init) {
    for (const kept::March& march : session.player().of<kept::Marches>().march())
        if (isComing(march)) *init.add_tower() = sightingOf(march);
}

const OnTick raiding(launchRaid);
const OnChange sparing(spareAllies);
const OnLogIn warning(warnAtLogIn);
const Operations<DceWorldOpt, DseWorldOpt> dismissing({op::world::IgnoreMarch}, dismiss);
const Answers<DceWorldPush, void> asking(warnOfAll);
}

// Replaces any planned time and skips the check for beginners, but `launchRaid` still applies its
// own conditions.
void orderRaid(PlayerState& player) { player.of<kept::Marches>().set_next_raid(worldTime()); }

void expectRaid(PlayerState& player) {
    kept::Marches& marches = player.of<kept::Marches>();
    // An attack that has already set out does not prevent a new plan, because `launchRaid` clears
    // the time.
    const bool isBeginner = City(player).levelOf(game::FUN_BUILD_CASTLE) <= game::lastLevelOfBeginners;
    if (!marches.next_raid() && !isBeginner) marches.set_next_raid(worldTime() + secondsToRaid);
}

void reachPlayer(Session& session, kept::March& raid, int time) {
    PlayerState& player = session.player();
    // Checked again on arrival, since the player may have gained a shield or lost his place while
    // the raid was under way.
    if (isShielded(player) || !player.gridId) return callOff(session, raid, time);
    Side raiders(raid.wire().user(), raid.wire().fromgridid(), raid.wire().army());
    Side defenders(raid.wire().tarpt().user(), player.gridId, soldiersAtHome(player));
    addTraps(player, defenders.user);
    // Runs before the fight, so that handlers can still change the defending side.
    OnDefence::run(session, defenders);
    fight(session.realm(), raiders, defenders);
    // The order matters from here on: `sack` measures the load by the raid's army, so losses are
    // applied first, and it adds the loot to `raiders.result`, which `reportBattle` copies into
    // the mail at the end.
    applyLosses(player, raid, raiders);
    applyLossesAtHome(player, defenders);
    if (raiders.result.win()) sack(session, raid, raiders, time);
    turnHome(player, raid, time);
    tellFight(session, raid, raiders.result.win());
    reportBattle(session, raiders, defenders, time);
}

void callOffRaids(Session& session) {
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march())
        if (isComing(march)) callOff(session, march, worldTime());
}

}
