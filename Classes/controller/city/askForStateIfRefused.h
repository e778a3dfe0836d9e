#pragma once

#include <string>

#include "Classes/net/Outcome.h"

namespace game {

/// Returns the outcome for the request that reports the end of this queue's job. The client has already freed the queue, so if the server
/// refuses, the outcome requests the player's whole state to correct the client. This happens only once per job: the state may contain the
/// same job again, whose end may be refused again.
Outcome askForStateIfRefused(const std::string& queueUuid);

}
