#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Tells the server which push notifications to send to the device.
class PushSettingCommand : public CommandBase {
public:
    PushSettingCommand() : CommandBase("parse.push.set") {}
};

}
