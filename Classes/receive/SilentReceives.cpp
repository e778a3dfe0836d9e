#include "Classes/net/DataManager.h"
#include "DseLoad.pb.h"

// Replies that need no work, so that nobody misses a handler.

namespace game {

static EnterReply<DseLoad> s_load([](const DseLoad&) {});

}
