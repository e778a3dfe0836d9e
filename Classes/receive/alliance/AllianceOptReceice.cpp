/*
 * Turns DseAllianceOpt replies into changes of the shared alliance data and results for the
 * requester. The entry point first drops gold amounts that must not be applied, then hands the
 * reply to a table that picks the decoding function by operation. The decoding functions write to
 * alliances() and to the player's own alliance, and return a dictionary, a string or nullptr.
 * Joining goes through takeOwn, so that the alliance is entered in the same way each time, while
 * stored wars, applications and applicants are replaced as a whole. Some functions also send
 * notifications themselves, where the table's single one does not suffice.
 */
#include "Classes/receive/alliance/AllianceOptReceice.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/alliance.h"
#include "Classes/receive/AnswerTable.h"
#include "Classes/receive/alliance/AlliancePushes.h"
#include "Classes/receive/alliance/AllianceTalk.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "DseAllianceOpt.pb.h"

// Handles the answers about joining and leaving an alliance, its members and its settings.

namespace game {

static ReplyEntry<DseAllianceOpt> s_entry(&AllianceOptReceice::handleResponse);

namespace {
using Reply = DseAllianceOpt;

PlayerInfo& player() { return data()->playerInfo; }

// Contains no rank, because an ExAlliance describes the alliance and not the player's membership;
// rowOfOwn adds the rank.
Dictionary* rowOfAlliance(const ExAlliance& alliance) {
    Dictionary* row = Dictionary::create();
    ReceiveUtil::parseAllianceInfo(alliance, row);
    return row;
}

// Enters the alliance and returns the same row, so that callers can pass it on or read its uid
// without parsing the message again.
Dictionary* takeOwn(const ExUserAlliance& membership) {
    Dictionary* row = AllianceOptReceice::rowOfOwn(membership);
    alliances()->enterAlliance(row);
    return row;
}

// Replaces the whole set, so an application that the server no longer lists disappears. Ids of 0
// are skipped: the ids 7, 0 and 9 leave "7" and "9".
void takeApplications(const ExUserAlliance& own) {
    alliances()->appliedAlliances.clear();
    for (const int id : own.applyallianceid())
        if (id) alliances()->appliedAlliances.insert(std::to_string(id));
}

void takeWars(const Reply& reply) {
    alliances()->teams.clear();
    for (const ExAlnFightInfo& war : reply.fightinfo()) {
        Dictionary* row = Dictionary::create();
        ReceiveUtil::parseAllianceTeamInfo(war, row);
        // A war from which the parser took nothing would otherwise become an empty team and be
        // counted.
        if (!row->count()) continue;
        alliances()->teams.emplace_back(AllianceTeamInfo::create());
        alliances()->teams.back()->parseInfo(row);
    }
}

/// Stores the alliance's wars and updates the number of unseen ones, which the main screen shows. This is not left to the screens,
/// because several of them request the list.
Object* listedWars(const Reply& reply) {
    takeWars(reply);
    // Must follow takeWars, because the count is taken from the stored teams.
    ownAlliance().militaryNum = alliances()->countUnseenWars();
    post("msg_alliance_help_num_change");
    return allianceTalk::wars(reply);
}

/// Updates the player's alliance, its wars and its badges.
Object* news(const Reply& reply) {
    // If the player's alliance has changed, the push about leaving it was missed: leave the old alliance now.
    const int allianceId = reply.selfaln().aln().id();
    // The push handler ignores a push without "params", hence the empty dictionary. This must come
    // before takeOwn, or it would wipe the new alliance: a member of "12" who gets id 15 first
    // leaves 12 and then enters 15. With id 0 the player leaves and enters nothing.
    if (player().isInAlliance() && player().getAllianceId() != std::to_string(allianceId))
        AllianceLeavelPush::handleResponse(rowOf({{"params", Dictionary::create()}}));
    if (allianceId) takeOwn(reply.selfaln());
    // Runs with or without an alliance, since a player without one may still have open
    // applications.
    takeApplications(reply.selfaln());
    takeWars(reply);
    AllianceInfo& own = ownAlliance();
    own.helpCount = reply.helpcount();
    own.militaryNum = alliances()->countUnseenWars();
    // Ranks below officer get 0 whatever the server reports, so their badge shows no applicants.
    own.applicantCount = own.rank >= RANK_OFFICER ? reply.applycount() : 0;
    return rowOf({{"help", own.helpCount}, {"war", own.militaryNum}, {"member", own.applicantCount}});
}

// Lists of alliances, members and applicants

Object* foundAlliances(const Reply& reply) {
    // Used alone for the List operation, which keeps the alliances listed so far, and by found for
    // a search, which clears them first.
    Array* list = Array::create();
    for (const ExAlliance& alliance : reply.alnlst()) {
        if (!alliance.id()) continue;
        Dictionary* row = rowOfAlliance(alliance);
        // The server's row is newer than the stored data, so the player's own alliance is
        // refreshed when it appears in the list.
        if (row->stringForKey("uid") == ownAlliance().uid) ownAlliance().updateAllianceInfo(row);
        list->addObject(row);
    }
    // The total comes from the server and can differ from the length of this list, which leaves
    // out alliances with id 0.
    Dictionary* page = rowOf({{"list", list}, {"total", reply.totalcnt()}});
    ReceiveUtil::tell("JOINALLIANCE_UPDATEALLIANCE", page);
    ReceiveUtil::tell("JOINALLIANCE_GETMOREALLIANCE", page);
    return page;
}

// Also stands as the second function of the Search operation, so the alliances of an earlier
// search do not remain there either.
Object* forgetListed(const Reply&) {
    alliances()->listedAlliances.clear();
    return nullptr;
}

Object* found(const Reply& reply) {
    forgetListed(reply);
    return foundAlliances(reply);
}

// Returns the members and, if the reply also contains an alliance, the names of its ranks.
Object* members(const Reply& reply) {
    Dictionary* result = rowOf({{"list", listOf(reply.liteuser(), &ReceiveUtil::parseAllianceMemberInfo)}});
    if (!reply.alnlst_size()) return result;
    const auto& names = reply.alnlst(0).base().rankname();
    Dictionary* titles = Dictionary::create();
    // Ranks count from 1 but the names from 0, and at most five are read. Empty names are left
    // out, so that a reader can tell that a rank has no name of its own: "", "Knight" gives only
    // "2" with "Knight".
    for (int i = 0; i < std::min(5, names.size()); ++i)
        if (!names[i].empty()) fill(titles, {{std::to_string(i + 1), names[i]}});
    fill(result, {{"rankName", titles}});
    return result;
}

// Gives the requester a dictionary without "list", so code that reads this result must not expect
// one.
Object* noMembers(const Reply&) { return rowOf({{"errorcode", 0}}); }

// Here the total is just the number of players in this reply, unlike in foundAlliances.
Object* players(const Reply& reply) {
    return rowOf({{"list", listOf(reply.liteuser(), &ReceiveUtil::parseAllianceMemberInfo)}, {"total", reply.liteuser_size()}});
}

// Returns no data: the result is the map in alliances(), which the screens can read after the
// table's notification.
Object* applicants(const Reply& reply) {
    auto& applicants = alliances()->applicants;
    applicants.clear();
    for (const ExLiteUser& user : reply.liteuser()) {
        Dictionary* row = Dictionary::create();
        ReceiveUtil::parsePlayerInfo(user, row);
        const Ref<PlayerInfo> applicant = adopt(new PlayerInfo);
        applicant->updateInfo(row);
        applicants[user.userid()] = applicant;
    }
    // Counted from the map and not from the message, because a user who is listed twice takes up
    // only one entry.
    ownAlliance().applicantCount = static_cast<int>(applicants.size());
    return nullptr;
}

// Founding, joining, leaving

Object* founded(const Reply& reply) {
    // Store the alliance here, because the dialog that sent the request may already be closed.
    Dictionary* alliance = takeOwn(reply.selfaln());
    ReceiveUtil::tell("CREATE_ALLIANCE_SUCCESS", alliance);
    // Finds no amounts if handleResponse has cleared them; the check below then also suppresses
    // the gold animation.
    ReceiveUtil::takeGold(reply.money());
    if (reply.money_size() && UIComponent::exists()) hud()->onFlygoldShow();
    return alliance;
}

// Counterpart of founded in the table; it changes no data, so the player stays without the new
// alliance.
Object* notFounded(const Reply&) {
    ReceiveUtil::tell("CREATE_ALLIANCE_FAIL");
    return nullptr;
}

/// Returns "0" if the name or tag can be used, otherwise "1".
Object* checked(const Reply& reply) { return String::create(reply.ret() || reply.namecheckret() ? "1" : "0"); }

Object* dissolved(const Reply&) {
    alliances()->forgetAlliance();
    return nullptr;
}

// Takes the same two steps in the same order as the push about leaving, but without its notice,
// since the player has asked for this.
Object* left(const Reply& reply) {
    mailbox()->quitAllChatRoom();
    return dissolved(reply);
}

/// Handles the answer to an application. An open alliance accepts the player at once; in others, an officer decides later.
Object* joinedOrApplied(const Reply& reply) {
    // An alliance id that the message does not contain reads as 0, which here means that the
    // application is still waiting.
    const bool hasJoined = reply.selfaln().aln().id() != 0;
    if (hasJoined) {
        // The player has now entered this alliance, so it is removed from those offered for
        // joining. The greeting follows only after takeOwn has stored the membership.
        alliances()->listedAlliances.erase(takeOwn(reply.selfaln())->stringForKey("uid"));
        AllianceManager::greetAllies();
    } else {
        takeApplications(reply.selfaln());
    }
    // The table cannot name the notification for Join, because it depends on the outcome.
    ReceiveUtil::tell(hasJoined ? "ALLIANCE_APPLY_JOIN" : "ALLIANCE_APPLY_APPLY");
    return nullptr;
}

// The reply lists the applications that remain, so the set is replaced instead of removing one id
// from it.
Object* withdrawn(const Reply& reply) {
    takeApplications(reply.selfaln());
    return nullptr;
}

Object* invitationAccepted(const Reply& reply) {
    takeOwn(reply.selfaln());
    AllianceManager::greetAllies();
    return nullptr;
}

// Settings and ranks

Object* settingsChanged(const Reply& reply) {
    // Built without a rank, so changed settings do not bring a new rank for the player.
    Dictionary* alliance = rowOfAlliance(reply.selfaln().aln());
    player().allianceInfo->updateAllianceInfo(alliance);
    // One operation covers all these settings and the reply is not checked for which one changed,
    // so observers of each of them are told, for example with MODIFY_ALLIANCE_NAME_MSG.
    for (const char* setting : {"ATTR", "NAME", "SHORTNAME", "INTRO", "LANG", "RANKNAME", "ICON", "ANNOUNCE"})
        ReceiveUtil::tell("MODIFY_ALLIANCE_" + std::string(setting) + "_MSG", alliance);
    ReceiveUtil::takeGold(reply.money());
    return alliance;
}

// Only passes on the new rank and the member's id; the stored member data is left to the
// receivers.
Object* rankChanged(const Reply& reply) { return rowOf({{"rank", reply.tarrank()}, {"playerId", reply.taruserid()}}); }

// Enters the alliance again to store the new leader and the player's own new rank, then reports
// that rank in the same form as rankChanged.
Object* leadershipPassed(const Reply& reply) {
    takeOwn(reply.selfaln());
    return rowOf({{"rank", reply.selfaln().rank()}, {"playerId", player().uid}});
}

Object* leaderReplaced(const Reply& reply) {
    Dictionary* alliance = rowOfAlliance(reply.selfaln().aln());
    // The answer has no rank, but a player who has replaced the leader is the leader.
    fill(alliance, {{"rank", static_cast<int>(RANK_LEADER)}});
    // Must come after the rank has been added to the row, because this call passes the rank to the
    // stored alliance.
    player().allianceInfo->updateAllianceInfo(alliance);
    Dictionary* result = rowOf({{"alliance", alliance}});
    // Without an amount there is no "gold" key in the result, and the stored gold stays as it is.
    if (!reply.money_size()) return result;
    // The amount is the new balance and replaces the old one; it is not a difference to be added.
    player().gold = wholeNumber(static_cast<double>(reply.money(0)));
    ReceiveUtil::tell("city_resources_update");
    fill(result, {{"gold", reply.money(0)}});
    return result;
}

// Takes the request just answered off the badge. A count of 0 stays 0, in case a push has already
// lowered it.
Object* oneHelped(const Reply&) {
    ownAlliance().helpCount = std::max(0, ownAlliance().helpCount - 1);
    return nullptr;
}

Object* nothing(const Reply&) { return nullptr; }

/// Called when the player has answered an application. Requests the number of remaining ones from the server, because `applicants` may lack
/// players who applied by mail.
Object* applicantAnswered(const Reply&) {
    request::allianceState();
    return nullptr;
}

// Does the same as a refusal, plus the reload of the map if one is open.
Object* applicantAccepted(const Reply& reply) {
    // The new member's city on the open map must not offer an attack any more.
    if (WorldMapView* map = WorldMapView::instance()) map->askForTilesSoon();
    return applicantAnswered(reply);
}

// Holds for each operation its decoding function, then its notification or nullptr, and for some a
// second decoding function. The name and tag checks put checked in both places, so the requester
// gets "0" or "1" either way. A new operation needs only a new row here.
const AnswerTable<Reply>& answers() {
    using namespace allianceTalk;
    static const AnswerTable<Reply> table = {
        {op::alliance::State, {&news, "alliance_get_notify_count"}},
        {op::alliance::List, {&foundAlliances}},
        {op::alliance::Search, {&found, nullptr, &forgetListed}},
        {op::alliance::Members, {&members, "GET_ALLIANCE_MEMBERS", &noMembers}},
        {op::alliance::Log, {&events, nullptr, &noEvents}},
        {op::alliance::Found, {&founded, nullptr, &notFounded}},
        {op::alliance::CheckName, {&checked, "CREATE_ALLIANCE_CHECK_NAME", &checked}},
        {op::alliance::CheckTag, {&checked, "CREATE_ALLIANCE_CHECK_TAG", &checked}},
        {op::alliance::Leave, {&left, "msg_alliance_help_num_change"}},
        {op::alliance::Dissolve, {&dissolved, "msg_alliance_help_num_change"}},
        {op::alliance::ChangeSettings, {&settingsChanged}},
        {op::alliance::Join, {&joinedOrApplied}},
        {op::alliance::Withdraw, {&withdrawn, "ALLIANCE_APPLY_REVOKE"}},
        {op::alliance::AcceptApplicant, {&applicantAccepted}},
        {op::alliance::RefuseApplicant, {&applicantAnswered, "msg_invites_data"}},
        {op::alliance::Applicants, {&applicants, "msg_alliance_help_num_change"}},
        {op::alliance::Invite, {&nothing}},
        {op::alliance::AcceptInvitation, {&invitationAccepted, "ALLIANCE_INVITE_SUCCESS"}},
        {op::alliance::RecommendLords, {&players}},
        {op::alliance::SearchLords, {&players}},
        {op::alliance::ChangeRank, {&rankChanged, "msg_alliance_data_change"}},
        {op::alliance::HandOver, {&leadershipPassed, "msg_alliance_Leader_change"}},
        {op::alliance::ReplaceLeader, {&leaderReplaced}},
        {op::alliance::InviteToMove, {&invitedToMove, "msg.invite.teleport.send.success"}},
        {op::alliance::ListHelp, {&helpRequests, "msg.get.displayhelp"}},
        {op::alliance::HelpOne, {&oneHelped, "msg_alliance_help_num_change"}},
        {op::alliance::ListBlocked, {&blockList}},
        {op::alliance::MayPost, {&mayPost, "CHECK_ALLIANCE_MSG"}},
        {op::alliance::ReadBoard, {&board}},
        {op::alliance::ListWars, {&listedWars, "ALLIANCE_GET_ALLIANCE_WAR"}},
        {op::alliance::ListResults, {&warResults}},
        {op::alliance::ListGuards, {&reinforcements}},
    };
    return table;
}
}

// Takes the reply by non-const reference, because it may have to remove the amounts before the
// decoding functions see them.
void AllianceOptReceice::handleResponse(DseAllianceOpt& reply, int index) {
    // Must run before deliver: founded and leaderReplaced test money_size and would otherwise
    // apply an amount that tellsGold has rejected.
    if (!ReceiveUtil::tellsGold(reply.money(), index)) reply.clear_money();
    answers().deliver(reply, index);
}

Dictionary* AllianceOptReceice::rowOfOwn(const ExUserAlliance& membership) {
    Dictionary* row = rowOfAlliance(membership.aln());
    // Leaves the key out instead of writing the default 0, so that receivers such as
    // PushAllianceLeaderTrans can tell a missing rank from a real one.
    if (membership.has_rank()) fill(row, {{"rank", membership.rank()}});
    return row;
}

}
