#pragma once

class DseTaskPush;

namespace server {

struct PlayerState;

/// The quests that the player can work on or collect, as the table "task" sets them.
DseTaskPush questsOf(const PlayerState& player);
/// What is new or has changed since then.
DseTaskPush questNews(const DseTaskPush& known, const PlayerState& player);

}
