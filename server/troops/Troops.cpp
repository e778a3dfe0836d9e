#include "Troops.h"

#include <algorithm>

#include "Classes/model/city/cityTypes.h"
#include "Classes/model/effects.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/net/operations.h"
#include "server/Hooks.h"
#include "server/Prices.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/city/City.h"
#include "server/city/CityOperations.h"
#include "server/worldTime.h"

namespace server {

namespace {
constexpr int firstTrapArm = 101;

using Request = DceBaseModify;
using Reply = DseBaseModify;

/// Names of the costs in the table "arms", by resource code.
constexpr const char* unitCostNames[] = {"wood", "food", "iron", "copper"};
using Costs = std::array<std::int64_t, std::size(unitCostNames)>;

const Row& kindRow(int kind) { return tables::row("arms", kind); }

/// Adds the costs of `count` soldiers or traps of one kind. `rule` converts the table's costs into those for this player.
template <class Rule>
void addCosts(Costs& costs, int kind, int count, const Rule& rule) {
    for (size_t code = 0; code < costs.size(); ++code) costs[code] += rule(count * kindRow(kind).number(unitCostNames[code]));
}

Refusal pay(City& city, const Costs& costs, std::int64_t timePrice, std::int64_t offeredGold) {
    static constexpr const char* names[] = {"wood", "food", "iron", "stone"};
    Row row;
    for (size_t code = 0; code < costs.size(); ++code) row.set(names[code], std::to_string(costs[code]));
    return city.pay(row, timePrice, offeredGold);
}

// Queues

ExQueue* queueOfType(PlayerState& player, int type) {
    for (auto& [id, each] : player.queues)
        if (each.type() == type) return &each;
    return nullptr;
}

void startJob(ExQueue& queue, int kind, int seconds) {
    queue.set_itemid(kind);
    queue.set_updatestarttm(worldTime());
    queue.set_updatetm(worldTime() + seconds);
    queue.clear_hashelp();
}

void freeQueue(ExQueue& queue) {
    queue.clear_itemid();
    queue.clear_bldpos();
    queue.clear_updatetm();
    queue.clear_updatestarttm();
}

// Soldiers and traps

int armOf(int kind) { return int(kindRow(kind).number("arm")); }

Costs batchCosts(const PlayerState& player, int kind, int count) {
    Costs costs{};
    addCosts(costs, kind, count, [&, arm = armOf(kind)](std::int64_t cost) {
        return arm < firstTrapArm ? rules::costOfTraining(cost, player.effects()) : rules::costOfTraps(cost, arm, player.effects());
    });
    return costs;
}

int batchSeconds(const PlayerState& player, const Row& building, int kind, int count) {
    const std::int64_t usual = count * kindRow(kind).number("time");
    return armOf(kind) < firstTrapArm ? rules::secondsOfTraining(usual, armOf(kind), int(building.number("para2")), player.effects())
                                      : rules::secondsOfTraps(usual, int(building.number("para3")), player.effects());
}

std::int64_t mostSoldiers(City& city, const PlayerState& player, const Row& barracks) {
    std::int64_t room = tables::row("building", game::FUN_BUILD_CASTLE + city.levelOf(game::FUN_BUILD_CASTLE)).number("para2");
    for (const auto& [id, each] : player.army) room -= each.free() + each.march();
    return std::min(room, barracks.number("para1"));
}

std::int64_t mostTraps(const PlayerState& player, const Row& wallRow) {
    std::int64_t room = rules::roomForTraps(int(wallRow.number("para1")), player.effects());
    for (const auto& [id, each] : player.traps) room -= each.count();
    return std::min(room, wallRow.number("para4"));
}

bool offers(const Row& building, int kind, double unlocked) {
    const auto kinds = pairs(building.text("open_arms"));
    return std::any_of(kinds.begin(), kinds.end(), [&](const auto& each) { return each.second == kind && each.first <= unlocked; });
}

void noteBatch(PlayerState& player, const ExQueue& queue, int count) {
    const int kind = queue.itemid(), level = int(kindRow(kind).number("level")), end = count > 0 ? queue.updatetm() : 0;
    const auto note = [&](auto& record) {
        record.set_id(kind);
        record.set_level(level);
        record.set_updatetime(end);
        return &record;
    };
    if (queue.type() == game::QUEUE_TRAPS)
        note(player.traps[kind])->set_build(count);
    else
        note(player.army[kind])->set_train(count);
}

/// Returns the player's record of this kind; an empty one if there is none.
template <class Record>
Record recordOf(const std::map<int, Record>& records, int kind) {
    const auto found = records.find(kind);
    return found == records.end() ? Record() : found->second;
}

int batchSize(const PlayerState& player, const ExQueue& queue) {
    return queue.type() == game::QUEUE_TRAPS ? recordOf(player.traps, queue.itemid()).build()
                                             : recordOf(player.army, queue.itemid()).train();
}

/// Starts training soldiers or building traps. If the player buys a finished batch, it also occupies the queue until he collects it.
int order(Session& session, const Request& request, Reply& reply) {
    PlayerState& player = session.player();
    City city(player);
    const bool isTraps = request.type() >= op::city::BuildTraps,
               isAtOnce = request.type() == op::city::TrainAtOnce || request.type() == op::city::BuildTrapsAtOnce;
    const int type = request.bldtype(), kind = request.armytype(), count = request.count();
    const bool fits = isTraps ? type == game::FUN_BUILD_WALL : type >= game::FUN_BUILD_BARRACKS && type <= game::FUN_BUILD_SIEGE_YARD;
    if (!fits || city.levelOf(type) < 1) return NoSuchBuilding;
    const Row& building = tables::row("building", type + city.levelOf(type));
    if (!offers(building, kind, player.effect(isTraps ? effects::TrapLevel : effects::SoldierLevel))) return NeedsOther;
    if (count < 1 || count > (isTraps ? mostTraps(player, building) : mostSoldiers(city, player, building))) return NotNow;
    ExQueue* const queue = queueOfType(player, rules::queueIn(type));
    if (!queue || City::isBusy(*queue)) return NotNow;

    const int seconds = batchSeconds(player, building, kind, count);
    const std::int64_t timePrice = isAtOnce ? prices::time(seconds, isTraps ? rules::Waiting::Traps : rules::Waiting::Training) : 0;
    if (const Refusal refusal = pay(city, batchCosts(player, kind, count), timePrice, request.gold())) return refusal;
    startJob(*queue, kind, isAtOnce ? 0 : seconds);
    queue->set_bldpos(request.pos());
    noteBatch(player, *queue, count);

    *reply.mutable_queue() = *queue;
    if (request.type() != op::city::TrainAtOnce) reply.set_armytype(kind);
    if (!isTraps) reply.mutable_army()->set_id(kind);
    if (isAtOnce) return Granted;
    reply.mutable_army()->set_train(count);
    reply.mutable_army()->set_updatetime(queue->updatetm());
    return Granted;
}

/// Changes the number of soldiers or traps of a kind at home, and adds the new number to the reply.
Refusal addAtHome(PlayerState& player, int kind, bool isTraps, int more, Reply& reply) {
    if (!(isTraps ? player.traps.count(kind) : player.army.count(kind))) return NotNow;
    const int count = (isTraps ? player.traps[kind].count() : player.army[kind].free()) + more;
    if (count < 0) return NotNow;
    reply.set_armytype(kind);
    if (isTraps) {
        player.traps[kind].set_count(count);
        reply.mutable_wall()->set_count(count);
    } else {
        player.army[kind].set_free(count);
        reply.mutable_army()->set_free(count);
    }
    return Granted;
}

int collect(Session& session, const Request& request, Reply& reply) {
    PlayerState& player = session.player();
    ExQueue* const queue = City(player).queue(request.queueid());
    if (!queue || !isOfTroops(*queue) || queue->type() == game::QUEUE_HEALING || !City::isBusy(*queue)) return JobEnded;
    if (queue->updatetm() > worldTime() + earlySeconds) return NotNow;
    const int kind = queue->itemid(), count = batchSize(player, *queue);
    noteBatch(player, *queue, 0);
    freeQueue(*queue);
    return addAtHome(player, kind, queue->type() == game::QUEUE_TRAPS, count, reply);
}

int dismiss(Session& session, const Request& request, Reply& reply) {
    if (request.count() < 1) return NotNow;
    return addAtHome(session.player(), request.armytype(), request.type() == op::city::DismissTraps, -request.count(), reply);
}

// The wounded

Costs healingCosts(const PlayerState& player) {
    Costs costs{};
    for (const auto& [kind, each] : player.army)
        addCosts(costs, kind, each.cure(), [&, percent = int(kindRow(kind).number("heal_res"))](std::int64_t cost) {
            return rules::costOfHealing(cost, percent, player.effects());
        });
    return costs;
}

int healingSeconds(const PlayerState& player) {
    int seconds = 0;
    for (const auto& [kind, each] : player.army)
        seconds +=
            rules::secondsOfHealing(each.cure() * kindRow(kind).number("time"), int(kindRow(kind).number("heal_time")), player.effects());
    return seconds;
}

void endHealing(PlayerState& player, ExQueue& queue, Reply& reply) {
    for (auto& [kind, each] : player.army) {
        if (each.cure() == 0) continue;
        each.set_free(each.free() + each.cure());
        player.of<ExUserArea>().set_armycure(player.of<ExUserArea>().armycure() + each.cure());
        each.set_cure(0);
        *reply.add_curearmy() = each;
    }
    freeQueue(queue);
}

int heal(Session& session, const Request& request, Reply& reply) {
    PlayerState& player = session.player();
    City city(player);
    ExQueue* const queue = queueOfType(player, game::QUEUE_HEALING);
    if (!queue || City::isBusy(*queue) || request.optarmy().empty()) return NotNow;
    for (const ExOptArmy& chosen : request.optarmy()) {
        ExArmy& kind = player.army[chosen.id()];
        if (chosen.count() < 1 || chosen.count() > kind.hurt()) return NotNow;
        kind.set_hurt(kind.hurt() - chosen.count());
        kind.set_cure(kind.cure() + chosen.count());
    }
    const bool isAtOnce = request.type() == op::city::HealAtOnce;
    const std::int64_t timePrice = isAtOnce ? prices::time(healingSeconds(player), rules::Waiting::Healing) : 0;
    if (const Refusal refusal = pay(city, healingCosts(player), timePrice, request.gold())) return refusal;
    if (isAtOnce) {
        endHealing(player, *queue, reply);
        return Granted;
    }
    startJob(*queue, request.optarmy(0).id(), healingSeconds(player));
    *reply.mutable_queue() = *queue;
    reply.mutable_queue()->set_endtm(queue->updatetm());
    for (const ExOptArmy& chosen : request.optarmy()) *reply.add_curearmy() = player.army[chosen.id()];
    return Granted;
}

int collectHealed(Session& session, const Request&, Reply& reply) {
    ExQueue* const queue = queueOfType(session.player(), game::QUEUE_HEALING);
    // Nothing to do if a speed-up has already ended the healing.
    if (!queue || !City::isBusy(*queue)) return Granted;
    if (queue->updatetm() > worldTime() + earlySeconds) return NotNow;
    endHealing(session.player(), *queue, reply);
    return Granted;
}

int dismissWounded(Session& session, const Request& request, Reply& reply) {
    ExArmy& kind = session.player().army[request.armytype()];
    if (request.count() < 1 || request.count() > kind.hurt()) return NotNow;
    kind.set_hurt(kind.hurt() - request.count());
    reply.mutable_army()->set_id(kind.id());
    reply.mutable_army()->set_hurt(kind.hurt());
    return Granted;
}

void woundSome(PlayerState& player, Realm&) {
    for (const auto& [kind, count] : {std::pair{107000, 120}, {107100, 35}, {107200, 60}}) player.army[kind].set_hurt(count);
}

const CityOperations ordering({op::city::Train, op::city::TrainAtOnce, op::city::BuildTraps, op::city::BuildTrapsAtOnce}, order);
const CityOperations collecting({op::city::CollectSoldiers, op::city::CollectTraps}, collect);
const CityOperations dismissing({op::city::DismissSoldiers, op::city::DismissTraps}, dismiss);
const CityOperations healing({op::city::Heal, op::city::HealAtOnce}, heal);
const CityOperations discharging({op::city::CollectHealed}, collectHealed);
const CityOperations sendingHome({op::city::DismissWounded}, dismissWounded);
const OnSamplePlayer wounded(woundSome);
}

bool isOfTroops(const ExQueue& queue) { return queue.type() >= game::QUEUE_INFANTRY && queue.type() <= game::QUEUE_HEALING; }

int countUncollected(const PlayerState& player, int kind) {
    for (const auto& [id, queue] : player.queues)
        if (queue.itemid() == kind && isOfTroops(queue) && queue.type() != game::QUEUE_HEALING && queue.updatetm() <= worldTime())
            return batchSize(player, queue);
    return 0;
}

void followSpeedUp(PlayerState& player, ExQueue& queue, DseBaseModify& reply) {
    if (queue.type() != game::QUEUE_HEALING)
        noteBatch(player, queue, batchSize(player, queue));
    else if (queue.updatetm() <= worldTime())
        endHealing(player, queue, reply);
}

Refusal cancelTroopJob(PlayerState& player, ExQueue& queue) {
    if (queue.updatetm() <= worldTime()) return JobEnded;
    const bool isHealing = queue.type() == game::QUEUE_HEALING;
    const Costs costs = isHealing ? healingCosts(player) : batchCosts(player, queue.itemid(), batchSize(player, queue));
    for (size_t code = 0; code < costs.size(); ++code) player.resources[code] += costs[code] / 2;
    if (isHealing) {
        for (auto& [kind, each] : player.army) {
            each.set_hurt(each.hurt() + each.cure());
            each.set_cure(0);
        }
    } else {
        noteBatch(player, queue, 0);
    }
    freeQueue(queue);
    return Granted;
}

}
