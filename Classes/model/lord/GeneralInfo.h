#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// The lord or another general.
class GeneralInfo : public Object {
public:
    GeneralInfo() = default;
    explicit GeneralInfo(Dictionary* data);
    /// Takes every present value.
    void updateGeneralData(Dictionary* data);
    /// Points spent in a tree of skills; nobody can spend any yet.
    int getUsePoint(const std::string& /*tree*/) const { return 0; }

    std::string uuid, generalId;
    int level = 0, att = 0, defence = 0, hp = 0, maxForces = 0, exp = 0, maxExp = 0;
    int pos = 0, status = 0, color = 0, num = 0, rank = 0;
};

}
