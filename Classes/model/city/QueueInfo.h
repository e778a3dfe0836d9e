#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/model/city/cityTypes.h"

namespace game {

/// One of the player's queues and the job it runs.
class QueueInfo : public Object {
public:
    QueueInfo() = default;
    /// Creates a queue from `data`, which has the format of the log-in data.
    explicit QueueInfo(Dictionary* data);

    /// Returns the present time on the clock that the job's times refer to, in seconds.
    double getTime() const;
    bool isFree() const { return key.empty(); }
    /// Returns whether the queue represents a march.
    bool isOfMarch() const { return type == TYPE_MARCH || (type >= TYPE_MARCH_COLLECT && type <= TYPE_MARCH_STATION); }

    int qid = 0;
    int type = TYPE_NONE;
    int itemId = 0;
    int bldType = 0;
    bool canHelp = false;
    int endTime = 0;     // when the queue itself expires; 0: never
    int updateTime = 0;  // when the job ends
    int startTime = 0;
    std::string key;  // what the queue works on; "" if it is free, "999" for a placeholder
    std::string uuid;
};

}
