#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Tells the server which step of the first way through the game the player has reached.
class GuideRecordCommand : public CommandBase {
public:
    explicit GuideRecordCommand(const std::string& step) : CommandBase("stat.tt") { putParam("id", step); }
};

}
