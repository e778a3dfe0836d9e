/*
 * Turns each function call into one `DceAllianceOpt` message, whose field `type` holds a code from
 * `op::alliance`, and sends it. The helpers at the top start the message with this code and add
 * the id that the request is about. A function then sets its remaining fields and passes the
 * message to `send`, `sendPaying` or `buy`, together with the caller's `outcome`. Many requests
 * that change something wrap this outcome in `onlyOnce` first. No state is kept here between
 * calls.
 */
#include "Classes/net/request/alliance.h"

#include "Classes/engine.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/paidGold.h"
#include "Classes/net/request/send.h"
#include "DceAllianceOpt.pb.h"

namespace game::request {

namespace {
// Each request of this file starts here, so `type` is set in all of them. The message is returned
// by value, so the caller adds its fields to its own object.
DceAllianceOpt ask(int code) {
    DceAllianceOpt message;
    message.set_type(code);
    return message;
}

// Alliance ids are texts in the model but numbers in the message, so the id is converted here.
DceAllianceOpt onAlliance(int code, const std::string& allianceId) {
    DceAllianceOpt message = ask(code);
    message.set_allianceid(text::toInt(allianceId));
    return message;
}

// User ids stay texts in the message, unlike the ids of alliances, mails and marches.
DceAllianceOpt onUser(int code, const std::string& userId) {
    DceAllianceOpt message = ask(code);
    message.set_taruserid(userId);
    return message;
}

// `dismissRally`, `sendRallyMemberHome` and `sendReinforcementHome` differ only in the code that
// they pass here.
DceAllianceOpt onMarch(int code, const std::string& marchId) {
    DceAllianceOpt message = ask(code);
    message.set_marchid(text::toInt(marchId));
    return message;
}

/// Adds the ids of a mail and of an alliance to the request, except empty ones.
DceAllianceOpt withMail(DceAllianceOpt message, const std::string& mailId, const std::string& allianceId) {
    // An empty id leaves its field unset, instead of being converted to a number and sent. With
    // the default arguments of `acceptApplicant` and `refuseApplicant`, the request therefore
    // names only the applicant.
    if (!mailId.empty()) message.set_mailid(text::toInt(mailId));
    if (!allianceId.empty()) message.set_allianceid(text::toInt(allianceId));
    return message;
}

/// Sends a request for something that costs gold. `gold` is the price, or 0 if it is free at present.
void buy(DceAllianceOpt message, int gold, const Outcome& outcome) {
    // The message contains the price in both cases. With a price of 200, it goes through
    // `sendPaying`; with 0, it goes through the plain `send`, because there is nothing to pay.
    message.set_gold(gold);
    if (gold > 0)
        sendPaying(message, onlyOnce(outcome));
    else
        send(message, onlyOnce(outcome));
}
}

void allianceState(const Outcome& outcome) { send(ask(op::alliance::State), outcome); }

void allianceList(int page, int language, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::List);
    message.set_page(page);
    message.set_searchlang(language);
    send(message, outcome);
}

void searchAlliances(const std::string& text, int language, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::Search);
    // The page is fixed, so a search asks only for page 0. `allianceList` leaves the page to its
    // caller.
    message.set_page(0);
    message.set_searchkey(text);
    message.set_searchlang(language);
    send(message, outcome);
}

void allianceMembers(const std::string& allianceId, const Outcome& outcome) {
    send(onAlliance(op::alliance::Members, allianceId), outcome);
}

void allianceEvents(const Outcome& outcome) { send(ask(op::alliance::Log), outcome); }

void leaveAlliance(const std::string& allianceId, const std::string& ownUserId, const Outcome& outcome) {
    DceAllianceOpt message = onAlliance(op::alliance::Leave, allianceId);
    // The player's own id goes into the field that names another player in requests such as
    // `expelMember`. `disbandAlliance` does the same.
    message.set_taruserid(ownUserId);
    send(message, onlyOnce(outcome));
}

void disbandAlliance(const std::string& allianceId, const std::string& ownUserId, const Outcome& outcome) {
    DceAllianceOpt message = onAlliance(op::alliance::Dissolve, allianceId);
    message.set_taruserid(ownUserId);
    send(message, onlyOnce(outcome));
}

