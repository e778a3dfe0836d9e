#pragma once

#include "Classes/engine.h"

namespace game {

/// An alliance.
class AllianceInfo : public Object {
public:
};

}
