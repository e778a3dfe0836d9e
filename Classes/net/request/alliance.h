#pragma once

#include <array>
#include <string>

namespace engine {
class Callback;
}

/// Alliances. Their ids, and those of mails and marches, are the texts that the model keeps; languages are marks.
namespace game::request {

// The own alliance and the list of all

/// The player's alliance, applications, badges and wars.
void allianceState();
void allianceList(int page, int language);
void searchAlliances(const std::string& text, int language);
void allianceMembers(const std::string& allianceId);
void allianceEvents(engine::Callback* callback);
void leaveAlliance(const std::string& allianceId, const std::string& ownUserId, engine::Callback* callback = nullptr);
void disbandAlliance(const std::string& allianceId, const std::string& ownUserId, engine::Callback* callback = nullptr);

// Founding and settings; `gold` is the price that the player saw

void createAlliance(const std::string& name, const std::string& introduction, int language, int gold);
void checkAllianceName(const std::string& name, engine::Callback* callback = nullptr);
void checkAllianceAbbreviation(const std::string& abbreviation, engine::Callback* callback = nullptr);
void renameAlliance(const std::string& name, int gold, engine::Callback* callback = nullptr);
void changeAllianceAbbreviation(const std::string& abbreviation, int gold, engine::Callback* callback = nullptr);
void changeAllianceIntroduction(const std::string& introduction, engine::Callback* callback = nullptr);
void changeAllianceAnnouncement(const std::string& announcement);
void openAllianceToAll(bool open, engine::Callback* callback = nullptr);
void changeAllianceLanguage(int language, engine::Callback* callback = nullptr);
/// Titles of ranks 1 to 5.
void changeAllianceRankTitles(const std::array<std::string, 5>& titles, engine::Callback* callback = nullptr);
void changeAllianceFlag(int flag, engine::Callback* callback = nullptr);

// Joining. `mailId` and `allianceId` name the mail or conversation in which the question stood, if it did

/// The answer tells whether the player has joined or applied. The callback hears of a refusal too.
void joinAlliance(const std::string& allianceId, engine::Callback* callback = nullptr);
void withdrawApplication(const std::string& allianceId);
void applicants(engine::Callback* callback = nullptr);
void acceptApplicant(const std::string& userId, const std::string& mailId = "", const std::string& allianceId = "");
void refuseApplicant(const std::string& userId, const std::string& mailId = "", const std::string& allianceId = "");
void inviteToAlliance(const std::string& userId, engine::Callback* callback = nullptr);
void acceptInvitation(const std::string& mailId, const std::string& allianceId = "");
void refuseInvitation(const std::string& mailId, const std::string& allianceId = "");
/// Players to invite: recommended ones, or by name. Pages count from 1.
void playersToInvite(const std::string& name, int language, int page, engine::Callback* callback);

// Members

void expelMember(const std::string& userId, engine::Callback* callback = nullptr);
void changeRank(const std::string& userId, int rank, engine::Callback* callback = nullptr);
void passLeadership(const std::string& userId, engine::Callback* callback = nullptr);
/// Takes the place of a leader who stays away.
void replaceLeader(const std::string& userId, engine::Callback* callback);
void inviteToMove(const std::string& userId, const std::string& allianceId, int tile);
void refuseToMove(const std::string& mailId, const std::string& userId, int tile);
void helpRequests();
void help(int helpId, const std::string& userId);
void helpAll();

// The message board

void blockedOnBoard(engine::Callback* callback);
void blockOnBoard(const std::string& userId);
void unblockPlayerOnBoard(const std::string& userId);
void unblockAllianceOnBoard(const std::string& allianceId);
/// Whether the player may post there.
void checkBoard(const std::string& allianceId);
void postOnBoard(const std::string& allianceId, const std::string& text, int language, engine::Callback* callback);
void readBoard(const std::string& allianceId, int language, engine::Callback* callback);

// War

void allianceWars();
void dismissRally(const std::string& marchId);
void sendRallyMemberHome(const std::string& marchId, engine::Callback* callback = nullptr);
void warResults(const std::string& allianceId, engine::Callback* callback);
void reinforcements(engine::Callback* callback);
void sendReinforcementHome(const std::string& marchId, engine::Callback* callback = nullptr);

}
