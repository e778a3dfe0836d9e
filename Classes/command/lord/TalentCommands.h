#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Saves the levels of all raised talents: "id;level|…".
class TalentSaveCommand : public CommandBase {
public:
    explicit TalentSaveCommand(const std::string& levels);
};

/// Gives all talent points back, for this item or, without one, for gold.
class TalentClearCommand : public CommandBase {
public:
    explicit TalentClearCommand(const std::string& goodsUid);

private:
    void handleAnswer(Dictionary* params) override;
};

}
