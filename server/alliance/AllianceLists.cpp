/*
 * Answers the read requests about alliances by copying or describing kept records into the reply.
 * Long lists are filtered by the search key and cut into pages, with one running index over the
 * matches deciding which entries belong to the page. Several handlers grant a request with an
 * empty reply where the player has no alliance or too low a rank, instead of refusing it.
 */
#include <boost/algorithm/string/predicate.hpp>

#include "Classes/net/operations.h"
#include "DceAllianceOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "server/Answers.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/world/OwnCity.h"

// Requests that read alliances: the state and log of the player's own, the list of all, members, applicants, and lords to invite.

namespace server::alliances {

namespace {
using Request = DceAllianceOpt;
using Reply = DseAllianceOpt;

// Ignores case. An empty search key is contained in every text, so a request without one filters
// nothing out.
bool matches(const std::string& text, const Request& request) { return boost::algorithm::icontains(text, request.searchkey()); }

/// Pages count from 1, but clients also ask for page 0, which means the first, too.
bool isOnPage(int index, int page, int pageSize) { return index / pageSize == std::max(1, page) - 1; }

// Applications are filled in even for a player without an alliance; the rest needs one. The number
// of applicants is told from Officer upwards, the same limit as in listApplicants.
int tellState(Session& session, const Request&, Reply& reply) {
    fillApplications(session, *reply.mutable_selfaln());
    const kept::Alliance* alliance = own(session);
    if (!alliance) return Granted;
    describe(*alliance, *reply.mutable_selfaln()->mutable_aln());
    if (ownRank(session) >= Officer) reply.set_applycount(alliance->applicants_size());
    OnNews::run(session, reply);
    return Granted;
}

/// Lists the kingdom's alliances of all languages, because there are only few. A search returns everything on one page.
int list(Session& session, const Request& request, Reply& reply) {
    constexpr int pageSize = 9;
    int count = 0;
    for (const kept::Alliance* alliance : alliancesIn(session.realm(), kingdomOf(session.player()))) {
        if (!matches(alliance->base().name(), request) && !matches(alliance->base().abbrname(), request)) continue;
        if (request.type() == op::alliance::Search || isOnPage(count, request.page(), pageSize)) describe(*alliance, *reply.add_alnlst());
        // Counts matches on other pages too, since the total covers them all. With 9 per page,
        // page 2 shows the indexes 9 to 17.
        ++count;
    }
    reply.set_totalcnt(count);
    return Granted;
}

int listMembers(Session& session, const Request& request, Reply& reply) {
    const kept::Alliance* alliance = find(session.realm(), request.allianceid());
    if (!alliance) return NoSuchAlliance;
    *reply.mutable_liteuser() = alliance->members();
    describe(*alliance, *reply.add_alnlst());
    return Granted;
}

int tellLog(Session& session, const Request&, Reply& reply) {
    if (const kept::Alliance* alliance = own(session)) *reply.mutable_alnevt() = alliance->events();
    return Granted;
}

int listApplicants(Session& session, const Request&, Reply& reply) {
    // This check also keeps own(session) from being dereferenced for players below Officer.
    if (ownRank(session) < Officer) return Granted;
    for (const kept::Candidate& applicant : own(session)->applicants()) *reply.add_liteuser() = applicant.lord();
    return Granted;
}

// The index advances only for lords who match, because && skips count++ for the others. The ninth
// match has index 8, and 8 / 8 = 1 puts it on page 2.
int listLoners(Session& session, const Request& request, Reply& reply) {
    constexpr int pageSize = 8;
    int count = 0;
    for (const ExLiteUser* lord : lonersIn(session.realm(), kingdomOf(session.player())))
        if (matches(lord->nickname(), request) && isOnPage(count++, request.page(), pageSize)) *reply.add_liteuser() = *lord;
    return Granted;
}

int refuseUnknown(Session&, const Request&, Reply&) { return NotNow; }

const Operations<Request, Reply> state({op::alliance::State}, tellState), lists({op::alliance::List, op::alliance::Search}, list),
    members({op::alliance::Members}, listMembers);
const Operations<Request, Reply> logs({op::alliance::Log}, tellLog), applicants({op::alliance::Applicants}, listApplicants),
    loners({op::alliance::RecommendLords, op::alliance::SearchLords}, listLoners);
// Registered without a list of operations, unlike the handlers above.
const Answers<Request, Reply> others(refuseUnknown);
}

}
