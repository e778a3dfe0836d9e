#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/model/city/cityTypes.h"

namespace game {

/// One of the player's queues and the job it runs.
class QueueInfo : public Object {
public:
    QueueInfo() = default;
    /// In the form of the log-in data.
    explicit QueueInfo(Dictionary* data);

    /// The clock that the job counts against, in seconds.
    double getTime() const;
    bool isFree() const { return key.empty(); }
    /// Marches show as queues, too.
    bool isOfMarch() const { return type == TYPE_MARCH || (type >= TYPE_MARCH_COLLECT && type <= TYPE_MARCH_STATION); }

    int qid = 0;
    int type = TYPE_NONE;
    int itemId = 0;
    int bldType = 0;
    bool canHelp = false;
    int endTime = 0;     // how long the queue itself can be used; 0 for ever
    int updateTime = 0;  // when the job ends
    int startTime = 0;
    std::string key;  // what the queue is busy with; "" when free, "999" for a placeholder
    std::string uuid;
};

}
