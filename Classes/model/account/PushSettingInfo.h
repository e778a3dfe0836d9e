#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"

namespace game {

/// The values of `PushSettingInfo::type` for notifications that the device itself creates.
enum DeviceNotices { NoticesOfJobs = 1, NoticesOfFullFields = 7, NoticesOfCargo = 9 };

/// The player's setting for one kind of push notification: whether it is on, and whether it has a sound.
class PushSettingInfo : public Object {
public:
    static PushSettingInfo* create() {
        auto* info = new PushSettingInfo;
        info->autorelease();
        return info;
    }
    void parse(Dictionary* data) {
        type = data->intForKey("type");
        status = data->intForKey("status");
        sound = defaults()->getIntegerForKey(soundKey(), data->intForKey("audio"));
    }
    /// Stores the setting on the device only.
    void setSound(int on) {
        sound = on;
        defaults()->setIntegerForKey(soundKey(), on);
        defaults()->flush();
    }
    int status = 0, type = 0, sound = 0;

private:
    std::string soundKey() const { return "notice_sound_" + std::to_string(type); }
};

}
