#include <algorithm>

#include "Classes/model/city/cityTypes.h"
#include "Classes/net/operations.h"
#include "DseInit.pb.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/city/City.h"
#include "server/city/CityOperations.h"
#include "server/city/Wishes.pb.h"
#include "server/store/Vip.h"
#include "server/worldTime.h"

// The wishing well. Some wishes a day are free; each further one costs more than the last.

namespace server {

namespace {
constexpr int mostADay = 200;
constexpr int firstPrice = 5, priceStep = 2;
/// After log-in, a client assumes that this many wishes have been used today. To make up for it, the server adds them to the number of free
/// wishes that it sends.
constexpr int assumedWishes = 8;
enum Kind { Wood, Food, Iron, Stone, Silver, Kinds };

kept::Wishes& today(PlayerState& player) {
    kept::Wishes& wishes = player.of<kept::Wishes>();
    if (wishes.day() != worldDay()) wishes.set_count(0);
    wishes.set_day(worldDay());
    return wishes;
}

int levelOfWell(const PlayerState& player) {
    for (const auto& [id, building] : player.buildings)
        if (building.type() == game::FUN_BUILD_WELL) return building.level();
    return 0;
}

/// Returns the row of the table "building" for the player's well, or for a well of level 1 if he has none.
const Row& rowOfWell(const PlayerState& player) { return tables::row("building", game::FUN_BUILD_WELL + std::max(1, levelOfWell(player))); }

int freeADay(const PlayerState& player) {
    return levelOfWell(player) ? int(rowOfWell(player).number("para2")) + vipValue(player, "wish") : 0;
}

int amountOf(const PlayerState& player, int kind) {
    const Row& row = rowOfWell(player);
    return int(kind <= Food ? row.number("para1") : kind == Iron ? row.number("para3") : row.number("para3") / 4);
}

int priceOf(PlayerState& player) { return firstPrice + priceStep * std::max(0, today(player).count() - freeADay(player)); }

/// Returns the factor that multiplies the gain from the day's wish with this number. The factors follow a fixed order, so that players soon
/// see each of them.
int luckOf(int number) { return number % 10 == 0 ? 10 : number % 5 == 0 ? 5 : number % 3 == 0 ? 2 : 1; }

void fillWishes(PlayerState& player, ExPray& pray) {
    pray.set_praycount(today(player).count());
    pray.set_praycountfree(freeADay(player));
    pray.set_praycountmax(mostADay);
    for (int kind = Wood; kind < Kinds; ++kind) {
        pray.add_res(amountOf(player, kind));
        pray.add_goldres(priceOf(player));
    }
}

int listWishes(Session& session, const DceBaseModify&, DseBaseModify& reply) {
    fillWishes(session.player(), *reply.mutable_pray());
    return Granted;
}

int makeWish(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    PlayerState& player = session.player();
    City city(player);
    kept::Wishes& wishes = today(player);
    const int kind = request.restype();
    if (!levelOfWell(player)) return NoSuchBuilding;
    if (kind < Wood || kind > Stone || wishes.count() >= mostADay) return NotNow;
    if (wishes.count() >= freeADay(player))
        if (const Refusal refusal = city.payGold(priceOf(player), request.gold())) return refusal;

    wishes.set_count(wishes.count() + 1);
    ExPray& pray = *reply.mutable_pray();
    pray.set_restype(kind);
    pray.set_hit(luckOf(wishes.count()));
    pray.set_num(amountOf(player, kind) * pray.hit());
    player.resources[kind] += pray.num();
    fillWishes(player, pray);
    return Granted;
}

void tellFreeWishes(Session& session, DseInit& init) {
    init.set_freepraycnt(assumedWishes + std::max(0, freeADay(session.player()) - today(session.player()).count()));
}

const CityOperations listing({op::city::ListWishes}, listWishes), wishing({op::city::Wish}, makeWish);
const OnLogIn telling(tellFreeWishes);
}

}
