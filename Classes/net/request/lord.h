#pragma once

#include <string>

#include "Classes/net/Outcome.h"
#include "Classes/net/request/city.h"

/// Requests about the player's lord, research, and the profiles of other players.
namespace game::request {

/// Changes the lord's name. `gold` is the price, or 0 if the player pays with a rename item.
void rename(const std::string& name, int gold, const Outcome& outcome = {});
/// Requests whether the lord can have this name. The reply is a dictionary. It contains the key "exist" if not.
void checkName(const std::string& name, const Outcome& outcome);

/// These three functions change the lord's portrait: the first one uses an item, the second one costs gold, and the third one is for
/// portraits that the player already owns. `portrait` is an index in the list of portraits.
void changePortraitWithItem(int portrait, const Outcome& outcome = {});
void changePortraitForGold(int portrait, int gold, const Outcome& outcome = {});
void changeToOwnedPortrait(int portrait, const Outcome& outcome = {});

/// Collects the reward for the next level of the lord. `collectedLevel` is the highest level whose reward was already collected.
void collectLevelReward(int collectedLevel, const Outcome& outcome = {});

void saveTalent(const std::string& generalUuid, int talentId, int level, const Outcome& outcome = {});
void resetTalentsWithItem(const std::string& generalUuid, int treeId, const Outcome& outcome = {});
void resetTalentsForGold(const std::string& generalUuid, int treeId, int gold, const Outcome& outcome = {});

/// Requests which effects of used items are active and, after a log-in, the rest of the player's state, such as the bag.
void activeStatuses(const Outcome& outcome = {});
void switchNotice(int kind, bool on, const Outcome& outcome = {});

/// Requests a player's profile. The reply is a dictionary. It contains the key "errorCode" if the player does not exist.
void profile(const std::string& userId, const Outcome& outcome);

/// Requests the levels of all research, and when the research in progress will end.
void researchStates(const Outcome& outcome = {});
void startResearch(int researchId, int gold, Finish finish, const Outcome& outcome = {});
/// Reports that the time of a research is over.
void reportResearched(int researchId, int queueId, const Outcome& outcome = {});

}
