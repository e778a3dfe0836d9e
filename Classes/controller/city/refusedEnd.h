#pragma once

#include <string>

namespace engine {
class Callback;
}

namespace game {

/// For the request that reports the end of this queue's job. The queue is freed as it leaves, so after a refusal only the
/// server knows how things stand, and is asked. That happens once a job: a state that brings the job back ends it again.
engine::Callback* askForStateIfRefused(const std::string& queueUuid);

}
