#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Tells the server which notices the device is to get. All that its answer says is whether that worked.
class PushSettingCommand : public CommandBase {
public:
    PushSettingCommand() : CommandBase("parse.push.set") {}
};

}
