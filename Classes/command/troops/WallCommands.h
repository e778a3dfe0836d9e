#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Saves who defends the wall: a list "id:value|…". A mode below 0 leaves the automatic defence as it is.
class TroopsCommand : public CommandBase {
public:
    TroopsCommand(const std::string& name, const std::string& defenders, int mode);
    bool handleRecieve(Dictionary* reply) override;
};

/// Switches the automatic defence of the wall on or off.
class TroopsAutoCommand : public CommandBase {
public:
    explicit TroopsAutoCommand(int mode);

protected:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override { handleAnswer(params); }
};

/// The free repair of the wall.
class AddDefenseCommand : public CommandBase {
public:
    AddDefenseCommand() : CommandBase("world.user.rcd") {}

protected:
    void handleError(Dictionary* params) override;
};

/// Puts the city's fire out for gold.
class BuyCityDefCommand : public CommandBase {
public:
    BuyCityDefCommand() : CommandBase("buy.citydef") {}

protected:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Changes the general on the wall; its answer brings nothing.
class CityDefenceCommand : public CommandBase {
public:
    CityDefenceCommand() : CommandBase("general.def.ch") {}
};

}
