#pragma once

#include <string>
#include <vector>

#include "Classes/view/popup/PopupBaseView.h"

// What several of the alliance's screens do alike.

namespace game {

class AllianceInfo;
class AllianceInfoMember;
class CCLabelZD;

namespace allianceScreens {

/// As a full-screen view.
void open(PopupBaseView* page);
/// Closes everything else.
void openHome();
void openBrowser();
/// Read-only for alliances other than the player's.
void openMembers(const std::string& allianceId);
void openBoard(const std::string& allianceId);
/// Asks first whether another alliance lets the player see it.
void openBoard(const AllianceInfo& alliance, PopupBaseView* asker, Button* button);
/// The conversation of all members.
void openMail();
/// Fetches what the player has written to all members, so that the conversation opens filled.
void fetchOwnMails();
/// Tells the members in chat what has just been saved.
void publishAnnouncement();

/// Whether the player is a member of this alliance.
bool isOwn(const std::string& allianceId);
std::vector<AllianceInfoMember> applicants();
/// What the player's alliance calls a rank; the usual name when it has no own, or for another alliance.
std::string rankTitle(int rank, bool ofOwnAlliance = true);
/// The picture of a rank; 0 is an applicant.
std::string rankBadge(int rank);
int flagPrice();

/// The title of a page about this alliance.
std::string titleOf(const AllianceInfo& alliance);
/// "12/50".
std::string headCount(const AllianceInfo& alliance);
/// The name of its language; English when it has none.
std::string languageOf(const AllianceInfo& alliance);
/// With its tag, and smaller where it would leave the plate or the row.
void showName(CCLabelZD* label, const AllianceInfo& alliance, float fontSize = 27, float room = 336);
/// With his title, and smaller where the two would meet.
void showLeader(CCLabelZD* title, CCLabelZD* name, const AllianceInfo& alliance);
void showLanguageFlag(Sprite* sprite, const AllianceInfo& alliance);
/// A number on a badge, which hides while there is nothing to count.
void showBadge(Node* badge, TextNode* number, int count);

}

}
