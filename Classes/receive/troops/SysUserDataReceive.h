#pragma once

class DseSynUserData;

namespace game {

/// Handles the player's state, such as soldiers and resources, whether requested or pushed.
class SysUserDataReceive {
public:
    static void handleResponse(const DseSynUserData& news, int index);

private:
    /// Handles the answer to a request. Does not store the numbers of soldiers, but passes them to the request's callback.
    static void handleNomalResponse(const DseSynUserData& news, int index);
    static void handlePushResponse(const DseSynUserData& news, int index);
};

}
