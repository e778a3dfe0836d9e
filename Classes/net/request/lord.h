#pragma once

#include <string>

#include "Classes/net/Outcome.h"
#include "Classes/net/request/city.h"

/// The player's own lord with his research, and other players' profiles.
namespace game::request {

/// `gold` 0: a rename item is held; else its price.
void rename(const std::string& name, int gold, const Outcome& outcome = {});
/// The answer is a dictionary; "exist" is in it when the name is taken.
void checkName(const std::string& name, const Outcome& outcome);

/// Portraits by their place in the portrait list.
void changePortraitWithItem(int portrait, const Outcome& outcome = {});
void changePortraitForGold(int portrait, int gold, const Outcome& outcome = {});
void changeToOwnedPortrait(int portrait, const Outcome& outcome = {});

/// `collectedLevel`: up to which the rewards are collected already.
void collectLevelReward(int collectedLevel, const Outcome& outcome = {});

void saveTalent(const std::string& generalUuid, int talentId, int level, const Outcome& outcome = {});
void resetTalentsWithItem(const std::string& generalUuid, int treeId, const Outcome& outcome = {});
void resetTalentsForGold(const std::string& generalUuid, int treeId, int gold, const Outcome& outcome = {});

/// The item effects that run now.
void activeStatuses(const Outcome& outcome = {});
void switchNotice(int kind, bool on, const Outcome& outcome = {});

/// Another player by user id. The answer is a dictionary; "errorCode" is in it when there is no such player.
void profile(const std::string& userId, const Outcome& outcome);

/// Levels and running ends of all research.
void researchStates(const Outcome& outcome = {});
void startResearch(int researchId, int gold, Finish finish, const Outcome& outcome = {});
/// A research has run its time.
void reportResearched(int researchId, int queueId, const Outcome& outcome = {});

}
