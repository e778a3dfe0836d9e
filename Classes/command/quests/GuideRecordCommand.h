#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Reports a step that the player has reached, such as a step of the tutorial.
class GuideRecordCommand : public CommandBase {
public:
    explicit GuideRecordCommand(const std::string& step) : CommandBase("stat.tt") { putParam("id", step); }
};

}
