#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Wounded soldiers of one kind.
class TreatInfo : public Object {
public:
    TreatInfo() = default;
    /// An end under "finish" becomes that of the running healing.
    explicit TreatInfo(Dictionary* data);

    std::string armyId;
    int dead = 0;    // waiting
    int heal = 0;    // being healed
    int toHeal = 0;  // chosen for the next healing
};

}
