#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// The wounded soldiers of one type.
class TreatInfo : public Object {
public:
    TreatInfo() = default;
    /// Reads the numbers of wounded. If `data` contains "finish", also sets the end time of the current healing to this value.
    explicit TreatInfo(Dictionary* data);

    std::string armyId;
    int dead = 0;    // waiting for healing
    int heal = 0;    // being healed
    int toHeal = 0;  // selected for the next healing
};

}
