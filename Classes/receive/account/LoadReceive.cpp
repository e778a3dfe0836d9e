/*
 * Registers an empty handler for DseLoad, so this reply changes no state.
 */
#include "Classes/receive/account/LoadReceive.h"

#include "Classes/net/DataManager.h"
#include "DseLoad.pb.h"

namespace game {

static ReplyEntry<DseLoad> s_entry(&LoadReceive::handleResponse);

void LoadReceive::handleResponse(const DseLoad&, int) {}

}
