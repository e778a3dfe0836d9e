#pragma once

class DseSynUserData;

namespace game {

/// Handles the server's state of the player's soldiers, wounded and resources, whether requested or pushed. A push can also contain the
/// traps and the state of the wall.
class SysUserDataReceive {
public:
    static void handleResponse(const DseSynUserData& news, int index);

private:
    /// Handles the answer to a request. Does not store the numbers of soldiers, but passes them to the request's callback.
    static void handleNomalResponse(const DseSynUserData& news, int index);
    static void handlePushResponse(const DseSynUserData& news, int index);
};

}
