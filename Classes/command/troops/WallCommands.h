#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

// Named commands for the defence of the city wall. Unused in the game, which repairs the wall with `request::restoreDefence`.

namespace game {

/// Saves the defenders of the wall; `defenders` lists their ids in the form "id:0|id:0". `mode` is 1 for automatic defence and 0 for these
/// defenders. A negative `mode` leaves the setting unchanged.
class TroopsCommand : public CommandBase {
public:
    TroopsCommand(const std::string& name, const std::string& defenders, int mode);
    bool handleRecieve(Dictionary* reply) override;
};

/// Turns the automatic defence of the wall on or off.
class TroopsAutoCommand : public CommandBase {
public:
    explicit TroopsAutoCommand(int mode);

protected:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override { handleAnswer(params); }
};

/// Repairs the wall for free.
class AddDefenseCommand : public CommandBase {
public:
    AddDefenseCommand() : CommandBase("world.user.rcd") {}

protected:
    void handleError(Dictionary* params) override;
};

/// Extinguishes the city's fire for gold.
class BuyCityDefCommand : public CommandBase {
public:
    BuyCityDefCommand() : CommandBase("buy.citydef") {}

protected:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Changes the general on the wall.
class CityDefenceCommand : public CommandBase {
public:
    CityDefenceCommand() : CommandBase("general.def.ch") {}
};

}
