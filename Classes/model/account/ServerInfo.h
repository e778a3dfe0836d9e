#pragma once

#include "Classes/engine.h"

namespace game {

/// A kingdom in the list of servers.
class ServerInfo : public Object {
public:
};

}
