#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"

namespace game {

/// Whether the player wants to be told of one kind of event, and with which sound.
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
    /// Also for the next start: the server is never told of it.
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
