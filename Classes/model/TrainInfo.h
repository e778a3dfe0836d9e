#pragma once

#include "Classes/engine.h"

namespace game {

/// A way to train a general.
class TrainInfo : public Object {
public:
};

}
