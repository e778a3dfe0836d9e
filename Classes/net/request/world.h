#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/net/Outcome.h"
#include "Classes/net/request/troops.h"

/// Requests about the world map. `tile` is the index of a tile, and `kingdom` the id of a server. Ids of marches are strings, as in the
/// model.
namespace game::request {

/// `enterWorld` reports that the map is open, and requests the player's marches. `leaveWorld` reports that the player has closed the map.
void enterWorld(const Outcome& outcome = {});
void leaveWorld(const Outcome& outcome = {});
/// Requests the objects around a tile. The reply repeats `time`, by which the map recognises replies to outdated requests. `tutorialStep`
/// is always 0 with the present tutorial.
void tilesAround(int kingdom, int tile, int time, int tutorialStep = 0, const Outcome& outcome = {});
/// Requests the details of a tile. If the server refuses this, the failure handler receives a dictionary with "errorCode".
void tileDetails(int kingdom, int tile, const Outcome& outcome);
void allKingdoms(const Outcome& outcome = {});
/// Requests the marches of other players that are heading for the player.
void incomingMarches(const Outcome& outcome = {});

// Requests about marches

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
    /// For a rally: the position of the chosen gathering time in the list of times, where the first one is 1. Other marches do not use this
    /// value.
    int gatheringTime = -1;
    std::string rallyId;
    Troops troops;
};
void startMarch(const March& march, const Outcome& outcome = {});
void scout(int tile, const Outcome& outcome = {});
/// Requests the cost and duration of scouting. If the server refuses this, the failure handler receives a dictionary with "errorCode".
void scoutingCost(int tile, const Outcome& outcome);
/// Sends resources to another player. `amounts` contains the amount of wood, then that of food, and then that of iron if the player can
/// already send iron.
void sendResources(int tile, const std::string& userId, const std::vector<std::int64_t>& amounts, const Outcome& outcome);
void marchDetails(const std::string& marchId, const Outcome& outcome = {});
void recallMarch(const std::string& marchId, const Outcome& outcome = {});
/// Calls a march back. `itemId` is the item that this uses, or 0 if the player has none and pays gold.
void recallMarchWithItem(const std::string& marchId, int itemId, const Outcome& outcome = {});
void speedUpMarch(const std::string& marchId, int itemId, const Outcome& outcome = {});
void ownMarches(const Outcome& outcome = {});
/// Requests how many soldiers can still be sent to the city of an alliance member as reinforcement.
void reinforcementRoom(int tile, const Outcome& outcome = {});
/// Ignores an approaching march: the watchtower no longer warns of it, but the march keeps coming.
void ignoreMarch(const std::string& marchId, const Outcome& outcome = {});

// Requests that move or repair the player's city

void moveCityWithItem(int tile, int itemId, const Outcome& outcome = {});
void moveCityForGold(int tile, const Outcome& outcome = {});
void moveToKingdomWithItem(int kingdom, int tile, int itemId, const Outcome& outcome = {});
void moveToKingdomForGold(int kingdom, int tile, const Outcome& outcome = {});
void rebuildCity(const Outcome& outcome = {});
void restoreDefence(const Outcome& outcome = {});
void restoreDefenceForGold(const Outcome& outcome = {});

// Requests about the player's favourite tiles. `kind` is a `FavoriteType`

void favourites(const Outcome& outcome = {});
void addFavourite(int tile, int kind, const std::string& name, const Outcome& outcome = {});
/// Changes the name and the kind of a favourite tile. `kingdom` is the tile's kingdom, or 0 for the kingdom that the map shows.
void changeFavourite(int tile, int kind, const std::string& name, int kingdom = 0, const Outcome& outcome = {});
void removeFavourite(int kingdom, int tile, const Outcome& outcome = {});

// Requests about the alliance's land and the throne

void allianceCities(const Outcome& outcome = {});
void throneBattles(const Outcome& outcome);
void throneMarches(const Outcome& outcome = {});
/// Requests a page of the list of past kings. The first page is 0.
void pastKings(int page, const Outcome& outcome);
void officers(int kingdom, const Outcome& outcome = {});

}
