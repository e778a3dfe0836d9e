#pragma once

#include <array>
#include <string>

#include "Classes/net/Outcome.h"

/// Requests about alliances. Ids of alliances, mails and marches are strings, as in the model. `language` is a number, see
/// `CCCommonUtils::getLanguageMark`.
namespace game::request {

// Requests about the player's own alliance, and lists of alliances

/// Requests the player's alliance, with applications, badges and wars.
void allianceState(const Outcome& outcome = {});
void allianceList(int page, int language, const Outcome& outcome = {});
void searchAlliances(const std::string& text, int language, const Outcome& outcome = {});
void allianceMembers(const std::string& allianceId, const Outcome& outcome = {});
void allianceEvents(const Outcome& outcome);
void leaveAlliance(const std::string& allianceId, const std::string& ownUserId, const Outcome& outcome = {});
void disbandAlliance(const std::string& allianceId, const std::string& ownUserId, const Outcome& outcome = {});

// Requests that create an alliance or change its settings. `gold` is the price that was shown to the player

void createAlliance(const std::string& name, const std::string& introduction, int language, int gold, const Outcome& outcome = {});
void checkAllianceName(const std::string& name, const Outcome& outcome = {});
void checkAllianceAbbreviation(const std::string& abbreviation, const Outcome& outcome = {});
void renameAlliance(const std::string& name, int gold, const Outcome& outcome = {});
void changeAllianceAbbreviation(const std::string& abbreviation, int gold, const Outcome& outcome = {});
void changeAllianceIntroduction(const std::string& introduction, const Outcome& outcome = {});
void changeAllianceAnnouncement(const std::string& announcement, const Outcome& outcome = {});
void openAllianceToAll(bool open, const Outcome& outcome = {});
void changeAllianceLanguage(int language, const Outcome& outcome = {});
/// Changes the titles of the ranks 1 to 5. The first title is that of rank 1.
void changeAllianceRankTitles(const std::array<std::string, 5>& titles, const Outcome& outcome = {});
void changeAllianceFlag(int flag, const Outcome& outcome = {});

// Requests for joining an alliance. Applications and invitations can be sent by mail. `mailId` and `allianceId` then identify this mail

/// Joins an alliance, or applies to it if it does not accept everyone. The reply contains which of the two has happened.
void joinAlliance(const std::string& allianceId, const Outcome& outcome = {});
void withdrawApplication(const std::string& allianceId, const Outcome& outcome = {});
void applicants(const Outcome& outcome = {});
void acceptApplicant(const std::string& userId, const std::string& mailId = "", const std::string& allianceId = "",
                     const Outcome& outcome = {});
void refuseApplicant(const std::string& userId, const std::string& mailId = "", const std::string& allianceId = "",
                     const Outcome& outcome = {});
void inviteToAlliance(const std::string& userId, const Outcome& outcome = {});
void acceptInvitation(const std::string& mailId, const std::string& allianceId = "", const Outcome& outcome = {});
void refuseInvitation(const std::string& mailId, const std::string& allianceId = "", const Outcome& outcome = {});
/// Requests a list of players to invite. If `name` is empty, the server recommends players; otherwise, it searches for this name. The first
/// page is 1.
void playersToInvite(const std::string& name, int language, int page, const Outcome& outcome);

// Requests about the alliance's members

void expelMember(const std::string& userId, const Outcome& outcome = {});
void changeRank(const std::string& userId, int rank, const Outcome& outcome = {});
void passLeadership(const std::string& userId, const Outcome& outcome = {});
/// Makes the player the alliance's leader. `userId` is the present leader, who must be inactive.
void replaceLeader(const std::string& userId, const Outcome& outcome);
void inviteToMove(const std::string& userId, const std::string& allianceId, int tile, const Outcome& outcome = {});
void refuseToMove(const std::string& mailId, const std::string& userId, int tile, const Outcome& outcome = {});
void helpRequests(const Outcome& outcome = {});
void help(int helpId, const std::string& userId, const Outcome& outcome = {});
void helpAll(const Outcome& outcome = {});

// Requests about the message boards of alliances

void blockedOnBoard(const Outcome& outcome);
void blockOnBoard(const std::string& userId, const Outcome& outcome = {});
void unblockPlayerOnBoard(const std::string& userId, const Outcome& outcome = {});
void unblockAllianceOnBoard(const std::string& allianceId, const Outcome& outcome = {});
/// Requests whether the player may write on this alliance's message board.
void checkBoard(const std::string& allianceId, const Outcome& outcome = {});
void postOnBoard(const std::string& allianceId, const std::string& text, int language, const Outcome& outcome);
void readBoard(const std::string& allianceId, int language, const Outcome& outcome);

// Requests about the alliance's wars

void allianceWars(const Outcome& outcome = {});
void dismissRally(const std::string& marchId, const Outcome& outcome = {});
void sendRallyMemberHome(const std::string& marchId, const Outcome& outcome = {});
void warResults(const std::string& allianceId, const Outcome& outcome);
void reinforcements(const Outcome& outcome);
void sendReinforcementHome(const std::string& marchId, const Outcome& outcome = {});

}