void createAlliance(const std::string& name, const std::string& introduction, int language, int gold, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::Found);
    // `mutable_base` creates the nested message on first use, and `message` keeps ownership of it.
    // The pointer is valid only as long as `message` exists; `buy` gets a copy that includes the
    // nested message.
    ExAllianceBase* base = message.mutable_base();
    base->set_name(name);
    // The abbreviation and the flag are no parameters of this function, so they get fixed values.
    // `changeAllianceAbbreviation` and `changeAllianceFlag` can set them later.
    base->set_abbrname("");
    base->set_icon(0);
    base->set_intro(introduction);
    base->set_language(language);
    buy(message, gold, outcome);
}

void checkAllianceName(const std::string& name, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::CheckName);
    // The name goes into the same field as in `createAlliance` and `renameAlliance`. Only the code
    // makes this a check, which needs no price.
    message.mutable_base()->set_name(name);
    send(message, outcome);
}

void checkAllianceAbbreviation(const std::string& abbreviation, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::CheckTag);
    message.mutable_base()->set_abbrname(abbreviation);
    send(message, outcome);
}

void renameAlliance(const std::string& name, int gold, const Outcome& outcome) {
    // This code serves all functions that change a setting, from here to `changeAllianceFlag`.
    // Each of them fills only its own field of `base`, so the fields that are set show what is to
    // change. A new setting needs its own field but no new code.
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_name(name);
    buy(message, gold, outcome);
}

void changeAllianceAbbreviation(const std::string& abbreviation, int gold, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_abbrname(abbreviation);
    buy(message, gold, outcome);
}

void changeAllianceIntroduction(const std::string& introduction, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_intro(introduction);
    send(message, outcome);
}

void changeAllianceAnnouncement(const std::string& announcement, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_announce(announcement);
    send(message, outcome);
}

void openAllianceToAll(bool open, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_recruit(open);
    send(message, outcome);
}

void changeAllianceLanguage(int language, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_language(language);
    send(message, outcome);
}

void changeAllianceRankTitles(const std::array<std::string, 5>& titles, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    // Each call appends to a repeated field, so the order of the array decides the ranks:
    // `titles[0]` becomes the title of rank 1, and `titles[2]` that of rank 3. All five are sent,
    // even if only one has changed.
    for (const std::string& title : titles) message.mutable_base()->add_rankname(title);
    send(message, outcome);
}

void changeAllianceFlag(int flag, const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::ChangeSettings);
    message.mutable_base()->set_icon(flag);
    // This function takes no price, so the field `gold` stays unset. It calls `sendPaying`
    // directly because `buy` would need a price to choose the path.
    sendPaying(message, onlyOnce(outcome));
}

void joinAlliance(const std::string& allianceId, const Outcome& outcome) {
    send(onAlliance(op::alliance::Join, allianceId), onlyOnce(outcome));
}

void withdrawApplication(const std::string& allianceId, const Outcome& outcome) {
    send(onAlliance(op::alliance::Withdraw, allianceId), outcome);
}

void applicants(const Outcome& outcome) {
    DceAllianceOpt message = ask(op::alliance::Applicants);
    // Asks for page 1 only, as `readBoard` does.
    message.set_page(1);
    send(message, outcome);
}

void acceptApplicant(const std::string& userId, const std::string& mailId, const std::string& allianceId, const Outcome& outcome) {
    send(withMail(onUser(op::alliance::AcceptApplicant, userId), mailId, allianceId), onlyOnce(outcome));
}

void refuseApplicant(const std::string& userId, const std::string& mailId, const std::string& allianceId, const Outcome& outcome) {
    send(withMail(onUser(op::alliance::RefuseApplicant, userId), mailId, allianceId), onlyOnce(outcome));
}

void inviteToAlliance(const std::string& userId, const Outcome& outcome) { send(onUser(op::alliance::Invite, userId), onlyOnce(outcome)); }

void acceptInvitation(const std::string& mailId, const std::string& allianceId, const Outcome& outcome) {
    // No user is named here. The mail, and the alliance if its id is given, identify the
    // invitation.
    send(withMail(ask(op::alliance::AcceptInvitation), mailId, allianceId), onlyOnce(outcome));
}

void refuseInvitation(const std::string& mailId, const std::string& allianceId, const Outcome& outcome) {
    send(withMail(ask(op::alliance::RefuseInvitation), mailId, allianceId), onlyOnce(outcome));
}

void playersToInvite(const std::string& name, int language, int page, const Outcome& outcome) {
    // An empty name selects `RecommendLords` (31); a name such as "Ann" selects `SearchLords`
    // (32). The search key is set in both cases, so the code alone separates the two.
    DceAllianceOpt message = ask(name.empty() ? op::alliance::RecommendLords : op::alliance::SearchLords);
    message.set_searchkey(name);
    message.set_searchlang(language);
    message.set_page(page);
    send(message, outcome);
}

