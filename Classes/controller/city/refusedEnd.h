#pragma once

#include <string>

#include "Classes/net/Outcome.h"

namespace game {

/// For the request that reports the end of this queue's job. The queue is freed as it leaves, so after a refusal only the
/// server knows how things stand, and is asked. That happens once a job: a state that brings the job back ends it again.
Outcome askForStateIfRefused(const std::string& queueUuid);

}
