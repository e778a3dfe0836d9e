#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Reports which step of the tutorial the player has reached.
class GuideRecordCommand : public CommandBase {
public:
    explicit GuideRecordCommand(const std::string& step) : CommandBase("stat.tt") { putParam("id", step); }
};

}
