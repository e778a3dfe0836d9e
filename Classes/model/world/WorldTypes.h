#pragma once

// The codes for tiles and marches in the network protocol.

namespace game {

/// The kind of object on a tile. The values 4, 6 and 7, which have no name here, are buildings of an alliance's territory.
enum WorldCityType : int { OriginTile = 0, CityTile = 1, CampTile = 2, ResourceFieldTile = 3, FieldMonsterTile = 5, ThroneSeatTile = 8 };

/// The purpose of a march.
enum MarchMethodType : int {
    MethodBattle = 0,
    MethodScout = 1,
    MethodTrade = 2,
    MethodRally = 3,
    MethodJoinRally = 4,
    MethodMonster = 5,
    MethodReinforce = 6,
    MethodGather = 7,
    MethodOccupy = 8,
};

enum FavoriteType { FavoriteSpecial = 1, FavoriteFriend = 2, FavoriteEnemy = 3 };

enum WorldActivityType : int { FIGHT_OF_KING = 0 };

/// Kinds of notifications that the client can request from the server.
enum ClientWorldPushType { PushIncomingMarches = 31 };

}
