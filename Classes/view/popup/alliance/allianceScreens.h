#pragma once

#include <string>

#include "Classes/view/popup/PopupBaseView.h"

// What several of the alliance's screens do alike.

namespace game {

class AllianceInfo;

namespace allianceScreens {

/// As a full-screen view.
void open(PopupBaseView* page);
/// Closes everything else.
void openHome();
/// Read-only for alliances other than the player's.
void openMembers(const std::string& allianceId);
void openBoard(const std::string& allianceId);
/// The conversation of all members.
void openMail();
/// Fetches what the player has written to all members, so that the conversation opens filled.
void fetchOwnMails();
/// Tells the members in chat what has just been saved.
void publishAnnouncement();

/// The title of a page about this alliance.
std::string titleOf(const AllianceInfo& alliance);
/// "12/50".
std::string headCount(const AllianceInfo& alliance);
/// The name of its language; English when it has none.
std::string languageOf(const AllianceInfo& alliance);
void showLanguageFlag(Sprite* sprite, const AllianceInfo& alliance);
/// A number on a badge, which hides while there is nothing to count.
void showBadge(Node* badge, TextNode* number, int count);

/// For the view table: the player's alliance or, while he has none, a made-up one.
AllianceInfo* sample();

}

}
