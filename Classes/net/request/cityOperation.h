#pragma once

#include "Classes/net/Outcome.h"
#include "DceBaseModify.pb.h"

namespace game::request {

/// Returns the message for a city operation with all numbers of the job set to 0, as most operations expect them. For the files of this
/// folder only.
DceBaseModify cityOperation(int code);
/// Sends a city operation. Operations that cost gold are recorded for `hasPaidGold`.
void send(const DceBaseModify& message, const Outcome& outcome = {});

}
