#pragma once

#include "Classes/command/world/WorldCommandBase.h"

// Tiles, favourites, and the place of the player's city.

namespace game {

/// What stands around a tile point.
class WorldCommand : public WorldCommandBase {
public:
    WorldCommand(int x, int y, int timeStamp, int tileType);

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Tells that the player has left the map.
class WorldLeaveCommand : public CommandBase {
public:
    WorldLeaveCommand() : CommandBase("world.leave") {}
};

/// The details of one tile.
class WorldDetailCommand : public WorldCommandBase {
public:
    explicit WorldDetailCommand(int point) : WorldCommandBase("world.get.detail", "point", point) {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// A free place near the one to which a mail invites.
class GetNearestPointCommand : public CommandBase {
public:
    GetNearestPointCommand(int point, const std::string& mailUid);

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override { handleAnswer(params); }

private:
    std::string m_mailUid;
};

/// Looks for players by name.
class WorldSearchUserCommand : public CommandBase {
public:
    WorldSearchUserCommand(const std::string& name, int page);

protected:
    void handleError(engine::Dictionary* params) override;
};

// Favourites

/// Asks for the player's favourite tiles.
class WorldGetFavoriteCommand : public CommandBase {
public:
    WorldGetFavoriteCommand() : CommandBase("world.favo.get") {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Makes a tile a favourite.
class WorldAddFavoriteCommand : public WorldCommandBase {
public:
    WorldAddFavoriteCommand(int point, const std::string& name, int type, int serverId);

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Takes a tile from the favourites.
class WorldDelFavoriteCommand : public WorldCommandBase {
public:
    WorldDelFavoriteCommand(int point, int serverId) : WorldCommandBase("world.favo.del", "point", point) { putParam("server", serverId); }

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

// The city

/// Founds a destroyed city anew.
class RebuildCommand : public CommandBase {
public:
    RebuildCommand() : CommandBase("world.user.rcr") {}
};

/// What the moves inside the kingdom do with their answer.
class CityMoveCommandBase : public WorldCommandBase {
public:
    /// The invitation that the move follows; "" for none.
    void addMailUid(const std::string& uid);

protected:
    using WorldCommandBase::WorldCommandBase;
    void useInvitation() const;
    void handleError(engine::Dictionary* params) override { hintAndFail(params); }
};

/// Moves the city for an item.
class WorldCityMoveCommand : public CityMoveCommandBase {
public:
    WorldCityMoveCommand(int point, const std::string& itemId) : CityMoveCommandBase("world.mv", "point", point) {
        putParam("goodsId", itemId);
    }

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Moves the city for gold.
class WorldCityMoveGoldCommand : public CityMoveCommandBase {
public:
    explicit WorldCityMoveGoldCommand(int point) : CityMoveCommandBase("world.mv.gold", "point", point) {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

/// Moves the city to another kingdom.
class WorldCrossCityMoveCommand : public CommandBase {
public:
    WorldCrossCityMoveCommand(int point, int serverId);

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

}
