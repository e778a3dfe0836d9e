#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Base class of commands that show the reason for a refusal in a dialog, and then fail.
class ErrorDialogCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

protected:
    void handleError(engine::Dictionary* params) override;
};

}