void expelMember(const std::string& userId, const Outcome& outcome) { send(onUser(op::alliance::Expel, userId), onlyOnce(outcome)); }

void changeRank(const std::string& userId, int rank, const Outcome& outcome) {
    DceAllianceOpt message = onUser(op::alliance::ChangeRank, userId);
    message.set_tarrank(rank);
    send(message, onlyOnce(outcome));
}

void passLeadership(const std::string& userId, const Outcome& outcome) { send(onUser(op::alliance::HandOver, userId), onlyOnce(outcome)); }

void replaceLeader(const std::string& userId, const Outcome& outcome) {
    // As with the flag, the request goes through `sendPaying` without a price in the message.
    sendPaying(onUser(op::alliance::ReplaceLeader, userId), onlyOnce(outcome));
}

void inviteToMove(const std::string& userId, const std::string& allianceId, int tile, const Outcome& outcome) {
    // This request needs three values: the alliance, the player who is invited, and the tile to
    // move to.
    DceAllianceOpt message = onAlliance(op::alliance::InviteToMove, allianceId);
    message.set_taruserid(userId);
    message.set_movepos(tile);
    send(message, onlyOnce(outcome));
}

void refuseToMove(const std::string& mailId, const std::string& userId, int tile, const Outcome& outcome) {
    // The empty text makes `withMail` leave out the alliance. The mail, the user and the tile
    // describe the invitation that is refused.
    DceAllianceOpt message = withMail(onUser(op::alliance::RefuseToMove, userId), mailId, "");
    message.set_movepos(tile);
    send(message, outcome);
}

void helpRequests(const Outcome& outcome) { send(ask(op::alliance::ListHelp), outcome); }

void help(int helpId, const std::string& userId, const Outcome& outcome) {
    // The request contains both the id of the help and the user. `helpAll` needs neither and sends
    // only its code.
    DceAllianceOpt message = onUser(op::alliance::HelpOne, userId);
    message.set_helpid(helpId);
    send(message, outcome);
}

void helpAll(const Outcome& outcome) { send(ask(op::alliance::HelpAll), outcome); }

void blockedOnBoard(const Outcome& outcome) { send(ask(op::alliance::ListBlocked), outcome); }

void blockOnBoard(const std::string& userId, const Outcome& outcome) { send(onUser(op::alliance::Block, userId), outcome); }

void unblockPlayerOnBoard(const std::string& userId, const Outcome& outcome) { send(onUser(op::alliance::Unblock, userId), outcome); }

void unblockAllianceOnBoard(const std::string& allianceId, const Outcome& outcome) {
    // The code is the same as in `unblockPlayerOnBoard`. The two requests differ in the field that
    // is set: `allianceid` here, `taruserid` there.
    send(onAlliance(op::alliance::Unblock, allianceId), outcome);
}

void checkBoard(const std::string& allianceId, const Outcome& outcome) { send(onAlliance(op::alliance::MayPost, allianceId), outcome); }

void postOnBoard(const std::string& allianceId, const std::string& text, int language, const Outcome& outcome) {
    DceAllianceOpt message = onAlliance(op::alliance::Post, allianceId);
    message.set_strcontents(text);
    // When posting, `language` describes the text that is sent, so it goes into `fromlang`.
    // `readBoard` puts its language into `tolang` instead.
    message.set_fromlang(language);
    send(message, outcome);
}

void readBoard(const std::string& allianceId, int language, const Outcome& outcome) {
    DceAllianceOpt message = onAlliance(op::alliance::ReadBoard, allianceId);
    message.set_page(1);
    message.set_tolang(language);
    send(message, outcome);
}

void allianceWars(const Outcome& outcome) { send(ask(op::alliance::ListWars), outcome); }

void dismissRally(const std::string& marchId, const Outcome& outcome) {
    send(onMarch(op::alliance::DismissRally, marchId), onlyOnce(outcome));
}

void sendRallyMemberHome(const std::string& marchId, const Outcome& outcome) {
    send(onMarch(op::alliance::SendMemberHome, marchId), onlyOnce(outcome));
}

void warResults(const std::string& allianceId, const Outcome& outcome) { send(onAlliance(op::alliance::ListResults, allianceId), outcome); }

void reinforcements(const Outcome& outcome) { send(ask(op::alliance::ListGuards), outcome); }

void sendReinforcementHome(const std::string& marchId, const Outcome& outcome) {
    send(onMarch(op::alliance::SendGuardHome, marchId), onlyOnce(outcome));
}

}
