// Alliance help, by which members shorten each other's jobs. The neighbours help the player one by one, and ask for help
// themselves.
#include "Classes/model/city/cityTypes.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/net/operations.h"
#include "DceAllianceOpt.pb.h"
#include "DceBaseModify.pb.h"
#include "DseAllianceOpt.pb.h"
#include "DseAlliancePush.pb.h"
#include "server/Answers.h"
#include "server/Constants.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/alliance/Cooperation.h"
#include "server/city/City.h"
#include "server/city/CityOperations.h"
#include "server/worldTime.h"

namespace server::alliances {

namespace {
// `mostRequests` limits the neighbours' open requests; the player's own do not count.
constexpr int secondsBetweenHelps = 5, secondsBetweenRequests = 20, mostRequests = 4, neighboursJob = 6 * hour;

bool isOwn(Session& session, const ExAlnHelp& request) { return request.senderid() == session.player().uid; }

void push(Session& session, op::allianceNews::Code kind, const ExAlnHelp& request) {
    DseAlliancePush push;
    push.set_type(kind);
    *push.mutable_help() = request;
    session.pushAfter(push);
}

// Ids count up within one alliance and start again at 1 after a change, since cooperation() clears
// the counter. The returned reference leads into the list, so do not use it after dropRequests.
ExAlnHelp& addRequest(Session& session, const ExLiteUser& lord, int mostHelps) {
    kept::Cooperation& state = cooperation(session);
    state.set_last_request_id(state.last_request_id() + 1);
    ExAlnHelp& request = *state.add_requests();
    request.set_helpid(state.last_request_id());
    request.set_senderid(lord.userid());
    request.set_name(lord.nickname());
    request.set_pic(lord.pic());
    request.set_applytm(worldTime());
    request.set_maxhelpcnt(mostHelps);
    return request;
}

template <class Condition>
void dropRequests(Session& session, Condition isOver) {
    // Erasing moves the remaining entries, so references to requests from before this call are no
    // longer valid.
    auto& requests = *cooperation(session).mutable_requests();
    requests.erase(std::remove_if(requests.begin(), requests.end(), isOver), requests.end());
}

// Own requests are left out, as the player cannot help himself.
int countOfOthers(Session& session) {
    const auto& requests = cooperation(session).requests();
    return int(std::count_if(requests.begin(), requests.end(), [&](const ExAlnHelp& request) { return !isOwn(session, request); }));
}

// Help for the player's jobs

int ask(Session& session, const DceBaseModify& asked, DseBaseModify&) {
    if (!own(session)) return InNone;
    City city(session.player());
    ExQueue* queue = city.queue(asked.queueid());
    if (!queue || !City::isBusy(*queue)) return JobEnded;
    // Each job can be put up for help once only.
    if (queue->hashelp()) return NotNow;
    // isJobOver treats a job without this mark as over, so without it the next act() would drop
    // the new request.
    queue->set_hashelp(true);
    // A queue is used again for later jobs. An old request with the same queue id would seem to
    // belong to the new job, and both would shorten it.
    dropRequests(session, [&](const ExAlnHelp& old) { return isOwn(session, old) && old.queueid() == queue->id(); });
    // At least one help is allowed, even if the table gives 0.
    const int mostHelps = std::max(1, int(buildingRow(session, game::FUN_BUILD_EMBASSY).number("para1")));
    ExAlnHelp& request = addRequest(session, lordOf(session.player()), mostHelps);
    request.set_queueid(queue->id());
    request.set_queuetype(queue->type());
    request.set_itemid(queue->itemid());
    request.set_bldtype(queue->bldtype());
    request.set_updatetime(queue->updatetm());
    // The request names the level that the job leads to, one above the present one.
    if (const ExBuilding* building = city.buildingAt(queue->bldpos())) request.set_level(building->level() + 1);
    push(session, op::allianceNews::HelpAsked, request);
    return Granted;
}

// Judges by worldTime(), so receiveHelp can ask this for a moment in the past. A queue that has
// vanished, is idle, has lost its mark or has reached its end time is over.
bool isJobOver(Session& session, const ExAlnHelp& request) {
    const ExQueue* queue = City(session.player()).queue(request.queueid());
    return !queue || !City::isBusy(*queue) || !queue->hashelp() || queue->updatetm() <= worldTime();
}

void shortenJob(Session& session, ExAlnHelp& request, const ExLiteUser& helper) {
    constexpr int leastSeconds = 60;
    const int saved = rules::secondsOfHelp(int(buildingRow(session, game::FUN_BUILD_EMBASSY).number("para2")), session.player().effects());
    City city(session.player());
    ExQueue& queue = *city.queue(request.queueid());
    // Each help saves at least a minute, but never moves the end into the past. With 600 seconds
    // left and 45 to save, 540 remain; with 30 left, the job ends now.
    const int end = std::max(worldTime(), queue.updatetm() - std::max(leastSeconds, saved));
    city.shorten(queue, queue.updatetm() - end);
    request.set_helpcnt(request.helpcnt() + 1);
    request.set_updatetime(end);
    // The push names the helper, so it gets a copy; the stored request keeps the name of the lord
    // who asked.
    ExAlnHelp news = request;
    news.set_name(helper.nickname());
    push(session, op::allianceNews::HelpGiven, news);
}

/// Lets the allies help one after the other at fixed intervals, also for the time that the player was away.
void receiveHelp(Session& session, ExAlnHelp& request) {
    const std::vector<ExLiteUser> helpers = allies(session);
    // `now` must be read before the loop, in which AtTime shifts worldTime(). Each ally helps once
    // at most, so their number is a limit too.
    const int now = worldTime(), mostHelps = std::min(request.maxhelpcnt(), int(helpers.size()));
    while (request.helpcnt() < mostHelps) {
        // The helps fall due 5 seconds apart, counted from the request: one made at 1000 gets them
        // at 1005, 1010 and so on. At 1012, two have been given. Because the count is stored, a
        // later call goes on with the third.
        const AtTime moment(request.applytm() + (request.helpcnt() + 1) * secondsBetweenHelps);
        if (worldTime() > now || isJobOver(session, request)) return;
        shortenJob(session, request, helpers[size_t(request.helpcnt())]);
    }
}

// Help for the neighbours' jobs

void letNeighbourAsk(Session& session) {
    kept::Cooperation& state = cooperation(session);
    // Both the pause and the limit must allow a new request.
    if (worldTime() < state.next_request() || countOfOthers(session) >= mostRequests) return;
    std::vector<ExLiteUser> lords = allies(session);
    // Skips lords whose castle cannot rise further, and those who already have an open request.
    const auto cannotAsk = [&, highest = constant("player_max", HighestBuildingLevel)](const ExLiteUser& lord) {
        const auto isHis = [&](const ExAlnHelp& request) { return request.senderid() == lord.userid(); };
        return lord.citylv() >= highest || std::any_of(state.requests().begin(), state.requests().end(), isHis);
    };
    lords.erase(std::remove_if(lords.begin(), lords.end(), cannotAsk), lords.end());
    if (lords.empty()) return;
    state.set_next_request(worldTime() + secondsBetweenRequests);
    // The growing request id makes the lords take turns: with id 7 and three lords, index 1 is
    // chosen.
    const ExLiteUser& lord = lords[size_t(state.last_request_id()) % lords.size()];
    // Assume that the neighbour's embassy has the same level as his castle.
    const int mostHelps = std::max(1, int(tables::row("building", game::FUN_BUILD_EMBASSY + lord.citylv()).number("para1")));
    ExAlnHelp& request = addRequest(session, lord, mostHelps);
    // Odd ids ask for the castle, even ones for the embassy, so that the requests vary.
    request.set_bldtype(request.helpid() % 2 ? game::FUN_BUILD_CASTLE : game::FUN_BUILD_EMBASSY);
    request.set_itemid(request.bldtype());
    request.set_level(lord.citylv() + 1);
    // Pretends that others have helped already. The remainder is below `mostHelps`, so at least
    // one help is still open: id 7 with 5 helps starts at 21 % 5 = 1.
    request.set_helpcnt(request.helpid() * 3 % mostHelps);
    push(session, op::allianceNews::HelpAsked, request);
}

// The order matters: requests that are over go first, so that receiveHelp finds a queue for each
// remaining one. Neighbours ask last, because adding to the list during the loop could upset it.
void act(Session& session) {
    if (!cooperation(session).alliance()) return;
    dropRequests(session, [&](const ExAlnHelp& request) {
        if (isOwn(session, request)) return isJobOver(session, request);
        // End neighbours' jobs only before a log-in, because no push tells the client that a request is over.
        return !session.isReady() && worldTime() - request.applytm() > neighboursJob;
    });
    for (ExAlnHelp& request : *cooperation(session).mutable_requests())
        if (isOwn(session, request)) receiveHelp(session, request);
    if (session.isReady()) letNeighbourAsk(session);
}

int answer(Session& session, const DceAllianceOpt& asked, DseAllianceOpt& reply) {
    // Also guarantees an alliance, so own() can be used below without a check.
    if (const int refusal = checkRight(session, "help")) return refusal;
    if (asked.type() == op::alliance::ListHelp) {
        reply.mutable_selfaln()->mutable_aln()->set_id(own(session)->id());
        *reply.mutable_help() = cooperation(session).requests();
        return Granted;
    }
    // Delay the next neighbour's request: right after the player has helped, a new one would look as if his help had failed.
    constexpr int restOfHelpers = 45;
    // 45 seconds instead of the usual 20, counted from the player's latest help.
    cooperation(session).set_next_request(worldTime() + restOfHelpers);
    // Helping a neighbour simply removes his request, as there is no real job behind it. The
    // player's own requests stay, and an id that is no longer listed is granted without effect.
    dropRequests(session, [&](const ExAlnHelp& request) {
        return !isOwn(session, request) && (asked.type() == op::alliance::HelpAll || request.helpid() == asked.helpid());
    });
    return Granted;
}

void tellCount(Session& session, DseAllianceOpt& reply) {
    reply.set_helpcount(countOfOthers(session));
    // The same number goes into two places of the answer, so they must be kept equal.
    reply.mutable_selfaln()->mutable_aln()->set_helpcount(reply.helpcount());
}

const CityOperations asking({op::city::AskForHelp}, ask);
const Operations<DceAllianceOpt, DseAllianceOpt> helping({op::alliance::ListHelp, op::alliance::HelpOne, op::alliance::HelpAll}, answer);
const OnNews counting(tellCount);
const OnTick acting(act);
}

}
