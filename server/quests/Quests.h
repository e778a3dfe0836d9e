#pragma once

class DseTaskPush;

namespace server {

struct PlayerState;
class Row;

/// Returns the player's progress towards the goal of a quest or an achievement.
int progress(const PlayerState& player, const Row& quest);
/// Returns the quests of the table "task" that the player can work on, or whose reward he can collect.
DseTaskPush questsOf(const PlayerState& player);
/// Returns the quests that are new or have changed since `known`.
DseTaskPush questNews(const DseTaskPush& known, const PlayerState& player);

}
