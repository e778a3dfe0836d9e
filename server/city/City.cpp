/*
 * Applies the rules for a city's buildings, builders, resources and land to a `PlayerState`, which
 * a `City` refers to and changes in place. The constructor fixes the present time and catches up
 * on what has happened since the last visit: jobs end, quarries deliver and soldiers eat. The
 * requests then check their conditions, take the payment and start or change a job. A job and its
 * building are linked only by the plot, so both must always name the same one. Functions that
 * return a `Refusal` give `Granted` on success, which counts as false in a condition.
 */
#include "City.h"

#include <algorithm>
#include <cmath>

#include "Classes/model/city/cityTypes.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/rules/boosts.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/store/ItemIds.h"
#include "server/Constants.h"
#include "server/Prices.h"
#include "server/Tables.h"
#include "server/lord/Research.h"
#include "server/store/Vip.h"
#include "server/troops/Troops.h"
#include "server/world/World.pb.h"
#include "server/worldTime.h"

namespace server {

namespace {
using namespace game;
constexpr int foodCode = 1;
constexpr int demolition = 2;
// The order is that of the resource codes, so `foodCode` 1 is "food". `pay` and `cancel` use the
// position as an index into the player's resources.
constexpr const char* costNames[] = {"wood", "food", "iron", "stone"};

// Rows are numbered by type plus level, so a type 5000 at level 3 has row 5003. The row of a level
// holds the costs of the step to the next one, and that of level 0 the costs of construction.
const Row& rowOf(const ExBuilding& building) { return tables::row("building", building.type() + building.level()); }

/// Returns a field's or quarry's output from its last count until `until`.
rules::Output production(const PlayerState& player, const ExBuilding& building, std::int64_t until) {
    // The hourly or daily unit is left to the table: the rate is "para1" times this factor.
    // `until` is a parameter because quarries are counted up to a whole minute and other buildings
    // up to the present.
    const double factor = rules::outputFactor(rules::resourceOf(building.type()), player.effects());
    return {double(rowOf(building).number("para1")) * factor,
            double(building.store()),
            double(building.producerestime()),
            double(until),
            double(building.effecttime()),
            constant("building_base", BoostPercent)};
}

bool isOwnPlot(int plot) {
    return std::any_of(std::begin(rules::ownPlots), std::end(rules::ownPlots), [plot](const auto& own) { return own.second == plot; });
}
}

// Jobs come first, because a finished upgrade changes the level that `carryStone` counts with and
// the warehouse that `feedSoldiers` reads.
City::City(PlayerState& player) : m_player(player), m_now(worldTime()) {
    endJobs();
    carryStone();
    feedSoldiers();
}

// Brings the player up to date in sections, so that output and upkeep before the end of a
// temporary state are counted while it still holds. If the soldiers are fed until 1000, states end
// at 3000 and 4000 and it is now 5000, a `City` is made for 2999, 3999 and 5000.
void City::settle(PlayerState& player) {
    // A set puts the ends in order of time and merges equal ones. The sections have to run
    // forwards, since each one moves the player's clocks on.
    std::set<int> boostEnds;
    for (const auto& [id, state] : player.states)
        if (state.endtime() > player.fedUntil && state.endtime() <= worldTime()) boostEnds.insert(state.endtime());
    for (const int end : boostEnds) {
        const AtTime lastSecond(end - 1);
        City past(player);
    }
    City present(player);
}

// Finding buildings and queues

ExBuilding* City::building(int id) {
    const auto found = m_player.buildings.find(id);
    return found == m_player.buildings.end() ? nullptr : &found->second;
}

ExBuilding* City::buildingAt(int plot) {
    for (auto& [id, each] : m_player.buildings) {
        if (each.pos() == plot) return &each;
    }
    return nullptr;
}

// Returns the highest level among the buildings of a type, and 0 if there is none. A building that
// is being demolished no longer counts, so it cannot fulfil a condition.
int City::levelOf(int type) const {
    int level = 0;
    for (const auto& [id, each] : m_player.buildings) {
        if (each.type() == type && each.optype() != demolition) level = std::max(level, each.level());
    }
    return level;
}

ExQueue* City::queue(int id) {
    const auto found = m_player.queues.find(id);
    return found == m_player.queues.end() ? nullptr : &found->second;
}

// Compares plots, not ids, so whoever changes a building's plot must change that of its job too,
// as `move` does.
ExQueue* City::queueOf(const ExBuilding& building) {
    for (auto& [id, each] : m_player.queues) {
        if (each.type() == QUEUE_BUILDING && isBusy(each) && each.bldpos() == building.pos()) return &each;
    }
    return nullptr;
}

bool City::isFree(const ExQueue& queue, int type, std::int64_t seconds) const {
    // An `endtm` of 0 means that the queue is not rented and has no end. A rented one must last
    // for the whole job: at 1000 with an end at 1500, a job of 500 seconds fits and one of 501
    // does not.
    return queue.type() == type && !isBusy(queue) && (queue.endtm() == 0 || queue.endtm() >= m_now + seconds);
}

// Each pair is a building type and its least level. A list without pairs is always met.
bool City::meets(const std::string& conditions) const {
    const auto needed = pairs(conditions);
    return std::all_of(needed.begin(), needed.end(), [&](const auto& each) { return levelOf(each.first) >= each.second; });
}

bool City::isOpen(int plot) const {
    // A plot that is missing from the table counts as closed.
    for (const auto& [id, row] : tables::rows("position")) {
        if (row.number("position") == plot) return row.number("unlock") == 1 || m_player.openedPlots.count(plot) > 0;
    }
    return false;
}

std::int64_t City::jobSeconds(const Row& row) const { return rules::secondsOfBuilding(row.number("time"), m_player.effects()); }

// Paying

Refusal City::payGold(std::int64_t price, std::int64_t offered) {
    if (!prices::areExact) {
        // The price may have risen a little while the request was under way. The player then still pays what the client has
        // offered.
        if (price > offered + offered / 20 + 2) return PriceChanged;
        // An offer of 100 accepts prices up to 100 + 5 + 2 = 107 and then costs 100. If the price
        // has fallen to 90, the player pays 90. Without an offer, a price of up to 2 passes the
        // check above and is charged in full.
        if (offered > 0) price = std::min(price, offered);
    }
    if (price > m_player.gold) return TooLittleGold;
    m_player.gold -= price;
    return Granted;
}

Refusal City::pay(const Row& costs, std::int64_t timePrice, std::int64_t offeredGold) {
    std::int64_t gold = timePrice;
    bool isMissing = false;
    for (int code = 0; code < 4; ++code) {
        const std::int64_t cost = costs.number(costNames[code]);
        std::int64_t& amount = m_player.resources[size_t(code)];
        // A shortage is bought with gold: if 500 are needed and 300 are there, the price of 200 is
        // added and the stock drops to 0.
        if (cost > amount) {
            isMissing = true;
            gold += prices::resource(code, cost - amount);
        }
        amount = std::max<std::int64_t>(0, amount - cost);
    }
    for (const auto& [id, count] : pairs(costs.text("item"))) {
        int& held = m_player.items[id];
        if (count > held) {
            isMissing = true;
            gold += prices::items(count - held);
        }
        held = std::max(0, held - count);
    }
    if (isMissing && offeredGold <= 0) return TooFewResources;
    // The sum includes the price of the time. It is 0 if the stocks cover everything and the job
    // is not instant, and then no gold is needed.
    return gold > 0 ? payGold(gold, offeredGold) : Granted;
}

Refusal City::takeItem(int id, int count) {
    const auto found = m_player.items.find(id);
    // Refusing counts below 1 keeps a negative count from adding items.
    if (count < 1 || found == m_player.items.end() || found->second < count) return NoSuchItem;
    found->second -= count;
    return Granted;
}

// Jobs of the builders

Refusal City::payForJob(const Row& costs, const ExQueue* builders, const Payment& payment) {
    const std::int64_t seconds = jobSeconds(costs);
    // Checked before paying, so a busy or missing queue costs nothing. An instant job needs no
    // queue, so `builders` may be null then.
    if (!payment.instant && (!builders || !isFree(*builders, 0, seconds))) return NoFreeQueue;
    return pay(costs, payment.instant ? prices::time(seconds, rules::Waiting::Building) : 0, payment.offered);
}

Refusal City::build(int type, int plot, int queueId, const Payment& payment) {
    const Row& row = tables::row("building", type);
    // Only the row of level 0 may be built, and its number is a multiple of 1000.
    if (!row || type % 1000 != 0) return NoSuchBuilding;
    const int own = rules::ownPlotOf(type);
    // A type with a plot of its own fits only there. Any other type must keep off those reserved
    // plots and stay on its side of the border between inner and outer land.
    const bool fits = own >= 0 ? plot == own : !isOwnPlot(plot) && rules::isOuter(type) == (plot >= rules::firstOuterPlot);
    if (!fits || !isOpen(plot) || buildingAt(plot)) return NoSuchPlot;
    // Buildings under construction or demolition count too, as they still occupy a plot.
    const auto standing =
        std::count_if(m_player.buildings.begin(), m_player.buildings.end(), [&](auto& each) { return each.second.type() == type; });
    if (standing >= row.number("num")) return HighestLevel;
    if (!meets(row.text("building"))) return NeedsOther;

    ExQueue* builders = queue(queueId);
    if (const Refusal refusal = payForJob(row, builders, payment)) return refusal;

    // Takes the highest id plus one, which requires that the city has at least one building.
    const int id = m_player.buildings.rbegin()->first + 1;
    ExBuilding& building = m_player.buildings[id];
    building.set_id(id);
    building.set_type(type);
    building.set_pos(plot);
    building.set_producerestime(int(m_now));
    // An instant building gets level 1 and the experience here, the same that `raise` gives when a
    // job ends. Otherwise the building stays at level 0 until then.
    if (payment.instant) {
        building.set_level(1);
        m_player.gainExp(int(row.number("exp")));
    } else {
        startJob(*builders, building, jobSeconds(row));
    }
    return Granted;
}

Refusal City::upgrade(int buildingId, int queueId, const Payment& payment) {
    ExBuilding* const building = this->building(buildingId);
    if (!building) return NoSuchBuilding;
    if (queueOf(*building)) return NotNow;
    const Row& row = rowOf(*building);
    if (building->level() >= constant("player_max", HighestBuildingLevel) ||
        !tables::row("building", building->type() + building->level() + 1))
        return HighestLevel;
    // Some buildings have a queue of their own kind of work. Where the rules say so, a busy one
    // blocks the upgrade.
    const int work = rules::queueIn(building->type());
    for (const auto& [id, each] : m_player.queues)
        if (each.type() == work && rules::blocksUpgrade(work) && isBusy(each)) return NotNow;
    if (!meets(row.text("building"))) return NeedsOther;

    ExQueue* builders = queue(queueId);
    if (const Refusal refusal = payForJob(row, builders, payment)) return refusal;

    if (payment.instant)
        raise(*building);
    else
        startJob(*builders, *building, jobSeconds(row));
    return Granted;
}

void City::raise(ExBuilding& building) {
    // Has to come before the level changes, because the experience is in the row of the old level.
    m_player.gainExp(int(rowOf(building).number("exp")));
    building.set_level(building.level() + 1);
    if (building.type() != FUN_BUILD_WALL) return;
    // The builders also repair the wall. A fire goes on damaging it.
    kept::Home& home = m_player.of<kept::Home>();
    home.clear_damage();
    home.set_damage_time(int(m_now));
}

Refusal City::demolish(int buildingId, int queueId) {
    ExBuilding* const building = this->building(buildingId);
    if (!building) return NoSuchBuilding;
    // Only building types that a city may have more than once can be demolished.
    if (queueOf(*building) || rowOf(*building).number("num") < 2) return NotNow;
    // Five seconds per level, so level 8 takes 40 seconds.
    const std::int64_t seconds = 5 * building->level();
    ExQueue* builders = queue(queueId);
    if (!builders || !isFree(*builders, 0, seconds)) return NoFreeQueue;
    // This mark makes `endJob` remove the building instead of raising it, and `cancel` return no
    // costs.
    building->set_optype(demolition);
    startJob(*builders, *building, seconds);
    return Granted;
}

// The end of the job is kept twice, in the queue and in the building; `shorten` and `cancel` keep
// the two in step. The caller has made sure that the queue is free.
void City::startJob(ExQueue& queue, ExBuilding& building, std::int64_t seconds) {
    queue.set_itemid(building.type());
    queue.set_bldtype(building.type());
    queue.set_bldpos(building.pos());
    queue.set_updatestarttm(int(m_now));
    queue.set_updatetm(int(m_now + seconds));
    building.set_updatetime(queue.updatetm());
}

Refusal City::finish(int buildingId) {
    ExBuilding* const building = this->building(buildingId);
    ExQueue* const job = building ? queueOf(*building) : nullptr;
    // Nothing is left to do if the server has already ended the job by its own clock.
    if (!job) return Granted;
    // The client may report the end up to `earlySeconds` before the server's clock reaches it.
    if (job->updatetm() > m_now + earlySeconds) return NotNow;
    endJob(*job);
    return Granted;
}

// Erasing a building inside `endJob` does not disturb this loop, which runs over the queues; those
// are overwritten in place.
void City::endJobs() {
    for (auto& [id, each] : m_player.queues) {
        if (each.type() == QUEUE_BUILDING && isBusy(each) && each.updatetm() <= m_now) endJob(each);
    }
}

void City::endJob(ExQueue& queue) {
    if (ExBuilding* building = buildingAt(queue.bldpos())) {
        if (building->optype() == demolition) {
            m_player.buildings.erase(building->id());
        } else {
            raise(*building);
            building->set_updatetime(0);
        }
    }
    // Starting from an empty queue drops all fields of the job. The end of the rental has to be
    // carried over, or a rented queue would turn into one without an end.
    ExQueue idle;
    idle.set_id(queue.id());
    idle.set_type(queue.type());
    idle.set_endtm(queue.endtm());
    queue = idle;
}

Refusal City::move(int buildingId, int plot) {
    ExBuilding* const moved = building(buildingId);
    if (!moved) return NoSuchBuilding;
    const int from = moved->pos();
    // Buildings on reserved plots cannot move or be displaced, and a move cannot cross the border
    // between inner and outer land.
    const bool isPossible = !isOwnPlot(from) && !isOwnPlot(plot) && from != plot && isOpen(plot) &&
                            (from >= rules::firstOuterPlot) == (plot >= rules::firstOuterPlot);
    if (!isPossible) return NoSuchPlot;
    // A refusal here means that the player has no such item, and he pays its price in gold
    // instead.
    if (takeItem(itemIds::moveBuilding)) {
        const std::int64_t price = tables::row("goods", itemIds::moveBuilding).number("price");
        if (const Refusal refusal = payGold(price, price)) return refusal;
    }
    ExBuilding* const other = buildingAt(plot);
    // Both jobs must be found before any plot changes. Once the buildings have swapped places, a
    // search by plot would find the job of the other one.
    ExQueue* const job = queueOf(*moved);
    ExQueue* const otherJob = other ? queueOf(*other) : nullptr;
    moved->set_pos(plot);
    if (other) other->set_pos(from);
    if (job) job->set_bldpos(plot);
    if (otherJob) otherJob->set_bldpos(from);
    return Granted;
}

// Speeding up, cancelling and renting queues

Refusal City::shorten(ExQueue& queue, std::int64_t seconds) {
    // The end never lies before the present. At 1000, a job from 700 to 1900 that is shortened by
    // 600 runs from 100 to 1300: it still lasts 1200 seconds, of which 900 instead of 300 have
    // passed.
    const std::int64_t end = std::max(m_now, queue.updatetm() - seconds);
    // Move the start by as much as the end, so that the job keeps its total length and only its progress rises.
    queue.set_updatestarttm(int(queue.updatestarttm() - (queue.updatetm() - end)));
    queue.set_updatetm(int(end));
    // For other kinds of work only the times change here; `changeQueue` in Buildings.cpp calls
    // what follows for research and troops.
    if (queue.type() != QUEUE_BUILDING) return Granted;
    if (end <= m_now) {
        endJob(queue);
    } else if (ExBuilding* building = buildingAt(queue.bldpos())) {
        building->set_updatetime(int(end));
    }
    return Granted;
}

Refusal City::speedUpForFree(int queueId) {
    ExQueue* const queue = this->queue(queueId);
    if (!queue || !isBusy(*queue)) return JobEnded;
    const std::int64_t left = queue->updatetm() - m_now;
    const int freeSeconds = rules::freeSeconds(int(constant("building_base", FreeTime)), vipValue(m_player, "speedup"));
    // Only builders' jobs can end for free. Like `finish`, this allows for a client that is
    // `earlySeconds` ahead.
    if (queue->type() != QUEUE_BUILDING || !rules::endsForFree(left - earlySeconds, freeSeconds)) return NotNow;
    return shorten(*queue, left);
}

Refusal City::speedUpWithItem(int queueId, int itemId) {
    ExQueue* const queue = this->queue(queueId);
    // A job whose time is already up is refused before the item is taken, so no item is spent on
    // it.
    if (!queue || !isBusy(*queue) || queue->updatetm() <= m_now) return JobEnded;
    const Row& item = tables::row("goods", itemId);
    // The item must be a speed-up, and its kind must suit the kind of work in the queue.
    if (item.number("type") != 2 || !rules::speedsUp(int(item.number("type2")), rules::speedUpKind(queue->type()))) return NoSuchItem;
    if (const Refusal refusal = takeItem(itemId)) return refusal;
    return shorten(*queue, item.number("para3"));
}

Refusal City::speedUpWithGold(int queueId, std::int64_t offeredGold) {
    ExQueue* const queue = this->queue(queueId);
    if (!queue || !isBusy(*queue) || queue->updatetm() <= m_now) return JobEnded;
    const std::int64_t left = queue->updatetm() - m_now;
    // The price depends on the time left and on the kind of work, and the whole rest of the job is
    // bought.
    if (const Refusal refusal = payGold(prices::time(left, rules::waitingIn(queue->type())), offeredGold)) return refusal;
    return shorten(*queue, left);
}

Refusal City::cancel(int queueId) {
    ExQueue* const queue = this->queue(queueId);
    if (!queue || !isBusy(*queue)) return JobEnded;
    if (isOfTroops(*queue)) return cancelTroopJob(m_player, *queue);
    if (queue->type() == QUEUE_RESEARCH) {
        cancelResearch(m_player, *queue);
        return Granted;
    }
    if (queue->type() != QUEUE_BUILDING) return NotNow;
    ExBuilding* const building = buildingAt(queue->bldpos());
    if (!building) return NoSuchBuilding;
    if (building->optype() != demolition) {
        // Cancelling a construction or an upgrade returns half of its costs.
        for (int code = 0; code < 4; ++code) m_player.resources[size_t(code)] += rowOf(*building).number(costNames[code]) / 2;
    }
    building->set_optype(0);
    building->set_updatetime(0);
    // Level 0 means that the building was never finished, so it disappears with its job. It must
    // not be used after this.
    if (building->level() == 0) m_player.buildings.erase(building->id());
    // Clears only the fields of the job, so that the end of a rental stays.
    queue->clear_itemid();
    queue->clear_bldtype();
    queue->clear_bldpos();
    queue->clear_updatetm();
    queue->clear_updatestarttm();
    return Granted;
}

Refusal City::rentQueue(int queueId) {
    ExQueue* const queue = this->queue(queueId);
    // A queue without an end needs no rent.
    if (!queue || queue->endtm() == 0) return NotNow;
    const auto price = std::int64_t(constant("building_base", RentGold));
    if (const Refusal refusal = payGold(price, price)) return refusal;
    // Adds to a rental that is still running and starts a lapsed one from now. At 1000 with a
    // rental of 500 seconds, an end at 1600 becomes 2100, and an end at 400 becomes 1500.
    queue->set_endtm(int(std::max<std::int64_t>(m_now, queue->endtm()) + std::int64_t(constant("building_base", RentSeconds))));
    return Granted;
}

// Production

std::int64_t City::output(const ExBuilding& building) const {
    // A building that is still under construction and one that yields no resource both give 0.
    // What has gathered is limited by "para2".
    if (rules::resourceOf(building.type()) < 0 || building.level() < 1) return 0;
    return std::min(rowOf(building).number("para2"), std::int64_t(production(m_player, building, m_now).held()));
}

Refusal City::collect(int buildingId) {
    ExBuilding* const building = this->building(buildingId);
    if (!building || rules::resourceOf(building->type()) < 0) return NoSuchBuilding;
    // Has to come before the two lines below, which reset the values that `output` counts from.
    m_player.resources[size_t(rules::resourceOf(building->type()))] += output(*building);
    building->set_store(0);
    building->set_producerestime(int(m_now));
    return Granted;
}

Refusal City::boost(int buildingId, int itemId, std::int64_t offeredGold) {
    ExBuilding* const building = this->building(buildingId);
    if (!building || rules::resourceOf(building->type()) < 0 || building->level() < 1) return NoSuchBuilding;
    // Boosts do not add up; a new one is possible only after the last has ended.
    if (building->effecttime() > m_now) return NotNow;
    if (itemId) {
        if (rules::boostedBy(itemId) != building->type()) return NoSuchItem;
        if (const Refusal refusal = takeItem(itemId)) return refusal;
    } else if (const Refusal refusal = payGold(rowOf(*building).number("para3"), offeredGold)) {
        return refusal;
    }
    // Quarries need no such step, as the constructor has already delivered their stone up to the
    // last whole minute.
    if (building->type() != FUN_BUILD_STONE) {
        // Store what was produced so far, because it was produced without the boost.
        building->set_store(int(output(*building)));
        building->set_producerestime(int(m_now));
    }
    building->set_effecttime(m_now + day);
    return Granted;
}

void City::carryStone() {
    // Counts whole minutes only: at 1000 this is 960, and the other 40 seconds wait for a later
    // visit.
    const std::int64_t until = m_now - m_now % minute;
    for (auto& [id, quarry] : m_player.buildings) {
        // A quarry founded within the current minute has a later start than `until` and is
        // skipped, so no negative time is counted.
        if (quarry.type() != FUN_BUILD_STONE || quarry.producerestime() >= until) continue;
        if (quarry.level() > 0) {
            m_player.resources[size_t(rules::resourceOf(FUN_BUILD_STONE))] += std::int64_t(production(m_player, quarry, until).delivered());
            quarry.set_store(0);
        }
        // Moves on for a quarry at level 0 as well, so the time of its construction yields no
        // stone.
        quarry.set_producerestime(int(until));
    }
}

void City::feedSoldiers() {
    double usual = 0;
    for (const auto& [id, each] : m_player.army) usual += tables::row("arms", id).real("upkeep") * (each.free() + each.march());
    const double aDay = rules::upkeep(usual, m_player.effects());
    // Without soldiers no upkeep accrues, so new ones are not charged for earlier time.
    if (aDay <= 0) m_player.fedUntil = m_now;
    const auto eaten = std::int64_t(aDay * double(m_now - m_player.fedUntil) / day);
    if (eaten < 1) return;
    // Moves the clock only by the time that the whole units of food cover. At 100 a day, one unit
    // lasts 864 seconds: after 2000 seconds 2 units are eaten, the clock advances by 1728, and 272
    // seconds remain for the next time.
    m_player.fedUntil += std::int64_t(double(eaten) * day / aDay);
    const std::int64_t kept = safeAmount(foodCode);
    std::int64_t& food = m_player.resources[foodCode];
    // Soldiers do not touch what the warehouse protects. With 500 protected, 520 less 50 becomes
    // 500, and a stock of 300 stays as it is. The time counts as fed either way, so no debt builds
    // up.
    if (food > kept) food = std::max(kept, food - eaten);
}

std::int64_t City::safeAmount(int resource) const {
    const int level = levelOf(FUN_BUILD_WAREHOUSE), column = rules::safeColumn(resource);
    // Without a warehouse, or for a resource that has no column in its table, nothing is
    // protected.
    if (!level || !column) return 0;
    const double room = tables::row("building", FUN_BUILD_WAREHOUSE + level).real("para" + std::to_string(column));
    return rules::safeAmount(room, m_player.effects());
}

int City::freeBeds() const {
    int places = 0;
    for (const auto& [id, each] : m_player.buildings)
        if (each.type() == FUN_BUILD_HOSPITAL) places += int(rowOf(each).number("para1"));
    int beds = rules::beds(places, m_player.effects());
    for (const auto& [id, each] : m_player.army) beds -= each.hurt();
    // There can be more wounded than beds, for example after a hospital was demolished, and the
    // result is then 0.
    return std::max(0, beds);
}

// Opening new land

Refusal City::openLand(int blockId, std::int64_t offeredGold) {
    const Row& row = tables::row("position_unlock", blockId);
    if (!row) return NoSuchPlot;
    if (levelOf(FUN_BUILD_CASTLE) < row.number("lv")) return NeedsOther;
    const auto plots = split(row.text("position"), ';');
    // The plots of a block are opened together, so the first one tells whether the block is open
    // already.
    if (m_player.openedPlots.count(std::atoi(plots.front().c_str()))) return NoSuchPlot;
    if (const Refusal refusal = pay(row, 0, offeredGold)) return refusal;
    for (const std::string& plot : plots) m_player.openedPlots.insert(std::atoi(plot.c_str()));
    return Granted;
}

}
