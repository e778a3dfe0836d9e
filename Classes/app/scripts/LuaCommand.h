#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Named command that a script sends. `LuaController::getCMDParams` returns its answer.
class LuaCommand : public CommandBase {
public:
    LuaCommand(const std::string& name, const engine::Dictionary* params);
    bool handleRecieve(engine::Dictionary* reply) override;

private:
    CCSafeObject<engine::Dictionary> m_given;
};

}
