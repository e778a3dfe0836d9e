#pragma once

class DseSynUserData;

namespace game {

/// Applies the server's state of the player's soldiers, traps, wounded, resources and wall, whether requested or pushed.
class SysUserDataReceive {
public:
    static void handleResponse(const DseSynUserData& news, int index);

private:
    /// Handles the answer to a request. The request's callback receives the soldiers and stores them in the model.
    static void handleNomalResponse(const DseSynUserData& news, int index);
    static void handlePushResponse(const DseSynUserData& news, int index);
};

}
