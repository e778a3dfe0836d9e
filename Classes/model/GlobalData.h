#pragma once

#include <cstdint>
#include <string>

#include "Classes/Ext/CCSafeObject.h"

namespace engine {
class Dictionary;
}

namespace game {

/// What the client knows of the player and the server, in one record that every feature reads and writes.
class GlobalData : public engine::Object {
public:
    static GlobalData* shared();
    static void purgeData();

    // The server's clock
    void setWorldTime(int serverTime);
    int getWorldTime() const;
    /// World time and time stamps (0 stays 0) as this device shows them.
    int getLocalTime() const;
    std::int64_t changeTime(std::int64_t stamp) const;

    // The version reply, and what this client reports
    std::string clientVersion;
    std::string updateDownloadUrl, updateZipUrl;
    /// 1 an update is offered, 2 it is required.
    int updateType = 0;
    std::string xmlVersionCode, serverVersion;

    // Flags of the log-in road and the device
    bool isPushReady = false;
    bool isInBackground = false;
    /// A payment event that came while the game was in the background.
    CCSafeObject<engine::Dictionary> storedPush;
    int functionOn3K7 = 0;

private:
    GlobalData() = default;
    int serverTime = 0;
    int localTimeAtSync = 0;
    int timeZoneHours = 0;
};

}
