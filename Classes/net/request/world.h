#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/net/Outcome.h"
#include "Classes/net/request/troops.h"

/// The world map. Tiles are given by their index, marches by the text that the model keeps; a kingdom is a server's id.
namespace game::request {

/// The player's marches; and goodbye to the map.
void enterWorld(const Outcome& outcome = {});
void leaveWorld(const Outcome& outcome = {});
/// What stands around a tile. The answer echoes the time; `tutorialStep` marks guided views, 0 for none.
void tilesAround(int kingdom, int tile, int time, int tutorialStep = 0, const Outcome& outcome = {});
/// The answer holds the details; a refusal the error code.
void tileDetails(int kingdom, int tile, const Outcome& outcome);
void allKingdoms(const Outcome& outcome = {});
/// The marches that come at the player.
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
    /// Which gathering time was picked for a rally, from 1.
    int gatheringTime = -1;
    std::string rallyId;
    Troops troops;
};
void startMarch(const March& march, const Outcome& outcome = {});
void scout(int tile, const Outcome& outcome = {});
/// Cost and time; a refusal tells the error code.
void scoutingCost(int tile, const Outcome& outcome);
/// Amounts of wood, food and, when offered, iron.
void sendResources(int tile, const std::string& userId, const std::vector<std::int64_t>& amounts, const Outcome& outcome);
void marchDetails(const std::string& marchId, const Outcome& outcome = {});
void recallMarch(const std::string& marchId, const Outcome& outcome = {});
/// `itemId` 0: the player holds none, and pays.
void recallMarchWithItem(const std::string& marchId, int itemId, const Outcome& outcome = {});
void speedUpMarch(const std::string& marchId, int itemId, const Outcome& outcome = {});
void ownMarches(const Outcome& outcome = {});
/// How many soldiers a member's city still takes.
void reinforcementRoom(int tile, const Outcome& outcome = {});
/// Sends home a march that stands at the player's city.
void sendMarchHome(const std::string& marchId, const Outcome& outcome = {});

// The player's city

void moveCityWithItem(int tile, int itemId, const Outcome& outcome = {});
void moveCityForGold(int tile, const Outcome& outcome = {});
void moveToKingdomWithItem(int kingdom, int tile, int itemId, const Outcome& outcome = {});
void moveToKingdomForGold(int kingdom, int tile, const Outcome& outcome = {});
void rebuildCity(const Outcome& outcome = {});
void restoreDefence(const Outcome& outcome = {});
void restoreDefenceForGold(const Outcome& outcome = {});

// Favourite tiles: kinds 1 to 3

void favourites(const Outcome& outcome = {});
void addFavourite(int tile, int kind, const std::string& name, const Outcome& outcome = {});
/// Kingdom 0 is the one on view.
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
