#pragma once

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Base class of the account's named commands. If the server refuses one, the player sees the reason and the failure handler of its
/// `Outcome` runs. Callbacks that were set on the command itself do not run.
class AccountCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

protected:
    void handleError(Dictionary* params) override;
};

}
