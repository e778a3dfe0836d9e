#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/net/request/troops.h"

/// The world map. Tiles are given by their index, marches by the text that the model keeps; a kingdom is a server's id.
namespace game::request {

/// The player's marches; and goodbye to the map.
void enterWorld();
void leaveWorld();
/// What stands around a tile. The answer echoes the time; `tutorialStep` marks guided views, 0 for none.
void tilesAround(int kingdom, int tile, int time, int tutorialStep = 0);
/// The callback gets the details, or the error code.
void tileDetails(int kingdom, int tile, engine::Callback* callback);
void allKingdoms();
/// The marches that come at the player.
void incomingMarches();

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
void startMarch(const March& march, engine::Callback* callback = nullptr);
void scout(int tile);
/// Cost and time. The callback gets them, or the error code.
void scoutingCost(int tile, engine::Callback* callback);
/// Amounts of wood, food and, when offered, iron.
void sendResources(int tile, const std::string& userId, const std::vector<std::int64_t>& amounts, engine::Callback* callback);
void marchDetails(const std::string& marchId);
void recallMarch(const std::string& marchId, engine::Callback* callback = nullptr);
/// `itemId` 0: the player holds none, and pays.
void recallMarchWithItem(const std::string& marchId, int itemId, engine::Callback* callback = nullptr);
void speedUpMarch(const std::string& marchId, int itemId, engine::Callback* callback = nullptr);
void ownMarches();
/// How many soldiers a member's city still takes.
void reinforcementRoom(int tile, engine::Callback* callback = nullptr);
/// Sends home a march that stands at the player's city.
void sendMarchHome(const std::string& marchId);

// The player's city

void moveCityWithItem(int tile, int itemId);
void moveCityForGold(int tile);
void moveToKingdomWithItem(int kingdom, int tile, int itemId);
void moveToKingdomForGold(int kingdom, int tile);
void rebuildCity();
void restoreDefence(engine::Callback* callback = nullptr);
void restoreDefenceForGold();

// Favourite tiles: kinds 1 to 3

void favourites();
void addFavourite(int tile, int kind, const std::string& name);
/// Kingdom 0 is the one on view.
void changeFavourite(int tile, int kind, const std::string& name, int kingdom = 0);
void removeFavourite(int kingdom, int tile);

// Alliance and throne

void allianceCities();
void throneBattles(engine::Callback* callback);
void throneMarches();
/// Pages count from 0.
void pastKings(int page, engine::Callback* callback);
void officers(int kingdom);

}
