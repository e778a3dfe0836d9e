#pragma once

#include "Classes/net/Outcome.h"
#include "DceBaseModify.pb.h"

namespace game::request {

/// Returns a request for a city operation, in which the common numbers are set to 0. Most operations expect this. Only the files in this
/// folder use this function.
DceBaseModify cityOperation(int code);
/// Sends a request for a city operation. If the operation costs gold, this is recorded for `hasPaidGold`.
void send(const DceBaseModify& message, const Outcome& outcome = {});

}
