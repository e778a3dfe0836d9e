#pragma once

class DseTaskPush;

namespace server {

struct PlayerState;
class Row;

/// How far the player has come with the goal of a quest or an achievement.
int progress(const PlayerState& player, const Row& quest);
/// The quests that the player can work on or collect, as the table "task" sets them.
DseTaskPush questsOf(const PlayerState& player);
/// What is new or has changed since then.
DseTaskPush questNews(const DseTaskPush& known, const PlayerState& player);

}
