#pragma once

#include "Classes/command/world/WorldCommandBase.h"

// Commands that place or remove the buildings of an alliance's territory. The game sends only `WorldTerritoryResCancelCommand`.

namespace game {

/// Base class of the territory's commands: shows errors as a hint.
class TerritoryPlaceCommand : public WorldCommandBase {
protected:
    using WorldCommandBase::WorldCommandBase;
    void handleError(engine::Dictionary* params) override { hintAndFail(params); }
};

/// Places a fortress of the alliance on the map.
class WorldAllianceAreaCreateCommand : public TerritoryPlaceCommand {
public:
    WorldAllianceAreaCreateCommand(int point, const std::string& uid) : TerritoryPlaceCommand("territory.create", "point", point) {
        putParam("uid", uid);
    }

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Removes a fortress of the alliance from the map.
class WorldAllianceAreaCancelCommand : public TerritoryPlaceCommand {
public:
    explicit WorldAllianceAreaCancelCommand(int point) : TerritoryPlaceCommand("territory.cancel", "pointId", point) {}
};

/// Places a turret of the alliance on the map.
class WorldTowerCreateCommand : public TerritoryPlaceCommand {
public:
    WorldTowerCreateCommand(int point, const std::string& uid) : TerritoryPlaceCommand("territory.turret.create", "point", point) {
        putParam("uid", uid);
    }
};

/// Removes a turret of the alliance from the map.
class WorldTowerCancelCommand : public TerritoryPlaceCommand {
public:
    WorldTowerCancelCommand(const std::string& uid, int point) : TerritoryPlaceCommand("territory.turret.cancel", "point", point) {
        putParam("uid", uid);
    }
};

/// Places a mine of the alliance on the map.
class WorldTerritoryResCreateCommand : public TerritoryPlaceCommand {
public:
    WorldTerritoryResCreateCommand(int point, int resType) : TerritoryPlaceCommand("territory.resource.create", "point", point) {
        putParam("resType", resType);
    }
};

/// Removes a mine of the alliance from the map.
class WorldTerritoryResCancelCommand : public TerritoryPlaceCommand {
public:
    WorldTerritoryResCancelCommand(const std::string& uid, int point, int resType)
        : TerritoryPlaceCommand("territory.resource.cancel", "point", point) {
        putParam("uid", uid);
        putParam("resType", resType);
    }
};

}
