#pragma once

#include "Classes/app/shell/CCDevice.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Hands over what the shell has noted about notices that the player got and tapped; the shell forgets it once it has arrived.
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
