/*
 * Keeps the registered functions sorted by step, then by order, and runs those of one step on
 * request.
 */
#include "Classes/model/InitSteps.h"

#include "Classes/Ext/CCCommonUtils.h"

namespace game {

namespace {
// A local static is created on first use, so entries registered during static initialisation
// always find the map ready.
std::multimap<std::pair<int, InitStepEntry::Order>, InitStepEntry::Apply>& entered() {
    static std::multimap<std::pair<int, InitStepEntry::Order>, InitStepEntry::Apply> steps;
    return steps;
}
}

InitStepEntry::InitStepEntry(int step, Apply apply, Order order) { entered().emplace(std::pair(step, order), apply); }

void CCCommonUtils::initOperation(int step, Dictionary* state) {
    const auto end = entered().upper_bound({step, InitStepEntry::Feature});
    for (auto it = entered().lower_bound({step, InitStepEntry::Model}); it != end; ++it) it->second(state);
}

}
