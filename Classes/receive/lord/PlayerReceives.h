#pragma once

#include <string>

class DseGetUserInfo;
class DsePlayerModify;
class DsePlayerPush;

namespace engine {
class Dictionary;
}

namespace game {

/// Another player's profile, for whoever asked.
class GetUserInfoReceive {
public:
    static void handleResponse(const DseGetUserInfo& reply, int index);
};

/// What came of the player's own changes: name, portrait, level rewards, talents, running items.
class PlayerModifyReceive {
public:
    static void handleResponse(const DsePlayerModify& reply, int index);
    /// The server has granted the lord this name.
    static void takeName(const std::string& name);
};

/// The server's news of the lord.
class PlayerPushReceive {
public:
    static void handleResponse(const DsePlayerPush& push);
};

/// Applies news of the lord's level, experience, generals and resources; what is missing stays.
class UserDataUpdatePush {
public:
    static void handleResponse(engine::Dictionary* data);
};

}
