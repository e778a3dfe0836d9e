#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

// Named commands for buildings, land and animals. The game sends none of them. For buildings and land, it sends the requests in
// net/request/city.h instead.

namespace game {

/// Requests all buildings of the city.
class FunBuildAllCommand : public CommandBase {
public:
    FunBuildAllCommand() : CommandBase("build.info") {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Upgrades a building ("build.upgrade"), speeds up its job ("build.ccd"), collects its output ("build.collect") or demolishes it
/// ("build.destroy"), depending on `name`.
class FunBuildCommand : public CommandBase {
public:
    FunBuildCommand(const std::string& name, const std::string& uuid, bool bought = false);

protected:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;

private:
    bool m_bought;
};

/// Puts a new building on a plot.
class FunBuildCreate : public CommandBase {
public:
    FunBuildCreate(int type, int plot, bool bought);

protected:
    void handleAnswer(Dictionary* params) override;

private:
    bool m_bought;
};

/// Moves a building to another plot.
class FunBuildMove : public CommandBase {
public:
    FunBuildMove(const std::string& uuid, int plot);

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Opens a block of land.
class TileOpenCommand : public CommandBase {
public:
    explicit TileOpenCommand(int blockId);

protected:
    void handleAnswer(Dictionary* params) override;

private:
    int m_blockId;
};

/// Requests more animals. Unused in the game.
class AnimalRefreshCommand : public CommandBase {
public:
    AnimalRefreshCommand() : CommandBase("animal.refresh") {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Reports that the player has killed an animal. Unused in the game.
class AnimalKillCommand : public CommandBase {
public:
    /// `kind` is 1 for a big animal and 0 for a small one.
    AnimalKillCommand(int kind, int place) : CommandBase("animal.kill"), m_place(place) { putParam("type", kind); }
    int getPlace() const { return m_place; }

private:
    int m_place;
};

/// Boosts a building's output.
class BuildingAddOutPutCommand : public CommandBase {
public:
    explicit BuildingAddOutPutCommand(int buildingId);

protected:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;

private:
    int m_buildingId;
};

class UnlockHiddenCityCommand : public CommandBase {
public:
    explicit UnlockHiddenCityCommand(const std::string& cityId);
    bool handleRecieve(Dictionary* reply) override;

protected:
    void handleError(Dictionary* params) override;

private:
    std::string m_cityId;
};

}
