#pragma once

namespace engine {
class Dictionary;
}

namespace game {

/// Sent when an event has begun.
class ActivityPush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when the current score event has changed.
class ActivityScorePush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when the monsters' siege begins, a new wave arrives, or the siege ends.
class MonsterAttackPush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when the fight between kingdoms is over for the player. Reconnects to the player's own kingdom.
class PushLeaveCrossServiceActivity {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when the times of an event on the world map have changed.
class WorldActivityPush {
public:
    static void handleResponse(engine::Dictionary* push);
};

}
