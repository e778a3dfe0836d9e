#pragma once

#include <string>

#include "Classes/net/Outcome.h"

namespace game {

/// Returns the outcome for the request that reports the end of this queue's job. The client frees the queue before the answer arrives. If
/// the server refuses, the client therefore requests the whole state; only once per job, because that state may contain the job, which
/// then ends again.
Outcome askForStateIfRefused(const std::string& queueUuid);

}
