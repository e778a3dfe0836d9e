#pragma once

#include "Classes/command/world/WorldCommandBase.h"
#include "Classes/net/ErrorDialogCommand.h"

// Commands for tiles, favourites and the location of the player's city.

namespace game {

/// Requests the tiles around a point. The game sends `request::tilesAround` instead.
class WorldCommand : public WorldCommandBase {
public:
    WorldCommand(int x, int y, int timeStamp, int tileType);

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Reports that the player has left the map. The game sends `request::leaveWorld` instead.
class WorldLeaveCommand : public CommandBase {
public:
    WorldLeaveCommand() : CommandBase("world.leave") {}
};

/// Requests the details of one tile. The game sends `request::tileDetails` instead.
class WorldDetailCommand : public WorldCommandBase {
public:
    explicit WorldDetailCommand(int point) : WorldCommandBase("world.get.detail", "point", point) {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests a free tile near `point`. Unused in the game.
class GetNearestPointCommand : public CommandBase {
public:
    GetNearestPointCommand(int point, const std::string& mailUid);

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override { handleAnswer(params); }

private:
    std::string m_mailUid;
};

/// Searches for players by name.
class WorldSearchUserCommand : public ErrorDialogCommand {
public:
    WorldSearchUserCommand(const std::string& name, int page);
};

// Favourite tiles

/// Requests the player's favourite tiles. The game sends `request::favourites` instead.
class WorldGetFavoriteCommand : public CommandBase {
public:
    WorldGetFavoriteCommand() : CommandBase("world.favo.get") {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Adds a tile to the favourites. The game sends `request::addFavourite` instead.
class WorldAddFavoriteCommand : public WorldCommandBase {
public:
    WorldAddFavoriteCommand(int point, const std::string& name, int type, int serverId);

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Removes a tile from the favourites. The game sends `request::removeFavourite` instead.
class WorldDelFavoriteCommand : public WorldCommandBase {
public:
    WorldDelFavoriteCommand(int point, int serverId) : WorldCommandBase("world.favo.del", "point", point) { putParam("server", serverId); }

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

// The player's city

/// Rebuilds the player's destroyed city. The game sends `request::rebuildCity` instead.
class RebuildCommand : public CommandBase {
public:
    RebuildCommand() : CommandBase("world.user.rcr") {}
};

/// Base class of the commands that move the city within its kingdom. If the player accepted a mail's invitation to move, a successful move
/// also marks the invitation as used.
class CityMoveCommandBase : public WorldCommandBase {
public:
    /// Sets the uid of the mail whose invitation the player accepts; an empty uid is ignored.
    void addMailUid(const std::string& uid);

protected:
    using WorldCommandBase::WorldCommandBase;
    void useInvitation() const;
    void handleError(engine::Dictionary* params) override { hintAndFail(params); }
};

/// Moves the city, using up an item. The game sends `request::moveCityWithItem` instead.
class WorldCityMoveCommand : public CityMoveCommandBase {
public:
    WorldCityMoveCommand(int point, const std::string& itemId) : CityMoveCommandBase("world.mv", "point", point) {
        putParam("goodsId", itemId);
    }

protected:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Moves the city for gold. The game sends `request::moveCityForGold` instead.
class WorldCityMoveGoldCommand : public CityMoveCommandBase {
public:
    explicit WorldCityMoveGoldCommand(int point) : CityMoveCommandBase("world.mv.gold", "point", point) {}

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

/// Moves the city to another kingdom. The game sends `request::moveToKingdomWithItem` instead.
class WorldCrossCityMoveCommand : public CommandBase {
public:
    WorldCrossCityMoveCommand(int point, int serverId);

protected:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

}
