#pragma once

#include "Classes/engine.h"

namespace game {

/// The lord or another general.
class GeneralInfo : public Object {
public:
};

}
