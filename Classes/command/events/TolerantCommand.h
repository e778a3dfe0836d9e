#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// A command whose answer counts as an empty one when it has no "params".
class TolerantCommand : public CommandBase {
public:
    using CommandBase::CommandBase;
    bool handleRecieve(engine::Dictionary* reply) override;
};

}
