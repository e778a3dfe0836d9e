#include "server/world/Marches.h"

#include <cmath>
#include <numeric>

#include "Classes/model/city/cityTypes.h"
#include "Classes/model/effects.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "DceWorldOpt.pb.h"
#include "DseInit.pb.h"
#include "DseWorldOpt.pb.h"
#include "DseWorldPush.pb.h"
#include "server/Answers.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/city/City.h"
#include "server/world/Land.h"
#include "server/world/OwnCity.h"
#include "server/world/Reports.h"
#include "server/world/WorldOperations.h"
#include "server/worldTime.h"

namespace server {

namespace {
namespace itemIds = game::itemIds;

// Numbers of the values in the constants "world_march" and "world_scout". `Pace` is the time for each tile, in hundredths of a second; for
// scouts, the product of `ScoutPace` and `ScoutFactor` replaces it. Only clients check the greatest distance of a target, `Farthest`.
enum MarchConstant { Pace = 1, Farthest, BlackLandFactor };
enum ScoutConstant { ScoutPace = 1, ScoutFactor };
const Constants marching("world_march", {"400", "2500", "2", "1", "1", "1"});
const Constants scouting("world_scout", {"100", "2"});

std::map<int, const MarchKind*>& kinds() {
    static std::map<int, const MarchKind*> entered;
    return entered;
}

bool isOwn(const kept::March& march) { return march.wire().matchgroup() == OwnMarch; }

// Routes

/// Returns the progress along the route, from 0 to 1, at which a march enters and leaves the black land around the throne. Both are equal
/// if the route stays outside.
std::pair<double, double> blackLandOn(int from, int to) {
    constexpr double reach = game::ways::blackLandReach;
    double enter = 0, leave = 1;
    for (const int slope : {1, -1}) {
        const auto across = [slope](int tile) { return tile / Land::width + slope * (tile % Land::width); };
        const double start = across(from) - across(Land::throne), change = across(to) - across(from);
        if (change == 0 && std::abs(start) > reach) return {};
        if (change == 0) continue;
        const double first = (-reach - start) / change, second = (reach - start) / change;
        enter = std::max(enter, std::min(first, second));
        leave = std::min(leave, std::max(first, second));
    }
    return enter < leave ? std::pair(enter, leave) : std::pair(0.0, 0.0);
}

void beginLeg(kept::March& march, MarchState state, int time, const std::vector<int>& lines) {
    ExWorldMarch& wire = *march.mutable_wire();
    const int seconds = std::max(1, std::accumulate(lines.begin(), lines.end(), 0));
    wire.set_marchstate(state);
    wire.set_starttm(time);
    wire.set_finishtm(time + seconds);
    wire.set_marchneedtm(seconds);
    wire.clear_blandsecs();
    if (lines.size() > 1) wire.mutable_blandsecs()->Add(lines.begin(), lines.end());
    march.set_due(wire.finishtm());
}

/// Shortens the leg to this many seconds, evenly over its sections. The march keeps its original duration (`marchneedtm`).
void shortenLeg(kept::March& march, int seconds) {
    ExWorldMarch& wire = *march.mutable_wire();
    const int before = wire.finishtm() - wire.starttm(), usual = wire.marchneedtm();
    std::vector<int> lines;
    for (const int line : wire.blandsecs()) lines.push_back(int(std::int64_t(line) * seconds / std::max(1, before)));
    if (lines.empty()) lines.push_back(0);
    lines.back() += seconds - std::accumulate(lines.begin(), lines.end(), 0);
    beginLeg(march, MarchState(wire.marchstate()), wire.starttm(), lines);
    wire.set_marchneedtm(usual);
}

// Starting a march

/// `Attack` stands for whatever fits the target: occupying, gathering, hunting or attacking.
MarchType typeFor(int asked, const ExWorldPoint& target) {
    if (asked != Attack) return MarchType(asked);
    switch (target.pttype()) {
        case EmptyPoint: return Occupy;
        case FieldPoint: return Gather;
        case MonsterPoint: return Hunt;
        default: return Attack;
    }
}

/// The maximum number of soldiers in one march.
int mostSoldiers(PlayerState& player) {
    const auto trained =
        tables::row("building", game::FUN_BUILD_DRILL_GROUND + City(player).levelOf(game::FUN_BUILD_DRILL_GROUND)).number("para1");
    return rules::marchSize(int(constant("building_base", MarchSoldiers)) + int(trained), player.effects());
}

Refusal enlist(PlayerState& player, const ExMarchUse& use, ExWorldMarch& wire) {
    int room = mostSoldiers(player);
    for (const ExMarchArmy& kind : use.army()) {
        if (kind.count() == 0) continue;
        const auto army = player.army.find(kind.armyid());
        if (army == player.army.end() || kind.count() < 0 || kind.count() > army->second.free()) return TooFewSoldiers;
        if ((room -= kind.count()) < 0) return NotNow;
        army->second.set_free(army->second.free() - kind.count());
        army->second.set_march(army->second.march() + kind.count());
        *wire.add_army() = kind;
    }
    const bool needsNone = wire.marchtype() == Scout || wire.marchtype() == Trade;
    return needsNone || wire.army_size() ? Granted : TooFewSoldiers;
}

int start(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    PlayerState& player = session.player();
    if (!Land::isTile(request.gridid()) || !player.gridId || request.marchuse().marchtype() < 0) return NotNow;
    if (request.marchuse().marchtype() > Occupy) return NotNow;
    if (countOwnMarches(player) > player.effect(effects::Marches)) return NoFreeMarch;
    const Land land(session);
    const ExWorldPoint target = land.at(request.gridid());
    const MarchType type = typeFor(request.marchuse().marchtype(), target);
    const MarchKind* kind = MarchKind::find(type);
    if (!kind) return NotNow;
    kept::March march = setOut(player, land.at(player.gridId), target, type, worldTime());
    if (const Refusal refusal = enlist(player, request.marchuse(), *march.mutable_wire())) return refusal;
    if (const Refusal refusal = kind->start(session, march, request, reply)) return refusal;
    *player.of<kept::Marches>().add_march() = march;

    DseWorldPush news = newsOf(march, op::worldNews::MarchChanged);
    // Only hostile marches end the player's protection. A march to a throne that he or an ally holds is not hostile: it guards it. Marches
    // that gather or camp are not hostile either: they start only towards free tiles.
    const bool isHostile = type == JoinRally || ((type == Attack || type == Scout || type == Rally) && land.isRival(target));
    if (isHostile && dropShield(player)) fillHome(player, *news.mutable_worldpoint());
    session.pushAfter(news);
    tellTroops(session);
    return Granted;
}

// Marches that are under way

void endStay(Session& session, kept::March& march, int time) {
    const MarchKind* kind = MarchKind::find(march.wire().marchtype());
    if (kind && kind->leave) kind->leave(session, march, time);
    turnHome(session.player(), march, time);
}

/// Pushes the new state of a tile to the player's map.
void tellTile(Session& session, int tile) {
    DseWorldPush news;
    news.set_type(op::worldNews::TileChanged);
    news.set_serverid(kingdomOf(session.player()));
    *news.mutable_worldpoint() = Land(session).at(tile);
    session.pushAfter(news);
}

/// Returns the player's alliance as his city's tile shows it; empty without one.
ExAllianceLite allianceOnMap(Session& session) {
    ExAllianceLite shown;
    if (const kept::Alliance* alliance = alliances::own(session)) alliances::describe(*alliance, shown);
    return shown;
}

void noteAlliance(Session& session) { session.of<ExAllianceLite>() = allianceOnMap(session); }

/// Pushes the city's tile when the player's alliance has changed. An open map needs it to update the city's tag and flag, and to know which
/// lords are allies.
void tellAlliance(Session& session) {
    if (!session.isReady() || allianceOnMap(session).SerializeAsString() == session.of<ExAllianceLite>().SerializeAsString()) return;
    noteAlliance(session);
    if (session.player().gridId) tellTile(session, session.player().gridId);
}

Refusal payForRecall(PlayerState& player, const DceWorldOpt& request) {
    if (request.type() == op::world::Recall) return NoSuchItem;
    const std::int64_t price = tables::row("goods", itemIds::recall).number("price");
    if (request.type() == op::world::RecallForGold) return City(player).payGold(price, price);
    return request.itemid() == itemIds::recall || request.itemid() == itemIds::rallyRecall ? City(player).takeItem(request.itemid())
                                                                                           : NoSuchItem;
}

int recall(Session& session, const DceWorldOpt& request, DseWorldOpt&) {
    kept::March* march = findMarch(session.player(), request.marchid());
    if (!march || !isOwn(*march) || march->wire().marchstate() == Homebound) return MarchIsOver;
    if (march->wire().marchstate() == AtTarget) {
        // A paid recall was meant for a march on its way. It has just arrived, and can be recalled for free.
        if (request.type() != op::world::Recall) return MarchIsOver;
        endStay(session, *march, worldTime());
        tell(session, *march, op::worldNews::MarchRecalled);
        tellTile(session, march->wire().fromgridid());
        return Granted;
    }
    if (const Refusal refusal = payForRecall(session.player(), request)) return refusal;
    turnBack(session.player(), *march, worldTime());
    tell(session, *march, op::worldNews::MarchRecalled);
    return Granted;
}

/// Whether both are on the way to the target in the same rally.
bool marchTogether(const ExWorldMarch& one, const ExWorldMarch& other) {
    const auto isOut = [](const ExWorldMarch& march) { return march.marchtype() == Rally && march.marchstate() == Outbound; };
    return isOut(one) && isOut(other) && one.teamid() == other.teamid();
}

int speedUp(Session& session, const DceWorldOpt& request, DseWorldOpt&) {
    constexpr int speedUps = 2, ofMarches = 2;
    auto& marches = *session.player().of<kept::Marches>().mutable_march();
    // A tap on an ally's rally sends the rally's id, and speeds up the player's own march in it.
    const auto march = std::find_if(marches.begin(), marches.end(), [&](const kept::March& each) {
        return isOwn(each) && (each.wire().id() == request.marchid() || each.wire().teamid() == request.marchid());
    });
    if (march == marches.end() || march->wire().marchstate() == AtTarget) return MarchIsOver;
    if (march->wire().marchstate() == Mustering) return NotNow;
    const Row& item = tables::row("goods", request.itemid());
    if (item.number("type") != speedUps || item.number("type2") != ofMarches) return NoSuchItem;
    const int end = std::max(worldTime() + 1, march->due() - int(item.number("para3")));
    // Keep an item that would not save any time.
    if (end >= march->due()) return MarchIsOver;
    if (const Refusal refusal = City(session.player()).takeItem(request.itemid())) return refusal;
    for (kept::March& each : marches)
        if (each.wire().id() == march->wire().id() || marchTogether(each.wire(), march->wire()))
            shortenLeg(each, end - each.wire().starttm());
    tell(session, *march, op::worldNews::MarchSpedUp);
    if (march->wire().marchtype() == JoinRally && march->wire().marchstate() == Outbound) tell(session, *march, op::worldNews::RallySpedUp);
    return Granted;
}

void comeHome(Session& session, const kept::March& march, int time) {
    PlayerState& player = session.player();
    for (const ExMarchArmy& kind : march.wire().army()) {
        ExArmy& army = player.army[kind.armyid()];
        army.set_march(army.march() - kind.count());
        army.set_free(army.free() + kind.count());
    }
    for (int code = 0; code < march.load_size(); ++code) player.resources.at(size_t(code)) += march.load(code);
    if (march.wire().marchtype() == Gather && march.load_size()) reportGathering(session, march, time);
    tellTroops(session);
}

/// Handles the earliest event of a march that is due by `until`; false if there is none.
bool advance(Session& session, int until) {
    auto& marches = *session.player().of<kept::Marches>().mutable_march();
    auto march = marches.end();
    for (auto each = marches.begin(); each != marches.end(); ++each)
        if (each->due() && each->due() <= until && (march == marches.end() || each->due() < march->due())) march = each;
    if (march == marches.end()) return false;

    // Clients assume that a leg starts when they receive it, so the next leg starts now. As long as the client is not ready, it
    // receives no pushes, and the leg starts when the march was due.
    const int time = session.isReady() ? worldTime() : march->due();
    const AtTime moment(time);
    const int state = march->wire().marchstate();
    if (state == Homebound) {
        if (isOwn(*march)) comeHome(session, *march, time);
        marches.erase(march);
    } else if (state == Mustering) {
        MarchKind::find(Rally)->leave(session, *march, time);
        march->mutable_wire()->set_marchstate(Outbound);
        march->set_due(march->wire().finishtm());
        if (march->due() > worldTime()) tell(session, *march, op::worldNews::MarchChanged);
    } else if (state == AtTarget) {
        endStay(session, *march, time);
        tell(session, *march, op::worldNews::MarchChanged);
        tellTile(session, march->wire().fromgridid());
    } else if (march->wire().matchgroup() == StrangersMarch) {
        reachPlayer(session, *march, time);
    } else {
        MarchKind::find(march->wire().marchtype())->arrive(session, *march, time);
    }
    return true;
}

void moveAll(Session& session) { moveMarches(session, worldTime()); }

// Requests that only read

int listOwn(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    PlayerState& player = session.player();
    for (const kept::March& march : player.of<kept::Marches>().march())
        if (isOwn(march)) *reply.add_march() = march.wire();
    if (request.type() == op::world::Enter) expectRaid(player);
    if (request.type() == op::world::ListMarches)
        for (const auto& [id, army] : player.army) *reply.add_army() = army;
    return Granted;
}

int describe(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    const kept::March* march = findMarch(session.player(), request.marchid());
    if (!march) return MarchIsOver;
    *reply.add_march() = march->wire();
    reply.mutable_march()->MergeFrom(march->wire().submarch());
    return Granted;
}

void tellAtLogIn(Session& session, DseInit& init) {
    for (const kept::March& march : session.player().of<kept::Marches>().march())
        if (isOwn(march)) *init.add_march() = march.wire();
}

void equip(PlayerState& player, Realm&) {
    player.items[itemIds::fasterMarch] += 5;
    player.items[itemIds::recall] += 2;
}

const WorldOperations starting({op::world::StartMarch}, start);
const WorldOperations recalling({op::world::Recall, op::world::RecallForGold, op::world::RecallWithItem}, recall);
const WorldOperations speeding({op::world::SpeedUp}, speedUp);
const Operations<DceWorldOpt, DseWorldOpt> listing({op::world::Enter, op::world::ListMarches}, listOwn);
const Operations<DceWorldOpt, DseWorldOpt> describing({op::world::MarchDetails}, describe);
const OnTick moving(moveAll);
const OnLogIn telling(tellAtLogIn);
const OnReady noting(noteAlliance);
const OnChange flagging(tellAlliance);
const OnSamplePlayer equipping(equip);
}

MarchKind::MarchKind(MarchType type, Start start, Arrive arrive, Leave leave) : start(start), arrive(arrive), leave(leave) {
    kinds()[type] = this;
}

const MarchKind* MarchKind::find(int type) { return kinds().count(type) ? kinds().at(type) : nullptr; }

void moveMarches(Session& session, int until) {
    while (advance(session, until)) continue;
}

// The legs of a march: the way out, the stay and the way home

std::vector<int> wayTimes(const PlayerState& player, int from, int to, int marchType, int targetType) {
    const double pace = marchType == Scout ? constant("world_scout", ScoutPace) * constant("world_scout", ScoutFactor)
                                           : constant("world_march", Pace),
                 slower = constant("world_march", BlackLandFactor);
    const int seconds = rules::secondsOfMarch(from, to, pace, slower, targetType == MonsterPoint, player.effects());
    // Distribute the duration over the sections of the route. Clients draw sections that end exactly at the edge of the black
    // land, and need one time for each.
    const auto [enter, leave] = blackLandOn(from, to);
    const double parts[] = {enter, (leave - enter) * slower, 1 - leave}, whole = parts[0] + parts[1] + parts[2];
    std::vector<int> lines;
    double done = 0;
    int secondsBefore = 0;
    for (const double part : parts) {
        if (part <= 0) continue;
        done += part;
        const int end = int(std::lround(seconds * done / whole));
        lines.push_back(end - std::exchange(secondsBefore, end));
    }
    return lines;
}

kept::March setOut(PlayerState& player, const ExWorldPoint& from, const ExWorldPoint& target, MarchType type, int time) {
    kept::Marches& marches = player.of<kept::Marches>();
    marches.set_last_id(marches.last_id() + 1);
    kept::March march;
    ExWorldMarch& wire = *march.mutable_wire();
    wire.set_id(marches.last_id());
    wire.set_marchtype(type);
    wire.set_matchgroup(from.user().userid() == player.uid ? OwnMarch : StrangersMarch);
    *wire.mutable_user() = from.user();
    if (from.has_aln()) *wire.mutable_aln() = from.aln();
    wire.set_fromgridid(from.gridid());
    wire.set_targridid(target.gridid());
    wire.set_tartype(target.pttype());
    *wire.mutable_tarpt() = target;
    beginLeg(march, Outbound, time, wayTimes(player, from.gridid(), target.gridid(), type, target.pttype()));
    return march;
}

void turnHome(const PlayerState& player, kept::March& march, int time) {
    ExWorldMarch& wire = *march.mutable_wire();
    const int home = wire.fromgridid(), target = wire.targridid();
    wire.set_fromgridid(target);
    wire.set_targridid(home);
    wire.set_returnfromtar(true);
    march.clear_seconds_before_move();
    beginLeg(march, Homebound, time, wayTimes(player, target, home, wire.marchtype(), wire.tartype()));
}

void turnBack(const PlayerState& player, kept::March& march, int time) {
    const int walked = march.seconds_before_move() + std::max(1, time - march.wire().starttm());
    turnHome(player, march, time);
    beginLeg(march, Homebound, time, {std::min(walked, march.wire().marchneedtm())});
    march.mutable_wire()->set_returnfromtar(false);
}

void stay(kept::March& march, int until) {
    march.mutable_wire()->set_marchstate(AtTarget);
    march.set_due(until);
}

// When the city moves

void changeHome(Session& session, int tile) {
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march()) {
        if (!isOwn(march)) continue;
        ExWorldMarch& wire = *march.mutable_wire();
        const auto state = MarchState(wire.marchstate());
        if (state == Homebound)
            wire.set_targridid(tile);
        else
            wire.set_fromgridid(tile);
        const std::vector<int> way = wayTimes(session.player(), wire.fromgridid(), wire.targridid(), wire.marchtype(), wire.tartype());
        if (state == Mustering) {
            beginLeg(march, Mustering, wire.starttm(), way);
            march.set_due(wire.starttm());
        } else if (state != AtTarget) {
            const int left = march.due() - worldTime();
            march.set_seconds_before_move(std::max(0, std::accumulate(way.begin(), way.end(), 0) - left));
            // Let the leg start now: clients assume that a leg starts when they receive it.
            beginLeg(march, state, worldTime(), {left});
        }
        wire.set_returnfromtar(state == Homebound);
        tell(session, march, state == Homebound ? op::worldNews::MarchRecalled : op::worldNews::MarchChanged);
    }
}

