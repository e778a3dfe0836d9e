#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// A command about one tile or march. Several may be under way, so each takes only the answer that names its subject.
class WorldCommandBase : public CommandBase {
public:
    bool handleRecieve(engine::Dictionary* reply) override;

protected:
    WorldCommandBase(const std::string& name, const std::string& key, int subject);
    WorldCommandBase(const std::string& name, const std::string& key, const std::string& subject);
    /// Floats the error's text, and gives the fail callback the subject.
    void hintAndFail(engine::Dictionary* params);

private:
    std::string m_key;
};

}
