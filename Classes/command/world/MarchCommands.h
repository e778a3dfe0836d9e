#pragma once

#include "Classes/command/world/WorldCommandBase.h"

// Named commands for marches and for the lord's energy. The game sends only `WorldMarchDetailUpdateCommand`; its other requests about
// marches are in net/request/world.h.

namespace game {

/// Sends a march to a tile.
class WorldMarchCommand : public CommandBase {
public:
    WorldMarchCommand(int point, int marchType, engine::Dictionary* setUp);

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

/// Asks the server whether a march to this tile is allowed.
class WorldMarchCheck : public WorldCommandBase {
public:
    explicit WorldMarchCheck(int point) : WorldCommandBase("world.march.check", "point", point) {}

protected:
    void handleError(engine::Dictionary* params) override;
};

/// Speeds a march up with an item.
class WorldMarchSpeedUpCommand : public WorldCommandBase {
public:
    WorldMarchSpeedUpCommand(const std::string& uuid, const std::string& itemId) : WorldCommandBase("world.march.spd", "uuid", uuid) {
        putParam("itemId", itemId);
    }
};

/// Recalls a march.
class WorldMarchCancelCommand : public WorldCommandBase {
public:
    explicit WorldMarchCancelCommand(const std::string& uuid) : WorldCommandBase("world.march.retreat", "uuid", uuid) {}
};

/// Requests the player's marches after the end time of one has passed.
class WorldMarchTimeUpCheckCommand : public CommandBase {
public:
    WorldMarchTimeUpCheckCommand() : CommandBase("world.user.march") {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

/// Requests the soldiers on a tile.
class WorldMarchDetailCommand : public WorldCommandBase {
public:
    explicit WorldMarchDetailCommand(int point) : WorldCommandBase("world.user.army", "point", point) {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests the details of one march.
class WorldMarchDetailUpdateCommand : public WorldCommandBase {
public:
    explicit WorldMarchDetailUpdateCommand(const std::string& uuid) : WorldCommandBase("world.get.march", "uuid", uuid) {}
};

/// Requests the amount that a march has gathered so far.
class WorldResourceUpdateCommand : public WorldCommandBase {
public:
    explicit WorldResourceUpdateCommand(const std::string& uuid) : WorldCommandBase("common.res.syn", "uuid", uuid) {}
};

/// Requests the information that is shown before the player scouts a tile.
class WorldScoutDetailCommand : public WorldCommandBase {
public:
    explicit WorldScoutDetailCommand(int point) : WorldCommandBase("world.scout.detail", "point", point) {}
};

/// Buys one more attack on a monster.
class WorldBuyPVECommand : public WorldCommandBase {
public:
    explicit WorldBuyPVECommand(int point) : WorldCommandBase("world.pve.count.buy", "point", point) {}
};

/// Buys energy for the lord.
class BuyEnergyCommand : public CommandBase {
public:
    BuyEnergyCommand() : CommandBase("lord.buy.energy") {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

/// Collects the free energy that is available at certain hours.
class GetStableEnergyCommand : public CommandBase {
public:
    GetStableEnergyCommand() : CommandBase("lord.accept.energy") {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

}
