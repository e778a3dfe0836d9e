#pragma once

#include <string>

namespace engine {
class Callback;
}

/// The player's own lord, and other players' profiles.
namespace game::request {

/// `gold` 0: a rename item is held; else its price.
void rename(const std::string& name, int gold, engine::Callback* callback = nullptr);
/// The callback gets a dictionary; "exist" is in it when the name is taken.
void checkName(const std::string& name, engine::Callback* callback);

/// Portraits by their place in the portrait list.
void changePortraitWithItem(int portrait, engine::Callback* callback = nullptr);
void changePortraitForGold(int portrait, int gold);
void changeToOwnedPortrait(int portrait);

/// `collectedLevel`: up to which the rewards are collected already.
void collectLevelReward(int collectedLevel);

void saveTalent(const std::string& generalUuid, int talentId, int level, engine::Callback* callback = nullptr);
void resetTalentsWithItem(const std::string& generalUuid, int treeId);
void resetTalentsForGold(const std::string& generalUuid, int treeId, int gold);

/// The item effects that run now.
void activeStatuses(engine::Callback* callback = nullptr);
void switchNotice(int kind, bool on);

/// Another player by user id. The callback gets a dictionary; "errorCode" is in it when there is no such player.
void profile(const std::string& userId, engine::Callback* callback);

}
