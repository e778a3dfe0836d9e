#pragma once

#include "Classes/engine.h"

namespace game {

/// Wounded soldiers of one kind.
class TreatInfo : public Object {
public:
};

}
