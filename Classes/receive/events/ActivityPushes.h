#pragma once

namespace engine {
class Dictionary;
}

namespace game {

/// An event of some type has begun.
class ActivityPush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// News of the score event that runs now.
class ActivityScorePush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// The monsters' siege begins, brings a wave, or ends.
class MonsterAttackPush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// The fight between kingdoms sends the player home.
class PushLeaveCrossServiceActivity {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// New times for an event of the world map.
class WorldActivityPush {
public:
    static void handleResponse(engine::Dictionary* push);
};

}