void bringAllHome(Session& session) {
    auto& marches = *session.player().of<kept::Marches>().mutable_march();
    for (kept::March& march : marches) {
        if (!isOwn(march)) continue;
        if (march.wire().marchstate() == AtTarget) endStay(session, march, worldTime());
        comeHome(session, march, worldTime());
    }
    marches.Clear();
}

// Finding marches

kept::March* findMarch(PlayerState& player, int id) {
    for (kept::March& march : *player.of<kept::Marches>().mutable_march())
        if (march.wire().id() == id) return &march;
    return nullptr;
}

const kept::March* stationedAt(const PlayerState& player, int tile) {
    for (const kept::March& march : player.of<kept::Marches>().march())
        if (isOwn(march) && march.wire().marchstate() == AtTarget && march.wire().targridid() == tile) return &march;
    return nullptr;
}

int countOwnMarches(const PlayerState& player) {
    const auto& marches = player.of<kept::Marches>().march();
    return int(std::count_if(marches.begin(), marches.end(), isOwn));
}

// Pushes

DseWorldPush newsOf(const kept::March& march, op::worldNews::Code kind) {
    DseWorldPush news;
    news.set_type(kind);
    *news.add_march() = march.wire();
    return news;
}

void tell(Session& session, const kept::March& march, op::worldNews::Code kind) { session.pushAfter(newsOf(march, kind)); }

}
