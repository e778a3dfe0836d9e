#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Tells the server which push notifications to send to the device. Unused in the game.
class PushSettingCommand : public CommandBase {
public:
    PushSettingCommand() : CommandBase("parse.push.set") {}
};

}
