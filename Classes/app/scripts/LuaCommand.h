#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Request that a script sends. It consists of a name and parameters. The script gets the reply from `LuaController::getCMDParams`.
class LuaCommand : public CommandBase {
public:
    LuaCommand(const std::string& name, const engine::Dictionary* params);
    bool handleRecieve(engine::Dictionary* reply) override;

private:
    CCSafeObject<engine::Dictionary> m_given;
};

}
