#pragma once

#include <string>

#include "Classes/engine.h"

/// Functions for the screens of the social network: web addresses, the connected account, and the lists of friends and requests.
namespace game::socialNetwork {

/// Returns the address of a community page: the setting "<name>Page" or, if that is missing, the page of this name on the game's own site.
std::string pageAddress(const std::string& name);
/// Returns the address of an account's portrait, or "" if no image service is configured.
std::string pictureAddress(const std::string& id);

/// Id of the network's account that is connected to the game's account; "" if there is none.
std::string boundId();
std::string ownName();
/// Whether the player is logged in to the network and the accounts are connected.
bool isReady();
/// Logs out, then opens the network's log-in screen. "MFBLoginSucess" is posted when the player has logged in.
void logInAnew();
/// Id of the account that logged in last, connected or not; "" if there is none.
std::string latestId();
/// Connects the game's account with the network account that logged in last. Blocks input until the answer arrives. Posts
/// "UserBindOK" if the server connects them.
void bindLastLogIn();
/// Must be called after "MFBLoginSucess". Returns whether the player has logged in to the connected account. If no account is connected,
/// starts to connect the new one; if another account is connected, logs the new one out.
bool settleLogIn(const std::string& bound);

// Lists of friends: dictionaries with "id", "name", "picture" (an address) and "flag" (true if the friend plays the game)
Array* playingFriends();
Array* invitableFriends();
/// Returns dictionaries with "id", "action_type", "created_time", "fromId" and "fromName".
Array* receivedRequests();

}
