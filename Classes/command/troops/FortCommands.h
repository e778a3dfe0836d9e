#pragma once

#include "Classes/command/troops/ArmyCommands.h"

// Named commands about traps. The game sends the requests in net/request/troops.h instead.

namespace game {

/// Builds traps in a queue.
class FortStartCommand : public ArmyCommand {
public:
    FortStartCommand(const std::string& kind, int count) : ArmyCommand("fort.build", kind, count) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Builds traps at once, for gold.
class FortStartUseGoldCommand : public ArmyCommand {
public:
    FortStartUseGoldCommand(const std::string& kind, int count, bool isMax) : ArmyCommand("fort.cd", kind, count, isMax) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Collects built traps.
class FortEndCommand : public ArmyCommand {
public:
    explicit FortEndCommand(const std::string& kind) : ArmyCommand("fort.build.done") { putParam("id", kind); }

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Cancels the building of traps.
class FortCancelCommand : public ArmyCommand {
public:
    FortCancelCommand() : ArmyCommand("fort.cancel") {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Dismantles traps.
class FortDismissCommand : public ArmyCommand {
public:
    FortDismissCommand(const std::string& kind, int count) : ArmyCommand("fort.destory", kind, count) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

}
