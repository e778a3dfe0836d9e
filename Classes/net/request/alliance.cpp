#include "Classes/net/request/alliance.h"

#include "Classes/engine.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/send.h"
#include "DceAllianceOpt.pb.h"

namespace game::request {

namespace {
DceAllianceOpt ask(int code) {
    DceAllianceOpt message;
    message.set_type(code);
    return message;
}

DceAllianceOpt onAlliance(int code, const std::string& allianceId) {
    DceAllianceOpt message = ask(code);
    message.set_allianceid(text::toInt(allianceId));
    return message;
}

DceAllianceOpt onUser(int code, const std::string& userId) {
    DceAllianceOpt message = ask(code);
    message.set_taruserid(userId);
    return message;
}

DceAllianceOpt onMarch(int code, const std::string& marchId) {
    DceAllianceOpt message = ask(code);
    message.set_marchid(text::toInt(marchId));
    return message;
}

/// An answer to a question that may have come by mail.
DceAllianceOpt withMail(DceAllianceOpt message, const std::string& mailId, const std::string& allianceId) {
    if (!mailId.empty()) message.set_mailid(text::toInt(mailId));
    if (!allianceId.empty()) message.set_allianceid(text::toInt(allianceId));
    return message;
}

}

void allianceState() { send(ask(op::alliance::State)); }

void allianceList(int page, int language) {
    DceAllianceOpt message = ask(op::alliance::List);
    message.set_page(page);
    message.set_searchlang(language);
    send(message);
}

void searchAlliances(const std::string& text, int language) {
    DceAllianceOpt message = ask(op::alliance::Search);
    message.set_page(0);
    message.set_searchkey(text);
    message.set_searchlang(language);
    send(message);
}

void allianceMembers(const std::string& allianceId) { send(onAlliance(op::alliance::Members, allianceId)); }

void allianceEvents(Callback* callback) { send(ask(op::alliance::Log), callback); }

void leaveAlliance(const std::string& allianceId, const std::string& ownUserId, Callback* callback) {
    DceAllianceOpt message = onAlliance(op::alliance::Leave, allianceId);
    message.set_taruserid(ownUserId);
    send(message, callback);
}

void disbandAlliance(const std::string& allianceId, const std::string& ownUserId, Callback* callback) {
    DceAllianceOpt message = onAlliance(op::alliance::Dissolve, allianceId);
    message.set_taruserid(ownUserId);
    send(message, callback);
}

void createAlliance(const std::string& name, const std::string& introduction, int language, int gold) {
    DceAllianceOpt message = ask(op::alliance::Found);
    ExAllianceBase* base = message.mutable_base();
    base->set_name(name);
    base->set_abbrname("");
    base->set_icon(0);
    base->set_intro(introduction);
    base->set_language(language);
    message.set_gold(gold);
    send(message);
}

void checkAllianceName(const std::string& name, Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::CheckName);
    message.mutable_base()->set_name(name);
    send(message, callback);
}

void checkAllianceAbbreviation(const std::string& abbreviation, Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::CheckTag);
    message.mutable_base()->set_abbrname(abbreviation);
    send(message, callback);
}

void renameAlliance(const std::string& name, int gold, Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_name(name);
    message.set_gold(gold);
    send(message, callback);
}

void changeAllianceAbbreviation(const std::string& abbreviation, int gold, Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_abbrname(abbreviation);
    message.set_gold(gold);
    send(message, callback);
}

void changeAllianceIntroduction(const std::string& introduction, Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_intro(introduction);
    send(message, callback);
}

void changeAllianceAnnouncement(const std::string& announcement) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_announce(announcement);
    send(message);
}

void openAllianceToAll(bool open, Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_recruit(open);
    send(message, callback);
}

void changeAllianceLanguage(int language, Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_language(language);
    send(message, callback);
}

void changeAllianceRankTitles(const std::array<std::string, 5>& titles, Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    for (const std::string& title : titles) message.mutable_base()->add_rankname(title);
    send(message, callback);
}

void changeAllianceFlag(int flag, Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_icon(flag);
    send(message, callback);
}

void joinAlliance(const std::string& allianceId, Callback* callback) { send(onAlliance(op::alliance::Join, allianceId), callback); }

void withdrawApplication(const std::string& allianceId) { send(onAlliance(op::alliance::Withdraw, allianceId)); }

void applicants(Callback* callback) {
    DceAllianceOpt message = ask(op::alliance::Applicants);
    message.set_page(1);
    send(message, callback);
}

