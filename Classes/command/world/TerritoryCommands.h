#pragma once

#include "Classes/command/world/WorldCommandBase.h"

// Placing and withdrawing the buildings of an alliance's territory.

namespace game {

/// What placing and withdrawing do with their answer.
class TerritoryPlaceCommand : public WorldCommandBase {
protected:
    using WorldCommandBase::WorldCommandBase;
    void handleError(engine::Dictionary* params) override { hintAndFail(params); }
};

/// Places a hall.
class WorldAllianceAreaCreateCommand : public TerritoryPlaceCommand {
public:
    WorldAllianceAreaCreateCommand(int point, const std::string& uid) : TerritoryPlaceCommand("territory.create", "point", point) {
        putParam("uid", uid);
    }

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Withdraws a hall.
class WorldAllianceAreaCancelCommand : public TerritoryPlaceCommand {
public:
    explicit WorldAllianceAreaCancelCommand(int point) : TerritoryPlaceCommand("territory.cancel", "pointId", point) {}
};

/// Places a turret.
class WorldTowerCreateCommand : public TerritoryPlaceCommand {
public:
    WorldTowerCreateCommand(int point, const std::string& uid) : TerritoryPlaceCommand("territory.turret.create", "point", point) {
        putParam("uid", uid);
    }
};

/// Withdraws a turret.
class WorldTowerCancelCommand : public TerritoryPlaceCommand {
public:
    WorldTowerCancelCommand(const std::string& uid, int point) : TerritoryPlaceCommand("territory.turret.cancel", "point", point) {
        putParam("uid", uid);
    }
};

/// Places a mine.
class WorldTerritoryResCreateCommand : public TerritoryPlaceCommand {
public:
    WorldTerritoryResCreateCommand(int point, int resType) : TerritoryPlaceCommand("territory.resource.create", "point", point) {
        putParam("resType", resType);
    }
};

/// Withdraws a mine.
class WorldTerritoryResCancelCommand : public TerritoryPlaceCommand {
public:
    WorldTerritoryResCancelCommand(const std::string& uid, int point, int resType)
        : TerritoryPlaceCommand("territory.resource.cancel", "point", point) {
        putParam("uid", uid);
        putParam("resType", resType);
    }
};

}
