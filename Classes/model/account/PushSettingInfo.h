#pragma once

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
        sound = data->intForKey("audio");
    }
    int status = 0, type = 0, sound = 0;
};

}