void acceptApplicant(const std::string& userId, const std::string& mailId, const std::string& allianceId) {
    send(withMail(onUser(op::alliance::AcceptApplicant, userId), mailId, allianceId));
}

void refuseApplicant(const std::string& userId, const std::string& mailId, const std::string& allianceId) {
    send(withMail(onUser(op::alliance::RefuseApplicant, userId), mailId, allianceId));
}

void inviteToAlliance(const std::string& userId, Callback* callback) { send(onUser(op::alliance::Invite, userId), callback); }

void acceptInvitation(const std::string& mailId, const std::string& allianceId) {
    send(withMail(ask(op::alliance::AcceptInvitation), mailId, allianceId));
}

void refuseInvitation(const std::string& mailId, const std::string& allianceId) {
    send(withMail(ask(op::alliance::RefuseInvitation), mailId, allianceId));
}

void playersToInvite(const std::string& name, int language, int page, Callback* callback) {
    DceAllianceOpt message = ask(name.empty() ? op::alliance::RecommendLords : op::alliance::SearchLords);
    message.set_searchkey(name);
    message.set_searchlang(language);
    message.set_page(page);
    send(message, callback);
}

void expelMember(const std::string& userId, Callback* callback) { send(onUser(op::alliance::Expel, userId), callback); }

void changeRank(const std::string& userId, int rank, Callback* callback) {
    DceAllianceOpt message = onUser(op::alliance::ChangeRank, userId);
    message.set_tarrank(rank);
    send(message, callback);
}

void passLeadership(const std::string& userId, Callback* callback) { send(onUser(op::alliance::HandOver, userId), callback); }

void replaceLeader(const std::string& userId, Callback* callback) { send(onUser(op::alliance::ReplaceLeader, userId), callback); }

void inviteToMove(const std::string& userId, const std::string& allianceId, int tile) {
    DceAllianceOpt message = onAlliance(op::alliance::InviteToMove, allianceId);
    message.set_taruserid(userId);
    message.set_movepos(tile);
    send(message);
}

void refuseToMove(const std::string& mailId, const std::string& userId, int tile) {
    DceAllianceOpt message = withMail(onUser(op::alliance::RefuseToMove, userId), mailId, "");
    message.set_movepos(tile);
    send(message);
}

void helpRequests() { send(ask(op::alliance::ListHelp)); }

void help(int helpId, const std::string& userId) {
    DceAllianceOpt message = onUser(op::alliance::HelpOne, userId);
    message.set_helpid(helpId);
    send(message);
}

void helpAll() { send(ask(op::alliance::HelpAll)); }

void blockedOnBoard(Callback* callback) { send(ask(op::alliance::ListBlocked), callback); }

void blockOnBoard(const std::string& userId) { send(onUser(op::alliance::Block, userId)); }

void unblockPlayerOnBoard(const std::string& userId) { send(onUser(op::alliance::Unblock, userId)); }

void unblockAllianceOnBoard(const std::string& allianceId) { send(onAlliance(op::alliance::Unblock, allianceId)); }

void checkBoard(const std::string& allianceId) { send(onAlliance(op::alliance::MayPost, allianceId)); }

void postOnBoard(const std::string& allianceId, const std::string& text, int language, Callback* callback) {
    DceAllianceOpt message = onAlliance(op::alliance::Post, allianceId);
    message.set_strcontents(text);
    message.set_fromlang(language);
    send(message, callback);
}

void readBoard(const std::string& allianceId, int language, Callback* callback) {
    DceAllianceOpt message = onAlliance(op::alliance::ReadBoard, allianceId);
    message.set_page(1);
    message.set_tolang(language);
    send(message, callback);
}

void allianceWars() { send(ask(op::alliance::ListWars)); }

void dismissRally(const std::string& marchId) { send(onMarch(op::alliance::DismissRally, marchId)); }

void sendRallyMemberHome(const std::string& marchId, Callback* callback) { send(onMarch(op::alliance::SendMemberHome, marchId), callback); }

void warResults(const std::string& allianceId, Callback* callback) { send(onAlliance(op::alliance::ListResults, allianceId), callback); }

void reinforcements(Callback* callback) { send(ask(op::alliance::ListGuards), callback); }

void sendReinforcementHome(const std::string& marchId, Callback* callback) {
    send(onMarch(op::alliance::SendGuardHome, marchId), callback);
}

}
