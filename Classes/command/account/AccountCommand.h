#pragma once

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Base class of commands that show the reason for a refusal in a dialog. Unlike `ErrorDialogCommand`, it does not run the callback that
/// was set with `setFailCallback`.
class AccountCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

protected:
    void handleError(Dictionary* params) override;
};

}
