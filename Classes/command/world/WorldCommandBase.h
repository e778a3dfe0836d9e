#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// Base class of the commands about one tile or march. Several can be pending at once, so a command ignores a reply that names a different
/// tile or march.
class WorldCommandBase : public CommandBase {
public:
    bool handleRecieve(engine::Dictionary* reply) override;

protected:
    WorldCommandBase(const std::string& name, const std::string& key, int subject);
    WorldCommandBase(const std::string& name, const std::string& key, const std::string& subject);
    /// Shows the error text as a hint and calls the fail callback with the tile or march of this command.
    void hintAndFail(engine::Dictionary* params);

private:
    std::string m_key;
};

}
