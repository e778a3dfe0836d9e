#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/ErrorDialogCommand.h"

// Named commands about soldiers. The game sends the requests in net/request/troops.h instead.

namespace game {

/// Base class of the commands about soldiers, traps and wounded.
class ArmyCommand : public ErrorDialogCommand {
protected:
    explicit ArmyCommand(const std::string& name) : ErrorDialogCommand(name) {}
    /// Creates a command about `count` units of a type. `isMax` tells the server that `count` is the largest possible number.
    ArmyCommand(const std::string& name, const std::string& kind, int count, bool isMax = false);
    std::string kindId() const;
    int count() const;
    static void takeQueue(Dictionary* params);
};

/// Trains soldiers in a queue.
class TrainSoldierCommand : public ArmyCommand {
public:
    TrainSoldierCommand(const std::string& kind, int count) : ArmyCommand("army.add", kind, count) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Trains soldiers at once, for gold.
class TrainSoldierWithCommand : public ArmyCommand {
public:
    TrainSoldierWithCommand(const std::string& kind, int count, bool isMax) : ArmyCommand("army.cd", kind, count, isMax) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Collects trained soldiers.
class TrainSoldiertimeCommand : public ArmyCommand {
public:
    explicit TrainSoldiertimeCommand(const std::string& kind) : ArmyCommand("army.complete") { putParam("id", kind); }

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Cancels a training.
class ArmyCancelCommand : public ArmyCommand {
public:
    ArmyCancelCommand() : ArmyCommand("army.cancel") {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Dismisses units. `name` selects them: soldiers ("army.fire"), traps ("fort.destory") or wounded ("hospital.fire").
class fireandcomman : public ArmyCommand {
public:
    fireandcomman(const std::string& name, const std::string& kind, int count) : ArmyCommand(name, kind, count) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Fights a test battle, which costs energy.
class BattleReportCommand : public ArmyCommand {
public:
    BattleReportCommand(int battleId, int energy);

protected:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;

private:
    int m_energy;
};

}
