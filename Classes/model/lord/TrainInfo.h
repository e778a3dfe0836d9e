#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A place where a general can train. The game reads these places at log-in, but does not use them.
class TrainInfo : public Object {
public:
    explicit TrainInfo(Dictionary* row);
    /// Reads from the server's data which general trains here, until when, and whether the place is open.
    void updateTrainInfo(Dictionary* data);

    std::string id, genUid, name, icon;
    double finishTime = -1, endTime = -1;
    int cost = 0, rateExp = 0, totalTime = 0, spending = 0, suddenly = 0, entryTime = 0;
    bool isOpen = false;
};

}
