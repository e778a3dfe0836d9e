#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

// Of these commands, the game sends only `TroopsCommand` and `TroopsAutoCommand`. It repairs the wall with `request::restoreDefence`.

namespace game {

/// Saves the defenders of the wall, a list of the form "id:value|…". `mode` sets the automatic defence; a negative value leaves it
/// unchanged.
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

/// Changes the general on the wall. The answer contains no data.
class CityDefenceCommand : public CommandBase {
public:
    CityDefenceCommand() : CommandBase("general.def.ch") {}
};

}
