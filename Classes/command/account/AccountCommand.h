#pragma once

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Base of the account's named commands. For a refusal, they show the player the reason. The callbacks set on the command are then not
/// called, but its Outcome fails.
class AccountCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

protected:
    void handleError(Dictionary* params) override;
};

}
