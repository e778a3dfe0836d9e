#pragma once

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Reports an action of the player for the server's statistics.
class DataRecordCommand : public CommandBase {
public:
    explicit DataRecordCommand(int type, Array* param = nullptr, Array* data = nullptr) : CommandBase("stat.log") {
        putParam("type", type);
        if (param && param->count()) putParam("param", param);
        if (data && data->count()) putParam("data", data);
    }
};

}
