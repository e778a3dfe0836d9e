#pragma once

#include <string>

#include "Classes/engine.h"

/// What the social screens share about the network: its addresses, the bound account, and the lists that the shell has stored.
namespace game::socialNetwork {

/// The setting "<name>Page", else that page of the game's own site.
std::string pageAddress(const std::string& name);
/// Empty where no picture service is set.
std::string pictureAddress(const std::string& id);

/// The network's account that the game's account is bound to; empty for none.
std::string boundId();
std::string ownName();
/// Logged in, and bound.
bool isReady();
/// Leaves for the network's log-in screens; "MFBLoginSucess" tells of the return.
void logInAnew();
/// The account that logged in last, bound or not; empty for none.
std::string latestId();
/// Binds the game's account to that one, under the wait indicator; "UserBindOK" follows.
void bindLastLogIn();
/// After "MFBLoginSucess": true when it is the bound account. Without a binding this starts one; any other account is logged out.
bool settleLogIn(const std::string& bound);

// Dictionaries with "id", "name", "picture" and "flag"
Array* playingFriends();
Array* invitableFriends();
/// Dictionaries with "id", "action_type", "created_time", "fromId" and "fromName".
Array* receivedRequests();

}
