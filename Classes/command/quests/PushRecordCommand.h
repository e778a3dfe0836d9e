#pragma once

#include "Classes/app/shell/CCDevice.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Reports which push notifications the player received and tapped. The shell keeps this record until the server has accepted it.
class PushRecordCommand : public CommandBase {
public:
    PushRecordCommand(const std::string& shown, const std::string& tapped) : CommandBase("push.record") {
        putParam("pushRecordData", shown);
        putParam("pushClickData", tapped);
    }

protected:
    void handleAnswer(engine::Dictionary*) override { CCDevice::clearPushCache(); }
};

}
