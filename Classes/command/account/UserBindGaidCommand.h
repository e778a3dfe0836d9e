#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Sends the device's advertising id to the server.
class UserBindGaidCommand : public CommandBase {
public:
    explicit UserBindGaidCommand(const std::string& gaid) : CommandBase("bind.gaid") { putParam("gaid", gaid); }
};

}
