#pragma once

class DseSynUserData;

namespace game {

/// The player's soldiers, traps, wounded, resources and wall as the server counts them, asked for or not.
class SysUserDataReceive {
public:
    static void handleResponse(const DseSynUserData& news, int index);

private:
    /// The one who asked gets the soldiers, and applies them.
    static void handleNomalResponse(const DseSynUserData& news, int index);
    static void handlePushResponse(const DseSynUserData& news, int index);
};

}
