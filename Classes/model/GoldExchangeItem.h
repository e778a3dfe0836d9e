#pragma once

#include "Classes/engine.h"

namespace game {

/// A pack of gold that can be bought.
class GoldExchangeItem : public Object {
public:
};

}
