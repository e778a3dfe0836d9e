/*
 * Turns an effect's stored start and end time into display values: with start 1000, end 4600 and
 * now 3700, 900 seconds remain and the share is 0.25.
 */
#include "Classes/view/popup/store/effects/StatusTime.h"

#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"

namespace game {

StatusTime StatusTime::of(int kindKey) {
    const auto& times = items()->statusTimes;
    const auto time = times.find(kindKey);
    if (time == times.end()) return {};
    const int end = time->second->intForKey("endTime");
    // At least 1, because the share is divided by it.
    const int total = std::max(1, end - time->second->intForKey("startTime"));
    const int remaining = std::max(0, static_cast<int>(end - world()->getTime()));
    return {remaining, end, std::min(1.0f, static_cast<float>(remaining) / static_cast<float>(total))};
}

}
