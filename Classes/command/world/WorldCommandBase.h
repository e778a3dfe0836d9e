#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// Base class of commands of which several can be pending at once. A command ignores a reply that has another value under `key`, which is
/// usually the tile or march.
class WorldCommandBase : public CommandBase {
public:
    bool handleRecieve(engine::Dictionary* reply) override;

protected:
    WorldCommandBase(const std::string& name, const std::string& key, int subject);
    WorldCommandBase(const std::string& name, const std::string& key, const std::string& subject);
    /// Shows the error text as a hint and calls the failure callback with this command's value for `key`.
    void hintAndFail(engine::Dictionary* params);

private:
    std::string m_key;
};

}
