#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// A named command that a script sends. Its answer waits in `LuaController::getCMDParams`.
class LuaCommand : public CommandBase {
public:
    LuaCommand(const std::string& name, const engine::Dictionary* params);
    bool handleRecieve(engine::Dictionary* reply) override;

private:
    CCSafeObject<engine::Dictionary> m_given;
};

}
