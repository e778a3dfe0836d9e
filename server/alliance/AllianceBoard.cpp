/*
 * Stores the comments on alliance boards and serves them to players. Listing and blocking lords
 * act on the player's own alliance and need the "comment" right, while board requests name an
 * alliance by its id, so a player can also use the board of an alliance he is not in. The blocked
 * list kept with an alliance decides whether its board accepts a post.
 */
#include "Classes/model/rules/limits.h"
#include "Classes/net/operations.h"
#include "DceAllianceOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "engine/base/Utf8.h"
#include "server/Answers.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/worldTime.h"

// An alliance's message board, and the lords who may not write on it.

namespace server::alliances {

namespace {
using Request = DceAllianceOpt;
using Reply = DseAllianceOpt;
constexpr int keptComments = 50;

int listBlocked(Session& session, const Request&, Reply& reply) {
    if (const int refusal = checkRight(session, "comment")) return refusal;
    *reply.mutable_liteuser() = own(session)->blocked();
    return Granted;
}

// Strikes an earlier entry first, so blocking a lord twice leaves a single entry with fresh data,
// and unblocking needs no lookup among the neighbours. The right must be checked before
// own(session) is dereferenced.
int block(Session& session, const Request& request, Reply&) {
    if (const int refusal = checkRight(session, "comment")) return refusal;
    kept::Alliance& alliance = *own(session);
    strike(alliance.mutable_blocked(), request.taruserid());
    if (request.type() == op::alliance::Unblock) return Granted;
    const ExLiteUser lord = neighbour(request.taruserid());
    if (lord.userid().empty()) return NotNow;
    *alliance.add_blocked() = lord;
    return Granted;
}

int post(Session& session, kept::Alliance& alliance, const Request& request) {
    if (request.strcontents().empty() || engine::utf8::length(request.strcontents()) > rules::longestChatLine) return NotNow;
    // Comments are appended, so the first is the oldest: the 51st comment pushes it out and the
    // board stays at 50.
    if (alliance.comments_size() == keptComments) alliance.mutable_comments()->erase(alliance.comments().begin());
    ExAlnComment& comment = *alliance.add_comments();
    comment.set_userid(session.player().uid);
    comment.set_name(session.player().name);
    comment.set_pic(session.player().pic);
    comment.set_time(worldTime());
    comment.set_content(request.strcontents());
    comment.set_fromlang(request.fromlang());
    // The writer's alliance may differ from the board's. Without one, these fields stay unset.
    if (const kept::Alliance* writers = own(session)) {
        comment.set_alnid(writers->id());
        comment.set_alnpic(writers->base().icon());
        comment.set_alnabbr(writers->base().abbrname());
    }
    return Granted;
}

// Blocking stops posts only; a blocked lord still reads the board. The reverse iterators put the
// newest comment first.
int useBoard(Session& session, const Request& request, Reply& reply) {
    kept::Alliance* alliance = find(session.realm(), request.allianceid());
    if (!alliance) return NoSuchAlliance;
    const bool isBlocked = entryOf(alliance->blocked(), session.player().uid);
    if (request.type() == op::alliance::Post) return isBlocked ? Blocked : post(session, *alliance, request);
    if (request.type() == op::alliance::MayPost)
        reply.set_enable(!isBlocked);
    else
        reply.mutable_comment()->Add(alliance->comments().rbegin(), alliance->comments().rend());
    return Granted;
}

const Operations<Request, Reply> blocked({op::alliance::ListBlocked}, listBlocked),
    blocking({op::alliance::Block, op::alliance::Unblock}, block),
    board({op::alliance::MayPost, op::alliance::Post, op::alliance::ReadBoard}, useBoard);
}

}
