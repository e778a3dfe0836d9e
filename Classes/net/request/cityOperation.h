#pragma once

#include "Classes/net/Outcome.h"
#include "DceBaseModify.pb.h"

namespace game::request {

/// A city operation in the form that most of them share: every number of the job is present, 0 unless it says something.
/// For the files of this folder only.
DceBaseModify cityOperation(int code);
/// What costs gold is remembered for `hasPaidGold`.
void send(const DceBaseModify& message, const Outcome& outcome = {});

}
