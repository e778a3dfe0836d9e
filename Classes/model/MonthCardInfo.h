#pragma once

#include "Classes/engine.h"

namespace game {

/// A card that pays out daily for a month.
class MonthCardInfo : public Object {
public:
};

}
