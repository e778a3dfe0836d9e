/*
 * Keeps the damage and the fire of a player's wall, and lets him put the fire out or repair the
 * wall. Damage is stored as it stood at burned_until, and what has burned since then is worked out
 * from the clock, so no timer has to run. Reading goes through damageOf; code that changes the
 * wall first calls settledWall, which books the burning so far.
 */
#include "Wall.h"

#include <algorithm>

#include "DceWorldOpt.pb.h"
#include "DseWorldOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/Answers.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/city/City.h"
#include "server/troops/Wall.pb.h"

namespace server {

namespace {
enum Code { PutOut = 61, Repair };
constexpr int wallType = 419000, minute = 60, hour = 3600;

int now() { return int(engine::clock::seconds()); }

// A player without a wall gets 0, which also caps his damage at 0. The percentage applies to the
// base alone: a base of 1000 with 20 per cent and 50 flat gives 1250.
int fullDefence(const PlayerState& player) {
    for (const auto& [id, each] : player.buildings) {
        if (each.type() != wallType) continue;
        const double base = tables::row("building", wallType + each.level()).real("para2");
        return int(base * (100 + player.effect(345)) / 100 + player.effect(344));
    }
    return 0;
}

int damageOf(const PlayerState& player) {
    const kept::Wall& wall = player.of<kept::Wall>();
    // Time after the end of the fire does not count, and a fire_end of 0 gives no burning. At 900
    // an hour, 600 seconds add 150.
    const int burning = std::max(0, std::min(now(), wall.fire_end()) - wall.burned_until());
    return std::min(fullDefence(player), wall.damage() + int(burning * constant("world_fire2", 1) / hour));
}

// Call this before changing the damage or the end of the fire. Moving burned_until to now keeps
// the same seconds from being charged twice, and a new fire from being charged for the time before
// it began.
kept::Wall& settledWall(PlayerState& player) {
    kept::Wall& wall = player.of<kept::Wall>();
    wall.set_damage(damageOf(player));
    wall.set_burned_until(now());
    return wall;
}

int tendWall(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    PlayerState& player = session.player();
    kept::Wall& wall = settledWall(player);
    if (request.type() == PutOut) {
        if (wall.fire_end() <= now()) return NotNow;
        const auto price = std::int64_t(constant("world_fire1", 4));
        if (const Refusal refusal = City(player).payGold(price, price)) return refusal;
        wall.set_fire_end(0);
    } else {
        if (wall.damage() == 0 || now() < wall.last_repair() + constant("world_fire1", 2) * minute) return NotNow;
        wall.set_damage(std::max(0, wall.damage() - int(constant("world_fire1", 3))));
        wall.set_last_repair(now());
    }
    reply.set_citydefvalue(fullDefence(player) - wall.damage());
    reply.set_lastcitydeftime(wall.last_repair());
    player.fillTotals(reply.mutable_money(), reply.mutable_res());
    return Granted;
}

const Operations<DceWorldOpt, DseWorldOpt> tending({PutOut, Repair}, tendWall);
/// He has just lost a raid.
const OnSamplePlayer raided([](PlayerState& player, Realm&) { setWallOnFire(player, 900, 20 * minute); });
}

void fillWall(const PlayerState& player, ExWPUserCity& city) {
    const kept::Wall& wall = player.of<kept::Wall>();
    city.set_citydefvalue(fullDefence(player) - damageOf(player));
    city.set_firetime(wall.fire_end());
    city.set_lastcitydeftime(wall.last_repair());
}

void setWallOnFire(PlayerState& player, int damage, int seconds) {
    kept::Wall& wall = settledWall(player);
    // The sum may exceed the full defence; damageOf caps it at the next reading.
    wall.set_damage(wall.damage() + damage);
    wall.set_fire_end(std::max(wall.fire_end(), now() + seconds));
}

}
