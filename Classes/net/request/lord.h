#pragma once

#include <string>

#include "Classes/net/Outcome.h"
#include "Classes/net/request/city.h"

/// Requests about the player's lord and research, and for other players' profiles.
namespace game::request {

/// `gold` is the price, or 0 if the player has a rename item.
void rename(const std::string& name, int gold, const Outcome& outcome = {});
/// The reply is a dictionary, which contains "exist" if the name is taken.
void checkName(const std::string& name, const Outcome& outcome);

/// `portrait` is an index in the list of portraits.
void changePortraitWithItem(int portrait, const Outcome& outcome = {});
void changePortraitForGold(int portrait, int gold, const Outcome& outcome = {});
void changeToOwnedPortrait(int portrait, const Outcome& outcome = {});

/// `collectedLevel` is the highest level whose reward has already been collected.
void collectLevelReward(int collectedLevel, const Outcome& outcome = {});

void saveTalent(const std::string& generalUuid, int talentId, int level, const Outcome& outcome = {});
void resetTalentsWithItem(const std::string& generalUuid, int treeId, const Outcome& outcome = {});
void resetTalentsForGold(const std::string& generalUuid, int treeId, int gold, const Outcome& outcome = {});

/// Requests the active item effects.
void activeStatuses(const Outcome& outcome = {});
void switchNotice(int kind, bool on, const Outcome& outcome = {});

/// Requests another player's profile. The reply is a dictionary, which contains "errorCode" if there is no such player.
void profile(const std::string& userId, const Outcome& outcome);

/// Requests the levels of all research, and the end times of research in progress.
void researchStates(const Outcome& outcome = {});
void startResearch(int researchId, int gold, Finish finish, const Outcome& outcome = {});
/// Reports that the time of a research is over.
void reportResearched(int researchId, int queueId, const Outcome& outcome = {});

}
