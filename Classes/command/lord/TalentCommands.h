#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

// Named commands for talents. The game sends the requests in net/request/lord.h instead.

namespace game {

/// Saves the levels of all talents above level 0, as a list of the form "id;level|…".
class TalentSaveCommand : public CommandBase {
public:
    explicit TalentSaveCommand(const std::string& levels);
};

/// Returns all spent talent points to the player. This costs gold if `goodsUid` is empty, otherwise the item with this id.
class TalentClearCommand : public CommandBase {
public:
    explicit TalentClearCommand(const std::string& goodsUid);

private:
    void handleAnswer(Dictionary* params) override;
};

}
