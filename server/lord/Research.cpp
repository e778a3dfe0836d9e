// Research in the academy. The client reports its end, or ends it early with gold or items. At the end of a day on which the player is
// away, the server ends it.
#include "server/lord/Research.h"

#include <algorithm>

#include "Classes/model/city/cityTypes.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/net/operations.h"
#include "DceScienceLst.pb.h"
#include "DseScienceLst.pb.h"
#include "server/Answers.h"
#include "server/Hooks.h"
#include "server/Prices.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/city/City.h"
#include "server/city/CityOperations.h"
#include "server/worldTime.h"

namespace server {

namespace {
// An id in the table's conditions is a type plus a level, and types are multiples of these
// numbers. For example, 20305 as a science means level 5 of type 20300.
constexpr int scienceLevels = 100, buildingLevels = 1000;

int levelOf(const PlayerState& player, int type) {
    const auto found = player.sciences.find(type);
    return found == player.sciences.end() ? 0 : found->second.level();
}

/// Returns the row of the table "science" for the present level, which has the costs of the next one.
const Row& rulesOf(const PlayerState& player, int type) { return tables::row("science", type + levelOf(player, type)); }

// The pointer leads into the player's own queues, so changes through it change his state. Callers
// must handle null, which means that he has no research queue.
ExQueue* academyQueue(PlayerState& player) {
    for (auto& [id, queue] : player.queues) {
        if (queue.type() == game::QUEUE_RESEARCH) return &queue;
    }
    return nullptr;
}

// Clears the job but keeps the queue for the next one. It also erases the science's id, so read
// that before calling this.
void release(ExQueue& queue) {
    queue.clear_itemid();
    queue.clear_updatestarttm();
    queue.clear_updatetm();
    queue.clear_canhelp();
    queue.clear_hashelp();
}

// A science that was never researched is created here at level 0, and then becomes level 1. The
// new level also makes `rulesOf` choose the next row.
const ExScience& raise(PlayerState& player, int type) {
    ExScience& science = player.sciences[type];
    science.set_id(type);
    science.set_level(science.level() + 1);
    return science;
}

// All conditions must hold, for sciences as well as buildings. The two lists have different
// separators.
bool isOpen(PlayerState& player, const Row& rules) {
    const City city(player);
    for (const std::string& each : split(rules.text("science_condition"), ';')) {
        const int need = std::atoi(each.c_str());
        // For 20305, the remainder by 100 is 5 and the type is 20300, so a level of 4 fails and 5
        // passes.
        if (levelOf(player, need - need % scienceLevels) < need % scienceLevels) return false;
    }
    for (const std::string& each : split(rules.text("building_condition"), '|')) {
        const int need = std::atoi(each.c_str());
        if (city.levelOf(need - need % buildingLevels) < need % buildingLevels) return false;
    }
    return true;
}

/// Returns the costs as a row with the keys of the table "building", as `City::pay` expects them.
Row costsOf(const Row& rules) {
    // The position in this list is the resource's code in "research_need": 2 with an amount of 500
    // becomes "iron" = 500. Other codes are left out of the costs.
    static const char* const names[] = {"wood", "food", "iron", "stone"};
    Row costs;
    for (const auto& [code, amount] : pairs(rules.text("research_need"))) {
        if (code >= 0 && code < int(std::size(names))) costs.set(names[code], std::to_string(amount));
    }
    return costs;
}

// Makes all checks before paying, and changes queue or level only after the payment succeeds.
// Research at once raises the level directly and doesn't touch the queue.
int research(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    PlayerState& player = session.player();
    const int type = request.scienceid();
    const bool atOnce = request.type() == op::city::ResearchAtOnce;
    const Row& rules = rulesOf(player, type);
    ExQueue* const queue = academyQueue(player);
    // A type with a remainder would shift the sum in `rulesOf` to the row of another level: 20303
    // at level 0 would read the row of level 3.
    if (type % scienceLevels || !rules || !queue) return NotNow;
    if (levelOf(player, type) >= rules.number("max_lv")) return HighestLevel;
    if (!isOpen(player, rules)) return NeedsOther;
    // Research at once may pass a busy queue, but not for the science that is in it: that job
    // would raise the same science again when it ends.
    if (City::isBusy(*queue) && (!atOnce || queue->itemid() == type)) return NoFreeQueue;

    const int seconds = rules::secondsOfResearch(rules.number("time_research"), player.effects());
    const std::int64_t timePrice = atOnce ? prices::time(seconds, rules::Waiting::Research) : 0;
    if (const Refusal refusal = City(player).pay(costsOf(rules), timePrice, request.gold())) return refusal;
    if (atOnce) {
        *reply.mutable_science() = raise(player, type);
        return Granted;
    }
    const int now = worldTime();
    queue->set_itemid(type);
    queue->set_updatestarttm(now);
    queue->set_updatetm(now + seconds);
    queue->set_canhelp(true);
    *reply.mutable_queue() = *queue;
    reply.mutable_science()->set_id(type);
    reply.mutable_science()->set_updatetime(queue->updatetm());
    return Granted;
}

// The science must match the one in the queue, so a repeated report, or one for a job that is
// already over, can't raise a level twice.
int endResearch(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    ExQueue* const queue = academyQueue(session.player());
    if (!queue || !City::isBusy(*queue) || queue->itemid() != request.scienceid()) return JobEnded;
    // Accepts a report up to `earlySeconds` before the end that the server has stored.
    if (queue->updatetm() > worldTime() + earlySeconds) return NotNow;
    *reply.mutable_science() = raise(session.player(), queue->itemid());
    // Must follow `raise`, which needs the science's id from the queue.
    release(*queue);
    return Granted;
}

int listSciences(Session& session, const DceScienceLst&, DseScienceLst& reply) {
    // Works on a copy, because the end time is kept in the queue and not in the player's sciences.
    // A science in its first research isn't among them yet, so `[]` adds it to the copy at level
    // 0.
    std::map<int, ExScience> told = session.player().sciences;
    if (const ExQueue* queue = academyQueue(session.player()); queue && City::isBusy(*queue)) {
        told[queue->itemid()].set_id(queue->itemid());
        told[queue->itemid()].set_updatetime(queue->updatetm());
    }
    for (const auto& [type, science] : told) *reply.add_science() = science;
    return Granted;
}

const CityOperations starting({op::city::Research, op::city::ResearchAtOnce}, research);
const CityOperations ending({op::city::Researched}, endResearch);
const Answers<DceScienceLst, DseScienceLst> listing(listSciences);
}

// Unlike `endResearch`, this allows no early end, and there is no reply to fill.
void endDueResearch(PlayerState& player) {
    ExQueue* const queue = academyQueue(player);
    if (!queue || !City::isBusy(*queue) || queue->updatetm() > worldTime()) return;
    raise(player, queue->itemid());
    release(*queue);
}

void tellSpedUpResearch(PlayerState& player, ExQueue& queue, bool mayEnd, DseBaseModify& reply) {
    // Kept in a variable because `release` clears it, while the reply needs it in either case.
    const int type = queue.itemid();
    if (mayEnd && queue.updatetm() <= worldTime()) {
        raise(player, type);
        release(queue);
    }
    reply.mutable_science()->set_id(type);
    // This is the raised level if the research has ended, and otherwise the level before it.
    reply.mutable_science()->set_level(levelOf(player, type));
}

void cancelResearch(PlayerState& player, ExQueue& queue) {
    // The level hasn't risen while the job was in the queue, so this is still the row that
    // `research` charged for. An amount of 600 gives back 300. The gold paid isn't returned.
    for (const auto& [code, amount] : pairs(rulesOf(player, queue.itemid()).text("research_need"))) {
        player.resources.at(size_t(code)) += amount / 2;
    }
    release(queue);
}

}
