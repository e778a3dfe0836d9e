/*
 * Moves lords into, out of and within alliances. A player gets in by joining an open alliance, by
 * an officer's answer to his application, or by accepting an invitation from his mail; admit and
 * dismiss then change the list of members. Handlers check rights, membership and room first and
 * change records afterwards. Requests about another member go through target and mostly
 * checkPowerOver, which compares both ranks. Prices come from cost, defined with the alliance
 * settings.
 */
#include "Classes/net/operations.h"
#include "DceAllianceOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "server/Answers.h"
#include "server/Constants.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/world/OwnCity.h"

// Joining and leaving alliances, and the members' ranks.

namespace server::alliances {

namespace {
using Request = DceAllianceOpt;
using Reply = DseAllianceOpt;
enum MailLine { Invitation = 1, Application = 2, InvitationToMove = 3 };
/// Numbers of the values in the constants "alliance_set".
enum Limit { MostOfficers = 1, MostVeterans };

// Decides two things: whether a newcomer starts as an officer, and whether an officer may take
// over the leadership.
bool isAbsentLeader(const ExLiteUser& lord) { return lord.alliancerank() == Leader && isLongAway(lord); }

/// Marks the mail's unanswered question of this kind as answered and returns it; null if there is none.
const ExMail4ChatData* answerMail(Session& session, const Request& request, MailLine kind) {
    // The returned line lies inside the player's stored mail, so the pointer is good only while
    // that mail exists.
    const auto mail = session.player().mails.find(request.mailid());
    if (mail == session.player().mails.end() || !mail->second.has_chatmail()) return nullptr;
    for (ExMail4ChatData& line : *mail->second.mutable_chatmail()->mutable_content()) {
        // Lines already answered are passed over, so each question can be answered once.
        if (line.mail4chattype() != kind || line.hasdone()) continue;
        // If the request names an alliance, an invitation from a different one stays unanswered
        // and the search goes on.
        if (kind == Invitation && request.has_allianceid() && request.allianceid() != line.aln().id()) continue;
        line.set_hasdone(1);
        return &line;
    }
    return nullptr;
}

// Joining an alliance

/// Returns the neighbour with this id; null if he is in an alliance, or lives far away or in another kingdom.
const ExLiteUser* findLoner(Session& session, const std::string& uid) {
    for (const ExLiteUser* lord : lonersIn(session.realm(), kingdomOf(session.player())))
        if (lord->userid() == uid) return lord;
    return nullptr;
}

// Shared by joining and accepting an invitation. The null check must precede kingdomOfAlliance,
// which gets the dereferenced alliance; callers may therefore pass the result of find directly and
// dereference it once this returns Granted.
int checkRoom(Session& session, const kept::Alliance* alliance) {
    if (own(session)) return InOneAlready;
    if (!alliance) return NoSuchAlliance;
    if (kingdomOfAlliance(*alliance) != kingdomOf(session.player())) return NotNow;
    return alliance->members_size() < mostMembers ? int(Granted) : Full;
}

void enter(Session& session, kept::Alliance& alliance, Reply& reply) {
    // If the leader is absent, the player joins as an officer, because only officers can replace the leader.
    const bool isOrphaned = std::any_of(alliance.members().begin(), alliance.members().end(), isAbsentLeader);
    // Admit before filling the reply, so that the reply shows the new membership.
    admit(session.realm(), alliance, lordOf(session.player()), isOrphaned ? Officer : Recruit);
    fillMembership(session.realm(), session.player().uid, *reply.mutable_selfaln());
}

// An alliance with open recruitment takes the player at once; otherwise he is only listed as an
// applicant. Room is checked in both cases, so a full alliance accepts no applications either.
int join(Session& session, const Request& request, Reply& reply) {
    kept::Alliance* alliance = find(session.realm(), request.allianceid());
    if (const int refusal = checkRoom(session, alliance)) return refusal;
    if (alliance->base().recruit())
        enter(session, *alliance, reply);
    else
        enlist(alliance->mutable_applicants(), lordOf(session.player()));
    fillApplications(session, *reply.mutable_selfaln());
    return Granted;
}

// Grants the request even if the alliance no longer exists; the reply then simply carries the
// player's present applications.
int withdraw(Session& session, const Request& request, Reply& reply) {
    if (kept::Alliance* alliance = find(session.realm(), request.allianceid()))
        strike(alliance->mutable_applicants(), session.player().uid);
    fillApplications(session, *reply.mutable_selfaln());
    return Granted;
}

// An application can be known from the alliance's list of applicants, from a question in the
// officer's mail, or from both. Either one is enough to accept or refuse the lord.
int answerApplicant(Session& session, const Request& request, Reply&) {
    if (const int refusal = checkRight(session, "member")) return refusal;
    kept::Alliance& alliance = *own(session);
    const bool isByMail = answerMail(session, request, Application);
    const kept::Candidate* applicant = entryOf(alliance.applicants(), request.taruserid());
    // strike stands on the left of || so that it runs in any case. With the operands swapped, a
    // refusal by mail would leave the applicant on the list.
    if (request.type() == op::alliance::RefuseApplicant)
        return strike(alliance.mutable_applicants(), request.taruserid()) || isByMail ? int(Granted) : NotAsked;
    const ExLiteUser* lord = applicant ? &applicant->lord() : nullptr;
    // With only the mail to go by, the lord must still be a neighbour without an alliance;
    // otherwise there is no data to admit him with.
    if (!lord && isByMail) lord = findLoner(session, request.taruserid());
    if (!lord) return NotAsked;
    if (alliance.members_size() >= mostMembers) return Full;
    admit(session.realm(), alliance, *lord);
    return Granted;
}

int invite(Session& session, const Request& request, Reply&) {
    if (const int refusal = checkRight(session, "invite")) return refusal;
    // Refuses lords who already belong to any alliance. For the others the reply is Granted,
    // whether or not the invitation is stored.
    if (allianceOf(session.realm(), request.taruserid())) return InOneAlready;
    // Store the invitation only if the lord is one of the neighbours without an alliance. Lords who live farther away never answer.
    if (const ExLiteUser* lord = findLoner(session, request.taruserid())) enlist(own(session)->mutable_invited(), *lord);
    return Granted;
}

// Refusing needs no more than marking the question in the mail as answered. Accepting looks the
// alliance up again by the id in the mail, because since the invitation it may have been dissolved
// or filled up.
int answerInvitation(Session& session, const Request& request, Reply& reply) {
    const ExMail4ChatData* invitation =
        answerMail(session, request, request.type() == op::alliance::RefuseToMove ? InvitationToMove : Invitation);
    if (!invitation) return NotAsked;
    if (request.type() != op::alliance::AcceptInvitation) return Granted;
    kept::Alliance* alliance = find(session.realm(), invitation->aln().id());
    if (const int refusal = checkRoom(session, alliance)) return refusal;
    enter(session, *alliance, reply);
    return Granted;
}

// Leaving an alliance

int leave(Session& session, const Request&, Reply&) {
    if (const int refusal = checkRight(session, "quit")) return refusal;
    dismiss(session.realm(), *own(session), session.player().uid);
    return Granted;
}

// Dismisses the first member until none is left, then removes the alliance's record. The loop ends
// only because dismiss takes the member off the list, so index 0 is a new lord each time.
int dissolve(Session& session, const Request&, Reply&) {
    if (const int refusal = checkRight(session, "dissolve")) return refusal;
    kept::Alliance* alliance = own(session);
    while (!alliance->members().empty()) dismiss(session.realm(), *alliance, alliance->members(0).userid());
    auto& all = *session.realm().of<kept::Alliances>().mutable_all();
    // Finds the record by its address, not by its id. The pointer is invalid after the erase.
    all.erase(std::find_if(all.begin(), all.end(), [alliance](const kept::Alliance& each) { return &each == alliance; }));
    return Granted;
}

// Requests about other members

ExLiteUser* target(Session& session, const Request& request) {
    // Null stands for two cases: the player has no alliance, or the lord is not a member of it.
    return own(session) ? findMember(*own(session), request.taruserid()) : nullptr;
}

/// Returns `Granted` if the player has this right and the member's rank is below his own.
int checkPowerOver(Session& session, const ExLiteUser* member, const std::string& right) {
    // The right comes before the null check, so a player without it gets that refusal even for an
    // unknown member.
    if (const int refusal = checkRight(session, right)) return refusal;
    if (!member) return NoMember;
    // Strictly below: nobody has power over members of his own rank, nor over himself.
    return member->alliancerank() < ownRank(session) ? int(Granted) : NoRight;
}

int expel(Session& session, const Request& request, Reply&) {
    if (const int refusal = checkPowerOver(session, target(session, request), "kick")) return refusal;
    dismiss(session.realm(), *own(session), request.taruserid());
    return Granted;
}

// Ranks below Veteran have no limit. The limits for the others are read from the constants at each
// call.
bool isFull(const kept::Alliance& alliance, int rank) {
    if (rank < Veteran) return false;
    const auto holders = std::count_if(alliance.members().begin(), alliance.members().end(),
                                       [rank](const ExLiteUser& each) { return each.alliancerank() == rank; });
    return holders >= int(constant("alliance_set", rank == Officer ? MostOfficers : MostVeterans));
}

// A rank equal to the present one counts as no promotion and needs the "rankdown" right. The new
// rank must stay below the player's own, so this never makes a member his equal; handing over the
// leadership has its own request.
int changeRank(Session& session, const Request& request, Reply& reply) {
    ExLiteUser* member = target(session, request);
    const int rank = request.tarrank();
    const bool isPromotion = member && rank > member->alliancerank();
    if (const int refusal = checkPowerOver(session, member, isPromotion ? "rankup" : "rankdown")) return refusal;
    if (rank < Recruit || rank >= ownRank(session)) return NoRight;
    // Only promotions respect the limit. An officer can be lowered to Veteran even if that rank is
    // full.
    if (isPromotion && isFull(*own(session), rank)) return RankFull;
    member->set_alliancerank(rank);
    reply.set_taruserid(member->userid());
    reply.set_tarrank(rank);
    return Granted;
}

// Swaps no ranks by itself: the caller names both new ranks. Both are set before the reply is
// filled, so it reports the result. The player must be a member, because the result of findMember
// is dereferenced.
void setRanks(Session& session, ExLiteUser& other, int ownNewRank, int othersRank, Reply& reply) {
    other.set_alliancerank(othersRank);
    findMember(*own(session), session.player().uid)->set_alliancerank(ownNewRank);
    fillMembership(session.realm(), session.player().uid, *reply.mutable_selfaln());
}

int handOver(Session& session, const Request& request, Reply& reply) {
    ExLiteUser* heir = target(session, request);
    if (const int refusal = checkPowerOver(session, heir, "transfer")) return refusal;
    setRanks(session, *heir, Officer, Leader, reply);
    return Granted;
}

// Lets an officer buy the leadership from an absent leader, who drops to Recruit. All checks come
// before the payment, so a refused request costs nothing.
int replaceLeader(Session& session, const Request& request, Reply& reply) {
    ExLiteUser* leader = target(session, request);
    if (ownRank(session) != Officer) return NoRight;
    if (!leader) return NoMember;
    if (!isAbsentLeader(*leader)) return LeaderIsAround;
    const int price = cost(LeadershipPrice);
    if (session.player().gold < price) return TooLittleGold;
    // Subtracts the price and reports the gold that remains, not the price: 500 gold at a price of
    // 200 would send 300.
    reply.add_money(session.player().gold -= price);
    setRanks(session, *leader, Leader, Recruit, reply);
    // setRanks has just filled this part of the reply, so the rank can be cleared only after it.
    // The stored rank is unaffected.
    reply.mutable_selfaln()->clear_rank();
    return Granted;
}

/// Accepts the request to invite a member to move his city, but does nothing: neighbours do not move.
int inviteToMove(Session& session, const Request& request, Reply&) {
    if (ownRank(session) < Veteran) return NoRight;
    return target(session, request) ? int(Granted) : NoMember;
}

using Operation = const Operations<Request, Reply>;
// Ties operations to their handlers. A handler listed with several operations tells them apart by
// request.type().
Operation joining({op::alliance::Join}, join), withdrawing({op::alliance::Withdraw}, withdraw),
    applicants({op::alliance::AcceptApplicant, op::alliance::RefuseApplicant}, answerApplicant);
Operation inviting({op::alliance::Invite}, invite),
    invitations({op::alliance::AcceptInvitation, op::alliance::RefuseInvitation, op::alliance::RefuseToMove}, answerInvitation);
Operation leaving({op::alliance::Leave}, leave), dissolving({op::alliance::Dissolve}, dissolve), expelling({op::alliance::Expel}, expel),
    ranks({op::alliance::ChangeRank}, changeRank);
Operation handingOver({op::alliance::HandOver}, handOver), replacing({op::alliance::ReplaceLeader}, replaceLeader),
    moving({op::alliance::InviteToMove}, inviteToMove);
}

}
