#pragma once

#include <string>

class DseGetUserInfo;
class DsePlayerModify;
class DsePlayerPush;

namespace engine {
class Dictionary;
}

namespace game {

/// Handles the answer with a player's profile.
class GetUserInfoReceive {
public:
    static void handleResponse(const DseGetUserInfo& reply, int index);
};

/// Handles the answers about the player's name, portrait, level rewards, talents and active item effects.
class PlayerModifyReceive {
public:
    static void handleResponse(const DsePlayerModify& reply, int index);
    /// Applies the lord's new name, which the server has granted.
    static void takeName(const std::string& name);
};

/// Handles notifications about the lord's level, experience, office and effects.
class PlayerPushReceive {
public:
    static void handleResponse(const DsePlayerPush& push);
};

/// Applies an update of the lord's level, experience, generals and resources. Missing values stay unchanged.
class UserDataUpdatePush {
public:
    static void handleResponse(engine::Dictionary* data);
};

}
