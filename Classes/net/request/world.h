#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/net/Outcome.h"
#include "Classes/net/request/troops.h"

/// Requests about the world map. Tiles are given by their index; march ids are strings, as in the model; a kingdom is a server id.
namespace game::request {

/// `enterWorld` requests the player's marches. `leaveWorld` reports that the player has closed the map.
void enterWorld(const Outcome& outcome = {});
void leaveWorld(const Outcome& outcome = {});
/// Requests the objects around a tile. The reply repeats `time`, so that the map can ignore replies to outdated requests. `tutorialStep` is
/// 0 outside the tutorial.
void tilesAround(int kingdom, int tile, int time, int tutorialStep = 0, const Outcome& outcome = {});
/// Requests the details of a tile. A refusal contains the error code.
void tileDetails(int kingdom, int tile, const Outcome& outcome);
void allKingdoms(const Outcome& outcome = {});
/// Requests the marches that are heading for the player.
void incomingMarches(const Outcome& outcome = {});

// Marches

struct March {
    enum Kind {
        ByTarget = 0,
        Scout = 1,
        Transport = 2,
        StartRally = 3,
        JoinRally = 4,
        AttackMonster = 5,
        Reinforce = 6,
        Gather = 7,
        Occupy = 8
    };
    int tile = 0;
    Kind kind = ByTarget;
    /// For a rally, the number of the chosen gathering time in the list of times, from 1. Unused for other marches.
    int gatheringTime = -1;
    std::string rallyId;
    Troops troops;
};
void startMarch(const March& march, const Outcome& outcome = {});
void scout(int tile, const Outcome& outcome = {});
/// Requests the cost and duration of scouting this tile. A refusal contains the error code.
void scoutingCost(int tile, const Outcome& outcome);
/// `amounts` contains the amounts of wood and food, and that of iron if the player can send iron.
void sendResources(int tile, const std::string& userId, const std::vector<std::int64_t>& amounts, const Outcome& outcome);
void marchDetails(const std::string& marchId, const Outcome& outcome = {});
void recallMarch(const std::string& marchId, const Outcome& outcome = {});
/// `itemId` is 0 if the player has no recall item and pays gold.
void recallMarchWithItem(const std::string& marchId, int itemId, const Outcome& outcome = {});
void speedUpMarch(const std::string& marchId, int itemId, const Outcome& outcome = {});
void ownMarches(const Outcome& outcome = {});
/// Requests how many more soldiers an alliance member's city can take.
void reinforcementRoom(int tile, const Outcome& outcome = {});
/// Sends home another player's march that is stationed at the player's city.
void sendMarchHome(const std::string& marchId, const Outcome& outcome = {});

// The player's city

void moveCityWithItem(int tile, int itemId, const Outcome& outcome = {});
void moveCityForGold(int tile, const Outcome& outcome = {});
void moveToKingdomWithItem(int kingdom, int tile, int itemId, const Outcome& outcome = {});
void moveToKingdomForGold(int kingdom, int tile, const Outcome& outcome = {});
void rebuildCity(const Outcome& outcome = {});
void restoreDefence(const Outcome& outcome = {});
void restoreDefenceForGold(const Outcome& outcome = {});

// Favourite tiles. `kind` is a `FavoriteType`

void favourites(const Outcome& outcome = {});
void addFavourite(int tile, int kind, const std::string& name, const Outcome& outcome = {});
/// `kingdom` 0 means the kingdom that the map shows.
void changeFavourite(int tile, int kind, const std::string& name, int kingdom = 0, const Outcome& outcome = {});
void removeFavourite(int kingdom, int tile, const Outcome& outcome = {});

// Alliance and throne

void allianceCities(const Outcome& outcome = {});
void throneBattles(const Outcome& outcome);
void throneMarches(const Outcome& outcome = {});
/// Pages count from 0.
void pastKings(int page, const Outcome& outcome);
void officers(int kingdom, const Outcome& outcome = {});

}
