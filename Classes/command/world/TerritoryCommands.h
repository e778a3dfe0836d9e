#pragma once

#include "Classes/command/world/WorldCommandBase.h"

// Placing and withdrawing the buildings of an alliance's territory.

namespace game {

class TerritoryPlaceCommand : public WorldCommandBase {
protected:
    using WorldCommandBase::WorldCommandBase;
    void handleError(engine::Dictionary* params) override { hintAndFail(params); }
};

class WorldAllianceAreaCreateCommand : public TerritoryPlaceCommand {
public:
    WorldAllianceAreaCreateCommand(int point, const std::string& uid) : TerritoryPlaceCommand("territory.create", "point", point) {
        putParam("uid", uid);
    }

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

class WorldAllianceAreaCancelCommand : public TerritoryPlaceCommand {
public:
    explicit WorldAllianceAreaCancelCommand(int point) : TerritoryPlaceCommand("territory.cancel", "pointId", point) {}
};

class WorldTowerCreateCommand : public TerritoryPlaceCommand {
public:
    WorldTowerCreateCommand(int point, const std::string& uid) : TerritoryPlaceCommand("territory.turret.create", "point", point) {
        putParam("uid", uid);
    }
};

class WorldTowerCancelCommand : public TerritoryPlaceCommand {
public:
    WorldTowerCancelCommand(const std::string& uid, int point) : TerritoryPlaceCommand("territory.turret.cancel", "point", point) {
        putParam("uid", uid);
    }
};

class WorldTerritoryResCreateCommand : public TerritoryPlaceCommand {
public:
    WorldTerritoryResCreateCommand(int point, int resType) : TerritoryPlaceCommand("territory.resource.create", "point", point) {
        putParam("resType", resType);
    }
};

class WorldTerritoryResCancelCommand : public TerritoryPlaceCommand {
public:
    WorldTerritoryResCancelCommand(const std::string& uid, int point, int resType)
        : TerritoryPlaceCommand("territory.resource.cancel", "point", point) {
        putParam("uid", uid);
        putParam("resType", resType);
    }
};

}
