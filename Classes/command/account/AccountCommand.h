#pragma once

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Base of the account's named commands: a refusal is told in a dialog, and the callbacks hear nothing of it.
class AccountCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

protected:
    void handleError(Dictionary* params) override;
};

}
