#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Command that accepts an answer without "params", as if they were empty.
class TolerantCommand : public CommandBase {
public:
    using CommandBase::CommandBase;
    bool handleRecieve(engine::Dictionary* reply) override;
};

}
