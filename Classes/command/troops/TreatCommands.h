#pragma once

#include "Classes/command/troops/ArmyCommands.h"

// Named commands about healing. The game sends the requests in net/request/troops.h instead.

namespace game {

/// Heals the selected wounded in a queue.
class TreatStartCommand : public ArmyCommand {
public:
    TreatStartCommand() : ArmyCommand("hospital.cure") {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Heals the selected wounded at once, for gold.
class TreatStartUseGoldCommand : public ArmyCommand {
public:
    TreatStartUseGoldCommand() : ArmyCommand("hospital.cd") {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Collects the healed soldiers.
class TreatEndCommand : public ArmyCommand {
public:
    TreatEndCommand() : ArmyCommand("hospital.cure.done") {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Cancels the healing.
class TreatCancelCommand : public ArmyCommand {
public:
    TreatCancelCommand() : ArmyCommand("hospital.cancel") {}

protected:
    void handleAnswer(Dictionary* params) override;
};

}
