#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Tells the server an advertising id that the shell learned late.
class UserBindGaidCommand : public CommandBase {
public:
    explicit UserBindGaidCommand(const std::string& gaid) : CommandBase("bind.gaid") { putParam("gaid", gaid); }
};

}
