/*
 * Keeps the player's city on the world map: damage and fire at its wall, moves within and between
 * kingdoms, rebuilding, and the lord's stamina. The lasting state is in `kept::Home` and in
 * `gridId`, where 0 means that the city has no place. Damage is stored together with the time at
 * which it was last counted, and the loss by fire since then is added on reading. Moves on request
 * check the tile, then take the payment, then call `settle`.
 */
#include "server/world/OwnCity.h"

#include "Classes/model/effects.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "DceWorldOpt.pb.h"
#include "DseInit.pb.h"
#include "DseWorldOpt.pb.h"
#include "DseWorldPush.pb.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/city/City.h"
#include "server/kingdom/Court.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/WorldOperations.h"
#include "server/worldTime.h"

namespace server {

namespace {
using namespace game::itemIds;
/// Numbers of the values in the constants "world_fire1". `RepairPause`: minutes between two repairs.
enum Repair { RepairPause = 2, RepairedDefence, ExtinguishingPrice };
/// Numbers of the values in the constants "world_fire2".
enum Fire { BurnedPerHour = 1, BurnedInBlackLand = 3 };

// Damage to the city's wall, and its repair

int fullDefence(const PlayerState& player) {
    // Reads the defence straight from `fillCity`, because `fillHome` already subtracts the damage.
    ExWorldPoint point;
    player.fillCity(point);
    return point.city().citydefvalue();
}

// Adds what the fire has burned since `damage_time` to the stored damage. If damage was counted at
// 1000 and the fire lasts until 2800, a call at 1600 adds 600 seconds of burning and a call at
// 5000 adds 1800. Without a fire the span is negative and becomes 0. The sum can exceed the full
// defence, so callers limit it.
int damageOf(const PlayerState& player) {
    const kept::Home& home = player.of<kept::Home>();
    const bool isInBlackLand = game::ways::isInBlackLand(game::ways::pointOf(unsigned(player.gridId)));
    const int seconds = std::max(0, std::min(worldTime(), home.burns_until()) - home.damage_time());
    return home.damage() + rules::burnedDefence(seconds, constant("world_fire2", isInBlackLand ? BurnedInBlackLand : BurnedPerHour));
}

// Stores the burning so far as damage and restarts the count at the present time. `damageOf` must
// be read before `damage_time` is set, or the burned part would be lost. A negative change
// repairs.
void changeDamage(PlayerState& player, int change) {
    kept::Home& home = player.of<kept::Home>();
    home.set_damage(std::clamp(damageOf(player) + change, 0, fullDefence(player)));
    home.set_damage_time(worldTime());
}

int mendWall(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    PlayerState& player = session.player();
    kept::Home& home = player.of<kept::Home>();
    if (request.type() == op::world::PutOutFire) {
        const auto price = std::int64_t(constant("world_fire1", ExtinguishingPrice));
        if (home.burns_until() <= worldTime()) return NotNow;
        if (const Refusal refusal = City(player).payGold(price, price)) return refusal;
        // A change of 0 just stores what has burned until now. Once the fire is cleared,
        // `damageOf` could no longer tell.
        changeDamage(player, 0);
        home.clear_burns_until();
    } else {
        if (worldTime() < home.last_repair() + 60 * constant("world_fire1", RepairPause)) return NotNow;
        changeDamage(player, -int(constant("world_fire1", RepairedDefence)));
        home.set_last_repair(worldTime());
    }
    reply.set_citydefvalue(fullDefence(player) - home.damage());
    reply.set_lastcitydeftime(home.last_repair());
    return Granted;
}

// Moving the city

/// Moves the city. Its wall is repaired, and neighbours on their way to attack it turn back. The player's marches go on, and later return
/// to the new place.
void settle(Session& session, int kingdom, int tile) {
    callOffRaids(session);
    kept::Home& home = session.player().of<kept::Home>();
    home.set_kingdom(kingdom);
    home.clear_damage();
    // Without `burns_until`, `damageOf` counts no burning, so `damage_time` can keep its old
    // value.
    home.clear_burns_until();
    home.clear_last_repair();
    session.player().gridId = tile;
    changeHome(session, tile);
}

Refusal payForMove(PlayerState& player, const DceWorldOpt& request) {
    City city(player);
    if (request.type() == op::world::MoveForGold || request.type() == op::world::EmigrateForGold) {
        const std::int64_t price = tables::row("goods", chosenMove).number("price");
        return city.payGold(price, price);
    }
    // The item for a random place works only within the kingdom; with `EmigrateWithItem` it ends
    // in `NoSuchItem` below. It is not taken while marches are out.
    if (request.itemid() == randomMove && request.type() == op::world::MoveWithItem)
        return countOwnMarches(player) ? MarchesAreOut : city.takeItem(randomMove);
    if (request.itemid() != chosenMove && request.itemid() != freeMove) return NoSuchItem;
    // Whichever of the two items the client names, the free one is tried first.
    return city.takeItem(freeMove) == Granted ? Granted : city.takeItem(chosenMove);
}

int move(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    PlayerState& player = session.player();
    const Land land(session);
    const bool isRandom = request.type() == op::world::MoveWithItem && request.itemid() == randomMove;
    const int tile =
        isRandom ? land.findRoom(int(Land::chance(player.gridId + worldTime()) % (Land::width * Land::height))) : request.gridid();
    // Checked before the payment, so that a move to a taken tile costs nothing.
    if (!land.hasRoom(tile)) return TileIsTaken;
    if (const Refusal refusal = payForMove(player, request)) return refusal;
    DseWorldPush news;
    news.set_type(op::worldNews::CityMoved);
    // The old tile must be noted before `settle` overwrites `gridId`.
    news.set_oldcitypoint(player.gridId);
    settle(session, kingdomOf(player), tile);
    fillHome(player, *news.mutable_newcitypoint());
    session.pushAfter(news);
    reply.set_gridid(tile);
    return Granted;
}

/// Moves the city to another kingdom. This server hosts all kingdoms, so the account keeps its id and address.
int emigrate(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    PlayerState& player = session.player();
    if (!Land::isKingdom(request.serverid()) || request.serverid() == kingdomOf(player) || alliances::own(session)) return NotNow;
    if (!Land(session, request.serverid()).hasRoom(request.gridid())) return TileIsTaken;
    if (const Refusal refusal = payForMove(player, request)) return refusal;
    // Marches do not go on as they do after `move`: they end before the city changes its kingdom.
    bringAllHome(session);
    leaveCourt(session.realm(), player.uid);
    alliances::endCandidacies(session.realm(), player.uid);
    settle(session, request.serverid(), request.gridid());
    ExCrossMoveCity& place = *reply.mutable_crossmovecity();
    place.set_newuserid(player.uid);
    place.set_newregion(request.serverid());
    place.set_newaddr("127.0.0.1");
    place.set_newport(session.port());
    return Granted;
}

int rebuild(Session& session, const DceWorldOpt&, DseWorldOpt& reply) {
    PlayerState& player = session.player();
    // Only a lord whose city has lost its place can rebuild. It costs him nothing, and `settle`
    // clears the old damage.
    if (player.gridId) return NotNow;
    settle(session, kingdomOf(player), Land(session).findRoom(int(Land::chance(worldTime()) % (Land::width * Land::height))));
    fillHome(player, *reply.add_worldpt());
    return Granted;
}

// The lord

void recoverStamina(Session& session) {
    PlayerState& player = session.player();
    kept::Home& home = player.of<kept::Home>();
    const int maximum = int(constant("monster", MostStamina));
    // The clock is reset as long as stamina is full, so that time spent at the maximum earns
    // nothing later. Energy above the maximum is not cut.
    if (!home.stamina_time() || player.energy >= maximum) return home.set_stamina_time(worldTime());
    const int interval = rules::secondsForStamina(secondsForStamina, player.effects());
    const int points = std::max(0, worldTime() - home.stamina_time()) / interval;
    player.energy = std::min(maximum, player.energy + points);
    // Moves the clock on by the time paid out, not to the present, so that the rest still counts.
    // With an interval of 300 seconds and 700 passed, the lord gets 2 points and keeps 100
    // seconds.
    home.set_stamina_time(home.stamina_time() + points * interval);
}

/// Finds a free place for a new player whose tile is already taken: all players start with the same tile.
void findPlace(Session& session) {
    PlayerState& player = session.player();
    const Land land(session);
    if (player.gridId && land.at(player.gridId).user().userid() != player.uid) player.gridId = land.findRoom(player.gridId);
}

void tellHome(Session& session, DseInit& init) {
    // Must come first, because it can change the tile that `fillHome` then reports.
    findPlace(session);
    const PlayerState& player = session.player();
    init.set_region(kingdomOf(player));
    fillHome(player, *init.mutable_userworld());
    init.mutable_lord()->set_pvelevel(player.of<kept::Home>().highest_monster());
}

const WorldOperations mending({op::world::PutOutFire, op::world::Repair}, mendWall);
const WorldOperations moving({op::world::MoveWithItem, op::world::MoveForGold}, move);
const WorldOperations emigrating({op::world::EmigrateWithItem, op::world::EmigrateForGold}, emigrate);
const WorldOperations rebuilding({op::world::Rebuild}, rebuild);
const OnTick recovering(recoverStamina);
const OnLogIn telling(tellHome);
const OnSamplePlayer experienced([](PlayerState& player, Realm&) { player.of<kept::Home>().set_highest_monster(3); });
}

int kingdomOf(const PlayerState& player) { return player.of<kept::Home>().kingdom(); }

int kingdomOnView(Session& session) {
    const kept::MapView& view = session.of<kept::MapView>();
    return view.has_kingdom() ? view.kingdom() : kingdomOf(session.player());
}

void fillOwner(const PlayerState& player, ExWorldPoint& point) {
    // A separate point is filled so that only the lord is copied and the other fields of `point`
    // stay as they are.
    ExWorldPoint city;
    fillHome(player, city);
    *point.mutable_user() = city.user();
}

void fillHome(const PlayerState& player, ExWorldPoint& point) {
    player.fillCity(point);
    const kept::Home& home = player.of<kept::Home>();
    ExWPUserCity& city = *point.mutable_city();
    point.mutable_user()->set_citylv(city.citylv());
    city.set_citydefvalue(std::max(0, city.citydefvalue() - damageOf(player)));
    city.set_firetime(home.burns_until());
    city.set_lastcitydeftime(home.last_repair());
}

bool isShielded(const PlayerState& player) {
    const auto shield = player.states.find(effects::PeaceShield);
    return shield != player.states.end() && shield->second.endtime() > worldTime();
}

// A shield that has run out can still be in the map. It counts as none here and is not erased.
bool dropShield(PlayerState& player) { return isShielded(player) && player.states.erase(effects::PeaceShield); }

void breachWall(Session& session, int time) {
    constexpr int breachesToFall = 10;
    PlayerState& player = session.player();
    kept::Home& home = player.of<kept::Home>();
    // A breach costs a tenth of the full defence, for example 200 of 2000. This must come before
    // the new end of the fire is set, or the whole time since the last count would be charged as
    // burning, even if there was no fire.
    changeDamage(player, fullDefence(player) / breachesToFall);
    home.set_burns_until(time + burningSeconds);
    // A city stays on the map while marches are out, because they need a place to return to.
    if (home.damage() < fullDefence(player) || countOwnMarches(player)) return;
    // With 0, `launchRaid` starts no attack, arriving raids are called off, and `rebuild` becomes
    // possible.
    player.gridId = 0;
    DseWorldPush news;
    news.set_type(op::worldNews::CityDestroyed);
    session.pushAfter(news);
}

}
