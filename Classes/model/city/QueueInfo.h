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

    /// Returns the current time in seconds, for comparison with the job's times.
    double getTime() const;
    bool isFree() const { return key.empty(); }
    /// Returns whether the queue represents a march.
    bool isOfMarch() const { return type == QUEUE_MARCH || (type >= QUEUE_MARCH_COLLECT && type <= QUEUE_MARCH_STATION); }

    int qid = 0;
    int type = QUEUE_NONE;
    int itemId = 0;
    int bldType = 0;
    bool canHelp = false;
    int endTime = 0;     // when the hire of the queue ends; 0 for a permanent queue
    int updateTime = 0;  // when the job ends
    int startTime = 0;
    std::string key;  // id of what the queue works on; "" if the queue is free, "999" if it must be ignored
    std::string uuid;
};

}
