#pragma once

#include <string>
#include <vector>

#include "Classes/view/popup/PopupBaseView.h"

// Functions that several of the alliance's screens share.

namespace game {

class AllianceInfo;
class AllianceInfoMember;
class CCLabelZD;

namespace allianceScreens {

/// Opens the page as a full-screen view.
void open(PopupBaseView* page);
/// Closes all other views, then opens the main page of the player's alliance, if there is one.
void openHome();
void openBrowser();
void openMembers(const std::string& allianceId);
void openBoard(const std::string& allianceId);
/// Opens the alliance's message board if the player may post there. `asker` is the open view, which must still be on top when the server
/// answers; `button` is blocked until then.
void openBoard(const AllianceInfo& alliance, PopupBaseView* asker, Button* button);
/// Opens the conversation with the player's own mails to all members.
void openMail();
/// Loads the missing texts of the player's own mails to all members.
void fetchOwnMails();
/// Posts the saved announcement in the alliance's chat, and updates it in the log. Unused in the game.
void publishAnnouncement();

bool isOwn(const std::string& allianceId);
std::vector<AllianceInfoMember> applicants();
/// Returns the title that the player's alliance has given to the rank. Without one, or for another alliance, returns
/// the default title.
std::string rankTitle(int rank, bool ofOwnAlliance = true);
/// Returns the file name of the rank's icon. Members have the ranks 1 to 5; rank 0 stands for an applicant.
std::string rankBadge(int rank);
int flagPrice();

/// Returns the title for a page about this alliance.
std::string titleOf(const AllianceInfo& alliance);
/// Returns the current and the maximum number of members, such as "12/50".
std::string headCount(const AllianceInfo& alliance);
/// Returns the name of the alliance's language. The default is English.
std::string languageOf(const AllianceInfo& alliance);
/// Shows the alliance's name and tag. The text shrinks if it is wider than `room`.
void showName(CCLabelZD* label, const AllianceInfo& alliance, float fontSize = 27, float room = 336);
/// Shows the leader's title and name. The name shrinks if the two would overlap.
void showLeader(CCLabelZD* title, CCLabelZD* name, const AllianceInfo& alliance);
void showLanguageFlag(Sprite* sprite, const AllianceInfo& alliance);
/// Shows the count on the badge, or hides the badge if the count is 0.
void showBadge(Node* badge, TextNode* number, int count);

}

}
