#include "Classes/model/InitSteps.h"

#include "Classes/Ext/CCCommonUtils.h"

namespace game {

namespace {
std::multimap<std::pair<int, EnterInitStep::Order>, EnterInitStep::Apply>& entered() {
    static std::multimap<std::pair<int, EnterInitStep::Order>, EnterInitStep::Apply> steps;
    return steps;
}
}

EnterInitStep::EnterInitStep(int step, Apply apply, Order order) { entered().emplace(std::pair(step, order), apply); }

void CCCommonUtils::initOperation(int step, Dictionary* state) {
    const auto end = entered().upper_bound({step, EnterInitStep::Feature});
    for (auto it = entered().lower_bound({step, EnterInitStep::Model}); it != end; ++it) it->second(state);
}

}
