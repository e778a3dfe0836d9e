#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Sends the server an advertising id that the shell received only after the log-in.
class UserBindGaidCommand : public CommandBase {
public:
    explicit UserBindGaidCommand(const std::string& gaid) : CommandBase("bind.gaid") { putParam("gaid", gaid); }
};

}
